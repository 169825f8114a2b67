#include "agents/raid/raid_session.h"

#include "core/events/events_queue.h"
#include "core/logger/logger.h"
#include "core/scripts/commands.h"
#include "core/text/concat.h"
#include "core/text/user_id.h"
#include "game/home/home_globals.h"
#include "game/results/mission_result_data.h"
#include "game/results/mission_result_manager.h"
#include "network/network_events.h"
#include "protocol/MsgRaidShared.pb.h"
#include "servermodel/server_model.h"
#include "ui/state/ui_options.h"
#include "ui/window/ui_dispatcher.h"
#include "ui/window/ui_window.h"
#include "world/home/home_cat_widget.h"
#include "world/home/home_field.h"
#include "world/raid/raid_field.h"
#include "world/view.h"
#include "world/world.h"

namespace quintfell {

// The window isn't on the stack, because it must stay until the raid's screen is left.
static void openRaidResultWindow(View& view) {
    if (!view.raidField().active())
        return;
    const Ref<UIWindow> window =
        UIDispatcher::instance()->createWindow(UIOptions::RAID_RESULT_WINDOW, {.node = view.uiNode()});
    view.raidField().doWhenDeactivated([window] {
        if (window)
            window->requestClose();
        if (window)
            window->detachFromParent();
    });
}

bool RaidSession::hasRaid() const {
    return m_startingRaidId || m_model.hasRaid();
}

void RaidSession::applyRaidOpened(const MsgRaidShared::NotificationRaidOpened& opened) {
    Logger::info(concat("[GameplayOverlay] NotificationRaidOpened: id=", opened.raid_id(),
                        " host=", userIdToString(opened.host_data()), " seed=", opened.seed()));
    // openRaid() removes the items of the previous raid. The world must not take that for the end of this one.
    m_world.stopTrackingRaid();
    m_model.openRaid(opened.raid_id());
    m_startingRaidId = opened.raid_id();
}

void RaidSession::noticeItemList(std::uint64_t who) {
    if (m_startingRaidId != who)
        return;
    Logger::info("[GameplayOverlay] raid ready");
    m_startingRaidId.reset();
    m_world.startTrackingRaid();
    m_world.view().enter(View::Screen::RAID);
}

// If there is a result, its window is the way out, so the screen stays. Without a result, or if the raid was over
// before its screen showed, the screen is left at once.
void RaidSession::applyRaidClosed(const MsgRaidShared::NotificationRaidClosed& closed) {
    Logger::info(concat("[GameplayOverlay] NotificationRaidClosed: id=", closed.raid_id(),
                        " reason=", RAID_CLOSE_REASON_NAMES.toStr(RaidCloseReason{closed.reason()})));
    if (m_startingRaidId == closed.raid_id())
        m_startingRaidId.reset();
    m_world.stopTrackingRaid();

    RaidField& field = m_world.view().raidField();
    field.doWhenDeactivated([&model = m_model, openNow = m_model.raidId()] {
        if (model.raidId() == openNow)
            model.closeRaid();
    });
    field.cancelWaitingActions();
    if (closed.has_result())
        showResult(closed.result());
    if (!closed.has_result() || !field.active())
        m_world.view().leave(View::Screen::RAID);
}

void RaidSession::showResult(const MsgRaidShared::ProtoRaidResult& result) {
    View& view = m_world.view();
    const auto findCat = [&view](std::int32_t id) {
        const auto* widget = view.homeField().findWidget<HomeCatWidget>(id);
        return widget ? &widget->agent() : nullptr;
    };
    const auto open = std::make_shared<CmdCustom>([&view] { openRaidResultWindow(view); }, "open raid result");
    m_world.missionResult().showWithCommand(
        MissionResultData::parseRaidResult(result, findCat, m_world.homeGlobals().stylesLib(), m_world.gamec()),
        std::make_shared<CmdSequential>(Commands{view.raidField().waitUntilIdle(), open}));
}

void RaidSession::leaveRaid(RaidCloseReason reason) {
    Logger::info(concat("[GameplayOverlay][leaveRaid] ", RAID_CLOSE_REASON_NAMES.toStr(reason)));
    m_startingRaidId.reset();
    if (!m_model.hasRaid())
        return Logger::warning("[GameplayOverlay][leaveRaid] no raid id found");
    MsgRaidShared::RaidCloseRequest request;
    request.set_raid_id(*m_model.raidId());
    request.set_reason(static_cast<std::uint32_t>(reason));
    postEvent<EvSendNetworkMessage>(std::move(request));
    m_world.stopTrackingRaid();
}

} // namespace quintfell
