/*
 * Packs the collected rows into a LocationAgents whose handler picks the reaction by notification
 * type.
 */
#include "agents/location_table.h"

#include "core/logger/logger.h"
#include "core/text/concat.h"
#include "protocol/MsgItems.pb.h"

namespace quintfell {

LocationAgents LocationTable::locationAgents() const {
    // Name and reactions are copied, so the table may be destroyed afterwards; rows added later
    // don't reach the result.
    return {m_factory, [name = m_name, reactions = m_reactions, &world = m_world](const MsgItems::ItemNotify& told) {
                if (const auto row = reactions.find(told.notification_type()); row != reactions.end())
                    return row->second(told, world);
                Logger::error(
                    concat("[", name, "NotificationHandler] Unknown notification type:", told.notification_type()));
            }};
}

} // namespace quintfell
