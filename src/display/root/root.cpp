/*
 * Runs the game in a window: each frame ticks it and draws the stage, and the window's callbacks
 * pass on the input. The game is made in the first tick that may run, so the callbacks check
 * whether it exists. Pointers arrive in pixels and are converted to stage units for the touch
 * nodes, zooming and mouse moves. A resize just sets a flag, which the next running tick turns
 * into a new scale and a call of onResize().
 */
#include "display/root/root.h"

#include "core/lifetime/bin.h"
#include "core/logger/logger.h"
#include "core/text/concat.h"
#include "core/timers/clock.h"
#include "display/root/stats_view.h"
#include "graphics/keyboard_node.h"
#include "graphics/picture.h"
#include "platform/gpu/gpu_device.h"
#include "platform/picture/blur.h"

#include <algorithm>
#include <iterator>
#include <utility>

namespace quintfell {

Root::Root(Window& window, ScaleOf scaleOf, MakeGame makeGame)
    : m_window(window), m_scaleOf(std::move(scaleOf)), m_makeGame(std::move(makeGame)) {
    // This node is attached before the canvas, which therefore lies above the game.
    attachTo(m_stage);
    m_nativeCanvas.attachTo(m_stage);
    window.setMultiTouch(false);
    m_subscriptions.push_back(window.onResize([this](Size) { m_sizeChanged = true; }));
    m_subscriptions.push_back(window.onPointers([this](std::span<const Pointer> pointers) {
        if (m_game)
            takePointers(pointers);
    }));
    m_subscriptions.push_back(window.onKeystroke([this](const Keystroke& keystroke) {
        if (m_game && m_game->takeKeystroke(keystroke))
            return;
        if (KeyboardNode* focused = KeyboardNode::focused())
            focused->onKeystroke(keystroke);
        if (m_game)
            m_game->onKeystroke(keystroke);
    }));
    m_subscriptions.push_back(window.onText([](std::string_view text) {
        if (KeyboardNode* focused = KeyboardNode::focused())
            focused->onText(text);
    }));
    m_subscriptions.push_back(window.onFullScreen([this](bool on) {
        if (m_game)
            m_game->onFullScreen(on);
    }));
    m_subscriptions.push_back(window.onActivate([this](bool active) {
        if (m_game)
            m_game->onActivate(active);
    }));
}

Root::~Root() {
    // The game is destroyed by hand, so that the bin is emptied after its destructor has run and
    // while the stage still exists.
    m_game.reset();
    Bin::freeAll();
}

bool Root::canRun() const {
    const Size size = m_window.size();
    return m_window.active() && size.width >= MINIMUM_STAGE_SIZE && size.height >= MINIMUM_STAGE_SIZE;
}

void Root::frame() {
    if (tick())
        showFrame();
}

bool Root::tick() {
    const bool runs = canRun();
    // exchange() returns the former state, so a line is logged when the state changes and not in
    // each frame.
    if (std::exchange(m_isRunning, runs) != runs)
        Logger::trace(concat("[Root][validateRendererState] rendering ", runs ? "started" : "stopped"));
    if (!runs)
        return false;
    // The request for a next frame is used up only in single-frame mode. A game that stands still
    // returns true, so frame() goes on drawing it.
    const bool standsStill = m_frameByFrame && !std::exchange(m_nextFrame, false);
    if (standsStill)
        return true;
    // The flag is cleared before the game runs, so a setScale() called from makeGame or the game's
    // tick isn't lost but takes effect in the next tick. The scale is set before the game is made,
    // so that makeGame can already use stageSize().
    const bool sizeChanged = std::exchange(m_sizeChanged, false);
    if (sizeChanged)
        m_scale = m_scaleOf(m_window.size());
    if (!m_game)
        m_game = m_makeGame(*this);
    if (sizeChanged)
        m_game->onResize(stageSize());
    m_game->tick();
    Bin::freeAll();
    if (m_window.handCursor()) // the tick may have removed what lay under it
        showCursor();
    askForText();
    return true;
}

void Root::showFrame() {
    // Updated before drawing, so that the new numbers are part of this frame.
    if (m_stats)
        m_stats->tick(m_painter);
    m_painter.drawOnWindow(m_stage, m_scale, m_bgColor);
    GpuDevice::instance().present();
}

// Replaces the scale function for good. getScale() returns the old value until the next running
// tick, which also tells the game its new stage size.
void Root::setScale(double scale) {
    m_scaleOf = [scale](Size) { return scale; };
    m_sizeChanged = true;
}

void Root::setAntialiasing(int samples) {
    GpuDevice::instance().setAntialiasing(samples);
}

// A window 800 pixels wide with a scale of 2 gives a stage 400 units wide.
Size Root::stageSize() const {
    const Size pixels = m_window.size();
    return {pixels.width / m_scale, pixels.height / m_scale};
}

void Root::takePointers(std::span<const Pointer> pixels) {
    for (const Pointer& pointer : pixels)
        if (pointer.phase == PointerPhase::ENDED)
            m_game->onNativeMouseUp(pointer.place);

    // The pointers are copied because the window's are read-only. Both places are converted, since
    // zoom() compares them.
    std::vector<Pointer> pointers(pixels.begin(), pixels.end());
    for (Pointer& pointer : pointers) {
        pointer.place = pointer.place * (1 / m_scale);
        pointer.previous = pointer.previous * (1 / m_scale);
    }
    m_touches.dispatch(pointers);
    zoom(pointers);
    const auto moves = [](const Pointer& pointer) {
        return pointer.phase != PointerPhase::ENDED && pointer.phase != PointerPhase::GONE;
    };
    // Takes the first pointer that is still present, even if it hasn't moved. If there is none,
    // the last place and the cursor stay as they are.
    const auto moving = std::ranges::find_if(pointers, moves);
    if (moving == pointers.end())
        return;
    m_pointerPlace = moving->place;
    showCursor();
    m_game->onMouseMove(moving->place);
}

void Root::zoom(std::span<const Pointer> pointers) {
    std::vector<Pointer> moved;
    std::ranges::copy_if(pointers, std::back_inserter(moved),
                         [](const Pointer& pointer) { return pointer.phase == PointerPhase::MOVED; });
    // Zooming needs exactly two pointers that moved in the same call. If their distance grows from
    // 100 to 150, the factor is 1.5, around the middle of their previous places. The minimum
    // length also keeps the division away from 0.
    if (moved.size() != 2)
        return;
    const double now = (moved[1].place - moved[0].place).length();
    const double before = (moved[1].previous - moved[0].previous).length();
    if (std::min(now, before) > MINIMUM_LENGTH_FOR_MULTITOUCH)
        m_game->onZooming(now / before, (moved[0].previous + moved[1].previous) * 0.5);
}

void Root::showCursor() {
    // A node shows the hand if it or one of its ancestors asks for it. Without a node at this
    // place, the hand is hidden.
    const DisplayNode* node = hoveredObject(m_pointerPlace);
    while (node && !node->handCursor())
        node = node->parent();
    m_window.showHandCursor(node != nullptr);
}

// Climbs from the node to the stage. The result is false if the node or an ancestor below the
// stage is invisible, or if the chain ends without reaching the stage.
static bool isShownIn(const DisplayNode& stage, const DisplayNode* node) {
    while (node && node->visible() && node != &stage)
        node = node->parent();
    return node == &stage;
}

// Shows the device's keyboard for the field with the focus, and hides it when the field has left the screen.
void Root::askForText() {
    KeyboardNode* focused = KeyboardNode::focused();
    if (focused && !isShownIn(m_stage, focused))
        focused->dropFocus();
    // Read again, because dropFocus() may have changed it.
    focused = KeyboardNode::focused();
    if (!focused)
        return m_window.askForText(std::nullopt);
    const Rectangle bounds = focused->getBounds();
    // Both corners are converted to pixels separately, so the size includes any scaling by the
    // node's ancestors.
    const Point corner = focused->localToGlobal({bounds.x, bounds.y}) * m_scale;
    const Point end = focused->localToGlobal({bounds.right(), bounds.bottom()}) * m_scale;
    m_window.askForText(Rectangle{corner.x, corner.y, end.x - corner.x, end.y - corner.y});
}

// Reduces both sides by the same factor.
Bitmap Root::reduced(const std::shared_ptr<Texture>& screen, double scale) const {
    constexpr double SMALLEST = 16;
    const int width = static_cast<int>(std::max(SMALLEST, screen->width() * scale));
    const int height = static_cast<int>(std::max(SMALLEST, screen->height() * scale));
    // The factor comes from the rounded width. A screen of 1920 x 1080 with a scale of 0.01 gives
    // 19 x 16 pixels and a factor of 19 / 1920, so the picture fills about 10.7 of the 16 rows.
    const double factor = 1.0 * width / screen->width();
    Picture picture(Frame::whole(screen));
    picture.setTransform(Transform::scaling(factor, factor));
    const auto small = Texture::renderTarget(width, height);
    TreePainter().drawInto(*small, picture, 1, WHITE);
    return small->read();
}

// Draws the stage into a texture of its own instead of reading the window. The blur comes after
// the reduction, so its width counts in pixels of the reduced picture and there are fewer pixels
// to work on. With a scale of 1, reduced() is skipped, and with it the minimum size.
Bitmap Root::getBlurredScreenShot(int blur, double scale) {
    const std::int64_t begin = Clock::now();
    const Size window = m_window.size();
    const auto screen = Texture::renderTarget(static_cast<int>(window.width), static_cast<int>(window.height));
    m_painter.drawInto(*screen, m_stage, m_scale, m_bgColor);
    const std::int64_t drawn = Clock::now();
    Bitmap picture = scale == 1 ? screen->read() : reduced(screen, scale);
    const std::int64_t scaled = Clock::now();
    if (blur > 0)
        picture = blurred(picture, blur);
    Logger::debug(concat("[Root][getBlurredScreenShot] drawing: ", drawn - begin, " ms, scaling: ", scaled - drawn,
                         " ms, blur: ", Clock::now() - scaled, " ms"));
    return picture;
}

void Root::hideStats() {
    m_stats.reset();
}

void Root::showStats() {
    // A second call keeps the view that is already there.
    if (m_stats)
        return;
    m_stats = std::make_unique<StatsView>();
    m_stats->attachTo(m_stage);
}

} // namespace quintfell
