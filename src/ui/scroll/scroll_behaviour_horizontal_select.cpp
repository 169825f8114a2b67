/*
 * Chooses between two neighbouring page positions at the release and eases the content to one of
 * them. A page turn without a drag uses the same curve, and coast() follows it until it is over or
 * corrected at an edge.
 */
#include "ui/scroll/scroll_behaviour_horizontal_select.h"

#include "core/math/numbers.h"

#include <cmath>

namespace quintfell {

// The value of "stopThresholdMm" is in inches, despite its name.
ScrollBehaviourHorizontalSelect::ScrollBehaviourHorizontalSelect(const Archive& archive)
    : ScrollBehaviourBase(archive),
      cfg_swipeThreshold(archive.getNumber("swipeThreshold", 0.33)),
      m_way(readEasing(archive, "easingFunc", getEasingOrElse("easeInOutQuint", {})),
            archive.getInteger("durationMs", 800), archive.getNumber("stopThresholdMm", 0.02)) {}

void ScrollBehaviourHorizontalSelect::start(const Release& release) {
    const double page = release.block.width;
    const double way = release.displacement.x;
    // With pages of 300 and a way of 450, the page passed is at 300 and the next at 600. The
    // remaining 150 exceed the default threshold of 99, so the content may move on.
    const double passed = page == 0 ? 0 : toInt32(way / page) * page;
    const double next = passed + (way > 0 ? page : -page);

    // This is the distance covered at the present speed during the whole easing: 10 units per
    // frame, at 0.06 frames per millisecond for 800 ms, give 480.
    const bool isFast = std::abs(speed().x * framesPerMillisecond() * m_way.durationMs()) > page;
    const bool isFar = std::abs(way - passed) > page * cfg_swipeThreshold;
    const auto& range = release.range;
    // Half a unit of tolerance still lets content move on if it stands at the edge of the range.
    const bool hasRoom = !range || (way > 0 ? way < range->right() + 0.5 : way > range->x - 0.5);
    if ((isFast || isFar) && hasRoom)
        m_way.start(passed, next, way);
    else
        m_way.start(next, passed, way);
}

bool ScrollBehaviourHorizontalSelect::startPage(double way) {
    m_way.start(0, way, 0);
    return true;
}

ScrollBehaviourBase::Step ScrollBehaviourHorizontalSelect::coast() {
    const Point place{m_way.value(), 0};
    Step step{.displacement = corrected(place)};
    // The last step reports the exact page position, not the place at which the movement stopped.
    if (step.displacement != place || m_way.isOverAt(place.x))
        step.end = Point{m_way.target(), 0};
    return step;
}

} // namespace quintfell
