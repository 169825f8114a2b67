#pragma once

#include "core/events/callbacks.h"
#include "core/math/geometry.h"
#include "platform/gpu/gpu_batch.h"

#include <memory>
#include <optional>
#include <string>

struct SDL_Window;

namespace quintfell {

// The program's connection to the GPU. It is made at its first use and kept until the process ends. It draws on the
// screen only if there is one and showOnScreen() was called before the first use.
//
// A phone may take away the GPU's memory at any time. loseContext() and restoreContext() simulate that. Objects with
// data on the GPU must subscribe to both events.
class GpuDevice {
public:
    static GpuDevice& instance();
    static void showOnScreen(Size window);
    static bool hasScreen();

    GpuDevice(const GpuDevice&) = delete;
    GpuDevice& operator=(const GpuDevice&) = delete;

    // False while the context is lost, and always if there is no GPU. Nothing is drawn then.
    bool available() const { return m_objects != nullptr; }

    // True if the GPU can read compressed pictures. Otherwise they must be decoded first, which should happen on
    // another thread.
    bool readsAstc() const { return m_readsAstc; }

    // The longest possible side of a texture, in pixels. Phones allow less than desktops; only 2048 is guaranteed.
    int longestSide() const { return m_longestSide; }

    // Simulates a phone with this limit, until the next context is made.
    void limitSides(int longest) { m_longestSide = longest; }

    // The names of the GPU and its driver, for the log.
    const std::string& driverInfo() const { return m_driverInfo; }

    // The number of the current context, beginning at 1.
    int contextNumber() const { return m_contextNumber; }

    void loseContext();
    void restoreContext();

    [[nodiscard]] Subscription onLost(std::function<void()> callback) { return m_lost.add(std::move(callback)); }

    [[nodiscard]] Subscription onRestored(std::function<void()> callback) {
        return m_restored.add(std::move(callback));
    }

    // Draws the triangles into a texture, or onto the window if `target` is null. If there is a clear colour, fills the
    // target with it first.
    void draw(const GpuBatch& batch, const GpuTexture* target, std::optional<GpuColor> clearColor);

    // Shows the picture that was drawn onto the window.
    void present();

    // Sets the number of samples per pixel, which smooths all edges on the window. The GPU may use fewer. With 0 or 1
    // edges aren't smoothed.
    void setAntialiasing(int samples) { m_samples = samples; }

    // The window, which is hidden at first. It is made here because drawing needs one even without a screen. The class
    // Window manages it.
    SDL_Window* window() const { return m_window; }

private:
    struct Objects;

    GpuDevice();
    ~GpuDevice() = delete;

    void makeContext();

    SDL_Window* m_window = nullptr;
    void* m_context = nullptr;
    int m_contextNumber = 0;
    bool m_readsAstc = false;
    int m_longestSide = 0;
    int m_samples = 0;
    std::string m_driverInfo;
    std::unique_ptr<Objects> m_objects;
    Callbacks<> m_lost;
    Callbacks<> m_restored;
};

} // namespace quintfell
