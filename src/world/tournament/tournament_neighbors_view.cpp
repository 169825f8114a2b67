#include "world/tournament/tournament_neighbors_view.h"

#include "core/logger/logger.h"
#include "core/math/math_utils.h"
#include "core/math/numbers.h"
#include "core/text/concat.h"
#include "servermodel/config/game_options.h"
#include "ui/embedding/ui_composite_element.h"
#include "ui/state/ui_globals_cache.h"
#include "ui/window/ui_dispatcher.h"

#include <algorithm>
#include <cmath>
#include <utility>

namespace quintfell {

// How far the clip rectangle reaches to both sides: the column is cut off only at its top and bottom.
static constexpr double UNCLIPPED_SIDE = 10000;

namespace {

// A panel that is arranged in the same frame in which it has changed. Its links update it after its tick. If it were
// arranged only at the next tick, a row with a new entry would be drawn in a heap for one frame.
class RankingPanel final : public UICompositeElement {
public:
    using UICompositeElement::UICompositeElement;

    void needArrange() override {
        UICompositeElement::needArrange();
        if (UIDispatcher* windows = UIDispatcher::instance())
            windows->schedule(*this, [this] { arrangeIfNeeded(); });
    }
};

} // namespace

// Returns the index of the player's slot, or -1 if there is none.
static int findMySlot(const NeighborSlots& slots) {
    const auto found = std::ranges::find_if(slots, [](const auto& slot) { return !slot; });
    return found != slots.end() ? static_cast<int>(found - slots.begin()) : -1;
}

// Removes the first slots, so that no more than `mostAbove` are left above the player's. Returns the new index of the
// player's slot.
static int trimAboveMySlot(NeighborSlots& slots, int mostAbove) {
    slots.erase(slots.begin(), slots.begin() + std::max(findMySlot(slots) - mostAbove, 0));
    return findMySlot(slots);
}

TournamentNeighborsView::Config TournamentNeighborsView::Config::read(const Archive& archive) {
    const auto count = [&](std::string_view key) { return std::max(archive.getInteger(key), 0); };
    return {.neighborPanel = archive.getString("neighborPanel"),
            .myPanel = archive.getString("myPanel"),
            .visibleElementsNum = count("visibleElementsNum"),
            .neighborsBeforeMe = count("neighborsBeforeMe"),
            .vSpacing = archive.getNumber("vSpacing"),
            .myPanelTransitionSpeed = archive.getNumber("myPanelTransitionSpeed"),
            .fadingFrames = count("fadingFrames"),
            .pace = {count("scrollStepFramesMin"), count("scrollStepFramesMax")},
            .maxScroll = count("maxScroll")};
}

TournamentNeighborsView::TournamentNeighborsView()
    : VisualElement("tournamentNeighbors"), m_config(GameOptions::TOURNAMENT_NEIGHBORS_CONFIG) {
    m_canvas.attachTo(root());
}

TournamentNeighborsView::~TournamentNeighborsView() = default;

void TournamentNeighborsView::init() {
    if (m_config->myPanel.empty())
        return;
    const Archive skin = UIGlobalsCache::instance().options().writeSkinTo({});
    const int slots = m_config->visibleElementsNum;
    for (int index = 0; index <= slots; ++index) {
        m_neighborPanels.push_back(std::make_unique<RankingPanel>(m_config->neighborPanel, skin.with("^index", index)));
        m_neighborPanels.back()->node().attachTo(m_canvas);
    }
    m_myPanel = std::make_unique<RankingPanel>(m_config->myPanel, skin);
    m_myPanel->node().attachTo(m_canvas);
    m_slotHeight = m_myPanel->bounds().height;
    m_bounds = {0, 0, m_myPanel->bounds().width, slots * m_slotHeight + std::max(slots - 1, 0) * m_config->vSpacing};
    m_canvas.setClipRect(Rectangle{-UNCLIPPED_SIDE, m_bounds.y, 2 * UNCLIPPED_SIDE, m_bounds.height});
    performNeighborsLayout();
}

void TournamentNeighborsView::close() {
    for (const auto& panel : m_neighborPanels)
        panel->close();
    if (m_myPanel)
        m_myPanel->close();
}

bool TournamentNeighborsView::isFake(const TournamentNeighbor& neighbor) {
    return neighbor.description.get() == &UserDescription::empty();
}

// The player's panel shows a part of the change by gliding. The column scrolls by the rest.
void TournamentNeighborsView::prepare(NeighborSlots shown, NeighborSlots next, std::int32_t rankChange) {
    if (findMySlot(shown) < 0 || findMySlot(next) < 0)
        return Logger::error(concat("[TournamentNeighborsView][prepare][my index not found][prev: ", findMySlot(shown),
                                    " next: ", findMySlot(next), "]"));
    const int from = trimAboveMySlot(shown, m_config->neighborsBeforeMe);
    const int to = trimAboveMySlot(next, m_config->neighborsBeforeMe);
    m_scheduledScroll = std::clamp(wrappedDifference(rankChange, to - from), -m_config->maxScroll, m_config->maxScroll);
    m_nextNeighborIndex = (m_scheduledScroll < 0 ? -1 : static_cast<int>(shown.size())) - m_scheduledScroll;
    m_currentNeighbors = std::move(shown);
    m_nextNeighbors = std::move(next);
    placeMyPanel(from * slotStep());
    m_myDestination = to * slotStep();
    performNeighborsLayout();
    m_listChanged.dispatch();
}

void TournamentNeighborsView::startScroll() {
    m_scroll.start(m_scheduledScroll, m_config->pace);
    if (m_scheduledScroll != 0)
        letNextEnter(m_scheduledScroll > 0 ? 1 : -1);
    m_listChanged.dispatch();
}

void TournamentNeighborsView::instantValidate() {
    const bool wasMoving = std::exchange(m_myPanelMoves, false);
    const bool wasScrolling = m_scroll.inProgress();
    m_scroll.stop();
    m_currentNeighbors = m_nextNeighbors;
    placeMyPanel(m_myDestination);
    performNeighborsLayout();
    m_listChanged.dispatch();
    if (wasMoving)
        m_myPanelArrived.dispatch();
    if (wasScrolling)
        m_scrollCompleted.dispatch();
}

void TournamentNeighborsView::tick() {
    if (m_scroll.inProgress()) {
        tickScroll();
    } else if (m_transparencyCounter > 0) {
        --m_transparencyCounter;
        performNeighborsLayout();
    }
    tickMyPanel();
    for (const auto& panel : m_neighborPanels)
        panel->tick();
}

void TournamentNeighborsView::tickScroll() {
    m_transparencyCounter = std::min(m_transparencyCounter + 1, m_config->fadingFrames);
    applyListShift(m_scroll.tick());
    performNeighborsLayout();
    if (m_scroll.inProgress())
        return;
    m_currentNeighbors = m_nextNeighbors;
    m_listChanged.dispatch();
    m_scrollCompleted.dispatch();
}

// Without a speed the panel would never arrive, so it jumps to its new slot.
void TournamentNeighborsView::tickMyPanel() {
    if (m_myPanel)
        m_myPanel->tick();
    if (!m_myPanelMoves)
        return;
    const double speed = m_config->myPanelTransitionSpeed;
    const double way = m_myDestination - m_myPosition;
    if (speed > 0 && speed < std::abs(way))
        return placeMyPanel(m_myPosition + std::copysign(speed, way));
    placeMyPanel(m_myDestination);
    m_myPanelMoves = false;
    m_myPanelArrived.dispatch();
}

void TournamentNeighborsView::placeMyPanel(double y) {
    m_myPosition = y;
    if (m_myPanel)
        m_myPanel->node().move(0, y);
}

// Adds an entry at the bottom if the direction is 1, and at the top if it is -1. If the next list is far away,
// placeholders come first, then the entries of that list, and empty slots behind them.
void TournamentNeighborsView::letNextEnter(int direction) {
    std::optional<TournamentNeighbor> entering;
    if (m_nextNeighborIndex >= 0 && m_nextNeighborIndex < std::ssize(m_nextNeighbors))
        entering = m_nextNeighbors[m_nextNeighborIndex];
    else if (direction * m_nextNeighborIndex < 0)
        entering = TournamentNeighbor{UserDescription::empty()};
    m_currentNeighbors.insert(direction > 0 ? m_currentNeighbors.end() : m_currentNeighbors.begin(), entering);
    m_nextNeighborIndex += direction;
}

void TournamentNeighborsView::applyListShift(int shift) {
    for (int step = 0; step < std::abs(shift); ++step) {
        letNextEnter(shift > 0 ? 1 : -1);
        m_currentNeighbors.erase(shift > 0 ? m_currentNeighbors.begin() : m_currentNeighbors.end() - 1);
    }
    if (shift != 0)
        m_listChanged.dispatch();
}

// A step scrolls by the height of a panel without the gap below it, so the column jumps by the gap after each step.
void TournamentNeighborsView::performNeighborsLayout() {
    double y = std::trunc(m_scroll.calcOffsetY(m_slotHeight));
    for (const auto& panel : m_neighborPanels) {
        panel->node().setTransform(Transform::moving(0, y).setAlpha(alphaAt(y)));
        y = std::trunc(y + slotStep());
    }
}

// Returns the alpha of a panel. While the column scrolls, the panels fade from the player's panel towards both ends.
double TournamentNeighborsView::alphaAt(double y) const {
    if (m_transparencyCounter == 0 || y == m_myPosition)
        return 1;
    const double faded = y < m_myPosition ? MathUtils::numberEx(y, -m_slotHeight, m_myPosition, 0, 1)
                                          : MathUtils::numberEx(y, m_myPosition, m_bounds.height, 1, 0);
    const double frames = std::max(m_config->fadingFrames, m_transparencyCounter);
    return MathUtils::interpolate(m_transparencyCounter / frames, 1, faded);
}

} // namespace quintfell
