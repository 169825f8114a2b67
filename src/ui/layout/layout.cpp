/*
 * Places items in a frame, a row, a column, a grid or at fixed places. Apart from the fixed
 * layout, arrange() first measures the content including the padding, then asks the container's
 * format for the real box, and aligns the items in the space left over. The result is the bare
 * content size and not the box, because the format applies fixed and minimum lengths itself
 * whenever its width() or height() is read.
 */
#include "ui/layout/layout.h"

#include "core/math/numbers.h"

#include <algorithm>
#include <numeric>
#include <vector>

namespace quintfell {

Layout::Layout(const Archive& archive)
    : m_padding(Constraints::create(archive.getDesc("padding"))),
      m_hSpacing(archive.getNumber("hspacing")),
      m_vSpacing(archive.getNumber("vspacing")),
      m_align(horizontalAlign(archive.getString("align")).value_or(Align::START)),
      m_valign(verticalAlign(archive.getString("valign")).value_or(Align::START)),
      m_round(archive.getBool("round", true)),
      m_skipInvisible(archive.getBool("skipInvisible")) {}

double Layout::alignedX(const LayoutItem& item, double width) const {
    return m_padding.left + shareBefore(alignOf(item)) * (width - m_padding.across() - item.format().width());
}

double Layout::alignedY(const LayoutItem& item, double height) const {
    return m_padding.top + shareBefore(valignOf(item)) * (height - m_padding.down() - item.format().height());
}

// The layouts below place their items through here, so the item's own x and y are added just once,
// and the conversion to whole numbers applies to the final origin.
void Layout::move(LayoutItem& item, Point corner) const {
    const Point origin = item.format().movePosition(corner);
    if (m_round)
        item.move(toInt32(origin.x), toInt32(origin.y));
    else
        item.move(origin.x, origin.y);
}

namespace {

class LayoutFrame final : public Layout {
public:
    using Layout::Layout;

    Size arrange(Items items, const LayoutItemFormat& container) override {
        Size content{m_padding.across(), m_padding.down()};
        for (const auto& item : items)
            if (counts(*item))
                content = {std::max(content.width, item->format().width() + m_padding.across()),
                           std::max(content.height, item->format().height() + m_padding.down())};
        const Size box{container.getWidth(content.width), container.getHeight(content.height)};
        for (const auto& item : items)
            move(*item, {alignedX(*item, box.width), alignedY(*item, box.height)});
        return content;
    }
};

// Measures items that lie one after the other along an axis.
class Run {
public:
    Run(Align align, double spacing, double padding) : m_align(align), m_spacing(spacing), m_length(padding) {}

    void add(double length) {
        // The spacing goes before each item but the first. JUSTIFY leaves it out, so the length is
        // then that of the items and the padding alone.
        m_length += length + (m_count > 0 && m_align != Align::JUSTIFY ? m_spacing : 0);
        ++m_count;
    }

    double length() const { return m_length; }
    // The length already holds the padding, so it mustn't be subtracted again. A centered run of
    // 140 in a room of 100 gets -20 and sticks out equally at both ends.
    double offsetIn(double room) const { return shareBefore(m_align) * (room - m_length); }

    double gapIn(double room) const {
        // Three items of 20 with a total padding of 10 have a length of 70; in a room of 110,
        // JUSTIFY makes each of the two gaps 20. The check of the count avoids a division by zero.
        const bool isSpread = m_align == Align::JUSTIFY && room > m_length && m_count > 1;
        return isSpread ? (room - m_length) / (m_count - 1) : m_spacing;
    }

private:
    Align m_align;
    double m_spacing;
    double m_length;
    int m_count = 0;
};

class LayoutRow final : public Layout {
public:
    using Layout::Layout;

    // The first pass has to finish before any item is placed, because the offset and the justified
    // gap depend on the whole length. An item's own horizontal alignment has no effect here, as x
    // comes from the run.
    Size arrange(Items items, const LayoutItemFormat& container) override {
        Run run(m_align, m_hSpacing, m_padding.across());
        double height = m_padding.down();
        for (const auto& item : items)
            if (counts(*item)) {
                run.add(item->format().width());
                height = std::max(height, item->format().height() + m_padding.down());
            }
        const Size box{container.getWidth(run.length()), container.getHeight(height)};
        double x = m_padding.left + run.offsetIn(box.width);
        for (const auto& item : items) {
            move(*item, {x, alignedY(*item, box.height)});
            // An item that doesn't count is placed where the next one goes and doesn't push it on.
            if (counts(*item))
                x += item->format().width() + run.gapIn(box.width);
        }
        return {run.length(), height};
    }
};

class LayoutColumn final : public Layout {
public:
    using Layout::Layout;

    // Does what the row does with the axes swapped: the run goes down with the vertical spacing
    // and alignment, and each item is aligned across the width on its own.
    Size arrange(Items items, const LayoutItemFormat& container) override {
        Run run(m_valign, m_vSpacing, m_padding.down());
        double width = m_padding.across();
        for (const auto& item : items)
            if (counts(*item)) {
                run.add(item->format().height());
                width = std::max(width, item->format().width() + m_padding.across());
            }
        const Size box{container.getWidth(width), container.getHeight(run.length())};
        double y = m_padding.top + run.offsetIn(box.height);
        for (const auto& item : items) {
            move(*item, {alignedX(*item, box.width), y});
            if (counts(*item))
                y += item->format().height() + run.gapIn(box.height);
        }
        return {width, run.length()};
    }
};

// The columns or the rows of a grid. Each has the size of its largest item, unless the description gives the size.
class GridLines {
public:
    GridLines(const Archive& archive, std::string_view customKey, double spacing) : m_spacing(spacing) {
        for (const Value& length : archive.getArray(customKey))
            m_custom.push_back(length.number());
    }

    void clear() { m_lengths.clear(); }

    void claim(std::size_t line, double length) {
        if (line == m_lengths.size())
            m_lengths.push_back(0);
        m_lengths[line] = std::max(m_lengths[line], m_custom.empty() ? length : m_custom[line % m_custom.size()]);
    }

    double length(std::size_t line) const { return m_lengths[line]; }
    double step(std::size_t line) const { return m_lengths[line] + m_spacing; }

    double total() const {
        // Without the check for no lines, size() - 1 would wrap round to a huge number.
        const double gaps = m_lengths.empty() ? 0 : m_spacing * static_cast<double>(m_lengths.size() - 1);
        return std::accumulate(m_lengths.begin(), m_lengths.end(), gaps);
    }

private:
    std::vector<double> m_custom;
    std::vector<double> m_lengths; // refilled in each arrangement, so that its memory is reused
    double m_spacing;
};

class LayoutGrid final : public Layout {
public:
    // Raises elementsInRow to at least 1, because forEachCell() divides by it.
    explicit LayoutGrid(const Archive& archive)
        : Layout(archive),
          m_elementsInRow(std::max(toUInt32(archive.getNumber("elementsInRow", 1)), 1U)),
          m_columns(archive, "customColumns", m_hSpacing),
          m_rows(archive, "customRows", m_vSpacing) {}

    Size arrange(Items items, const LayoutItemFormat& container) override {
        const Size content = measure(items);
        // Both sizes include the padding, so their difference is the free space around the whole
        // grid. Each item is then aligned again within its cell.
        const double left = m_padding.left + shareBefore(m_align) * (container.getWidth(content.width) - content.width);
        Point cell{left,
                   m_padding.top + shareBefore(m_valign) * (container.getHeight(content.height) - content.height)};
        forEachCell(items, [&](LayoutItem& item, std::size_t column, std::size_t row) {
            move(item, {cell.x + shareBefore(alignOf(item)) * (m_columns.length(column) - item.format().width()),
                        cell.y + shareBefore(valignOf(item)) * (m_rows.length(row) - item.format().height())});
            cell.x += m_columns.step(column);
            if (column + 1 == m_elementsInRow)
                cell = {left, cell.y + m_rows.step(row)};
        });
        return content;
    }

private:
    void forEachCell(Items items, auto visit) const {
        std::size_t index = 0;
        for (const auto& item : items)
            if (counts(*item)) {
                // With 3 in a row, the item with index 4 goes to column 1 of row 1. Items that
                // don't count get no cell and aren't moved.
                visit(*item, index % m_elementsInRow, index / m_elementsInRow);
                ++index;
            }
    }

    Size measure(Items items) {
        m_columns.clear();
        m_rows.clear();
        forEachCell(items, [this](const LayoutItem& item, std::size_t column, std::size_t row) {
            m_columns.claim(column, item.format().width());
            m_rows.claim(row, item.format().height());
        });
        return {m_padding.across() + m_columns.total(), m_padding.down() + m_rows.total()};
    }

    std::size_t m_elementsInRow;
    GridLines m_columns;
    GridLines m_rows;
};

class LayoutFixed final : public Layout {
public:
    using Layout::Layout;

    Size arrange(Items items, const LayoutItemFormat&) override {
        Size reach;
        for (const auto& item : items) {
            move(*item, {m_padding.left, m_padding.top});
            // movePosition() puts the left edge of the box at m_userX from the padding, wherever
            // the origin lies in the box, so adding the width gives the right edge.
            if (const LayoutItemFormat& format = item->format(); counts(*item))
                reach = {std::max(reach.width, format.m_userX + format.width()),
                         std::max(reach.height, format.m_userY + format.height())};
        }
        return {std::max(0.0, reach.width + m_padding.across()), std::max(0.0, reach.height + m_padding.down())};
    }
};

} // namespace

void Layout::registerTypes(TypeFactory& factory) {
    factory.add<LayoutColumn>("layout/vertical");
    factory.add<LayoutRow>("layout/horizontal");
    factory.add<LayoutGrid>("layout/grid");
    factory.add<LayoutFixed>("layout/fixed");
    factory.add<LayoutFrame>("layout/frame");
}

std::unique_ptr<Layout> Layout::create(const Archive& archive) {
    if (auto named = archive.createObject<Layout>())
        return named;
    return std::make_unique<LayoutFrame>(archive);
}

} // namespace quintfell
