/*
 * Connects tooltips with the links that a description can name. Two links push data about a
 * control's own tooltip: one its style and text, the other its arrangement. The third link serves
 * the popup: it reads the current tooltip from the globals cache, and answers with its position or
 * text and with a vote on visibility. The position starts from the target rectangle, moves by the
 * owner's box on each aligned axis, and is then kept inside the stage.
 */
#include "ui/tooltip/tooltip_links.h"

#include "core/math/math_utils.h"
#include "core/text/concat.h"
#include "ui/link/link_type.h"
#include "ui/state/ui_globals_cache.h"
#include "ui/window/ui_dispatcher.h"

#include <array>

namespace quintfell {

namespace {

std::optional<Align> tooltipSide(std::string_view word, const std::array<std::string_view, 3>& words) {
    // The value of a side is the index of its word, so the callers must list the words in the
    // order start, center, end. Any other word gives no side, and placePopup() then ignores the
    // owner on that axis.
    for (const Align side : {Align::START, Align::CENTER, Align::END})
        if (word == words[static_cast<std::size_t>(side)])
            return side;
    return std::nullopt;
}

// Returns the start of the popup along one axis, relative to the start of its owner.
double besideOwner(Align side, double ownerLength, double popupLength) {
    // For an owner of 100 and a popup of 40, a share of 0 gives -40, so that the popup ends where
    // the owner starts. A share of 0.5 gives 30, which is centered, and a share of 1 gives 100,
    // just behind the owner.
    return shareBefore(side) * (ownerLength + popupLength) - popupLength;
}

std::string sizeAnchorOf(const UIQuery& q) {
    return q.keys().getDesc("positionDesc").getString("targetSizeAnchor");
}

// Returns the box of the popup. If there is a size anchor, the target's size is a margin around the size published
// under that name.
Rectangle popupBox(const Rectangle& target, std::string_view sizeAnchor) {
    if (sizeAnchor.empty())
        return target;
    const Size size = UIGlobalsCache::instance().namedSizes().get(sizeAnchor);
    // Half of the margin goes to each side: a target width of 20 around a published width of 100
    // gives a box 120 wide that starts 10 further left.
    return {target.x - target.width / 2, target.y - target.height / 2, target.width + size.width,
            target.height + size.height};
}

UIPosition placePopup(const TooltipHandler& tooltip, std::string_view sizeAnchor) {
    const auto& [align, valign, target, padding] = tooltip.arrange;
    const Rectangle owner = tooltip.getGlobalBound();
    Rectangle popup = popupBox(target, sizeAnchor);
    // Without a side, the target's coordinate is used as a stage coordinate.
    if (align)
        popup.x += owner.x + besideOwner(*align, owner.width, popup.width);
    if (valign)
        popup.y += owner.y + besideOwner(*valign, owner.height, popup.height);
    const Size stage = UIDispatcher::instance()->stage();
    // The upper limits subtract the popup's own size, so that its far edge keeps the padding too.
    // On a stage 800 wide, with a right padding of 10 and a popup of 200, x is at most 590.
    return {MathUtils::trimNumber(popup.x, padding.left, stage.width - padding.right - popup.width),
            MathUtils::trimNumber(popup.y, padding.top, stage.height - padding.bottom - popup.height)};
}

void watchCurrentTooltip(UIQuery& q) {
    q.watch(UIGlobalsCache::instance().tooltips().changed());
    if (const std::string anchor = sizeAnchorOf(q); !anchor.empty())
        q.watch(UIGlobalsCache::instance().namedSizes().changed(anchor));
}

// Votes to show or hide its control whatever the parameter is, but never to enable or disable it.
void answerCurrentTooltip(UIQuery& q) {
    const TooltipHandler* current = UIGlobalsCache::instance().tooltips().currentOrNull();
    // The style decides which popup answers, so controls for different styles can share the one
    // current tooltip.
    const bool matches = current && current->tooltip.style == q.text("styleName");
    const std::string parameter = q.text("parameter");
    if (parameter == "position") {
        if (matches)
            q.push(placePopup(*current, sizeAnchorOf(q)));
    } else if (parameter == "text") {
        if (matches && !current->tooltip.res.empty())
            q.push(current->tooltip.res);
    } else if (!parameter.empty()) {
        q.warn(concat("unknown parameter: ", parameter));
    }
    q.vote({.showIfTrue = q.boolean("showIfTrue"), .hideIfTrue = q.boolean("hideIfTrue")}, matches);
}

const LinkType<void> UILinkTooltip{.name = "link/tooltip", .logName = "UILinkTooltip", .answer = [](UIQuery& q) {
                                       q.push(UITooltip{q.text("style"), q.text("res")});
                                   }};

const LinkType<void> UILinkTooltipArrange{
    .name = "link/tooltiparrange", .logName = "UILinkTooltipArrange", .answer = [](UIQuery& q) {
        q.push(TooltipArrange{.align = tooltipSide(q.text("align"), {"left", "center", "right"}),
                              .valign = tooltipSide(q.text("valign"), {"top", "middle", "bottom"}),
                              .targetRect = q.keys().getRectangle("targetRect"),
                              .screenPadding = Constraints::create(q.keys().getDesc("screenPadding"))});
    }};

const LinkType<void> UILinkTooltipCurrent{.name = "link/tooltipcurrent",
                                          .logName = "UILinkTooltip",
                                          .watch = watchCurrentTooltip,
                                          .answer = answerCurrentTooltip};

} // namespace

void registerTooltipLinks(TypeFactory& factory) {
    registerTables(factory, UILinkTooltip, UILinkTooltipArrange, UILinkTooltipCurrent);
}

} // namespace quintfell
