/*
 * Joins the web service, the game server and the rules of the game. A client's message goes
 * through hear() to the game, and what the game sends leaves through say(). A log-on at the web
 * service reaches greet(), which makes that player the current one and plays the rules that
 * arrange() has kept. catchUp() plays due turns, runs the loop and reports whether anything moved.
 */
#include "sandbox/sandbox.h"

#include "core/random/random.h"
#include "platform/loop/device_loop.h"
#include "sandbox/game_server/server_keys.h"
#include "sandbox/web_service/avatars.h"

#include <utility>

namespace quintfell {

namespace {

constexpr std::chrono::seconds PAUSE_AFTER_FAULT{10};

std::int64_t systemTime() {
    using namespace std::chrono;
    return duration_cast<milliseconds>(system_clock::now().time_since_epoch()).count();
}

std::int32_t fairDice(std::int32_t sides) {
    // Should the draw be equal to sides, it counts as the highest face: with 6 sides, a 6 becomes
    // 5.
    return std::min(static_cast<std::int32_t>(RandomUtils::numberRange(0, sides)), sides - 1);
}

} // namespace

// The members are built in the order of the class, so web can take the finished host and game. The
// callbacks given to host and game refer to members that are built later, so they must not run
// before those exist.
Sandbox::Sandbox(Setup setup)
    : identity(setup.identity ? *setup.identity : keepServerIdentity(setup.folder)),
      host(identity, std::bind_front(&Sandbox::hear, this), setup.port, setup.webPort),
      game({.folder = setup.folder / "players",
            .clock = setup.clock ? setup.clock : systemTime,
            .dice = setup.dice ? setup.dice : fairDice,
            .avatarOf = [this](std::uint64_t userId) { return host.web.url(Avatars::pathOf(userId)); },
            .send = std::bind_front(&Sandbox::say, this),
            .end = [this](std::uint64_t session) { host.server.session(session).end(); }}),
      web(host.web, game, host.port(), setup.folder, setup.clientFolder) {
    game.surprises = std::move(setup.surprises);
    web.methods.onLogOn = std::bind_front(&Sandbox::greet, this);
}

ConnectionSettings Sandbox::connectionSettings() const {
    return {.server = {RsaKey::fromModulus(identity.key.modulus()), identity.frameCheckMask},
            .defaultPort = host.port(),
            .fallbackPort = host.port(),
            .httpPort = host.httpPort()};
}

bool Sandbox::catchUp() {
    serve([this] { noticeTime(); });
    DeviceLoop::instance().run({});
    // Compared before the return, because || would skip it after a busy turn, and the same web
    // calls would then be reported again next time.
    const bool wasCalled = std::exchange(m_callsSeen, web.callCount) != web.callCount;
    return std::exchange(m_wasBusy, false) || wasCalled;
}

// If a player can't be saved, for example because the disk is full, tries again a little later.
void Sandbox::noticeTime() {
    if (m_pauseOfTime)
        return;
    try {
        game.noticeTime();
    } catch (const std::system_error& error) {
        Logger::error(concat("[Sandbox][noticeTime] tries again later: ", error.what()));
        // The callback is empty because only the running subscription matters: until it ends, each
        // call returns at the top.
        m_pauseOfTime = DeviceLoop::instance().callAfter(PAUSE_AFTER_FAULT, [] {});
    }
}

void Sandbox::arrange(rules::Game::Rule rule) {
    if (m_playerId != 0)
        game.play(m_playerId, rule);
    else
        m_arrangements.push_back(std::move(rule));
}

void Sandbox::hear(GameSession& session, const MessagePtr& message) {
    m_wasBusy = true;
    try {
        serve([&] { game.hear(session.id(), *message); });
    } catch (const std::exception& error) {
        Logger::error(concat("[Sandbox][hear] ", error.what()));
        // A message that fails costs only its own session; the exception doesn't reach the device
        // loop.
        session.end();
    }
}

void Sandbox::say(std::uint64_t session, const google::protobuf::Message& message) {
    m_wasBusy = true;
    if (goBetween)
        goBetween(message, host.server.session(session));
    else
        host.server.session(session).send(message);
}

void Sandbox::greet(std::uint64_t playerId) {
    m_playerId = playerId;
    // The list is emptied before the first rule runs, so a later log-on doesn't play these rules
    // again.
    for (const rules::Game::Rule& rule : std::exchange(m_arrangements, {}))
        game.play(playerId, rule);
}

} // namespace quintfell
