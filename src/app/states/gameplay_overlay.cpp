/*
 * Builds the objects of one logged-in player and routes server messages, console commands and the
 * application's calls to them. The base class's run() makes the windows and then calls begin(),
 * which subscribes to events and initialises the world. From then on onNetworkMessage() feeds the
 * server model, the users, the raid and the world, and the model passes its changes to the world
 * through the callback from the constructor. The first item list posts EvGameplayOverlayReady;
 * onGameReady() then removes the waiting screen and starts the world.
 */
#include "app/states/gameplay_overlay.h"

#include "agents/home_agents.h"
#include "agents/raid/raid_agents.h"
#include "app/states/overlay_events.h"
#include "app/tools/raid_commands.h"
#include "app/tools/tutorial_commands.h"
#include "core/console/console_events.h"
#include "core/logger/logger.h"
#include "core/text/user_id.h"
#include "display/root/root.h"
#include "environment/environment.h"
#include "environment/shop/payment_events.h"
#include "game/home/home_globals.h"
#include "game/intro_manager.h"
#include "game/map/matching_controller.h"
#include "game/tournament/tournament_manager.h"
#include "network/network_events.h"
#include "platform/text/date_format.h"
#include "protocol/MsgClient.pb.h"
#include "protocol/MsgConfig.pb.h"
#include "protocol/MsgFriendsShared.pb.h"
#include "protocol/MsgItems.pb.h"
#include "protocol/MsgItemsDesc.pb.h"
#include "protocol/MsgMatchingShared.pb.h"
#include "protocol/MsgRaidShared.pb.h"
#include "protocol/MsgTournamentShared.pb.h"
#include "servermodel/config/game_options.h"
#include "sound/sound_system.h"
#include "world/view.h"

namespace quintfell {

// Tells the flow that the connection has ended. This state continues until the flow replaces it.
static void reportConnectionEnd(const EvConnectionStatus& event) {
    // Only CLOSED and ERROR reach the flow. Another status, such as ESTABLISHED, leaves nothing
    // but an error in the log.
    if (event.status == EvConnectionStatus::CLOSED)
        postEvent<EvGameplayOverlayClosed>(EvGameplayOverlayClosed::REASON_CLOSED);
    else if (event.status == EvConnectionStatus::ERROR)
        postEvent<EvGameplayOverlayClosed>(EvGameplayOverlayClosed::REASON_CONNECTION_LOST);
    else
        Logger::error(concat("[GameplayOverlay][onConnectionStatus][Unexpected connection status][",
                             static_cast<int>(event.status), "]"));
}

// The members are built in the order of their declaration in the class, which matters here: the
// world takes m_users, the model's agents take the world, and the raid, the mocker and the
// commands take both the world and the model. Moving a declaration would hand an unbuilt object to
// one of these constructors.
GameplayOverlay::GameplayOverlay(Environment& environment, Root& root, UserId userId,
                                 GameplayCommands::SendConsoleLog sendConsoleLog)
    : WindowedOverlay(root),
      m_environment(environment),
      m_waitingScreen(std::in_place, root, root.stageSize()),
      m_users(userId, environment.botAvatars(),
              [&environment](Value::Bytes me) { environment.localData().setPlayerDescription(std::move(me)); }),
      m_world(root, root.stageSize(), m_users, *this),
      m_serverModel(userId, homeAgents(m_world), raidAgents(m_world),
                    [this](const ModelUpdateInfo& update) { m_world.applyModelUpdate(update); }),
      m_commands(m_world, m_serverModel, std::move(sendConsoleLog)) {}

// The base class calls this before begin(), so the view's node must exist before m_world.init()
// has run.
WindowedOverlay::WindowsHome GameplayOverlay::windowsHome() {
    return {m_world.view().uiNode(), m_world};
}

// The subscriptions are in place before the world is initialised, so an event that init() sets off
// finds its handler.
void GameplayOverlay::begin() {
    Logger::info(concat("[GameplayOverlay][run][", userIdToString(m_serverModel.userId()), "]"));
    EventsQueue& events = EventsQueue::instance();
    m_subscriptions.push_back(events.subscribe<EvConnectionStatus>(reportConnectionEnd));
    m_subscriptions.push_back(events.subscribe<EvNetworkMessage>([this](auto& event) { onNetworkMessage(event); }));
    m_subscriptions.push_back(
        events.subscribe<EvPaymentInitiated>([this](auto&) { m_world.handlePaymentInitiated(); }));
    m_subscriptions.push_back(events.subscribe<EvPaymentFinished>(
        [this](auto& event) { m_world.handlePaymentFinished(event.success, *event.product); }));
    m_subscriptions.push_back(
        events.subscribe<EvBackButtonPressed>([this](auto&) { m_world.view().handleBackButton(); }));
    m_subscriptions.push_back(answerConsole(raidCommands(m_world, *this, m_serverModel)));
    m_subscriptions.push_back(answerConsole(tutorialCommands(m_world, m_mocker)));

    // The constructor has filled the optional, so it needs no check here. The wheel turns until
    // onGameReady() removes the screen.
    m_waitingScreen->startWheel();
    m_world.init();
    // The view starts as active; later changes come through onActivate().
    m_world.view().onActivate(true);
}

// The mocker refers to the world, so it is closed while the world is still open. The base class
// comes last and destroys the window dispatcher, after which tick() and onResize() must not be
// called.
void GameplayOverlay::done() {
    SoundSystem::instance()->disposeSounds();
    m_mocker.close();
    m_world.close();
    WindowedOverlay::done();
}

// The model ticks before the world, so what it changes in this frame is there for the world's own
// tick.
void GameplayOverlay::tick() {
    if (m_waitingScreen)
        m_waitingScreen->tick();
    m_serverModel.tick();
    m_world.tick();
    WindowedOverlay::tick();
}

// From here on the waiting screen is empty, which is why tick() and onResize() test it first.
void GameplayOverlay::onGameReady() {
    m_waitingScreen.reset();
    IntroManager& intro = m_world.intro();
    // Read once, before markStarted(), so that m_world.start() below gets the same answer even if
    // the mark changes what isRequired() returns.
    const bool isIntroActive = intro.isRequired();
    if (isIntroActive) {
        intro.markStarted();
        // The callback holds a reference to an object that belongs to the world, so it must not
        // run after the world is gone.
        m_mocker.playScript(GameOptions::INTRO_SCRIPT, [&intro] { intro.markCompleted(); });
    }
    DateFormat::prepare();
    m_world.start(isIntroActive);
}

void GameplayOverlay::onFullScreen(bool on) {
    m_world.view().onFullScreen(on);
    WindowedOverlay::onFullScreen(on);
}

void GameplayOverlay::onResize(Size stage) {
    if (m_waitingScreen)
        m_waitingScreen->onResize(stage);
    m_world.view().onResize(stage);
    WindowedOverlay::onResize(stage);
}

void GameplayOverlay::onZooming(double, Point) {
    Logger::warning("[GameplayOverlay] Zooming is not implemented");
}

void GameplayOverlay::onActivate(bool active) {
    Logger::debug(concat("[GameplayOverlay] onActivate (", active, ")"));
    m_world.view().onActivate(active);
}

// Returns null if the message has another type.
template <class Message>
static std::shared_ptr<const Message> messageAs(const EvNetworkMessage& event) {
    // The result shares ownership with event.message, so a handler can keep the message beyond the
    // event without copying it.
    return std::dynamic_pointer_cast<const Message>(event.message);
}

// The tests are independent, but a message has one concrete type, so at most one of them succeeds.
// A message of a type that isn't listed here has no effect.
void GameplayOverlay::onNetworkMessage(const EvNetworkMessage& event) {
    if (const auto permissions = messageAs<MsgClient::PeerPermissions>(event))
        m_cheatsAllowed = permissions->cheats();
    // The pointer made here points to the list inside the Initial message but shares ownership of
    // the whole message. Whoever keeps the list therefore keeps the enclosing message alive too.
    if (const auto initial = messageAs<MsgItems::Initial>(event))
        applyItemList({initial, &initial->items()}, event.timestamp);
    if (const auto list = messageAs<MsgItems::ItemList>(event))
        applyItemList(list, event.timestamp);
    if (const auto info = messageAs<MsgClient::UserInfo>(event))
        m_users.applyUserInfo(*info);
    if (const auto descriptors = messageAs<MsgItemsDesc::ClientItemDescriptorList>(event))
        m_serverModel.updateDescriptors(descriptors);
    if (const auto config = messageAs<MsgConfig::SharedConfig>(event))
        m_world.applySharedConfig(*config);
    if (const auto opened = messageAs<MsgRaidShared::NotificationRaidOpened>(event))
        m_raid.applyRaidOpened(*opened);
    if (const auto closed = messageAs<MsgRaidShared::NotificationRaidClosed>(event))
        m_raid.applyRaidClosed(*closed);
    if (const auto matches = messageAs<MsgMatchingShared::MatchingResult>(event))
        m_world.matching().applyResult(*matches);
    // Only the type of this message counts; its content isn't read.
    if (messageAs<MsgMatchingShared::MatchingError>(event))
        m_world.matching().applyError();
    if (const auto batch = messageAs<MsgTournamentShared::BatchReply>(event))
        m_world.tournament().applyBatchReply(*batch, m_world.homeGlobals().stylesLib());
    if (const auto neighbors = messageAs<MsgTournamentShared::NeighborsReply>(event))
        m_world.tournament().initNeighbors(*neighbors, m_users);
    if (const auto neighbors = messageAs<MsgTournamentShared::NeighborsUpdate>(event))
        m_world.tournament().updateNeighbors(*neighbors, m_users);
    if (const auto friends = messageAs<MsgFriendsShared::ProtoFriendList>(event))
        m_users.applyFriendList(*friends);
}

// Handles both the initial items and later lists. The model is updated first, so that it already
// holds the list when the ready event is posted and when the raid is told whose list arrived.
void GameplayOverlay::applyItemList(Received<MsgItems::ItemList> list, std::int64_t timestamp) {
    m_serverModel.updateItemList(list, timestamp);
    // exchange() returns the old value: false for the first list, which posts the event, and true
    // for later ones. The event is thus posted once in the life of this state.
    if (!std::exchange(m_worldStarted, true))
        postEvent<EvGameplayOverlayReady>();
    m_raid.noticeItemList(list->who());
}

} // namespace quintfell
