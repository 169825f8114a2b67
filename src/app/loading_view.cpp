#include "app/loading_view.h"

#include "resources/res_events.h"
#include "resources/res_pack_manager.h"

namespace quintfell {

static constexpr Size BAR{420, 10};
static constexpr Color TRACK_COLOR = 0x6B4A3A;
static constexpr Color BAR_COLOR = 0xF6B24A;

LoadingView::LoadingView(std::function<void()> finished) : m_finished(std::move(finished)) {
    m_text = Label::create(Archive(ValueMap{{"res", "texts_loader_progress"},
                                            {"width", BAR.width},
                                            {"height", 40},
                                            {"fontsize", 22},
                                            {"align", "center"},
                                            {"color", 0xFFF3DF}}));
    m_text->attachTo(*this);
    m_bar.attachTo(*this);
    m_bar.move(0, 44);

    using Event = EvResIndexLoadComplete;
    EventsQueue& events = EventsQueue::instance();
    m_indexLoaded = events.subscribe<Event>(
        Event::OK_ID, [this](Event&) { m_packs.start(ResPackManager::getPreloads(), m_finished, [this] { fail(); }); });
    m_indexFailed = events.subscribe<Event>(Event::ERROR_ID, [this](Event&) { fail(); });
}

void LoadingView::fail() {
    m_text->update("The game's content can't be loaded");
    m_bar.setVisible(false);
}

void LoadingView::tick() {
    m_bar.reset();
    m_bar.addRectangle({0, 0, BAR.width, BAR.height}, TRACK_COLOR);
    m_bar.addRectangle({0, 0, BAR.width * m_packs.progress(), BAR.height}, BAR_COLOR);
}

void LoadingView::onResize(Size stage) {
    move((stage.width - BAR.width) / 2, (stage.height - 60) / 2);
}

} // namespace quintfell
