#pragma once

#include "core/math/geometry.h"
#include "core/observable/int_lock.h"

#include <functional>
#include <memory>
#include <string_view>
#include <utility>
#include <vector>

namespace quintfell {

class DisplayNode;
class HintScript;
class HintsView;
class UIContext;

// Who has asked for a hint, and how to tell it that the player has got on. Sources are told apart by their owners.
struct HintSource {
    const void* owner = nullptr;
    std::function<void()> notify;
};

// Keeps one script for each source, and lets one of them show something. A script keeps that place for as long as it
// has something to show; then the oldest that has gets it.
class HintsManager {
public:
    // The console's.
    static const HintSource DEBUG_SOURCE;

    // The world outlives it, and may still be under construction.
    HintsManager(UIContext& world, Size screen);
    ~HintsManager();

    // The world ends: nothing is shown or reported any more.
    void close();

    void update(std::string_view resourceId, const HintSource& source);
    void remove(const void* owner);
    void tick();

    // Chooses anew what is shown. While that is being done, or a change is being made, it waits for the end of it.
    void trigger() {
        change([] {});
    }
    void change(const std::function<void()>& work);

    // Each disable() wants its enable(). The active script keeps its place meanwhile.
    void disable();
    void enable();

    // How to bring something into sight at which an arrow is to point. It answers whether it can.
    void revealWith(std::function<bool(const DisplayNode&)> reveal) { m_reveal = std::move(reveal); }
    bool reveal(const DisplayNode& node) const { return m_reveal && m_reveal(node); }

    UIContext& world() const { return m_world; }
    HintsView& view() const { return *m_view; }
    HintScript* activeOrNull() const { return m_active; }

private:
    struct Entry {
        const void* owner;
        std::unique_ptr<HintScript> script;
    };

    void choose();

    UIContext& m_world;
    std::function<bool(const DisplayNode&)> m_reveal;
    std::unique_ptr<HintsView> m_view;
    std::vector<Entry> m_scripts;
    HintScript* m_active = nullptr; // one of them
    IntLock m_disabled{"HintsManager.disabled"};
    bool m_isChanging = false;
    bool m_isChoiceDue = false;
    Subscription m_screenObserver;
};

} // namespace quintfell
