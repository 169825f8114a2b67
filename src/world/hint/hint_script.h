#pragma once

#include "resources/config_loader.h"
#include "ui/condition/condition.h"

#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

namespace quintfell {

class HintsManager;
class IHintElement;

// A hint that is described by a resource. Of its "elements", the first that has something to show is shown. The source
// is notified when a condition under "notifications" may have changed. The "flags" are set until the script is closed.
class HintScript final : private ISerializable {
public:
    // The manager must outlive the script.
    HintScript(std::string_view resourceId, std::function<void()> notifySource, HintsManager& manager);
    ~HintScript() override;

    void update(std::string_view resourceId) { m_loader.update(resourceId); }

    // Chooses the element to show, and returns whether there is one.
    bool trigger();
    void hide() { show(nullptr); }
    IHintElement* activeElementOrNull() const { return m_shown; }

    // Hides the shown element and unsets the script's flags.
    void close();

private:
    void serialize(const Archive& archive) override;
    void readElements(const Archive& archive);
    void readNotifications(const Archive& archive);
    void holdFlags(std::vector<std::string> names);
    void show(IHintElement* element);

    HintsManager& m_manager;
    std::function<void()> m_notifySource;
    std::vector<std::unique_ptr<IHintElement>> m_elements;
    IHintElement* m_shown = nullptr; // one of m_elements, or null
    Conditions m_notifications;
    std::vector<std::string> m_flags;
    ConfigLoader m_loader;
};

} // namespace quintfell
