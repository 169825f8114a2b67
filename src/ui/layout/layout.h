#pragma once

#include "ui/layout/layout_item.h"

#include <memory>
#include <span>

namespace quintfell {

// How a node places its children: "layout/frame" (all in one box), "layout/horizontal", "layout/vertical",
// "layout/grid" and "layout/fixed" (each at its own x and y).
class Layout : public Creatable {
public:
    using Items = std::span<const std::unique_ptr<LayoutItem>>;

    static void registerTypes(TypeFactory& factory);

    // A description that names no layout gives the frame.
    static std::unique_ptr<Layout> create(const Archive& archive);

    explicit Layout(const Archive& archive);

    // Places the items, which are measured already, and answers the size of the content with its padding.
    virtual Size arrange(Items items, const LayoutItemFormat& container) = 0;

    // Hidden items take no room, so showing or hiding one calls for a new arrangement.
    bool arrangeByVisible() const { return m_skipInvisible; }

protected:
    bool counts(const LayoutItem& item) const { return !m_skipInvisible || item.visible(); }
    Align alignOf(const LayoutItem& item) const { return item.format().m_align.value_or(m_align); }
    Align valignOf(const LayoutItem& item) const { return item.format().m_valign.value_or(m_valign); }

    // Where the item's corner lies when it is aligned between the paddings of a container of this size.
    double alignedX(const LayoutItem& item, double width) const;
    double alignedY(const LayoutItem& item, double height) const;

    void move(LayoutItem& item, Point corner) const;

    const Constraints m_padding;
    const double m_hSpacing;
    const double m_vSpacing;
    const Align m_align;
    const Align m_valign;

private:
    const bool m_round;
    const bool m_skipInvisible;
};

} // namespace quintfell
