/*
 * Connects conditions to their owners and creates them from archives. The game travels in the
 * context of the archive, and registerCondition takes it out again for the creator. A
 * ConditionType becomes a TableCondition, which subscribes when it is made and looks its value up
 * at each check. Owners are called only after init has stored their callback.
 */
#include "ui/condition/condition.h"

#include "core/logger/logger.h"
#include "ui/ui_context.h"

#include <algorithm>

namespace quintfell {

namespace {

constexpr std::string_view GAME_KEY = "$ctx";

class TableCondition final : public ICondition {
public:
    TableCondition(const ConditionType& type, Archive keys, UIContext& game)
        : m_type(type), m_keys(std::move(keys)), m_game(game) {
        // A signal that fires before init does no harm, because notify does nothing without a
        // callback.
        type.watch(*this, game, m_keys);
    }

    // Once the game is gone the condition is false, and the function of the table isn't called.
    bool check() const override { return m_game && m_type.holds(*m_game, m_keys); }

private:
    ConditionType m_type;
    Archive m_keys;
    Ref<UIContext> m_game;
};

} // namespace

void ICondition::init(std::function<void()> update) {
    // The callback has to be stored first, because onInit may already notify. Nothing may follow
    // onInit, since that call may destroy the condition.
    m_update = std::move(update);
    onInit();
}

std::function<void()> ICondition::notifier() {
    // The callback holds a plain pointer to this condition, so its source must drop it before the
    // condition dies. Passing the subscription to hold ensures that.
    return [this] { notify(); };
}

void ICondition::notify() const {
    if (const std::function<void()> update = m_update) // a copy, because the call may destroy the condition
        update();
}

Archive ConditionUtils::fillSerializationContext(UIContext& game, const Archive& context) {
    return context.with(GAME_KEY, Value::live(game));
}

UIContext* ConditionUtils::getCtxOrNull(const Archive& archive) {
    return archive.getContextValue(GAME_KEY).live<UIContext>();
}

Conditions ConditionUtils::parse(const Archive& archive, std::string_view key) {
    Conditions conditions;
    for (const Archive& entry : archive.getDescs(key))
        if (auto condition = entry.createObject<ICondition>())
            conditions.push_back(std::move(condition));
    return conditions;
}

std::unique_ptr<ICondition> ConditionUtils::parseOrTrue(const Archive& archive, std::string_view key,
                                                        std::string_view warning) {
    if (auto condition = archive.getObject<ICondition>(key))
        return condition;
    if (archive.hasKey(key) && !warning.empty())
        Logger::warning(warning);
    return std::make_unique<ConditionConst>(true);
}

void ConditionUtils::init(const Conditions& conditions, const std::function<void()>& update) {
    // A callback may destroy the list during the loop, so the loop runs over references of its own
    // and skips conditions that no longer exist.
    std::vector<Ref<ICondition>> waiting;
    for (const auto& condition : conditions)
        waiting.emplace_back(*condition);
    for (const Ref<ICondition>& condition : waiting)
        if (condition)
            condition->init(update);
}

bool ConditionUtils::check(const Conditions& conditions) {
    // An empty list counts as true.
    return std::ranges::all_of(conditions, &ICondition::check);
}

void registerCondition(TypeFactory& factory, std::string_view name, ConditionCreator creator) {
    factory.add(name, [creator = std::move(creator)](const Archive& archive) -> std::unique_ptr<Creatable> {
        if (UIContext* game = ConditionUtils::getCtxOrNull(archive))
            return creator(archive, *game);
        Logger::error("[CommonConditionCreator][create] Wrong context");
        return nullptr;
    });
}

void ConditionType::registerIn(TypeFactory& factory) const {
    // Copies the table entry, so the creator doesn't need the ConditionType later. The name is
    // still only a view, and its characters must outlive the copy.
    registerCondition(factory, name, [type = *this](const Archive& keys, UIContext& game) {
        return std::make_unique<TableCondition>(type, keys, game);
    });
}

} // namespace quintfell
