/*
 * Builds the loading screen and keeps it up to date through events. Progress events are turned
 * into a phase, go through update, and widen the visible part of the full bar if LoadingProgress
 * accepts the step. Other events change the label, the status or the colour. The layout is made in
 * fixed units, and onResize scales it and moves the title and the links to the edges of the stage.
 */
#include "app/loading/loading_screen.h"

#include "app/loading/loading_events.h"
#include "core/logger/logger.h"
#include "core/serialization/byte_reader.h"
#include "core/serialization/json.h"
#include "core/text/concat.h"
#include "environment/tracking/google_analytics_handler.h"
#include "graphics/caps.h"
#include "graphics/touch_adapters.h"
#include "platform/services/browser.h"

#include <algorithm>

namespace quintfell {

using Phase = LoadingProgress::Phase;

static constexpr Size CONTENT{1920, 1080};
static constexpr Rectangle PROGRESS_BAR{532, 868, 866, 54};
// The 946 units that have to fit into the width of the stage, while the rest of the content may be
// cut off at the sides.
static constexpr double NARROWEST = PROGRESS_BAR.width + 80; // leaves some space beside the bar
// Leaves 30 units free at the left and right of the bar, and 5 above and below.
static constexpr Rectangle BAR_GROUND{562, 873, 806, 44};    // within the bar, between its round ends
static constexpr Rectangle INFORM_LABEL_RECT{532, 790, 863, 107};
static constexpr Color INFORM_COLOR = 0xDDE8E9;
static constexpr Color BAR_GROUND_COLOR = 0xFFF1D9;
static constexpr Color PROGRESS_LABEL_FONT_ERORR_COLOR = 0xFF0000;

static std::unique_ptr<Label> centredLabel(const Rectangle& box, int size, Color color, std::string_view valign) {
    return Label::create(Archive(ValueMap{{"x", box.x},
                                          {"y", box.y},
                                          {"width", box.width},
                                          {"height", box.height},
                                          {"fontsize", size},
                                          {"color", static_cast<double>(color)},
                                          {"align", "center"},
                                          {"valign", valign}}));
}

LoadingScreen::StoreLink::StoreLink(std::string_view logo, Browser& browser, const std::string& address)
    : button(std::make_unique<TapTouchAdapter>([&browser, address] { browser.open(address); })), picture(logo) {
    picture.setTransform(Transform::scaling(1.4, 1.4));
    picture.attachTo(button);
    button.toggleHandCursor(true);
}

LoadingScreen::LoadingScreen(DisplayNode& canvas, Size stage, const LoadingProgress& progress, Browser& browser,
                             std::string_view userInfo)
    : m_progress(progress),
      m_background(canvas, stage),
      m_barGround(BAR_GROUND.width, BAR_GROUND.height, BAR_GROUND_COLOR),
      m_progressLabel(centredLabel(PROGRESS_BAR, 32, 0, "center")),
      m_statusLabel(centredLabel(INFORM_LABEL_RECT, 36, INFORM_COLOR, "top")) {
    Logger::debug(concat("DPI: ", Caps::device().screenDpi));
    m_content.attachTo(canvas);
    m_title.attachTo(m_content);
    m_barGround.attachTo(m_content);
    m_barGround.move(BAR_GROUND.x, BAR_GROUND.y);
    m_progressBack.attachTo(m_content);
    m_progressBack.move(PROGRESS_BAR.x, PROGRESS_BAR.y);
    m_filled.attachTo(m_content);
    m_filled.move(PROGRESS_BAR.x, PROGRESS_BAR.y);
    // The full bar lies at the origin of m_filled, so the clip rectangle in showProgress can start
    // at 0.
    m_progressFront.attachTo(m_filled);
    m_progressLabel->attachTo(m_content);
    addStoreLinks(browser, userInfo);
    m_statusPlate.attachTo(m_content);
    m_statusPlate.move(INFORM_LABEL_RECT.x, INFORM_LABEL_RECT.y - 8);
    m_statusLabel->attachTo(m_content);
    // Hides the plate, since there is no message yet.
    showStatus("");

    GoogleAnalyticsHandler::instance().trackScreen("LOADING");
    // Must come after addStoreLinks, because it also places the links.
    onResize(stage);
    showProgress();
    // Comes last, so that an event finds a complete screen.
    followEvents();
}

static Value storeAddresses(std::string_view userInfo) {
    try {
        return readJson(userInfo)["link"];
    } catch (const DataError&) {
        // A text that can't be read counts as one without links, so it doesn't stop the start.
        return {};
    }
}

// Adds the links to both stores, or none if an address is missing. The first link is the lowest on the screen.
void LoadingScreen::addStoreLinks(Browser& browser, std::string_view userInfo) {
    const Value addresses = storeAddresses(userInfo);
    if (addresses["appstore"].text().empty() || addresses["android"].text().empty())
        return;
    m_links.push_back(std::make_unique<StoreLink>("boot_store_apps", browser, addresses["appstore"].text()));
    m_links.push_back(std::make_unique<StoreLink>("boot_store_play", browser, addresses["android"].text()));
    for (const auto& link : m_links)
        link->button.attachTo(m_content);
}

// Returns the phase for the type of a progress event. The types count from 1, which stands for the first phase.
static Phase phaseOfType(Phase first, int type) {
    // With INDEX as the first phase, TYPE_PROGRESS_PACKS is 2 and leads to the phase after INDEX,
    // which is PACKS. The event types must therefore keep the order of the phases.
    return static_cast<Phase>(static_cast<int>(first) + type - 1);
}

void LoadingScreen::followEvents() {
    EventsQueue& events = EventsQueue::instance();
    m_subscriptions.push_back(events.subscribe<EvExpansionOverlayProgress>(
        [this](auto& event) { update(phaseOfType(Phase::EXPANSION_DOWNLOAD, event.typeProgress), event.progress); }));
    m_subscriptions.push_back(events.subscribe<EvPreloadOverlayProgress>(
        [this](auto& event) { update(phaseOfType(Phase::INDEX, event.typeProgress), event.progress); }));
    m_subscriptions.push_back(events.subscribe<EvExpansionOverlayError>([this](auto&) { showError(); }));
    m_subscriptions.push_back(events.subscribe<EvPreloadOverlayError>([this](auto&) { showError(); }));
    m_subscriptions.push_back(
        events.subscribe<EvLoadingTextReady>([this](auto& event) { m_progressLabel->update(event.text); }));
    m_subscriptions.push_back(
        events.subscribe<EvUpdateLoadingStatusMessage>([this](auto& event) { showStatus(event.message); }));
    m_subscriptions.push_back(events.subscribe<EvClearLoadingStatusMessage>([this](auto&) { showStatus(""); }));
}

void LoadingScreen::setVisible(bool visible) {
    // The background hangs on the canvas and not in m_content, because it is scaled in its own
    // way, so both have to be switched.
    m_background.setVisible(visible);
    m_content.setVisible(visible);
}

void LoadingScreen::update(Phase phase, double progress) {
    if (m_progress.update(phase, progress))
        showProgress();
}

void LoadingScreen::showProgress() {
    // Uncovers the full bar from the left: a total of 0.65 shows 562.9 of its 866 units. A total
    // just above 1 merely makes the clip wider than the bar.
    m_filled.setClipRect(Rectangle{0, 0, PROGRESS_BAR.width * m_progress.total(), PROGRESS_BAR.height});
}

void LoadingScreen::showStatus(std::string_view message) {
    m_statusLabel->update(message);
    m_statusPlate.setVisible(!message.empty());
}

void LoadingScreen::showError() {
    // Changes the colour alone. The text stays until the next EvLoadingTextReady.
    m_progressLabel->applyColor(PROGRESS_LABEL_FONT_ERORR_COLOR);
}

void LoadingScreen::onResize(Size stage) {
    m_background.onResize(stage);
    // A stage of 1080 x 1920 gets the smaller scale 1080 / 946, about 1.14, so the bar fits. On
    // 2400 x 1080 the height decides and the scale is 1.
    const double scale = std::min(stage.height / CONTENT.height, stage.width / NARROWEST);
    const double left = (stage.width - CONTENT.width * scale) / 2;
    const double top = (stage.height - CONTENT.height * scale) / 2;
    m_content.setTransform(Transform::scaling(scale, scale).translate(left, top));
    // Dividing by the scale turns stage units into content units. On the upright stage above,
    // "top" is about 344, or 301 content units, so the title moves up by that much and ends near
    // the upper edge.
    m_title.setTransform(Transform::scaling(2, 2).translate(PROGRESS_BAR.x, 10 - top / scale));

    // The lower edge of the stage in content units, less 68 for the first link.
    double y = CONTENT.height + top / scale - 68;
    for (const auto& link : m_links) {
        // If the content is wider than the stage, "left" is negative and the links move in to the
        // stage's edge. On a wider stage they stay at the edge of the content.
        link->button.move(std::max(0.0, -left / scale) + 16, y);
        y -= 70;
    }
}

} // namespace quintfell
