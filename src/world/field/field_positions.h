#pragma once

#include "core/math/geometry.h"

#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

namespace quintfell {

class CompositeAnimation;

// A position on the ground that a widget has taken. It is free again after release() or when the lease is destroyed.
class PositionLease {
public:
    // A lease of no position; its point is (0, 0).
    PositionLease() = default;
    PositionLease(PositionLease&& other) noexcept = default;
    PositionLease& operator=(PositionLease&&) = delete;
    ~PositionLease() { release(); }

    // Stays the same after release().
    Point point() const { return m_point; }

    void release();

private:
    friend class FieldPositions;

    PositionLease(std::weak_ptr<std::vector<Point>> free, Point point) : m_free(std::move(free)), m_point(point) {}

    std::weak_ptr<std::vector<Point>> m_free;
    Point m_point;
};

// The positions on a field where widgets may stand, by the type of widget.
class FieldPositions {
public:
    // Adds one position for each tag: the current place of the first slot with that tag.
    void initPositions(std::string_view type, const std::vector<std::string>& tags,
                       const CompositeAnimation& background);

    // Adds the places of all slots with one of these tags as a reserve, which is used when the other positions of the
    // type are taken. A type with a reserve never runs out: when the reserve is taken too, all positions are offered
    // again, moved a step aside.
    void initReserve(std::string_view type, const std::vector<std::string>& tags, const CompositeAnimation& background);

    // Takes a random free position. If there is none, logs a warning and returns (0, 0).
    PositionLease acquirePosition(std::string_view type);

private:
    struct Places {
        void openReserve();

        std::shared_ptr<std::vector<Point>> free = std::make_shared<std::vector<Point>>();
        std::vector<Point> all;
        std::vector<Point> reserve;
    };

    std::map<std::string, Places, std::less<>> m_places;
};

} // namespace quintfell
