/*
 * Wraps a resource or a description in an Exhibit, which holds the node to place, a function for
 * its bounds and a function to call once a frame. The makeExhibit for resources tests what the
 * resource is and, if nothing fits, hands its archive to the other one, which looks for a known
 * key. The small functions between them build the visual and pass it to show or showNode. The
 * functions inside an Exhibit hold plain pointers, which stay valid as long as the Exhibit's
 * "thing" owns the visual.
 */
#include "app/exhibit.h"

#include "core/logger/logger.h"
#include "core/text/concat.h"
#include "core/timers/fps.h"
#include "core/timers/timers.h"
#include "display/animation/animation.h"
#include "display/animation/animation_description.h"
#include "display/animation/composite_animation.h"
#include "display/panel/tiled_rect.h"
#include "display/particles/particle_system.h"
#include "display/progress/progress.h"
#include "display/progress/scroll_bar.h"
#include "display/skeleton/skeleton_animation.h"
#include "display/text/bitmap_label.h"
#include "display/text/label.h"
#include "display/text/native_text_input_label.h"
#include "display/text/native_text_view.h"
#include "resources/res_handler.h"
#include "resources/vector_clip.h"

#include <cmath>
#include <numbers>

namespace quintfell {

namespace {

// Returns a number that grows from 0 to 1 in the given time, again and again.
double phase(double seconds) {
    // The timer counts frames, so the seconds are turned into frames first. If FPS were 30,
    // phase(3) would take 90 frames, and frame 135 would give the rest of 1.5, which is 0.5. The
    // result falls back to 0 without reaching 1.
    return std::fmod(static_cast<double>(FrameTimer::globalTimer().time()) / (seconds * FPS), 1);
}

template <class Visual>
Exhibit show(std::shared_ptr<Visual> visual) {
    // The shared pointer to void still deletes the visual by its real type. The bounds function
    // gets a plain pointer, so the ownership lies in one place, the last member.
    return {&visual->node(), [visual = visual.get()] { return visual->bounds(); }, [] {}, visual};
}

template <class Node>
Exhibit showNode(std::shared_ptr<Node> node) {
    // For things that are nodes themselves. Their bounds are measured in the parent, so they
    // include the node's own position.
    return {node.get(), [node = node.get()] { return node->getBoundsInParent(); }, [] {}, node};
}

Exhibit play(const std::shared_ptr<IAnimatedElement>& animation) {
    Exhibit exhibit = show(animation);
    exhibit.tick = [played = animation.get()] { played->tick(); };
    return exhibit;
}

// Plays the animation again and again, with a pause of a second after each end.
Exhibit repeat(const std::shared_ptr<IAnimatedElementRestartable>& animation) {
    Exhibit exhibit = show(animation);
    // Each copy of this function has its own count of rested frames, so a copied Exhibit counts
    // its pauses separately.
    exhibit.tick = [played = animation.get(), rested = 0]() mutable {
        played->tick();
        // Counts the ticks since the end. A tick that finds the animation running sets the count
        // back to 0, which is also how it is cleared after a restart.
        rested = played->complete() ? rested + 1 : 0;
        if (rested > FPS)
            played->restart();
    };
    return exhibit;
}

// Shows a particle effect. Its source moves in a circle, so that the particles form a trail.
Exhibit showParticles(std::string_view name) {
    // The node is declared first, so it is destroyed last and outlives the particles attached to
    // it.
    struct Effect {
        DisplayNode place;
        std::shared_ptr<ParticleSystem> particles;
    };
    const auto effect = std::make_shared<Effect>();
    effect->particles = ParticleSystem::byResId(name);
    effect->particles->attachTo(effect->place);
    effect->particles->start();
    // The bounds are fixed, however far the particles fly. The source stays between 40 and 160 on
    // both axes.
    static constexpr Rectangle ROOM{0, 0, 200, 200};
    return {&effect->place, [] { return ROOM; },
            [effect = effect.get()] {
                // One round takes three seconds. At a phase of 0.25 the source is at (100, 160).
                const double angle = phase(3) * 2 * std::numbers::pi;
                effect->particles->source().move(100 + 60 * std::cos(angle), 100 + 60 * std::sin(angle));
                effect->particles->tick();
            },
            effect};
}

// Gets the whole description and not the part under a key, so one function serves the three kinds
// of progress.
Exhibit showProgress(const Archive& desc) {
    const std::shared_ptr<Progress> progress = Progress::create(desc);
    progress->node().move(0, 0); // drops the description's position, because the showcase places it
    Exhibit exhibit = show(progress);
    exhibit.tick = [moved = progress.get()] { moved->setProgress(0, phase(4)); };
    return exhibit;
}

Exhibit showScrollBar(const Archive& desc) {
    const auto bar = std::make_shared<ScrollBar>();
    bar->serialize(desc.getDesc("scrollbar"));
    return show(bar);
}

Exhibit showInput(const Archive& desc) {
    return showNode(std::make_shared<NativeTextInputLabel>(desc.getDesc("input"), [](const std::string& text) {
        Logger::info(concat("[Showcase] The player wrote: ", text));
    }));
}

Exhibit showDigits(const Archive& desc) {
    const Archive digits = desc.getDesc("digits");
    return show(std::shared_ptr(BitmapLabel::createWithText(digits, digits.getString("text"))));
}

Exhibit showTextView(const Archive& desc) {
    const Archive view = desc.getDesc("textview");
    const auto shown = std::make_shared<NativeTextView>(view);
    shown->setText(view.getString("text"));
    return showNode(shown);
}

// One kind of visible thing, and the key under which a description contains it.
struct Piece {
    // A plain function pointer follows, so a lambda in the table must not capture anything.
    std::string_view key;
    Exhibit (*make)(const Archive& desc);
};

// The order decides if a description has several of these keys: with both "picture" and "label",
// the picture is shown. Put a new key before another one if it should win against it.
constexpr Piece PIECES[] = {
    {"picture", [](const Archive& desc) { return play(std::make_shared<Animation>(desc.getString("picture"))); }},
    {"spine", [](const Archive& desc) { return play(AnimationDescription(desc).create()); }},
    {"composite", [](const Archive& desc) { return play(AnimationDescription(desc).create()); }},
    {"particles", [](const Archive& desc) { return showParticles(desc.getString("particles")); }},
    {"panel", [](const Archive& desc) { return show(std::shared_ptr(TiledRect::create(desc.getDesc("panel")))); }},
    {"label", [](const Archive& desc) { return show(std::shared_ptr(Label::create(desc.getDesc("label")))); }},
    {"digits", showDigits},
    {"textview", showTextView},
    {"input", showInput},
    {"scrollbar", showScrollBar},
    {"progressbar", showProgress},
    {"progressarrow", showProgress},
    {"progresssector", showProgress},
};

} // namespace

Exhibit makeExhibit(const IResHandler& resource, std::string_view name) {
    // The tests go from the resource's own type to the keys of its archive, and the first match
    // wins.
    if (resource.frame() || resource.res<VectorClip>())
        return play(std::make_shared<Animation>(name));
    if (resource.res<CompositeAnimationDesc>())
        return repeat(std::make_shared<CompositeAnimation>(name));
    const Archive desc = resource.asArchive();
    if (desc.hasKey("skeleton"))
        return play(SkeletonAnimation::create(name, true));
    // Both keys are needed. A description with just one of them is searched for the keys of PIECES
    // instead.
    if (desc.hasKey("config") && desc.hasKey("texture"))
        return showParticles(name);
    return makeExhibit(desc);
}

Exhibit makeExhibit(const Archive& desc) {
    for (const Piece& piece : PIECES)
        if (desc.hasKey(piece.key))
            return piece.make(desc);
    // Without a known key the node is null and "bounds" is empty, so check the node before calling
    // "bounds". The tick may still be called, as it does nothing by default.
    return {};
}

} // namespace quintfell
