#pragma once

#include "core/serialization/archive.h"

#include <memory>
#include <string>
#include <string_view>
#include <vector>

namespace quintfell {

class UIAction;
using UIActions = std::vector<std::shared_ptr<const UIAction>>;

// What a tap or an event of a window sets off. It never changes and is shared, so that it runs also when its window has
// closed meanwhile. Most types of action are tables (action_type.h).
class UIAction : public Creatable {
public:
    // The actions under a key. What is no action is logged and left out.
    static UIActions createList(const Archive& archive, std::string_view key);

    // Both decide which actions are available before any of them runs, and answer false only for an empty list. The
    // first leaves the running to the window manager's schedule; the second runs them at once.
    static bool callActions(const UIActions& actions);
    static bool executeActions(const UIActions& actions);

    explicit UIAction(const Archive& archive) : m_keys(archive), m_word(archive.getString("action", "none")) {}

    // The word under "action".
    const std::string& type() const { return m_word; }

    // None of the action's own "links" votes to hide or to disable.
    bool checkAvailability() const;

    virtual void execute() const = 0;

protected:
    const Archive& keys() const { return m_keys; }

private:
    Archive m_keys;
    std::string m_word;
};

// What a window or a screen answers to the back key.
enum class BackButtonResult {
    INACTIVE, // it is not on the screen: ask the next one
    DEFAULT,  // it has no actions for the key
    CUSTOM,   // it has run them
};

BackButtonResult useActions(bool active, const UIActions& backButtonActions);

} // namespace quintfell
