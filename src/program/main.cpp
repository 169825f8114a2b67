#include "app/client.h"
#include "app/command_line.h"
#include "app/printed_log.h"
#include "core/observable/int_lock.h"
#include "core/text/concat.h"
#include "platform/gpu/gpu_device.h"
#include "platform/picture/png_file.h"
#include "platform/services/device_system.h"
#include "platform/store/local_storage.h"
#include "platform/text/fonts.h"
#include "platform/window/frame_loop.h"
#include "platform/window/synthetic_input.h"
#include "resources/head_start.h"
#include "sound/sound_system.h"
#include "world/world.h"

#include <unistd.h>

#include <ctime>
#include <filesystem>
#include <fstream>
#include <iostream>

using namespace quintfell;

static std::string installFolder() {
    return std::filesystem::canonical("/proc/self/exe").parent_path() / "client";
}

static Launch launchOf(const CommandLine& line) {
    return {.environment = {installFolder(), line.client.empty() ? installFolder() : line.client, line.options},
            .dataFolder = LocalStorage::userFolder(),
            .startAddress = line.startAddress,
            .userInfo = line.userInfo,
            .show = line.show,
            .hasTouchScreen = DeviceSystem::hasTouchScreen()};
}

static void click(const std::vector<CommandLine::Click>& clicks, int frame) {
    for (const CommandLine::Click& click : clicks) {
        if (click.frame == frame)
            SyntheticInput::press(click.place);
        if (click.frame + 1 == frame)
            SyntheticInput::release(click.place);
    }
}

// True when the first screen has faded in, so that the player can touch it.
static bool takesTouches() {
    World* world = World::current();
    return world && world->currentScreen() != "none" && world->screenTransitionLock().isFree();
}

// Returns the time since the system created the process, which includes the loading of libraries. The system rounds the
// moment of creation down to hundredths of a second, so the result may be slightly too long.
static long millisecondsSinceStart() {
    constexpr int FIELDS_BEFORE_START_TIME = 19; // counted from behind the process name
    std::ifstream status("/proc/self/stat");
    std::string field;
    std::getline(status, field, ')');
    for (int i = 0; i < FIELDS_BEFORE_START_TIME; ++i)
        status >> field;
    long ticks = 0;
    status >> ticks;
    timespec now{};
    clock_gettime(CLOCK_BOOTTIME, &now);
    return now.tv_sec * 1000 + now.tv_nsec / 1'000'000 - ticks * 1000 / sysconf(_SC_CLK_TCK);
}

static std::string residentMemory() {
    std::ifstream status("/proc/self/statm");
    long all = 0;
    long resident = 0;
    status >> all >> resident;
    return concat(resident * sysconf(_SC_PAGESIZE) / 1'000'000, " MB");
}

// Runs the game and returns its exit code.
static int run(const CommandLine& line, ILoggerSink& terminal) {
    if (line.client.empty())
        HeadStart::begin(installFolder() + "/");
    Fonts::prepare();
    if (line.frames == 0)
        GpuDevice::showOnScreen(line.size);
    Window::instance().show(line.size);
    if (!GpuDevice::instance().available()) { // it has logged why
        HeadStart::end();
        return 1;
    }
    Client client(launchOf(line), Window::instance(), terminal, SoundOutput::instance());
    if (line.stats)
        client.root().showStats();

    int frame = 0;
    bool isStartToBeTold = line.stats;
    FrameLoop loop([&] {
        if (client.exitCode())
            return loop.stop();
        click(line.clicks, ++frame);
        if (frame == line.frames)
            loop.stop();
        client.root().frame();
        if (isStartToBeTold && takesTouches()) {
            isStartToBeTold = false;
            Logger::info(concat("[Stats] Touches are taken ", millisecondsSinceStart(), " ms after the start"));
        }
    });
    loop.catchWith([&](const std::exception_ptr& thrown) { client.onUncaughtError(thrown); });
    loop.run();
    HeadStart::end(); // its threads must end before the program does, even if the game was left early
    if (line.stats)
        Logger::info("[Stats] In memory at the end: " + residentMemory());
    if (!line.screenshot.empty())
        savePng(client.root().getBlurredScreenShot(0, 1), line.screenshot);
    return client.exitCode().value_or(0);
}

int main(int count, char** arguments) {
    const auto line = CommandLine::read({arguments + 1, arguments + count});
    if (!line || line->help) {
        std::cout << CommandLine::HELP;
        return line ? 0 : 2;
    }
    PrintedLog terminal;
    const int exitCode = run(*line, terminal);
    Logger::connect(&terminal); // prints what was logged while no application ran
    Logger::connect(nullptr);
    return exitCode == 0 && terminal.errors() > 0 ? 1 : exitCode;
}
