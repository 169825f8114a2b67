/*
 * Turns button taps and slider drags into a phase from 0 to 1 and places the slider at that share
 * of the way between two points. Both go through scrollTo(), which also passes the phase to the
 * linked helper. Reading, linking and update() use setPhase() alone, so they move the slider
 * without writing back to the helper.
 */
#include "display/progress/scroll_bar.h"

#include "core/math/math_utils.h"
#include "core/math/numbers.h"

#include <cmath>
#include <utility>

namespace quintfell {

// The callbacks hold `this`, so the handle has to stay at the address where it was built.
ScrollHandle::ScrollHandle(const MakeAdapter& makeAdapter)
    : m_node(makeAdapter({.onHoverOn = [this] { show(m_looks[1]); },
                          .onPushOn = [this] { show(m_looks[2]); },
                          .onHoverOff = [this] { show(m_looks[0]); }})) {
    m_node.toggleHandCursor(true);
    show(m_looks[0]);
}

void ScrollHandle::serialize(const Archive& archive) {
    const std::array keys{"normal", "hover", "push"};
    for (std::size_t i = 0; i < keys.size(); ++i)
        m_looks[i].serialize(archive.getDesc(archive.hasKey(keys[i]) ? keys[i] : keys[0]));
}

void ScrollHandle::show(Animation& look) {
    m_node.clear();
    look.attachTo(m_node);
}

static ScrollHandle::MakeAdapter button(std::function<void()> onTap) {
    return [onTap = std::move(onTap)](ButtonTouchCallbacks looks) {
        looks.onTap = onTap;
        return std::make_unique<FullTouchAdapter>(std::move(looks));
    };
}

ScrollBar::ScrollBar()
    : m_buttonDec(button([this] { scrollTo(m_phase - step()); })),
      m_buttonInc(button([this] { scrollTo(m_phase + step()); })),
      m_slider([this](ButtonTouchCallbacks looks) {
          // drag() adds its offset to the phase kept here, so the movement counts from where the
          // slider stood when it was pressed.
          const auto push = [this, showPushed = std::move(looks.onPushOn)] {
              showPushed();
              m_startDragPhase = m_phase;
          };
          return std::make_unique<DragTouchAdapter>([this](double dx, double dy) { drag(dx, dy); },
                                                    std::move(looks.onHoverOn), push, std::move(looks.onHoverOff));
      }) {
    m_back.node().toggleTouchable(false);
    m_back.attachTo(m_root);
    const auto follow = [this](Animation& picture) {
        m_pictures.push_back(picture.setOnResUpdateCallBack([this] {
            if (!m_reading)
                notifyResUpdated();
        }));
    };
    follow(m_back);
    for (ScrollHandle* handle : {&m_buttonDec, &m_buttonInc, &m_slider}) {
        handle->node().attachTo(m_root);
        for (Animation& look : handle->looks())
            follow(look);
    }
}

void ScrollBar::serialize(const Archive& archive) {
    // While this is set, the pictures' own notices are held back. One notice at the end replaces
    // them.
    m_reading = true;
    m_back.serialize(archive.getDesc("back"));
    readAndApplyPosition(archive, "backPos", m_back);
    for (const auto& [button, key] : {std::pair{&m_buttonDec, "buttonDec"}, {&m_buttonInc, "buttonInc"}}) {
        const Archive description = archive.getDesc(key);
        button->serialize(description);
        readAndApplyPosition(description, "pos", button->node());
    }
    const Archive slider = archive.getDesc("slider");
    m_slider.serialize(slider);
    m_posMin = slider.getPoint("posMin");
    m_posMax = slider.getPoint("posMax");
    setPhase(m_phase);
    m_reading = false;
    notifyResUpdated();
}

void ScrollBar::safeLink(Ref<IScrollHelper> helper) {
    m_link = std::move(helper);
    update();
}

void ScrollBar::update() {
    setPhase(m_link ? m_link->phase() : m_phase);
}

// Trimming comes after rounding, so the result stays within 0 and 1. With posMin (10, 0), posMax
// (10, 200) and a phase of 0.25, the slider goes to (10, 50).
void ScrollBar::setPhase(double phase) {
    const double snapped = m_discrete ? MathUtils::roundBy(phase, step()) : phase;
    m_phase = MathUtils::trimNumber(snapped, 0, 1);
    const Point place = m_posMin + (m_posMax - m_posMin) * m_phase;
    m_slider.node().move(toInt32(place.x), toInt32(place.y));
}

void ScrollBar::scrollTo(double phase) {
    setPhase(phase);
    // The helper gets m_phase, not the argument, so it sees the rounded and trimmed value.
    if (m_link)
        m_link->setPhase(m_phase);
}

void ScrollBar::drag(double dx, double dy) {
    const Point track = m_posMax - m_posMin;
    const bool horizontal = std::abs(track.x) > std::abs(track.y);
    const double length = horizontal ? track.x : track.y;
    if (length != 0)
        scrollTo(m_startDragPhase + (horizontal ? dx : dy) / length);
}

} // namespace quintfell
