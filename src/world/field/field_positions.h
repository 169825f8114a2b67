#pragma once

#include "core/math/geometry.h"

#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

namespace quintfell {

class CompositeAnimation;

// A place on the ground that a widget has taken. It is free again when the lease ends.
class PositionLease {
public:
    // At (0, 0), and of nobody.
    PositionLease() = default;
    PositionLease(PositionLease&& other) noexcept = default;
    PositionLease& operator=(PositionLease&&) = delete;
    ~PositionLease() { release(); }

    // Also after the release.
    Point point() const { return m_point; }

    void release();

private:
    friend class FieldPositions;

    PositionLease(std::weak_ptr<std::vector<Point>> free, Point point) : m_free(std::move(free)), m_point(point) {}

    std::weak_ptr<std::vector<Point>> m_free;
    Point m_point;
};

// The places of a field on which widgets may stand, by the type of widget.
class FieldPositions {
public:
    // Where the first slot with each of these tags lies now.
    void initPositions(std::string_view type, const std::vector<std::string>& tags,
                       const CompositeAnimation& background);

    // All slots with one of these tags are places that open when the others of the type are taken. A type that has some
    // never runs out: when they are taken too, all its places are offered once more, a step aside.
    void initReserve(std::string_view type, const std::vector<std::string>& tags, const CompositeAnimation& background);

    // Any free one. When there is none, that is logged and the widget stands at (0, 0).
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
