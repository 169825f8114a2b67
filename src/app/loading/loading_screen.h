#pragma once

#include "app/loading/backdrop.h"
#include "app/loading/loading_progress.h"
#include "display/animation/animation.h"
#include "display/panel/filled_rect.h"
#include "display/text/label.h"
#include "graphics/display_node_touch.h"

#include <memory>
#include <string>
#include <vector>

namespace quintfell {

class Browser;

// Covers the game while it starts. It shows the title, a progress bar that follows the loading events, the reason for a
// pause, and links to the app stores. The layout has 1920 x 1080 units and fills the height of the stage. On an upright
// phone it is scaled down until the bar fits the width; the title stays at the top and the links at the bottom.
class LoadingScreen {
public:
    // The progress is what the start has reached before this screen. The user info is the JSON text of the launch. Its
    // "link" may contain the addresses of the game in the app stores.
    LoadingScreen(DisplayNode& canvas, Size stage, const LoadingProgress& progress, Browser& browser,
                  std::string_view userInfo);

    bool visible() const { return m_content.visible(); }
    void setVisible(bool visible);

    void update(LoadingProgress::Phase phase, double progress);
    void onResize(Size stage);

private:
    struct StoreLink {
        StoreLink(std::string_view logo, Browser& browser, const std::string& address);

        DisplayNodeTouch button;
        Animation picture;
    };

    void addStoreLinks(Browser& browser, std::string_view userInfo);
    void followEvents();
    void showProgress();
    void showStatus(std::string_view message);
    void showError();

    LoadingProgress m_progress;
    Backdrop m_background;
    DisplayNode m_content;
    Animation m_title{"boot_title"};
    FilledRect m_barGround; // the dark label can be read on it before the bar's picture is decoded
    Animation m_progressBack{"boot_progress_back"};
    Animation m_progressFront{"boot_progress_front"};
    DisplayNode m_filled;
    std::unique_ptr<Label> m_progressLabel;
    Animation m_statusPlate{"boot_status_plate"};
    std::unique_ptr<Label> m_statusLabel;
    std::vector<std::unique_ptr<StoreLink>> m_links;
    std::vector<Subscription> m_subscriptions;
};

} // namespace quintfell
