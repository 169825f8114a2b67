#include "app/loading_view.h"

#include "resources/res_events.h"
#include "resources/res_pack_manager.h"

namespace quintfell {

static constexpr Size BAR{240, 10};
static constexpr Color TRACK_COLOR = 0x6B4A3A;
static constexpr Color BAR_COLOR = 0xF6B24A;

LoadingView::LoadingView(std::function<void()> finished) : m_finished(std::move(finished)) {
    m_bar.attachTo(*this);
    m_bar.move(0, 44);
    EventsQueue& events = EventsQueue::instance();
    m_indexLoaded = events.subscribe<EvResIndexLoadComplete>(EvResIndexLoadComplete::OK_ID,
                                                             [this](EvResIndexLoadComplete&) { loadPreloads(); });
    m_indexFailed = events.subscribe<EvResIndexLoadComplete>(EvResIndexLoadComplete::ERROR_ID,
                                                             [this](EvResIndexLoadComplete&) { m_finished(); });
}

void LoadingView::loadPreloads() {
    m_text = Label::create(Archive(ValueMap{{"res", "texts_loader_progress"},
                                            {"width", BAR.width},
                                            {"height", 40},
                                            {"fontsize", 22},
                                            {"align", "center"},
                                            {"color", 0xFFF3DF}}));
    m_text->attachTo(*this);
    m_packs.start(ResPackManager::getPreloads(), m_finished, m_finished);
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
