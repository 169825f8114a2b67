/*
 * Looks up the creator that was added for an item's class and hands the item over to it.
 */
#include "servermodel/agents_factory.h"

#include "core/logger/logger.h"
#include "core/text/concat.h"
#include "protocol/item_id.h"

namespace quintfell {

namespace {

// Stands in for an item of unknown class. It inherits the empty world methods of IAgent, so it
// changes nothing in the game.
class Dummy final : public IAgent {
public:
    explicit Dummy(ItemPtr item) : m_item(std::move(item)) {}

    const Item& item() const override { return *m_item; }
    std::string debug_report() const override { return concat("Dummy: id=", ItemId::prettify(m_item->id())); }

private:
    ItemPtr m_item;
};

} // namespace

AgentPtr AgentsFactory::createForItem(ItemPtr item) const {
    if (const auto found = m_creators.find(item->itemClass()); found != m_creators.end())
        return found->second(std::move(item));
    // The log must come before the return, which moves the item away.
    Logger::error(
        concat("[", m_debugName, "] Unexpected item class:", item->itemClass(), " (typeId=", item->type(), ")"));
    return std::make_shared<Dummy>(std::move(item));
}

} // namespace quintfell
