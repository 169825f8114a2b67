/*
 * Sends an icon and a particle trail from a start point to an anchored node. tryStart() first
 * looks up the destination, then builds the trail and the flier, and gives the juggler a script of
 * two stages. flight() moves both along equal paths; arrival() runs the caller's command together
 * with the closing effects and takes the icon and the trail off the canvas. Steps of the second
 * stage own the flier and the trail through shared pointers, so both outlive tryStart().
 */
#include "world/effects/flier_effect.h"

#include "core/math/numbers.h"
#include "core/scripts/commands.h"
#include "core/scripts/frame_items.h"
#include "core/scripts/state_commands.h"
#include "display/animation/animation.h"
#include "display/particles/particle_system.h"
#include "display/trajectory/trajectories.h"
#include "graphics/node_anchors.h"
#include "resources/res_handler.h"
#include "resources/res_pack_manager.h"
#include "sound/cmd_play_sound.h"
#include "ui/ui_context.h"
#include "world/effects/effect_commands.h"

#include <cmath>
#include <numbers>

namespace quintfell {

namespace {

// The flying icon. The steps of its script keep it alive.
struct Flier {
    explicit Flier(const Archive& config) : icon(config.getString("icon")) {
        readAndApplyPosition(config, "iconOffset", iconPlace);
        iconPlace.attachTo(node);
        distorted.attachTo(iconPlace);
        icon.attachTo(distorted);
    }

    // Each node has its own job: the flight moves `node`, the configured offset sits in
    // `iconPlace`, and fades change `distorted`. On a single node, these changes would overwrite
    // each other.
    DisplayNodePassive node;
    DisplayNode iconPlace;
    DisplayNode distorted;
    Animation icon;
};

// Makes the scripts for the two stages of a flight.
struct FlierScript {
    std::shared_ptr<ICommand> flight() const {
        auto stage = std::make_shared<CmdParallel>();
        addDistortion(*stage, "fadeIn");
        addEffect(*stage, "startEffect", from);
        // The icon and the source of the trail each need a trajectory, because a command owns its
        // trajectory alone. Equal ends, frames and easing keep the two together.
        for (DisplayNode* moved : std::initializer_list<DisplayNode*>{&flier->node, &trail->source()}) {
            auto way = std::make_unique<EasingTrajectory>(from, to, config.getInteger("frames"),
                                                          getEasingOrElse("easeInQuad", {}));
            stage->addCommand(std::make_shared<CmdPlayTrajectory>(std::move(way), *moved, world.juggler()));
        }
        return stage;
    }

    std::shared_ptr<ICommand> arrival(std::shared_ptr<ICommand> onArrival) const {
        // The caller's command is one of the parallel steps, so it doesn't wait for the fade or
        // the last particles.
        auto stage = std::make_shared<CmdParallel>(Commands{std::move(onArrival)});
        if (const std::string signal = config.getString("signal"); !signal.empty())
            stage->addCommand(std::make_shared<CmdDispatchNamedSignal>(signal, world.signals()));
        if (const std::string sound = config.getString("sound"); !sound.empty())
            stage->addCommand(std::make_shared<CmdPlaySound>(sound));
        addEffect(*stage, "endEffect", to);

        auto iconExit = std::make_shared<CmdSequential>();
        addDistortion(*iconExit, "fadeOut");
        // The icon may be detached only after the fade, hence the sequence. The captured pointer
        // also keeps the flier alive during the fade, as CmdPlayDistortion holds only a Ref to its
        // node.
        iconExit->addCommand(std::make_shared<CmdCustom>([flier = flier] { flier->node.detachFromParent(); }));
        stage->addCommand(iconExit);

        // After the stop, the trail stays attached for the longest life of a particle, so that
        // those already in the air can fade out. Detaching it at once would make them vanish.
        stage->addCommand(std::make_shared<CmdSequential>(
            Commands{std::make_shared<CmdCustom>([trail = trail] { trail->stop(); }),
                     std::make_shared<CmdPauseMs>(world.juggler(), toInt32(trail->maxParticleLifepan())),
                     std::make_shared<CmdCustom>([trail = trail] { trail->detachFromParent(); })}));
        return stage;
    }

    // A template, because the fade-in goes into a CmdParallel and the fade-out into a
    // CmdSequential. Without a resource id, no step is added.
    template <class Steps>
    void addDistortion(Steps& steps, std::string_view key) const {
        if (const std::string resId = config.getString(key); !resId.empty())
            steps.addCommand(std::make_shared<CmdPlayDistortion>(resId, flier->distorted, world.juggler()));
    }

    void addEffect(CmdParallel& stage, std::string_view key, Point where) const {
        if (const std::string resId = config.getString(key); !resId.empty())
            stage.addCommand(std::make_shared<CmdPlaySkeletonAnimation>(resId, canvas, where, world.juggler()));
    }

    // Refers to a local variable of tryStart(). A step that runs later must copy the values it
    // needs and not capture this reference.
    const Archive& config;
    UIContext& world;
    DisplayNode& canvas;
    Point from;
    Point to;
    std::shared_ptr<Flier> flier;
    std::shared_ptr<ParticleSystem> trail;
};

} // namespace

bool FlierEffect::tryStart(std::string_view configId, Point from, std::shared_ptr<ICommand> onArrival, UIContext& world,
                           DisplayNode& canvas) {
    const Archive config = ResPackManager::getHandler(configId).asArchive();
    const DisplayNode* destination = world.anchors().findFirst(config.getString("anchor"));
    if (!destination)
        return false;
    from = from + config.getPoint("startOffset");
    const Point to = destination->localToGlobal();

    const auto trail = ParticleSystem::byResId(config.getString("particles"));
    trail->attachTo(canvas);
    trail->source().move(from.x, from.y);
    // The trail points back along the flight. For a flight to the right, atan2 gives 0 and the
    // angle is -pi, which is left. For one straight down, with y growing downwards, atan2 gives
    // -pi/2 and the angle is -pi/2, which is up.
    trail->setEmitAngle(-std::numbers::pi - std::atan2(from.y - to.y, to.x - from.x));
    trail->start();
    world.juggler().start(trail);

    const auto flier = std::make_shared<Flier>(config);
    flier->node.move(from.x, from.y);
    flier->node.attachTo(canvas);

    const FlierScript script{config, world, canvas, from, to, flier, trail};
    world.juggler().start(
        std::make_shared<ScriptPlayer>(Commands{script.flight(), script.arrival(std::move(onArrival))}, "FlierEffect"));
    return true;
}

} // namespace quintfell
