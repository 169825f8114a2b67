#pragma once

#include "core/collection/quasi_singleton.h"
#include "game/modules/lucky_box_promo.h"
#include "servermodel/config/item_unit.h"
#include "servermodel/modules/lucky_box.h"

#include <memory>

namespace quintfell {

class GameProcessList;
class HomeGlobals;

class ILuckyBoxView {
public:
    virtual ~ILuckyBoxView() = default;

    virtual void open() = 0;

    // Replaces the open box by a closed one.
    virtual void reappear() = 0;
};

// Opens boxes of random prizes. The server gives a prize at once, but the counters leave it out until the player has
// taken it or closed the window.
class LuckyBoxManager {
public:
    // The arguments must outlive the manager.
    LuckyBoxManager(HomeGlobals& home, GameProcessList& processes);

    void setView(std::shared_ptr<ILuckyBoxView> view) { m_view = std::move(view); }
    void applySharedConfig(const MsgConfig::SharedConfig& config);
    void updateAgent(LuckyBox& agent);
    void removeAgent(LuckyBox& agent) { m_agent.removeObject(agent); }
    void tick();

    IObservable& changed() { return m_changed; }
    int num() const;
    const std::optional<ItemUnit>& priceOrNull() const { return m_priceOrNull; }
    const LuckyBoxPromo& promoList() const { return m_promo; }
    const ItemUnits& lastPrize() const { return m_lastPrize; }
    bool isOpened() const { return !m_lastPrize.empty(); }

    // The box's window calls the first two when it opens and closes, and the others when the player taps.
    void setUpView();
    void tearDownView();
    void open() { request(&LuckyBox::open); }
    void buyAndOpen() { request(&LuckyBox::buyAndOpen); }
    void claim();

    // The server's answer.
    void showResult(ItemUnits prize);

private:
    void followAgent();
    void request(void (LuckyBox::*action)());
    void holdBack(ItemUnits prize);

    HomeGlobals& m_home;
    GameProcessList& m_processes;
    std::shared_ptr<ILuckyBoxView> m_view;
    bool m_isWindowGone = false; // if true, a late prize isn't held back, because nobody could take it
    std::optional<ItemUnit> m_priceOrNull;
    QuasiSingleton<LuckyBox> m_agent{"LuckyBoxManager.agent", true};
    LuckyBoxPromo m_promo;
    ItemUnits m_lastPrize;
    Signal m_changed;
    ActionGuard m_guard;
    Subscription m_agentObserver;
};

} // namespace quintfell
