#pragma once

#include "core/events/callbacks.h"
#include "platform/gpu/gpu_batch.h"

#include <memory>
#include <optional>
#include <string>

struct SDL_Window;

namespace quintfell {

// The program's one connection to the GPU, made at its first use and kept until the process ends. It draws without a
// screen where there is none, and unless showOnScreen() was called before.
//
// A phone may take the GPU's memory away at any time. loseContext() and restoreContext() do the same on command;
// whoever keeps something there subscribes to both.
class GpuDevice {
public:
    static GpuDevice& instance();
    static void showOnScreen();
    static bool hasScreen();

    GpuDevice(const GpuDevice&) = delete;
    GpuDevice& operator=(const GpuDevice&) = delete;

    // False while the context is lost, and for good where there is no GPU: nothing is drawn and textures stay empty.
    bool available() const { return m_objects != nullptr; }

    // Whether compressed pictures go to the GPU as they are. Elsewhere decode them first, in a thread of their own.
    bool readsAstc() const { return m_readsAstc; }

    // No side of a texture may be longer, in pixels. Phones take less than desktops: 2048 is all that is sure.
    int longestSide() const { return m_longestSide; }

    // Takes no more than such a phone would, until the context is made anew.
    void limitSides(int longest) { m_longestSide = longest; }

    // The GPU and its driver, for the log.
    const std::string& driverInfo() const { return m_driverInfo; }

    // Counts the contexts from 1 on.
    int contextNumber() const { return m_contextNumber; }

    void loseContext();
    void restoreContext();

    [[nodiscard]] Subscription onLost(std::function<void()> callback) { return m_lost.add(std::move(callback)); }

    [[nodiscard]] Subscription onRestored(std::function<void()> callback) {
        return m_restored.add(std::move(callback));
    }

    // Sends the triangles off, into a texture or, with none, onto the window. A clear colour wipes the target first.
    void draw(const GpuBatch& batch, const GpuTexture* target, std::optional<GpuColor> clearColor);

    // Shows what was drawn onto the window.
    void present();

    // Smooths the edges of all that is drawn onto the window, with so many samples for each pixel or as many as the GPU
    // has. With 0 or 1 they are as they come.
    void setAntialiasing(int samples) { m_samples = samples; }

    // Drawing needs a window even without a screen, so it is made here, hidden; Window does the rest.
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
