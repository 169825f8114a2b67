/*
 * Plays cat and skeletal animations in the depth order of a field's widgets. Each effect owns an
 * EffectSpot, whose node carries the animation and which is inserted into the field's widget
 * container. The juggler ticks the effect until its animation is complete or, for the waiting cat,
 * until stop() was called. The cat effects take their spot out of the container when they are
 * done.
 */
#include "world/effects/widget_effects.h"

#include "core/scripts/frame_items.h"
#include "core/text/concat.h"
#include "display/skeleton/skeleton_animation.h"
#include "servermodel/config/descriptions.h"
#include "world/field/field_base.h"

namespace quintfell {

// The extra depth settles ties: at y 200 with `ahead` 1, the spot has depth 201 and a widget at
// 200 stays behind it.
EffectSpot::EffectSpot(Point place, FieldBase& field, double ahead) : m_field(field), m_ahead(ahead) {
    m_node.move(place.x, place.y);
}

void EffectSpot::enterField() {
    // The field may be destroyed while an effect still runs. Then the Ref is empty, and there is
    // no container to enter or leave.
    if (m_field)
        m_field->widgetsContainer().insert(*this);
}

void EffectSpot::leaveField() {
    if (m_field)
        m_field->widgetsContainer().remove(*this);
}

// The spot is initialized before the animation, which needs its node. It enters the field only in
// onStart(), so a command that waits its turn in a script shows nothing yet.
CmdPlayWidgetCatEffect::CmdPlayWidgetCatEffect(std::string_view resId, double skeletonScale, std::string_view species,
                                               Point place, FieldBase& field, Juggler& juggler)
    : AnimatedCommand(juggler),
      m_resId(resId),
      m_species(species),
      m_spot(place, field, 1),
      m_animation(m_spot.node(), resId, skeletonScale, species) {}

bool CmdPlayWidgetCatEffect::tick() {
    m_animation.tick();
    return m_animation.complete();
}

std::string CmdPlayWidgetCatEffect::toString(const std::string&) const {
    return reportInstance("CmdPlayWidgetCatEffect", m_resId, m_species);
}

WaitingWidgetCatEffect::WaitingWidgetCatEffect(std::string_view resId, double skeletonScale, std::string_view species,
                                               Point place, FieldBase& field)
    : m_resId(resId),
      m_species(species),
      m_spot(place, field),
      m_animation(m_spot.node(), resId, skeletonScale, species) {
    // Unlike the command above, this effect enters the field on construction. Without a juggler it
    // would stand still and never leave.
    m_spot.enterField();
}

bool WaitingWidgetCatEffect::tick() {
    m_animation.tick();
    // stop() only sets the flag, so the cat stays on the field until the next tick ends the
    // effect.
    return m_stopped;
}

std::string WaitingWidgetCatEffect::toString() const {
    return reportInstance("WaitingWidgetCatEffect", m_resId, m_species);
}

void WidgetSkeletonEffect::startOptional(std::string_view resId, Point place, FieldBase& field, Juggler& juggler,
                                         double shift) {
    if (resId.empty())
        return;
    auto animation = SkeletonAnimation::create(resId, false);
    animation->node().move(shift, 0);
    juggler.start(std::make_shared<WidgetSkeletonEffect>(std::move(animation), place, field));
}

WidgetSkeletonEffect::WidgetSkeletonEffect(std::unique_ptr<SkeletonAnimation> animation, Point place, FieldBase& field)
    : m_spot(place, field), m_animation(std::move(animation)) {
    m_animation->attachTo(m_spot.node());
    m_spot.enterField();
}

WidgetSkeletonEffect::~WidgetSkeletonEffect() = default;

bool WidgetSkeletonEffect::tick() {
    m_animation->tick();
    return m_animation->complete();
}

std::string WidgetSkeletonEffect::toString() const {
    return reportInstance("WidgetSkeletonEffect", m_animation->debug_resId());
}

void ToolsUsageEffect::start(std::span<const EarnableDesc* const> tools, double xInterval, int framesInterval,
                             Point place, FieldBase& field, Juggler& juggler) {
    // Collects the playable effects first, because the centring below needs their final number.
    std::vector<std::string> effects;
    for (const EarnableDesc* tool : tools)
        if (tool && !tool->usageEffect.empty())
            effects.push_back(tool->usageEffect);

    const int count = static_cast<int>(effects.size());
    for (int i = 0; i < count; ++i) {
        // Spreads the row evenly around the place. With an interval of 40, three effects get -40,
        // 0 and 40, and two get -20 and 20. The division by 2.0 keeps the half step that an
        // integer division would lose.
        const double shift = xInterval * (i - (count - 1) / 2.0);
        // The id is copied because `effects` is gone when a delayed call runs. The field is
        // captured by reference, so the call is wrapped in whileAlive().
        const auto play = [resId = effects[i], place, shift, &field, &juggler] {
            WidgetSkeletonEffect::startOptional(resId, place, field, juggler, shift);
        };
        juggler.start(std::make_shared<DelayedCall>(i * framesInterval, whileAlive(field, play)));
    }
}

} // namespace quintfell
