#pragma once

#include "core/events/callbacks.h"
#include "platform/gpu/gpu_batch.h"

#include <memory>
#include <optional>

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

    // Drawing needs a window even without a screen, so it is made here, hidden; Window does the rest.
    SDL_Window* window() const { return m_window; }

private:
    struct Objects;

    GpuDevice();
    ~GpuDevice() = delete;

    void makeContext();

    SDL_Window* m_window = nullptr;
    void* m_context = nullptr;
    bool m_readsAstc = false;
    std::unique_ptr<Objects> m_objects;
    Callbacks<> m_lost;
    Callbacks<> m_restored;
};

} // namespace quintfell
