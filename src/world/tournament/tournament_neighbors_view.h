#pragma once

#include "game/tournament/tournament_neighbor.h"
#include "resources/loaded_config.h"
#include "ui/window/visual_elements.h"
#include "world/tournament/neighbors_scroll.h"

#include <memory>
#include <string>
#include <vector>

namespace quintfell {

class UICompositeElement;

// The ranking in the tournament's window: a column of panels, each of which shows the entry of list() with its own
// index, and the player's panel in front of them. When the rank changes, the column scrolls while the player's panel
// glides to its new slot. The panels stay the same; the list is shifted instead.
class TournamentNeighborsView final : public VisualElement {
public:
    TournamentNeighborsView();
    ~TournamentNeighborsView() override;

    // Builds the panels. The window manager must exist by now. Without a configuration there are no panels.
    void init();

    // Shows the first list, and prepares the transition to the second.
    void prepare(NeighborSlots shown, NeighborSlots next, std::int32_t rankChange);

    void startMyPanelTransition() { m_myPanelMoves = true; }
    IObservable& myPanelTransitionComplete() { return m_myPanelArrived; }
    void startScroll();
    IObservable& scrollComplete() { return m_scrollCompleted; }

    // Ends the transition at once, and shows the second list.
    void instantValidate();

    const NeighborSlots& list() const { return m_currentNeighbors; }
    IObservable& listChanged() { return m_listChanged; }

    // True for a placeholder, which fills the gap between two lists that lie far apart.
    static bool isFake(const TournamentNeighbor& neighbor);

    void tick() override;
    Rectangle getBounds() const override { return m_bounds; }

private:
    struct Config {
        static Config read(const Archive& archive);

        std::string neighborPanel;
        std::string myPanel;
        int visibleElementsNum = 0;
        int neighborsBeforeMe = 0;
        double vSpacing = 0;
        double myPanelTransitionSpeed = 0;
        int fadingFrames = 0;
        NeighborsScroll::Pace pace;
        int maxScroll = 0;
    };

    void close() override;
    double slotStep() const { return m_slotHeight + m_config->vSpacing; }
    void tickScroll();
    void tickMyPanel();
    void placeMyPanel(double y);
    void letNextEnter(int direction);
    void applyListShift(int shift);
    void performNeighborsLayout();
    double alphaAt(double y) const;

    LoadedConfig<Config> m_config;
    DisplayNode m_canvas;
    std::vector<std::unique_ptr<UICompositeElement>> m_neighborPanels;
    std::unique_ptr<UICompositeElement> m_myPanel;
    double m_slotHeight = 0;
    Rectangle m_bounds;

    NeighborSlots m_currentNeighbors;
    NeighborSlots m_nextNeighbors;
    int m_scheduledScroll = 0;
    int m_nextNeighborIndex = 0; // index in the next list of the entry that is added next
    int m_transparencyCounter = 0;
    NeighborsScroll m_scroll;

    double m_myPosition = 0;
    double m_myDestination = 0;
    bool m_myPanelMoves = false;

    Signal m_listChanged;
    Signal m_scrollCompleted;
    Signal m_myPanelArrived;
};

} // namespace quintfell
