/*
 * Owns the windows of the interface and drives them in each frame. m_windows owns every window,
 * while m_stack only points to those from openWindow(), so a window must leave the stack before
 * its memory is freed. Scheduled work runs both before and after the windows tick, so that what
 * they schedule still happens in the same frame. Signals can run code that opens or ends windows,
 * which is why the loops work on copies or check again after each call.
 */
#include "ui/window/ui_dispatcher.h"

#include "core/lifetime/bin.h"
#include "core/logger/logger.h"
#include "core/text/concat.h"
#include "ui/window/ui_window.h"

#include <algorithm>

namespace quintfell {

static Ref<UIDispatcher> currentDispatcher;

UIDispatcher::UIDispatcher(Ref<UIContext> context, DisplayNode& canvas, Size stage)
    : m_context(std::move(context)), m_canvas(canvas), m_stage(stage) {
    currentDispatcher = *this;
}

UIDispatcher::~UIDispatcher() {
    releaseRefs();
}

UIDispatcher* UIDispatcher::instance() {
    return currentDispatcher.get();
}

UIContext* UIDispatcher::currentContext() {
    return currentDispatcher ? currentDispatcher->context() : nullptr;
}

void UIDispatcher::close() {
    // With the stack already empty, releaseWindow() finds nothing to take off it, so no stack
    // signals are sent during the shutdown.
    m_stack.clear();
    while (!m_windows.empty())
        releaseWindow(*m_windows.back());
    m_schedule.clear();
    m_visualElements.close();
}

void UIDispatcher::tick() {
    m_visualElements.tick();
    m_timer.tick();
    m_frameSignal.dispatch();
    runSchedule();
    tickWindows();
    hideBelowHeavyWindow();
    runSchedule();
}

// Work that is scheduled by this work runs in the same pass.
void UIDispatcher::runSchedule() {
    // The work may schedule more and so make the vector reallocate. The loop therefore uses an
    // index, reads the size each time, and moves the entry out before it runs. Work whose owner is
    // gone is skipped.
    for (std::size_t i = 0; i < m_schedule.size(); ++i) // NOLINT(modernize-loop-convert)
        if (const Work work = std::move(m_schedule[i]); work.owner)
            work.run();
    m_schedule.clear();
}

// Ticks all living windows, and then collects the dead ones. A window that dies in its tick is collected in the next
// frame.
void UIDispatcher::tickWindows() {
    // A tick may create or end windows, which changes m_windows. The references in this copy
    // become empty when their window is destroyed.
    m_ticking.clear();
    for (const auto& window : m_windows)
        m_ticking.emplace_back(*window);
    // The entry is emptied before its window ticks, so that only windows that were already dead
    // remain for the second loop.
    for (Ref<UIWindow>& window : m_ticking)
        if (window && !window->readyToBeDestroyed())
            std::exchange(window, nullptr)->tick();
    for (const Ref<UIWindow>& dead : m_ticking) {
        if (dead)
            takeOffStack(*dead);
        // Leaving the stack sends signals, whose listeners may have ended the window, so the
        // reference is checked again.
        if (dead)
            dead->applyOnCloseAction();
        UIWindow::end(dead);
    }
}

// Checks the index in each step, because showing or hiding a window may change the stack.
void UIDispatcher::hideBelowHeavyWindow() {
    bool isBelowHeavy = false;
    // If the stack shrinks below the index, the pass stops and the next frame goes on with it.
    for (std::size_t i = m_stack.size(); i-- > 0 && i < m_stack.size();) {
        UIWindow& window = *m_stack[i];
        if (!isBelowHeavy && window.hidden() && !window.closing())
            window.show();
        else if (isBelowHeavy && !window.hidden())
            window.hide();
        // This is updated after the window's own turn, so a heavy window stays visible itself.
        // With light A, heavy B and light C from bottom to top, only A is hidden.
        isBelowHeavy = isBelowHeavy || window.heavy();
    }
}

void UIDispatcher::onResize(Size stage) {
    m_stage = stage;
    for (const auto& window : m_windows)
        window->onResize(stage);
}

void UIDispatcher::showDebug(bool show) {
    m_debugShow = show;
    for (const auto& window : m_windows)
        window->showDebug(show);
}

BackButtonResult UIDispatcher::handleBackButton() {
    return m_stack.empty() ? BackButtonResult::INACTIVE : m_stack.back()->handleBackButton();
}

UIWindow& UIDispatcher::addWindow(std::string_view id, const WindowSetup& setup) {
    return *m_windows.emplace_back(std::make_unique<UIWindow>(*this, id, setup));
}

Ref<UIWindow> UIDispatcher::createWindow(std::string_view id, const WindowSetup& setup) {
    Ref<UIWindow> window = addWindow(id, setup);
    window->load();
    if (window && setup.node)
        window->attachTo(*setup.node);
    return window;
}

Ref<UIWindow> UIDispatcher::openWindow(std::string_view id, std::function<void()> onClose, const Archive& context,
                                       DisplayNode* node) {
    const Ref<DisplayNode> container = node ? Ref<DisplayNode>(node) : m_canvas;
    Ref<UIWindow> window = addWindow(id, {.context = context, .start = false});
    // The earlier window is taken off the stack by hand, because requestClose() may only start its
    // fade. If it stayed there, this loop would not end.
    while (isWindowOpen(window->id())) {
        UIWindow& earlier = **std::ranges::find(m_stack, window->id(), &UIWindow::id);
        earlier.requestClose();
        takeOffStack(earlier);
    }
    window->load();
    if (!hooksAllow(*window)) {
        Logger::trace("[UIDispatcher][openWindow] Prevented by hook: " + window->id());
        releaseWindow(*window);
        return nullptr;
    }
    Logger::trace("[UIDispatcher][openWindow] added new: " + window->id());
    if (onClose)
        window->addCloseCallback(std::move(onClose)).keepForever();
    if (container)
        window->attachTo(*container);
    window->start();
    m_stack.push_back(window.get());
    // Remembered before the dispatch, because a listener may open or close windows.
    const bool isFirst = m_stack.size() == 1;
    m_windowStackChanged.dispatch();
    if (isFirst)
        m_anyWindowOpenedChanged.dispatch();
    return window;
}

Subscription UIDispatcher::addWindowOpeningHook(std::function<bool(std::string_view)> hook) {
    // Every hook is called, even after one has refused, and a single refusal is enough.
    return m_hooks.add([hook = std::move(hook)](std::string_view name, bool& allowed) { allowed &= hook(name); });
}

bool UIDispatcher::hooksAllow(const UIWindow& window) {
    bool allowed = true;
    m_hooks.call(window.name(), allowed);
    return allowed;
}

void UIDispatcher::closeTopWindow() {
    if (m_stack.empty())
        return Logger::warning("[UIDispatcher][closeWindow][empty window stack]");
    UIWindow& top = *m_stack.back();
    // Since the window is off the stack before it is asked to close, a later takeOffStack() finds
    // nothing and the removal is announced only once.
    m_stack.pop_back();
    top.requestClose();
    announceRemoval();
}

// hide() cuts the fade of a closing window short. The windows leave the stack when they are dead.
void UIDispatcher::closeWindowsStack() {
    // Closing may change m_stack, so the loop goes over a copy. Its references show whether a
    // window still exists.
    for (const Ref<UIWindow>& window : std::vector<Ref<UIWindow>>(m_stack.begin(), m_stack.end())) {
        if (window)
            window->requestClose();
        if (window && !window->readyToBeDestroyed())
            window->hide();
    }
}

void UIDispatcher::takeOffStack(UIWindow& window) {
    // For a window that isn't on the stack this does nothing, so it can be called for any window
    // and more than once.
    if (std::erase(m_stack, &window) > 0)
        announceRemoval();
}

void UIDispatcher::announceRemoval() {
    const bool isEmpty = m_stack.empty();
    m_windowStackChanged.dispatch();
    if (isEmpty)
        m_anyWindowOpenedChanged.dispatch();
}

void UIDispatcher::releaseWindow(UIWindow& window) {
    const auto owned = std::ranges::find(m_windows, &window, &std::unique_ptr<UIWindow>::get);
    // The window must still be in m_windows. The bin takes over its memory first, so that the
    // reference stays valid for the calls after the erase.
    Bin::put(std::move(*owned));
    m_windows.erase(owned);
    window.close();
    takeOffStack(window);
}

bool UIDispatcher::isWindowOpen(std::string_view id) const {
    return std::ranges::find(m_stack, id, &UIWindow::id) != m_stack.end();
}

bool UIDispatcher::isWindowCovered(const UIWindow& window) const {
    // A window outside the stack counts as covered as soon as any window is open.
    return !m_stack.empty() && m_stack.back() != &window;
}

bool UIDispatcher::canUseLightFaderForWindow(const UIWindow& window) const {
    // On an empty stack both cases are true. Otherwise only a heavy window over nothing but heavy
    // ones qualifies.
    return window.heavy() ? std::ranges::all_of(m_stack, &UIWindow::heavy) : m_stack.empty();
}

void UIDispatcher::schedule(const Referable& owner, std::function<void()> work) {
    m_schedule.push_back({owner, std::move(work)});
}

void UIDispatcher::scheduleAction(std::shared_ptr<const UIAction> action) {
    // The dispatcher itself is the owner, so the action still runs if the window that asked for it
    // ends first.
    schedule(*this, [action = std::move(action)] { action->execute(); });
    m_schedule.back().isAction = true;
}

bool UIDispatcher::hasWaitingActions() {
    return currentDispatcher && std::ranges::any_of(currentDispatcher->m_schedule, &Work::isAction);
}

std::map<const DisplayNode*, std::string> UIDispatcher::debug_windowsDict() const {
    std::map<const DisplayNode*, std::string> ids;
    for (const auto& window : m_windows)
        ids.emplace(&window->rootNode(), window->id());
    return ids;
}

std::vector<Ref<UIWindow>> UIDispatcher::debug_windows() const {
    std::vector<Ref<UIWindow>> windows;
    for (const auto& window : m_windows)
        windows.emplace_back(*window);
    return windows;
}

} // namespace quintfell
