/*
 * Plays queued scenes one after another. startNextScene() takes a scene from the queue and builds
 * its elements, tick() pauses once they have all appeared, and resume() goes on to the next scene
 * or ends the movie. Elements that don't stay for the next scene move behind the fader and belong
 * to the fade from then on. The flags for scene and pause are set before statusChanged() fires, so
 * observers see the new state.
 */
#include "world/movie/movie_screen.h"

#include "core/logger/logger.h"
#include "core/scripts/commands.h"
#include "core/scripts/frame_items.h"
#include "core/text/concat.h"
#include "graphics/touch_adapters.h"
#include "resources/res_pack_manager.h"
#include "servermodel/config/game_options.h"
#include "ui/state/ui_globals_cache.h"

#include <algorithm>

namespace quintfell {

// One figure of a scene, or its background.
class MovieElement {
public:
    explicit MovieElement(const Archive& description)
        : m_stand(description.getString("stand")),
          m_transit(description.getString("transit")),
          m_next(description.getString("next")) {
        play(description.getString("appear"), false);
    }

    DisplayNode& node() { return m_node; }
    bool isDone() const { return m_isDone; }

    void tick() {
        m_animation->tick();
        if (m_isDone || !m_animation->complete())
            return;
        // Remains true from here on, so the standing animation may repeat without holding up the
        // scene.
        m_isDone = true;
        play(m_stand, true);
    }

    // Keeps the element for the next scene if its description says how, and returns whether it does so. Works only
    // once.
    bool promote() {
        if (m_transit.empty() || m_next.empty())
            return false;
        // Emptying m_transit makes a second call return false, so an element outlives at most one
        // change of scene. m_isDone isn't reset, so an element that has already appeared doesn't
        // delay the next pause.
        m_animation->test_transit(std::exchange(m_transit, {}), m_next);
        return true;
    }

private:
    void play(const std::string& animationId, bool cyclic) {
        m_animation = SkeletonAnimation::create(animationId, cyclic);
        m_animation->attachTo(m_node);
    }

    std::string m_stand;
    std::string m_transit;
    std::string m_next;
    bool m_isDone = false;
    DisplayNode m_node;
    std::unique_ptr<SkeletonAnimation> m_animation;
};

MovieScreen::Config MovieScreen::Config::read(const Archive& archive) {
    // The values are matched by position and must keep the order of the fields in Config.
    return {archive.getPoint("baseSize"), archive.getInteger("fadeDuration"), archive.getString("framesAnim"),
            textsOf(archive.getArray("hud")), UIAction::createList(archive, "backButtonActions")};
}

MovieScreen::MovieScreen(Juggler& juggler, DisplayNode& layer, Size stage)
    : m_juggler(juggler),
      m_stage(stage),
      m_config(GameOptions::MOVIE_SCREEN_CONF),
      m_canvas(std::make_unique<TapTouchAdapter>([this] { resume(); })),
      m_configObserver(m_config.updated().addObserver([this] { layOut(); })) {
    // The order sets the depth: old elements, fader, current scene, bars. The list type is spelled
    // out because it can't be deduced from pointers to different classes.
    for (DisplayNode* part : std::initializer_list<DisplayNode*>{&m_back, &m_fader, &m_front, &m_bars[0], &m_bars[1]})
        part->attachTo(m_canvas);
    m_hud.attachTo(m_canvas);
    if (!m_config->framesAnim.empty()) {
        m_frames = SkeletonAnimation::create(m_config->framesAnim, true);
        m_frames->attachTo(m_front);
    }
    m_canvas.setVisible(false);
    m_canvas.attachTo(layer);
    layOut();
}

// Defined here because destroying m_elements needs the complete type MovieElement, which the
// header only declares.
MovieScreen::~MovieScreen() = default;

void MovieScreen::activate() {
    m_canvas.setVisible(true);
    m_hud.show(m_config->hud);
    // With an empty queue, a scene that was left unfinished stays as it was.
    if (!m_queue.empty())
        startNextScene();
}

void MovieScreen::deactivate() {
    m_hud.hide();
    m_canvas.setVisible(false);
}

void MovieScreen::tick() {
    if (m_frames && m_canvas.visible())
        m_frames->tick();
    // Unlike the frames, the elements also move while the canvas is hidden, so a scene can reach
    // its pause there.
    for (const auto& element : m_elements)
        element->tick();
    // A scene without elements counts as done and pauses at the next tick. The check of m_isPaused
    // lets the signal fire once per pause.
    if (!m_isInScene || m_isPaused || !std::ranges::all_of(m_elements, &MovieElement::isDone))
        return;
    m_isPaused = true;
    m_prevSubtitleId = m_subtitleId;
    m_statusChanged.dispatch();
}

void MovieScreen::onResize(Size stage) {
    m_stage = stage;
    layOut();
}

void MovieScreen::queueMovie(std::string_view movieId) {
    const std::vector<Archive> scenes = ResPackManager::getHandler(movieId).asArchive().getDescs("scenes");
    if (scenes.empty()) {
        Logger::warning(concat("[MovieScreen][queueMovie] no scenes: ", movieId));
        // The signal lets a command from play() notice that there is nothing to wait for.
        return m_statusChanged.dispatch();
    }
    m_queue.insert(m_queue.end(), scenes.begin(), scenes.end());
    if (m_canvas.visible())
        startNextScene();
}

std::shared_ptr<ICommand> MovieScreen::play(const std::string& movieId) {
    // The wait is for an idle screen, not for this movie, so movies queued in the meantime prolong
    // it. Both functions capture this, so the command must not run after the screen is gone.
    return std::make_shared<CmdSequential>(
        Commands{std::make_shared<CmdCustom>([this, movieId] { queueMovie(movieId); }, "queue " + movieId),
                 std::make_shared<CmdWaitCondition>([this] { return isIdle(); }, m_statusChanged)});
}

void MovieScreen::resume() {
    // A tap while the elements are still appearing has no effect.
    if (!std::exchange(m_isPaused, false))
        return;
    if (!m_queue.empty())
        return startNextScene();
    m_isInScene = false;
    fadeOutElements(std::exchange(m_elements, {}));
    m_statusChanged.dispatch();
}

void MovieScreen::startNextScene() {
    // Must come before the new elements are added, or they would be sorted out with the old ones.
    // The caller makes sure that the queue isn't empty.
    letTransitsStay();
    const Archive scene = std::move(m_queue.front());
    m_queue.pop_front();
    m_subtitleId = scene.getString("subtitle");
    for (const Archive& description : scene.getDescs("elements"))
        m_elements.emplace_back(std::make_unique<MovieElement>(description))->node().attachTo(m_front);
    // Attached again to stay above the elements just added.
    if (m_frames)
        m_frames->attachTo(m_front);
    m_isInScene = true;
    m_isPaused = false;
    m_statusChanged.dispatch();
}

void MovieScreen::letTransitsStay() {
    Elements leaving;
    // The exchange empties m_elements first, so the loop can refill it while walking through the
    // old list. If only B of A, B, C has a transit, B stays and A and C leave.
    for (auto& element : std::exchange(m_elements, {})) {
        Elements& goal = element->promote() ? m_elements : leaving;
        goal.push_back(std::move(element));
    }
    fadeOutElements(std::move(leaving));
}

// Moves the elements behind the fader. The fade owns them, and destroys them when it ends.
void MovieScreen::fadeOutElements(Elements leaving) {
    for (const auto& element : leaving)
        element->node().attachTo(m_back);
    // The callback does nothing but own the elements. They sit behind a shared pointer because a
    // vector of unique pointers can't be copied, as a copyable callback requires. They are no
    // longer in m_elements, so tick() doesn't move them during the fade.
    m_juggler.start(std::make_shared<FadeEffect>(m_fader, 0, 1, m_config->fadeDuration, true,
                                                 [kept = std::make_shared<Elements>(std::move(leaving))] {}));
}

void MovieScreen::layOut() {
    const auto [width, height] = m_stage;
    const Point base = m_config->baseSize;
    // The lower limit of 1 prevents a division by zero if the base size is 0.
    const double scaleX = width / std::max(base.x, 1.0);
    const double scaleY = height / std::max(base.y, 1.0);
    const double scale = std::min(scaleX, scaleY);
    // The smaller scale fits the whole picture, and the bars share the rest. A stage of 1000 by
    // 500 and a base of 1000 by 400 give scale 1 and bars of 1000 by 50, the second one at y 450.
    const Size bar =
        scaleX < scaleY ? Size{width, (height - base.y * scale) / 2} : Size{(width - base.x * scale) / 2, height};
    for (FilledRect& each : m_bars)
        each.reset(bar.width, bar.height);
    m_bars[1].move(width - bar.width, height - bar.height);
    // Puts the origin of the scenes in the middle of the stage. The fader isn't scaled and covers
    // the full stage.
    for (DisplayNode* scene : {&m_back, &m_front})
        scene->setTransform(Transform::scaling(scale, scale).translate(width / 2, height / 2));
    m_fader.reset(width, height);
    UIGlobalsCache::instance().namedSizes().update(UIOptions::MOVIE_SCREEN_BAR_SIZE_NAME, bar);
}

} // namespace quintfell
