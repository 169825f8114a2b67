/*
 * Turns a login token or a console command into a connection request, and the server's answers
 * into events for the flow. run() prepares the login message in m_autoMessage and requests a
 * connection; onConnectionStatus() sends the message once the connection is established, or goes
 * on to a fallback after an error. onLoginReply() then reports success or refusal. The reports
 * carry m_effectiveConnectionAddr, which comes from the latest connection status. The quick
 * console commands take the same path with a message of their own.
 */
#include "app/states/login_overlay.h"

#include "app/states/overlay_events.h"
#include "app/states/windowed_overlay.h"
#include "core/logger/logger.h"
#include "core/text/user_id.h"
#include "display/root/root.h"
#include "environment/environment.h"
#include "environment/tracking/device.h"
#include "network/connection.h"
#include "network/network_events.h"
#include "protocol/MsgClient.pb.h"

namespace quintfell {

namespace {

// The message is returned as a shared pointer, so that m_autoMessage can hold it and send it again
// on each established connection.
MessagePtr loginByToken(const std::string& token) {
    const auto message = std::make_shared<MsgClient::LoginByToken>();
    message->set_token(token);
    *message->mutable_device_info() = Device::asMessage();
    return message;
}

// Makes a Login or a Register message.
template <class Message>
MessagePtr withPassword(const std::string& login, const std::string& pass) {
    const auto message = std::make_shared<Message>();
    message->set_login(login);
    message->set_pass(pass);
    *message->mutable_device_info() = Device::asMessage();
    return message;
}

// Sends over the present connection and doesn't open one. With other than two arguments it prints
// the usage and sends nothing.
template <class Message>
void sendTypedPassword(const ConsoleCommand& command) {
    if (command.args.size() == 2)
        postEvent<EvSendNetworkMessage>(withPassword<Message>(command.args[0], command.args[1]));
    else
        Logger::custom1(concat("Usage: ", command.name, " login pass"));
}

// The number of arguments selects the kind of login: one is a token, two are a login and a
// password. Other counts also go to sendTypedPassword(), which prints the usage.
void sendTypedLogin(const ConsoleCommand& command) {
    if (command.args.size() == 1)
        postEvent<EvSendNetworkMessage>(loginByToken(command.args[0]));
    else
        sendTypedPassword<MsgClient::Login>(command);
}

} // namespace

LoginOverlay::LoginOverlay(Environment& environment, Root& root, bool autologinAllowed, InetAddr defaultAddr)
    : m_environment(environment),
      m_autologinAllowed(autologinAllowed),
      m_defaultAddr(std::move(defaultAddr)),
      m_waitingScreen(root, root.stageSize()) {}

void LoginOverlay::run() {
    Logger::info("[LoginOverlay][run]");
    EventsQueue& events = EventsQueue::instance();
    m_subscriptions.push_back(answerConsole(commands()));
    m_subscriptions.push_back(events.subscribe<EvConnectionStatus>([this](auto& event) { onConnectionStatus(event); }));
    m_subscriptions.push_back(events.subscribe<EvNetworkMessage>([this](EvNetworkMessage& event) {
        if (const auto* reply = dynamic_cast<const MsgClient::LoginReply*>(event.message.get()))
            onLoginReply(*reply);
    }));

    // Null if automatic login is not allowed or the environment has no parameters. m_autoMessage
    // then stays null, and a connection made through the console sends nothing by itself.
    const ConnectionParams* params = m_autologinAllowed ? m_environment.connectionParamsOrNull() : nullptr;
    if (params)
        m_autoMessage = loginByToken(params->loginToken);
    // Without a log-on no connection is requested here, even if a message has been prepared. The
    // environment's log-on is started instead.
    if (!m_environment.isLoggedIn())
        return m_environment.startAutoLogon();
    // Nothing to connect with: the state stays idle, but the console's commands still work.
    if (!params)
        return;
    m_waitingScreen.startWheel();
    // Depth 0 stands for the first attempt; tryNextFallback() continues from the depth that the
    // failure reports.
    postEvent<EvConnectionRequested>(params->addr, 0);
}

void LoginOverlay::done() {
    Logger::info("[LoginOverlay][done]");
}

void LoginOverlay::onConnectionStatus(const EvConnectionStatus& event) {
    // Updated before the cases below, because tryNextFallback() logs and reports this address.
    // After CLOSED it is empty, so that a later report doesn't name a connection that has ended.
    m_effectiveConnectionAddr = event.status == EvConnectionStatus::CLOSED ? InetAddr() : event.effectiveAddr;
    if (event.status == EvConnectionStatus::ESTABLISHED && m_autoMessage)
        postEvent<EvSendNetworkMessage>(m_autoMessage);
    else if (event.status == EvConnectionStatus::ERROR)
        tryNextFallback(event);
}

void LoginOverlay::tryNextFallback(const EvConnectionStatus& failure) {
    // No attempts are counted in this class. The failure event carries its own depth and the
    // original address, and both go into the next request, so each step starts from the original
    // address and not from the last fallback.
    const int next = Connection::nextFallbackDepth(failure.fallbackDepth);
    if (!Connection::isFallbackAvailable(next))
        return postEvent<EvLoginOverlayError>(StatusCode::E_ERROR, m_effectiveConnectionAddr);
    Logger::info(concat("[LoginOverlay][connection failed:", failure.fallbackDepth, "][",
                        m_effectiveConnectionAddr.toString(), "][using next fallback:", next, "]"));
    postEvent<EvConnectionRequested>(failure.originalAddr, next);
}

void LoginOverlay::onLoginReply(const MsgClient::LoginReply& reply) {
    Logger::trace(concat("[LoginOverlay][onNetworkMessage][Login reply][id=", userIdToString(reply.id()),
                         " source=", userIdToString(reply.source())));
    // The id 0 means that the server refused the login. It is reported as E_LOGON_ERROR, whereas a
    // server that can't be reached gives E_ERROR.
    if (reply.id() != 0)
        return postEvent<EvLoginOverlayComplete>(reply.auth(), reply.id(), m_effectiveConnectionAddr);
    Logger::error("[LoginOverlay][onNetworkMessage][Login failed]");
    postEvent<EvLoginOverlayError>(StatusCode::E_LOGON_ERROR, m_effectiveConnectionAddr);
}

// Connects, and then logs in or registers. The login and the password are the same word: the prefix from the options,
// followed by the command's argument.
template <class Message>
void LoginOverlay::startQuickly(const ConsoleCommand& command) {
    // An empty prefix ends the command before m_autoMessage is changed.
    const std::string prefix = m_environment.quickLoginPrefix();
    if (prefix.empty())
        return Logger::custom1(concat(command.name, " needs the option QUICK_LOGIN_PREFIX"));
    // With the prefix "dev" and the argument "7" both login and password are "dev7"; without an
    // argument they are "dev".
    const std::string word = prefix + command.argOrElse(0, "");
    // Replaces the token's message, and must be set before the request so that it is ready when
    // the connection is established.
    m_autoMessage = withPassword<Message>(word, word);
    postEvent<EvConnectionRequested>(m_defaultAddr, 0);
}

std::vector<ConsoleWord> LoginOverlay::commands() {
    // Without an argument this connects to the default address, which also serves safeParse() as
    // the fallback.
    const auto connect = [this](const ConsoleCommand& command) {
        const bool hasAddress = !command.args.empty();
        postEvent<EvConnectionRequested>(
            hasAddress ? InetAddr::safeParse(command.args[0], m_defaultAddr) : m_defaultAddr, 0);
    };
    return {
        {"connect", connect},
        {"r", [this](auto& command) { startQuickly<MsgClient::Register>(command); }},
        {"q", [this](auto& command) { startQuickly<MsgClient::Login>(command); }},
        {"register", sendTypedPassword<MsgClient::Register>},
        {"login", sendTypedLogin},
        uiDebugCommand([](bool) { Logger::custom1("Available only after login"); }),
    };
}

} // namespace quintfell
