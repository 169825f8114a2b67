#pragma once

#include "graphics/display_node_sorted.h"
#include "world/cat/cat_animation.h"
#include "world/effects/effect_commands.h"

#include <memory>
#include <span>
#include <string>
#include <string_view>

namespace quintfell {

class FieldBase;
struct EarnableDesc;

// Effects that play at the place of a widget. They keep only the place, so the widget may be removed before they end.

// The place of an effect among the widgets of a field. It takes no touches.
class EffectSpot final : public ISortedObject {
public:
    // If `ahead` is positive, the effect is drawn in front of widgets that stand at the same depth.
    EffectSpot(Point place, FieldBase& field, double ahead = 0);

    void enterField();
    void leaveField();

    double depth() const override { return m_node.y() + m_ahead; }
    DisplayNode& node() override { return m_node; }
    DisplayNode& clickArea() override { return m_clickArea; }

private:
    Ref<FieldBase> m_field;
    double m_ahead;
    DisplayNodePassive m_node;
    DisplayNodePassive m_clickArea;
};

// Plays a cat animation once.
class CmdPlayWidgetCatEffect final : public AnimatedCommand {
public:
    CmdPlayWidgetCatEffect(std::string_view resId, double skeletonScale, std::string_view species, Point place,
                           FieldBase& field, Juggler& juggler);

    bool tick() override;
    std::string toString(const std::string& indent) const override;

private:
    void onStart() override { m_spot.enterField(); }
    void onDone() override { m_spot.leaveField(); }

    std::string m_resId;
    std::string m_species;
    EffectSpot m_spot;
    CatAnimation m_animation;
};

// Shows a cat animation from now until stop() is called. The caller must start the effect on a juggler.
class WaitingWidgetCatEffect final : public IAnimable {
public:
    WaitingWidgetCatEffect(std::string_view resId, double skeletonScale, std::string_view species, Point place,
                           FieldBase& field);

    void stop() { m_stopped = true; }

    bool tick() override;
    void done() override { m_spot.leaveField(); }
    std::string toString() const;

private:
    std::string m_resId;
    std::string m_species;
    EffectSpot m_spot;
    CatAnimation m_animation;
    bool m_stopped = false;
};

// Plays a skeletal animation once, from now on.
class WidgetSkeletonEffect final : public IAnimable {
public:
    // Starts the effect, or nothing if the id is empty. The shift moves the picture sideways.
    static void startOptional(std::string_view resId, Point place, FieldBase& field, Juggler& juggler,
                              double shift = 0);

    WidgetSkeletonEffect(std::unique_ptr<SkeletonAnimation> animation, Point place, FieldBase& field);
    ~WidgetSkeletonEffect() override;

    bool tick() override;
    std::string toString() const;

private:
    EffectSpot m_spot;
    std::unique_ptr<SkeletonAnimation> m_animation;
};

namespace ToolsUsageEffect {

// Plays the effects of the tools that are used in a theft or an attack, one after the other, in a row that is centred
// on the place. A tool without a description or an effect leaves no gap.
void start(std::span<const EarnableDesc* const> tools, double xInterval, int framesInterval, Point place,
           FieldBase& field, Juggler& juggler);

} // namespace ToolsUsageEffect

} // namespace quintfell
