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

// The root node of the whole game, which connects the game with the window. It ticks and draws the game in each frame
// and passes on the player's input. It pauses the game while the window is invisible or tiny.
class Root : public DisplayNode {
public:
    // Returns the number of pixels for one stage unit in a window of this size.
    using ScaleOf = std::function<double(Size window)>;
    using MakeGame = std::function<std::unique_ptr<IGame>(Root&)>;

    // Calls makeGame in the first frame in which the window is visible and large enough.
    Root(Window& window, ScaleOf scaleOf, MakeGame makeGame);
    ~Root() override;

    // Ticks and draws the game.
    void frame();

    // Only ticks the game. Returns false while it is paused.
    bool tick();

    // A node above the game, for the loading screen, the question panel and the console.
    DisplayNode& nativeCanvas() { return m_nativeCanvas; }

    // The size of the window in stage units.
    Size stageSize() const;

    double getScale() const { return m_scale; }

    // Sets a fixed scale, which doesn't depend on the window's size.
    void setScale(double scale);

    Color bgColor() const { return m_bgColor; }
    void setBgColor(Color color) { m_bgColor = color; }

    // See Window and GpuDevice.
    double frameRate() const { return m_window.frameRate(); }
    void setFrameRate(double framesPerSecond) { m_window.setFrameRate(framesPerSecond); }
    void setAntialiasing(int samples);

    // Returns the topmost node at this place of the stage that can be touched.
    DisplayNode* hoveredObject(Point place) { return m_stage.hitTest(place); }

    // Returns a picture of the screen as a background for a window. Its sides are multiplied by `scale`, but have at
    // least 16 pixels; the part that the screen doesn't fill is white. Then it is blurred by `blur` pixels, and a black
    // frame of that width covers its edge.
    Bitmap getBlurredScreenShot(int blur, double scale);

    // Shows the frame rate and the numbers of draw calls and triangles.
    void showStats();
    void hideStats();

    // Switches to single frames: the game then only advances when the developer asks for the next frame.
    void debug_toggleFrameByFrame() { m_frameByFrame = !m_frameByFrame; }
    void debug_setNextFrame() { m_nextFrame = true; }

private:
    static constexpr double MINIMUM_STAGE_SIZE = 50; // in pixels
    static constexpr double MINIMUM_LENGTH_FOR_MULTITOUCH = 40;

    bool canRun() const;
    void showFrame();
    Bitmap reduced(const std::shared_ptr<Texture>& screen, double scale) const;
    void takePointers(std::span<const Pointer> pixels);
    void zoom(std::span<const Pointer> pointers);
    void showCursor();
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
    Point m_pointerPlace; // where the pointer was last seen, in stage units

    DisplayNode m_stage; // the parent of this node, the canvas and the statistics
    DisplayNode m_nativeCanvas;
    TouchDispatcher m_touches{m_stage};
    TreePainter m_painter;
    std::unique_ptr<StatsView> m_stats;
    std::unique_ptr<IGame> m_game;
    std::vector<Subscription> m_subscriptions;
};

} // namespace quintfell
