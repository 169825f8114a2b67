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

// The strip is cut off at its top and bottom only.
static constexpr double UNCLIPPED_SIDE = 10000;

namespace {

// Its links answer after its tick. Were it arranged only with the next one, a row that has just got its entry would be
// drawn in a heap for one frame.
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

// -1 when the player has none.
static int findMySlot(const NeighborSlots& slots) {
    const auto found = std::ranges::find_if(slots, [](const auto& slot) { return !slot; });
    return found != slots.end() ? static_cast<int>(found - slots.begin()) : -1;
}

// Answers where the player's slot is afterwards.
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

// What the player's panel doesn't cover of the change by gliding, the strip does by scrolling.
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

// A panel that has no speed would never arrive, so it jumps.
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

// At the bottom for 1, at the top for -1. Placeholders come until the next list is reached, and nothing behind it.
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

void TournamentNeighborsView::performNeighborsLayout() {
    double y = std::trunc(m_scroll.calcOffsetY(m_slotHeight));
    for (const auto& panel : m_neighborPanels) {
        panel->node().setTransform(Transform::moving(0, y).setAlpha(alphaAt(y)));
        y = std::trunc(y + slotStep());
    }
}

// While the strip moves, it fades from the player's panel towards both ends.
double TournamentNeighborsView::alphaAt(double y) const {
    if (m_transparencyCounter == 0 || y == m_myPosition)
        return 1;
    const double faded = y < m_myPosition ? MathUtils::numberEx(y, -m_slotHeight, m_myPosition, 0, 1)
                                          : MathUtils::numberEx(y, m_myPosition, m_bounds.height, 1, 0);
    const double frames = std::max(m_config->fadingFrames, m_transparencyCounter);
    return MathUtils::interpolate(m_transparencyCounter / frames, 1, faded);
}

} // namespace quintfell
