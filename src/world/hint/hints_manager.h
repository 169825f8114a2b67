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

// The origin of a hint, and a callback that tells it about the player's progress. Sources are identified by their
// owner.
struct HintSource {
    const void* owner = nullptr;
    std::function<void()> notify;
};

// Keeps one script for each source. Only one script at a time may show something. It stays active as long as it has
// something to show; then the oldest script that has something to show takes its place.
class HintsManager {
public:
    // The source of the hints that the console starts.
    static const HintSource DEBUG_SOURCE;

    // The world must outlive the manager, and may still be under construction.
    HintsManager(UIContext& world, Size stage);
    ~HintsManager();

    // Called when the world ends. From now on no hint is shown or reports anything.
    void close();

    void update(std::string_view resourceId, const HintSource& source);
    void remove(const void* owner);
    void tick();

    // Chooses again what is shown. During another choice or a change(), this is done when that has ended.
    void trigger() {
        change([] {});
    }

    // Does the work, and then chooses again what is shown.
    void change(const std::function<void()>& work);

    // Hides the hints until enable() is called as often as disable(). The active script stays active meanwhile.
    void disable();
    void enable();

    // Sets the function that moves a node of a hint into view. It returns false if it can't.
    void revealWith(std::function<bool(const DisplayNode&)> reveal) { m_reveal = std::move(reveal); }
    bool reveal(const DisplayNode& node) const { return m_reveal && m_reveal(node); }

    // Sets the function that tells whether the player is using the ground. Nothing is moved back into view meanwhile.
    void waitWhile(std::function<bool()> isGroundInUse) { m_isGroundInUse = std::move(isGroundInUse); }
    bool isGroundInUse() const { return m_isGroundInUse && m_isGroundInUse(); }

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
    std::function<bool()> m_isGroundInUse;
    std::unique_ptr<HintsView> m_view;
    std::vector<Entry> m_scripts;
    HintScript* m_active = nullptr; // owned by m_scripts, or null
    IntLock m_disabled{"HintsManager.disabled"};
    bool m_isChanging = false;
    bool m_isChoiceDue = false;
    Subscription m_screenObserver;
};

} // namespace quintfell
