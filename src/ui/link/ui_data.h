#pragma once

#include "core/math/geometry.h"
#include "core/serialization/value.h"
#include "core/timers/time_context.h"
#include "ui/layout/layout_format.h"

#include <optional>
#include <string>
#include <variant>

// The data that links can push into controls. The control decides the meaning of a plain text or number; the other
// types have a fixed meaning. Each kind of control accepts some of the types and ignores the others.

namespace quintfell {

// Changes the position. An axis without a value stays unchanged.
struct UIPosition {
    std::optional<double> x;
    std::optional<double> y;
    bool global = false; // true for stage coordinates, false for those of the parent
};

struct UISize {
    static constexpr double NOT_SET = -2;

    // Sets the fixed size of the format. Returns true if that has changed it.
    bool apply(LayoutItemFormat& format) const;

    double width = 0;
    double height = 0;
};

struct UIColor {
    Color color = WHITE;
};

struct UIAlpha {
    double alpha = 1;
};

struct UIPhase {
    double phase = 0.5;
};

struct UIPhaseRange {
    double begin = 0;
    double end = 1;
};

struct UITouchable {
    bool touchable = true;
};

// A text that may need the fallback font. It is never taken for the id of a text.
struct UIStringExt {
    std::string text;
};

// A text that changes all the time. If its width has changed only a little, the control doesn't ask for a new
// arrangement. Like a UIStringExt, it is never taken for the id of a text.
struct UIStringDynamic {
    std::string text;
};

struct UICheckboxState {
    std::string logicId;
    bool checked = false;
};

struct UIButtonUpdateRequest {
    std::optional<std::string> icon;
};

struct UICatUpdateRequest {
    std::string species;
    double skeletonScale = 1;
    int transitionId = 0;
    std::string transitionDir = "none"; // "none", "next" or "prev"
};

// A running timer, in milliseconds of its clock. The default value means that no timer is running.
struct UITimerUpdateRequest {
    std::optional<double> endTime;
    std::optional<double> duration;
    Ref<const ITimeContext> timeContext;

    friend bool operator==(const UITimerUpdateRequest&, const UITimerUpdateRequest&) = default;
};

struct UIMaskSetup {
    bool isEnabled() const { return !resId || !resId->empty(); }

    std::optional<std::string> resId; // no value: use the masks of the description; empty text: no mask
    Point offset;
};

struct UISoundRequest {
    std::string soundId;
    std::string tag;
    std::optional<Point> pos;
};

struct UIEffectRequest {};
struct UIHighlightInRequest {};
struct UIHighlightOutRequest {};

struct UITooltip {
    std::string style;
    std::string res; // the id of the tooltip's text
};

// The place of a tooltip beside its owner.
struct TooltipArrange {
    std::optional<Align> align; // if empty, only the target's offset counts
    std::optional<Align> valign;
    Rectangle targetRect;
    Constraints screenPadding;
};

// The Value is for all other data: a list, a map, or a live object such as a player.
using UIData =
    std::variant<std::string, double, bool, Value, UIPosition, UISize, UIColor, UIAlpha, UIPhase, UIPhaseRange,
                 UITouchable, UIStringExt, UIStringDynamic, UICheckboxState, UIButtonUpdateRequest, UICatUpdateRequest,
                 UITimerUpdateRequest, UIMaskSetup, UISoundRequest, UIEffectRequest, UIHighlightInRequest,
                 UIHighlightOutRequest, UITooltip, TooltipArrange>;

} // namespace quintfell
