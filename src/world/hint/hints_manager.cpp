/*
 * Decides which hint script may show something, and passes ticks to its shown element and to the
 * view. update() and remove() alter scripts inside change(), which then lets choose() settle who
 * is active. A trigger() or change() from within such work only asks for another round, so a
 * script can call back during a choice.
 */
#include "world/hint/hints_manager.h"

#include "core/logger/logger.h"
#include "core/text/concat.h"
#include "world/hint/hint_elements.h"
#include "world/hint/hint_script.h"
#include "world/hint/hints_view.h"

#include <algorithm>

namespace quintfell {

const HintSource HintsManager::DEBUG_SOURCE{&DEBUG_SOURCE, [] { Logger::info("[DebugHintSource][notify]"); }};

HintsManager::HintsManager(UIContext& world, Size stage)
    : m_world(world),
      m_view(std::make_unique<HintsView>(stage)),
      m_screenObserver(m_view->screenSizeChanged().addObserver([this] { trigger(); })) {}

HintsManager::~HintsManager() = default;

void HintsManager::close() {
    m_active = nullptr;
    m_scripts.clear();
}

void HintsManager::update(std::string_view resourceId, const HintSource& source) {
    change([&] {
        if (const auto known = std::ranges::find(m_scripts, source.owner, &Entry::owner); known != m_scripts.end())
            known->script->update(resourceId);
        else
            m_scripts.push_back({source.owner, std::make_unique<HintScript>(resourceId, source.notify, *this)});
    });
    Logger::debug(concat("[HintsManager][update] ", resourceId));
}

void HintsManager::remove(const void* owner) {
    Logger::debug(concat("[HintsManager][remove] ", owner == DEBUG_SOURCE.owner ? "DebugHintSource" : "HintAgent"));
    const auto known = std::ranges::find(m_scripts, owner, &Entry::owner);
    if (known == m_scripts.end())
        return;
    // Taken out of the list before it is closed, so that it lives until remove() ends and a choice
    // can no longer find it.
    const std::unique_ptr<HintScript> script = std::move(known->script);
    m_scripts.erase(known);
    if (m_active == script.get())
        m_active = nullptr;
    change([&] { script->close(); });
}

void HintsManager::tick() {
    if (IHintElement* shown = m_active ? m_active->activeElementOrNull() : nullptr)
        shown->tick(*this);
    m_view->tick();
}

// The outermost call does the choosing. If a script calls trigger() from inside choose(), the flag
// is set again and the loop runs once more instead of recursing.
void HintsManager::change(const std::function<void()>& work) {
    const bool isInner = std::exchange(m_isChanging, true);
    m_isChoiceDue = true;
    work();
    if (isInner)
        return;
    // Under a lock the request is dropped, because enable() triggers a new choice.
    while (std::exchange(m_isChoiceDue, false) && m_disabled.isFree())
        choose();
    m_isChanging = false;
}

void HintsManager::disable() {
    if (m_disabled.lock() && m_active)
        change([this] { m_active->hide(); });
}

void HintsManager::enable() {
    if (m_disabled.unlock())
        trigger();
}

void HintsManager::choose() {
    if (m_active && m_active->trigger())
        return;
    const auto first = std::ranges::find_if(m_scripts, [](const Entry& entry) { return entry.script->trigger(); });
    m_active = first != m_scripts.end() ? first->script.get() : nullptr;
}

} // namespace quintfell
