/*
 * Turns a loaded resource into elements, notifications and flags, and keeps at most one element
 * shown. serialize() removes what the previous description set up before it reads the new one.
 * After that, trigger() asks the elements in their order, and show() swaps the shown one. Flags
 * are set with this script as their owner and are held independently of which element is shown.
 */
#include "world/hint/hint_script.h"

#include "core/events/flags.h"
#include "core/logger/logger.h"
#include "ui/state/ui_globals_cache.h"
#include "ui/ui_context.h"
#include "world/hint/hint_elements.h"
#include "world/hint/hints_manager.h"

#include <algorithm>

namespace quintfell {

static Archive hintScriptContext(UIContext& world) {
    return ConditionUtils::fillSerializationContext(world, UIGlobalsCache::instance().options().writeSkinTo({}));
}

HintScript::HintScript(std::string_view resourceId, std::function<void()> notifySource, HintsManager& manager)
    : m_manager(manager),
      m_notifySource(std::move(notifySource)),
      m_loader(resourceId, *this, true, hintScriptContext(manager.world())) {}

HintScript::~HintScript() = default;

bool HintScript::trigger() {
    // Elements after the first match aren't asked. This matters because an arrow's trigger() can
    // move the ground.
    const auto first = std::ranges::find_if(m_elements, [this](auto& element) { return element->trigger(m_manager); });
    show(first != m_elements.end() ? first->get() : nullptr);
    return m_shown != nullptr;
}

void HintScript::close() {
    // The conditions go first, so that they don't notify the source of the flags that are unset
    // next.
    m_notifications.clear();
    holdFlags({});
    hide();
}

void HintScript::serialize(const Archive& archive) {
    // Inside change(), no element is chosen from a list that is only half read.
    m_manager.change([&] {
        m_notifications.clear();
        // Must come before readElements(), which destroys the elements, while m_shown still points
        // to one of them.
        hide();
        readElements(archive);
        readNotifications(archive);
        holdFlags(textsOf(archive.getArray("flags")));
    });
}

void HintScript::readElements(const Archive& archive) {
    m_elements.clear();
    for (const Archive& description : archive.getDescs("elements")) {
        // A description that gives no element is skipped, and the others keep their order.
        if (auto element = description.createObject<IHintElement>())
            m_elements.emplace_back(std::move(element))->init(m_manager);
        else
            Logger::warning("[HintScript][serialize] failed to create element");
    }
}

void HintScript::readNotifications(const Archive& archive) {
    for (const Archive& description : archive.getDescs("notifications"))
        m_notifications.push_back(ConditionUtils::parseOrTrue(description, "condition"));
    ConditionUtils::init(m_notifications, [this] { m_manager.change(m_notifySource); });
}

// Sets these flags instead of the previous ones. A flag that is in both lists stays set all the time, so its observers
// aren't called.
void HintScript::holdFlags(std::vector<std::string> names) {
    Flags& flags = m_manager.world().flags();
    // m_flags already holds the new names here, while the loop runs over the old ones. Going from
    // {a, b} to {b, c} unsets only a, then sets b and c. An empty list, as in close(), unsets all.
    for (const std::string& name : std::exchange(m_flags, std::move(names)))
        if (std::ranges::find(m_flags, name) == m_flags.end())
            flags.unsetFlag(name, this);
    for (const std::string& name : m_flags)
        flags.setFlag(name, this);
}

void HintScript::show(IHintElement* element) {
    if (element == m_shown)
        return;
    // m_shown is null during hide(), so a call back into the script can't hide the same element
    // twice.
    if (IHintElement* before = std::exchange(m_shown, nullptr))
        before->hide(m_manager);
    m_shown = element;
    if (element)
        element->show(m_manager);
}

} // namespace quintfell
