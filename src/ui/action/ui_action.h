#pragma once

#include "core/serialization/archive.h"

#include <memory>
#include <string>
#include <string_view>
#include <vector>

namespace quintfell {

class UIAction;
using UIActions = std::vector<std::shared_ptr<const UIAction>>;

// An action that a tap or an event of a window triggers. It is immutable and shared, so that it also runs if its window
// has closed meanwhile. Most types of action are tables (action_type.h).
class UIAction : public Creatable {
public:
    // Returns the actions under a key. Invalid entries are logged and left out.
    static UIActions createList(const Archive& archive, std::string_view key);

    // Both functions run the available actions of a list, which they determine before the first one runs. callActions()
    // leaves the running to the window manager's schedule, and executeActions() runs them at once. They return false
    // only for an empty list.
    static bool callActions(const UIActions& actions);
    static bool executeActions(const UIActions& actions);

    explicit UIAction(const Archive& archive) : m_keys(archive), m_word(archive.getString("action", "none")) {}

    // The value of the key "action".
    const std::string& type() const { return m_word; }

    // True if none of the action's own "links" votes to hide or to disable.
    bool checkAvailability() const;

    virtual void execute() const = 0;

protected:
    const Archive& keys() const { return m_keys; }

private:
    Archive m_keys;
    std::string m_word;
};

// The reaction of a window or a screen to the back key.
enum class BackButtonResult {
    INACTIVE, // not on the screen, so the next one is asked
    DEFAULT,  // has no actions for the key
    CUSTOM,   // has run its own actions
};

BackButtonResult useActions(bool active, const UIActions& backButtonActions);

} // namespace quintfell
