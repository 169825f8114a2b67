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

// One hint, as its resource describes it: "elements", of which the first that has something to say is shown;
// "notifications", whose conditions tell the source of every change; and "flags" that are set while it lives.
class HintScript final : private ISerializable {
public:
    // The manager outlives it.
    HintScript(std::string_view resourceId, std::function<void()> notifySource, HintsManager& manager);
    ~HintScript() override;

    void update(std::string_view resourceId) { m_loader.update(resourceId); }

    // Answers whether an element is shown.
    bool trigger();
    void hide() { show(nullptr); }
    IHintElement* activeElementOrNull() const { return m_shown; }

    // Takes back what it shows and the flags that it has set.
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
    IHintElement* m_shown = nullptr; // one of them
    Conditions m_notifications;
    std::vector<std::string> m_flags;
    ConfigLoader m_loader;
};

} // namespace quintfell
