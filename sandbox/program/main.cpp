#include "core/logger/logger.h"
#include "core/serialization/replace_file.h"
#include "core/text/printable.h"
#include "core/text/string_utils.h"
#include "platform/loop/device_loop.h"
#include "platform/store/local_storage.h"
#include "sandbox/sandbox.h"

#include <asio/io_context.hpp>
#include <asio/posix/stream_descriptor.hpp>
#include <asio/read_until.hpp>
#include <fcntl.h>
#include <sys/file.h>
#include <unistd.h>

#include <cerrno>
#include <csignal>
#include <iostream>
#include <utility>

namespace quintfell {

namespace {

using namespace std::chrono_literals;

constexpr std::string_view HELP =
    R"(The web service and the game server of the sample game. It listens on this machine alone.

  quintfell_sandbox [--grown] [PORT [WEB_PORT]]   14000 and 14080 unless told otherwise

With --grown, new players begin with a grown home. It says "[sandbox] ready" when it listens.
While it runs it takes these commands, a line each:

  well          all is well again
  refuse        nobody gets in, and no session is taken up again
  silent        nothing gets through
  garbage [N]   what comes behind N more bytes is spoilt
  cut [N]       the line breaks behind N more bytes, once
)";

class ConsoleSink final : public ILoggerSink {
public:
    void write(std::string_view message, MessageLevel level) override {
        std::cout.clear(); // otherwise, a single failed write, as on a full disk, would stop all output
        std::cout << level.tag() << ' ' << printable(message) << std::endl;
    }
    std::vector<std::string> getLastMessages(int) const override { return {}; }
};

void obey(std::string_view line, ServerHost& host) {
    const std::size_t blank = std::min(line.find(' '), line.size());
    const std::string_view command = line.substr(0, blank);
    const auto bytes = static_cast<std::size_t>(std::max(0, StringUtils::safeParseInt(line.substr(blank), 0)));
    if (command == "well") {
        host.trouble = {};
        host.server.refuses = false;
    } else if (command == "refuse") {
        host.server.refuses = true;
    } else if (command == "silent") {
        host.trouble.isSilent = true;
    } else if (command == "garbage") {
        host.trouble.bytesUntilGarbage = bytes;
    } else if (command == "cut") {
        host.trouble.bytesUntilCut = bytes;
    } else if (!command.empty()) {
        std::cout << HELP << std::flush;
    }
}

// Runs the commands that are typed into the standard input, if there is one.
class Commands {
public:
    explicit Commands(ServerHost& host) : m_host(host), m_input(DeviceLoop::instance().context()) {
        std::signal(SIGTTIN, SIG_IGN); // in the background, reading the terminal would stop the program
        asio::error_code noInput;
        // Not ::dup(), which would make the terminal non-blocking for everybody who uses it. A socket can't be opened.
        const int input = ::open("/dev/stdin", O_RDONLY | O_NONBLOCK);
        m_input.assign(input < 0 ? ::dup(STDIN_FILENO) : input, noInput);
        if (!noInput)
            read();
    }

private:
    void read() {
        asio::async_read_until(m_input, asio::dynamic_buffer(m_text), '\n',
                               [this](const asio::error_code& error, std::size_t size) {
                                   if (error.value() == EIO) // in the background, from which it may come back
                                       m_nextTry = DeviceLoop::instance().callAfter(1s, [this] { read(); });
                                   if (error)
                                       return;
                                   obey(StringUtils::trim(std::string_view(m_text).substr(0, size)), m_host);
                                   m_text.erase(0, size);
                                   read();
                               });
    }

    ServerHost& m_host;
    asio::posix::stream_descriptor m_input;
    std::string m_text;
    Subscription m_nextTry;
};

// Locks a file until the process ends. This keeps a second sandbox away from the same players, and shows ./play that
// this one runs.
void claim(const std::filesystem::path& folder) {
    std::filesystem::create_directories(folder);
    const std::filesystem::path file = folder / "running";
    const int descriptor = ::open(file.c_str(), O_CREAT | O_RDWR, 0600);
    if (descriptor < 0)
        throw std::system_error(errno, std::generic_category(), file.string());
    if (::flock(descriptor, LOCK_EX | LOCK_NB) != 0)
        throw std::runtime_error(concat("another one runs in ", folder.string()));
}

void serve(std::int32_t port, std::int32_t webPort, bool newcomersAreGrown) {
    const std::filesystem::path folder = LocalStorage::userFolder() / "sandbox";
    claim(folder);
    Sandbox sandbox({.folder = folder,
                     .port = port,
                     .webPort = webPort,
                     .clientFolder = std::filesystem::read_symlink("/proc/self/exe").parent_path() / "client",
                     .surprises = rules::ALL_SURPRISES});
    sandbox.game.newcomersAreGrown = newcomersAreGrown;
    LocalStorage forClients("game_server");
    sandbox.connectionSettings().write(forClients);
    replaceFile(folder / "address", sandbox.host.web.url(""));
    Logger::info(concat("[sandbox] ready: game server on port ", sandbox.host.port(), ", web service at ",
                        sandbox.web.connectUrl()));

    const Commands commands(sandbox.host);
    while (true) {
        DeviceLoop::instance().run(std::chrono::milliseconds(100));
        sandbox.catchUp();
    }
}

} // namespace

} // namespace quintfell

int main(int count, char** arguments) {
    using namespace quintfell;
    std::vector<std::string> ports(arguments + 1, arguments + count);
    const bool newcomersAreGrown = std::erase(ports, "--grown") > 0;
    const auto port = [&](std::size_t at, std::int32_t usual) {
        return ports.size() > at ? StringUtils::safeParseInt(ports[at], -1) : usual;
    };
    if (ports.size() > 2 || !std::in_range<std::uint16_t>(port(0, 0)) || !std::in_range<std::uint16_t>(port(1, 0))) {
        std::cout << HELP;
        return ports.size() == 1 && ports[0] == "--help" ? 0 : 2;
    }

    static ConsoleSink sink; // static, because objects that are destroyed after main() may still log
    Logger::connect(&sink);
    try {
        serve(port(0, 14000), port(1, 14080), newcomersAreGrown);
    } catch (const std::exception& error) {
        std::cerr << "The sandbox has to stop: " << error.what() << '\n';
        return 1;
    }
}
