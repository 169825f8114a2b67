#pragma once

#include "core/math/geometry.h"
#include "core/serialization/value.h"
#include "core/timers/time_context.h"
#include "ui/layout/layout_format.h"

#include <optional>
#include <string>
#include <variant>

// What links push into controls. A plain text or number means whatever the control makes of it; the others say exactly
// what is asked. Each kind of control takes the kinds that it knows and ignores the rest.

namespace quintfell {

// An axis that is not given stays as it is.
struct UIPosition {
    std::optional<double> x;
    std::optional<double> y;
    bool global = false; // on the stage, and not in the parent
};

struct UISize {
    static constexpr double NOT_SET = -2;

    // Fixes the size of the format; true when that has changed it.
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

// A text that needs the fallback font.
struct UIStringExt {
    std::string text;
};

// A text that is shown as it stands, also by a control that expects the ids of texts.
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
    std::string transitionDir = "none"; // or "next", "prev"
};

// A timer in milliseconds of its clock. Made without arguments it says that none runs.
struct UITimerUpdateRequest {
    std::optional<double> endTime;
    std::optional<double> duration;
    Ref<const ITimeContext> timeContext;

    friend bool operator==(const UITimerUpdateRequest&, const UITimerUpdateRequest&) = default;
};

struct UIMaskSetup {
    bool isEnabled() const { return !resId || !resId->empty(); }

    std::optional<std::string> resId; // none: the masks of the description; empty: no masking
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
    std::string res; // the id of its text
};

// Where a tooltip lies beside its owner.
struct TooltipArrange {
    std::optional<Align> align; // none: by the target's offset alone
    std::optional<Align> valign;
    Rectangle targetRect;
    Constraints screenPadding;
};

// A Value carries what is neither text, number nor boolean: a list, a map, a live object such as a player.
using UIData =
    std::variant<std::string, double, bool, Value, UIPosition, UISize, UIColor, UIAlpha, UIPhase, UIPhaseRange,
                 UITouchable, UIStringExt, UIStringDynamic, UICheckboxState, UIButtonUpdateRequest, UICatUpdateRequest,
                 UITimerUpdateRequest, UIMaskSetup, UISoundRequest, UIEffectRequest, UIHighlightInRequest,
                 UIHighlightOutRequest, UITooltip, TooltipArrange>;

} // namespace quintfell
