#pragma once

#include "core/events/signal.h"
#include "display/panel/filled_rect.h"
#include "display/skeleton/skeleton_animation.h"
#include "graphics/display_node_touch.h"
#include "resources/loaded_config.h"
#include "world/field/windows_group.h"
#include "world/screen.h"

#include <array>
#include <deque>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

namespace quintfell {

class Juggler;
class MovieElement;

// Shows cut-scenes. The elements of a scene appear and then stand until the player taps. The next scene appears in
// front of a fader, behind which the old elements fade to black. The picture keeps its proportions, between two black
// bars.
class MovieScreen final : public IScreen {
public:
    // The juggler must outlive the screen.
    MovieScreen(Juggler& juggler, DisplayNode& layer, Size stage);
    ~MovieScreen() override;

    void activate() override;
    void deactivate() override;
    void tick() override;
    void onResize(Size stage) override;
    BackButtonResult handleBackButton() override { return useActions(m_canvas.visible(), m_config->backButtonActions); }

    // Adds the scenes of a movie to the queue. If the screen is shown, the next scene of the queue begins at once, even
    // if another one is still playing. Otherwise it begins when the screen is shown. A movie without scenes is over at
    // once.
    void queueMovie(std::string_view movieId);

    // Returns a command that queues the movie and ends when the screen is idle again.
    std::shared_ptr<ICommand> play(const std::string& movieId);

    // Ends a pause: starts the next scene, or ends the movie after the last one.
    void resume();

    bool isIdle() const { return !m_isInScene && m_queue.empty(); }
    bool isOnPause() const { return m_isPaused; }
    const std::string& subtitleId() const { return m_subtitleId; }
    const std::string& prevSubtitleId() const { return m_prevSubtitleId; } // the subtitle at the last pause

    // Fires when a scene has started or paused, and when the movie has ended.
    IObservable& statusChanged() { return m_statusChanged; }

private:
    struct Config {
        static Config read(const Archive& archive);

        Point baseSize;
        int fadeDuration = 0;
        std::string framesAnim; // a decoration that is drawn over all scenes
        std::vector<std::string> hud;
        UIActions backButtonActions;
    };

    using Elements = std::vector<std::unique_ptr<MovieElement>>;

    void startNextScene();
    void letTransitsStay();
    void fadeOutElements(Elements leaving);
    void layOut();

    Juggler& m_juggler;
    Size m_stage;
    LoadedConfig<Config> m_config;
    DisplayNodeTouch m_canvas;
    DisplayNode m_back;
    FilledRect m_fader{0, 0, 0};
    DisplayNode m_front;
    std::array<FilledRect, 2> m_bars{{{0, 0, 0}, {0, 0, 0}}};
    std::unique_ptr<SkeletonAnimation> m_frames;
    WindowsGroup m_hud;

    std::deque<Archive> m_queue;
    Elements m_elements;
    bool m_isInScene = false;
    bool m_isPaused = false;
    std::string m_subtitleId;
    std::string m_prevSubtitleId;
    Signal m_statusChanged;
    Subscription m_configObserver;
};

} // namespace quintfell
