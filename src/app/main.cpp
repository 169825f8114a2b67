#include "app/game.h"
#include "app/options.h"
#include "app/printed_log.h"
#include "core/reports/error_handler.h"
#include "display/content_readers.h"
#include "graphics/caps.h"
#include "platform/device/device_compability_test.h"
#include "platform/gpu/gpu_device.h"
#include "platform/picture/png_file.h"
#include "platform/window/frame_loop.h"
#include "platform/window/synthetic_input.h"

#include <filesystem>
#include <iostream>

using namespace quintfell;

// A desktop window counts as the screen of a tablet.
static DeviceCompabilityTest deviceOf(Size window) {
    return DeviceCompabilityTest({.os = "Linux", .version = "AND", .screen = window, .dpi = 160});
}

// With the slash at its end that the names of the files follow.
static std::string clientRoot(const Options& options) {
    if (options.client.empty())
        return std::filesystem::canonical("/proc/self/exe").parent_path() / "client" / "";
    return options.client.ends_with('/') ? options.client : options.client + '/';
}

static void click(const std::vector<Options::Click>& clicks, int frame) {
    for (const Options::Click& click : clicks) {
        if (click.frame == frame)
            SyntheticInput::press(click.place);
        if (click.frame + 1 == frame)
            SyntheticInput::release(click.place);
    }
}

static void run(const Options& options) {
    if (options.frames == 0)
        GpuDevice::showOnScreen();
    Window& window = Window::instance();
    window.show(options.size);

    const DeviceCompabilityTest device = deviceOf(options.size);
    Caps::init(
        {.screenDpi = device.dpi(), .width = device.maxWidth(), .height = device.maxHeight(), .emulateHover = false});
    registerDisplayReaders();

    Root root(
        window, [](Size size) { return deviceOf(size).scale(); },
        [&](Root& made) { return std::make_unique<Game>(made, clientRoot(options), options.show, options.server); });
    root.setBgColor(0x3B2A33);
    if (options.stats)
        root.showStats();

    int frame = 0;
    FrameLoop loop([&] {
        click(options.clicks, ++frame);
        root.frame();
        if (frame == options.frames)
            loop.stop();
    });
    const Subscription exit = window.onExit([&] { loop.stop(); });
    loop.run();
    if (!options.screenshot.empty())
        savePng(root.getBlurredScreenShot(0, 1), options.screenshot);
}

int main(int count, char** arguments) {
    const auto options = Options::read({arguments + 1, arguments + count});
    if (!options || options->help) {
        std::cout << Options::HELP;
        return options ? 0 : 2;
    }
    PrintedLog log;
    Logger::connect(&log);
    ErrorHandler::setupErrorHandler([](const ErrorHandler::Report& report) { Logger::error(report.text); });
    run(*options);
    Logger::connect(nullptr);
    return log.errors() > 0 ? 1 : 0;
}
