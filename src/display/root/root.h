#pragma once

#include "core/math/geometry.h"
#include "display/root/igame.h"
#include "graphics/display_node.h"
#include "graphics/touch_dispatcher.h"
#include "graphics/tree_painter.h"
#include "platform/window/window.h"

#include <functional>
#include <memory>

namespace quintfell {

class StatsView;

// The node in which the whole game lies, and what connects the game with the window: it ticks and draws the game in
// each frame, brings it the player's input, and rests while the window can't be seen or is tiny.
class Root : public DisplayNode {
public:
    // Pixels for one stage unit in a window of this size.
    using ScaleOf = std::function<double(Size window)>;
    using MakeGame = std::function<std::unique_ptr<IGame>(Root&)>;

    // The game is made in the first frame in which the window is large enough.
    Root(Window& window, ScaleOf scaleOf, MakeGame makeGame);
    ~Root() override;

    // Ticks and draws.
    void frame();

    // The first half of a frame alone. False while the game rests.
    bool tick();

    // Lies above the game: for the console and for text fields.
    DisplayNode& nativeCanvas() { return m_nativeCanvas; }

    // In stage units.
    Size stageSize() const;

    double getScale() const { return m_scale; }

    // The same in a window of any size.
    void setScale(double scale);

    Color bgColor() const { return m_bgColor; }
    void setBgColor(Color color) { m_bgColor = color; }

    // See Window and GpuDevice.
    double frameRate() const { return m_window.frameRate(); }
    void setFrameRate(double framesPerSecond) { m_window.setFrameRate(framesPerSecond); }
    void setAntialiasing(int samples);

    // The topmost thing at a place of the stage that can be touched.
    DisplayNode* hoveredObject(Point place) { return m_stage.hitTest(place); }

    // The screen, drawn smaller by the scale and blurred over so many of the small picture's pixels, as a background
    // for what opens above it. A black frame as wide as the blur stays around it. No side is below 16 pixels; what the
    // screen doesn't fill of them is white.
    Bitmap getBlurredScreenShot(int blur, double scale);

    // Frame rate, time of a frame and the number of things drawn.
    void showStats();
    void hideStats();

    // Step by step the game stands still until it is told to go on by one frame.
    void debug_toggleFrameByFrame() { m_frameByFrame = !m_frameByFrame; }
    void debug_setNextFrame() { m_nextFrame = true; }

private:
    static constexpr double MINIMUM_STAGE_SIZE = 50; // pixels
    static constexpr double MINIMUM_LENGTH_FOR_MULTITOUCH = 40;

    bool canRun() const;
    void showFrame();
    Bitmap reduced(const std::shared_ptr<Texture>& screen, double scale) const;
    void takePointers(std::span<const Pointer> pixels);
    void zoom(std::span<const Pointer> pointers);
    void showCursor(const Pointer& pointer);
    void askForText();

    Window& m_window;
    ScaleOf m_scaleOf;
    MakeGame m_makeGame;
    double m_scale = 1;
    bool m_sizeChanged = true;
    bool m_isRunning = false;
    bool m_frameByFrame = false;
    bool m_nextFrame = false;
    Color m_bgColor = 0;

    DisplayNode m_stage; // this node, the canvas and the statistics
    DisplayNode m_nativeCanvas;
    TouchDispatcher m_touches{m_stage};
    TreePainter m_painter;
    std::unique_ptr<StatsView> m_stats;
    std::unique_ptr<IGame> m_game;
    std::vector<Subscription> m_subscriptions;
};

} // namespace quintfell
