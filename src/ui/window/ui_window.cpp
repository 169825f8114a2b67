#include "ui/window/ui_window.h"

#include "core/logger/logger.h"
#include "core/text/concat.h"
#include "graphics/touch_adapters.h"
#include "resources/res_pack_manager.h"
#include "sound/sound_system.h"
#include "ui/control/ui_control_base.h"
#include "ui/state/ui_globals_cache.h"
#include "ui/window/ui_dispatcher.h"
#include "ui/window/ui_drag_dispatcher.h"

namespace quintfell {

UIWindow::Settings UIWindow::Settings::create(const Archive& archive) {
    return {.name = archive.getString("name"),
            .debug = archive.getBool("debug", true),
            .useFader = archive.getBool("useFader"),
            .heavy = archive.getBool("heavy"),
            .closeByOutsideClick = archive.getBool("closeByOutsideClick", true),
            .resizable = archive.getBool("resizable"),
            .keepLinksWhileClosing = archive.getBool("keepLinksWhileClosing"),
            .openSound = archive.getString("openSound", UIGlobalsCache::instance().options().window().openSound),
            .closeSound = archive.getString("closeSound")};
}

static Archive windowContext(const Archive& given, Size stage) {
    return UIGlobalsCache::instance().options().writeSkinTo(
        given.with(ValueMap{{"^stageWidth", stage.width}, {"^stageHeight", stage.height}}));
}

UIWindow::UIWindow(UIDispatcher& manager, std::string_view id, const WindowSetup& setup)
    : m_manager(manager),
      m_id(id),
      m_context(windowContext(setup.context, manager.stage())),
      m_effectsDisabled(setup.effectsDisabled),
      m_resource(ResPackManager::getHandler(id)),
      m_startsWhenLoaded(setup.start),
      m_outside(std::make_unique<TapTouchAdapter>([this] {
          // While the window fades in, this may be the second half of a double click on what has opened it.
          if (m_settings.closeByOutsideClick && m_state == State::IDLE && !UIDispatcher::hasWaitingActions() &&
              UIDragDispatcher::isPointerOn(m_outside))
              requestClose();
      })),
      m_stackObserver(manager.windowStackChanged().addObserver([this] { checkCovered(); })) {
    m_fader.reset(manager.stage().width, manager.stage().height);
    m_fader.attachTo(m_outside);
    m_outside.setVisible(false);
    m_outside.attachTo(m_root);
    node().attachTo(m_root);
}

void UIWindow::end(const Ref<UIWindow>& window) {
    if (UIWindow* ending = window.get()) {
        ending->m_manager.releaseWindow(*ending);
        ending->runCloseCallbacks();
    }
}

void UIWindow::close() {
    logStep("dispose");
    releaseRefs();
    m_state = State::DEAD;
    m_stackObserver.end();
    m_listener.end();
    m_links.clear();
    m_root.detachFromParent();
    LayoutRoot::close();
}

void UIWindow::logStep(std::string_view step) const {
    Logger::trace(concat("[UIWindow][", step, "] id: ", m_id, name().empty() ? "" : ", name: ", name()));
}

// Reading

void UIWindow::load() {
    m_resource.acquire(m_listener, [this] { onResLoaded(); });
}

void UIWindow::onResLoaded() {
    const Nesting nesting(m_id);
    if (!m_resource.available())
        Logger::error("[UIWindow][onResLoaded] res unavaliable : " + m_id);
    if (!m_resource.available() || nesting.tooDeep())
        return requestClose();
    if (closing())
        return;

    const Ref<UIWindow> self = *this;
    read(m_resource.asArchive(m_context));
    if (!self)
        return;
    m_isLoaded = true;
    if (m_container && !m_root.parent())
        attachTo(*m_container);
    if (std::exchange(m_startsWhenLoaded, false))
        start();
    updateState();
}

void UIWindow::read(const Archive& archive) {
    const Archive section = archive.getDesc("window");
    m_settings = Settings::create(section);
    m_fadeIn = Distortion::createIfAny(std::move(m_fadeIn), section, "fadeIn");
    m_fadeOut = Distortion::createIfAny(std::move(m_fadeOut), section, "fadeOut");
    m_links = UILink::createList(archive, "links", [this] { updateState(); });
    const Ref<UIWindow> self = *this; // an action may end the window
    readActions(archive);
    if (!self)
        return;

    build(archive);
    if (m_settings.resizable) {
        onResize(m_manager.stage());
        LayoutNode::arrangeUp();
    }
    showDebug(m_manager.debugShowMode());
    m_wasCovered = true;
    m_manager.schedule(*this, [this] { checkCovered(); });
}

void UIWindow::readActions(const Archive& archive) {
    m_backButtonActions = UIAction::createList(archive, "backButtonActions");
    if (m_effectsDisabled)
        return;
    m_closeActions = UIAction::createList(archive, "actionsOnClose");
    if (!m_isLoaded)
        UIAction::executeActions(UIAction::createList(archive, "actionsOnOpen"));
}

void UIWindow::updateState() {
    if (!UILink::getListState(m_links).available())
        requestClose();
}

void UIWindow::checkCovered() {
    const bool covered = m_manager.isWindowCovered(*this);
    if (std::exchange(m_wasCovered, covered) != covered)
        forEachControl([this](UIControlBase& control) { control.handleWindowCovered(m_wasCovered); });
}

// Place and size

void UIWindow::attachTo(DisplayNode& container) {
    if (closing())
        return;
    m_container = container;
    if (!m_isLoaded)
        return;
    m_root.attachTo(container);
    arrangeAndTell();
}

void UIWindow::detachFromParent() {
    m_container = nullptr;
    m_root.detachFromParent();
}

void UIWindow::move(double x, double y) {
    const Point origin = format().movePosition({x, y});
    m_root.move(origin.x, origin.y);
}

void UIWindow::onResize(Size stage) {
    m_fader.reset(stage.width, stage.height);
    if (!m_settings.resizable)
        return;
    format().m_userWidth = stage.width;
    format().m_userHeight = stage.height;
    needArrange();
}

void UIWindow::arrangeAndTell() {
    if (arrangeIfNeeded())
        m_arranged.call();
}

Subscription UIWindow::setOnResUpdateCallBack(std::function<void()> callback) {
    return m_arranged.add(std::move(callback));
}

void UIWindow::tick() {
    tickControls();
    arrangeAndTell();
    tickFade();
}

// States

void UIWindow::start() {
    logStep("start");
    if (closing())
        return;
    if (!m_isLoaded) {
        m_startsWhenLoaded = true;
        return;
    }
    const UIOptions::Window& look = UIGlobalsCache::instance().options().window();
    m_faderAlpha = m_manager.canUseLightFaderForWindow(*this) ? look.faderAlphaLight : look.faderAlphaNormal;
    m_fader.setColor(look.faderColor);
    m_fader.setAlpha(m_faderAlpha);
    m_outside.setVisible(m_settings.useFader);
    activate();
}

void UIWindow::requestClose() {
    if (closing())
        return;
    const bool wasHidden = hidden();
    m_state = State::CLOSING;
    node().toggleTouchable(false);
    if (!m_settings.keepLinksWhileClosing) {
        m_links.clear();
        forEachControl(&UIControlBase::disposeLinks);
    }
    UIGlobalsCache::instance().tooltips().cancelTooltip();
    const Ref<UIWindow> self = *this; // a close callback may end the window
    if (wasHidden || !startFade(m_settings.closeSound))
        die();
    if (self)
        forEachControl(&UIControlBase::handleWindowClosing);
}

void UIWindow::requestHidden(bool hidden) {
    if (std::exchange(m_hiddenRequested, hidden) != hidden)
        becomeActualState();
}

// Enters the next state: when a fade has ended, and when the manager has asked to show or to hide the window.
void UIWindow::becomeActualState() {
    switch (m_state) {
    case State::INITIAL:
        if (m_hiddenRequested)
            becomeHidden();
        return;
    case State::ACTIVATION:
        return m_hiddenRequested ? deactivate() : becomeIdle();
    case State::IDLE:
        if (m_hiddenRequested) {
            deactivate();
            forEachControl(&UIControlBase::handleWindowClosing);
        }
        return;
    case State::DEACTIVATION:
        return m_hiddenRequested ? becomeHidden() : activate();
    case State::HIDDEN:
        if (!m_hiddenRequested)
            activate();
        return;
    case State::CLOSING:
        return die();
    case State::DEAD:
        return Logger::error("[UIWindow][becomeActualState][uknown state]");
    }
}

void UIWindow::activate() {
    UIGlobalsCache::instance().tooltips().cancelTooltip();
    m_state = State::ACTIVATION;
    if (!startFade(m_settings.openSound))
        becomeIdle();
}

void UIWindow::deactivate() {
    UIGlobalsCache::instance().tooltips().cancelTooltip();
    m_state = State::DEACTIVATION;
    if (!startFade(m_settings.closeSound))
        becomeHidden();
}

void UIWindow::becomeIdle() {
    m_state = State::IDLE;
    m_root.setVisible(true);
    node().setTransform(Transform::EMPTY);
    m_fader.setAlpha(m_faderAlpha);
    m_outside.setVisible(m_settings.useFader);
    forEachControl(&UIControlBase::handleWindowShown);
}

void UIWindow::becomeHidden() {
    m_state = State::HIDDEN;
    m_root.setVisible(false);
}

void UIWindow::die() {
    m_state = State::DEAD;
    m_root.setVisible(false);
    runCloseCallbacks();
}

Subscription UIWindow::addCloseCallback(std::function<void()> callback) {
    if (!m_closeCallbacks)
        m_closeCallbacks = std::make_unique<Callbacks<>>();
    return m_closeCallbacks->add(std::move(callback));
}

void UIWindow::runCloseCallbacks() {
    if (const auto callbacks = std::move(m_closeCallbacks))
        callbacks->call();
}

// Fades

Distortion* UIWindow::fade() const {
    return (m_state == State::ACTIVATION ? m_fadeIn : m_fadeOut).get();
}

// Plays the sound and starts the fade, unless effects are disabled. Returns false if no fade was started, so that the
// state ends at once.
bool UIWindow::startFade(const std::string& sound) {
    if (m_effectsDisabled)
        return false;
    SoundSystem::play(sound);
    if (!fade())
        return false;
    fade()->resetComplete();
    applyFade(0);
    return true;
}

void UIWindow::tickFade() {
    if (m_state != State::ACTIVATION && m_state != State::DEACTIVATION && m_state != State::CLOSING)
        return;
    if (!fade() || fade()->complete())
        return becomeActualState();
    fade()->tick();
    applyFade(fade()->phase());
}

// Applies the current step of the fade around the middle of the window. The phase goes from 0 to 1.
void UIWindow::applyFade(double phase) {
    const Transform* step = fade()->transformOrNull();
    m_root.setVisible(step != nullptr);
    if (!step)
        return;
    node().setTransform(step->around({format().width() / 2, format().height() / 2}));
    m_fader.setAlpha((m_state == State::ACTIVATION ? phase : 1 - phase) * m_faderAlpha);
}

} // namespace quintfell
