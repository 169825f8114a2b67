#pragma once

#include "ui/layout/layout_item.h"

#include <memory>
#include <span>

namespace quintfell {

// Places the children of a node. The types are "layout/frame" (all in the same box), "layout/horizontal",
// "layout/vertical", "layout/grid" and "layout/fixed" (each at its own x and y).
class Layout : public Creatable {
public:
    using Items = std::span<const std::unique_ptr<LayoutItem>>;

    static void registerTypes(TypeFactory& factory);

    // Makes the layout of a description. If it names none, the result is a "layout/frame".
    static std::unique_ptr<Layout> create(const Archive& archive);

    explicit Layout(const Archive& archive);

    // Places the items, which must have been measured. Returns the size of the content including the padding.
    virtual Size arrange(Items items, const LayoutItemFormat& container) = 0;

    // True if hidden items take no space, so that showing or hiding one requires a new arrangement.
    bool arrangeByVisible() const { return m_skipInvisible; }

protected:
    bool counts(const LayoutItem& item) const { return !m_skipInvisible || item.visible(); }
    Align alignOf(const LayoutItem& item) const { return item.format().m_align.value_or(m_align); }
    Align valignOf(const LayoutItem& item) const { return item.format().m_valign.value_or(m_valign); }

    // Return the place of the item's corner if it is aligned within the padding of a container of this size.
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
