/*
 * Lets controls take their size or position from sizes that are published under a name in the
 * shared UINamedSizes. Each link observes the names it uses and looks the sizes up again when it
 * answers, so it stores no size of its own. While a name isn't published, the links for a single
 * size or position push nothing, but the calculator still pushes its sum.
 */
#include "core/math/math_utils.h"
#include "ui/link/generic_links.h"
#include "ui/link/link_type.h"
#include "ui/state/ui_globals_cache.h"

#include <limits>
#include <optional>
#include <utility>

namespace quintfell {

namespace {

UINamedSizes& publishedSizes() {
    return UIGlobalsCache::instance().namedSizes();
}

std::optional<Size> publishedSize(std::string_view name) {
    return !name.empty() && publishedSizes().have(name) ? std::optional(publishedSizes().get(name)) : std::nullopt;
}

void pushFollowedSize(UIQuery& q) {
    // For a published size of 100 x 40, a "dx" of 10 and a "dy" of -5 give 110 x 35.
    if (const std::optional<Size> size = publishedSize(q.text("name")))
        q.push(UISize{size->width + q.number("dx"), size->height + q.number("dy")});
}

const LinkType<void> UILinkSize{
    .name = "link/size",
    .watch = [](UIQuery& q) { q.watch(publishedSizes().changed(q.text("name"))); },
    .answer = pushFollowedSize,
};

// Returns a part of the length within optional limits. The default lower limit is 0.
std::optional<double> shareOf(double length, const UIQuery& q, const char* coef, const char* min, const char* max) {
    // Without its coefficient an axis stays unset, so a link can place its control along one axis
    // only.
    if (!q.keys().hasKey(coef))
        return std::nullopt;
    const double most = q.number(max, std::numeric_limits<double>::max());
    // The limits apply before the rounding. A length of 200 with a coefficient of 0.5 gives 100,
    // which a maximum of 80 reduces to 80. A negative result needs a negative minimum.
    return MathUtils::roundBy(MathUtils::trimNumber(q.number(coef) * length, q.number(min), most), 1);
}

void pushFollowedPosition(UIQuery& q) {
    if (const std::optional<Size> size = publishedSize(q.text("sourceSize")))
        q.push(UIPosition{shareOf(size->width, q, "coefX", "minX", "maxX"),
                          shareOf(size->height, q, "coefY", "minY", "maxY")});
}

const LinkType<void> UILinkPosition{
    .name = "link/position",
    .watch = [](UIQuery& q) { q.watch(publishedSizes().changed(q.text("sourceSize"))); },
    .answer = pushFollowedPosition,
};

// Computes a size as a sum of numbers and named sizes. Several changes at the same time cause only one update.
class UILinkSizeCalculator {
public:
    explicit UILinkSizeCalculator(UIQuery& q)
        : m_width(readSum(q, "widthExpression")), m_height(readSum(q, "heightExpression")) {}

    void answer(UIQuery& q) {
        // Allows the next change to request an update again. Until this runs, further changes are
        // ignored, because a pass is already requested.
        m_called = false;
        q.push(UISize{q.number("dx") + total(m_width, &Size::width), q.number("dy") + total(m_height, &Size::height)});
    }

private:
    struct Term {
        double sign;
        double number;
        std::optional<std::string> sizeName; // if set, used instead of the number
    };

    // The axis is a pointer to a member of Size, so the same code sums widths and heights. A
    // number of 100 and a negative term for a size 30 wide give 100 - 30 = 70.
    static double total(const std::vector<Term>& terms, auto axis) {
        double sum = 0;
        for (const auto& [sign, number, sizeName] : terms)
            sum += sign * (sizeName ? publishedSizes().getOrEmpty(*sizeName).*axis : number);
        return sum;
    }

    std::vector<Term> readSum(UIQuery& q, std::string_view key) {
        std::vector<Term> terms;
        for (const Archive& keys : q.keys().getDescs(key)) {
            Term& term = terms.emplace_back(Term{keys.getBool("negative") ? -1.0 : 1.0, keys.getNumber("number")});
            // A "number" takes precedence over a "sizename". Such a term is constant and needs no
            // observer.
            if (keys.hasKey("number") || !keys.hasKey("sizename"))
                continue;
            term.sizeName = keys.getString("sizename");
            // The link holds the subscription. Both sums share m_called, so a size used in the
            // width and the height requests one update.
            q.link().hold(publishedSizes().changed(*term.sizeName).addObserver([this, &link = q.link()] {
                if (!std::exchange(m_called, true))
                    link.requestUpdate();
            }));
        }
        return terms;
    }

    std::vector<Term> m_width;
    std::vector<Term> m_height;
    bool m_called = false;
};

} // namespace

void registerLayoutLinks(TypeFactory& factory) {
    registerTables(factory, UILinkSize, UILinkPosition, LinkClass<UILinkSizeCalculator>{"link/sizecalculator"});
}

} // namespace quintfell
