/*
 * Holds the table of callable methods and finds them by name. An update replaces the whole table
 * and a clear removes it, and both then notify the observers. Without a table, lookups return null
 * and send does nothing. The table owns the actions, so a pointer from find must not be kept
 * beyond the next update or clear.
 */
#include "environment/web/mobile_environment_methods.h"

#include "core/logger/logger.h"
#include "core/reports/report_handlers.h"
#include "core/text/concat.h"
#include "environment/web/report_type.h"

namespace quintfell {

void MobileEnvironmentMethods::update(Table table) {
    m_table = std::move(table);
    // Callable but not found as a receipt action means that it has the wrong class. It is removed
    // before the observers are notified, so that canCall is false for them.
    if (canCall(PaymentHandleReceipt) && !findReceiptAction()) {
        m_table->erase(std::string(PaymentHandleReceipt));
        const std::string fault = concat(PaymentHandleReceipt, " action type mismatch: EnvironmentActionBrowse");
        Logger::warning("[MobileEnvironmentMethods]" + fault);
        WebReportLogHandler::sendReport(ReportType::API_DESCRIPTOR_ERROR, fault);
    }
    m_changed.dispatch();
}

void MobileEnvironmentMethods::clear() {
    m_table.reset();
    m_changed.dispatch();
}

const IEnvironmentAction* MobileEnvironmentMethods::find(std::string_view name) const {
    if (!m_table)
        return nullptr;
    const auto found = m_table->find(name);
    return found == m_table->end() ? nullptr : found->second.get();
}

const EnvironmentActionRequest* MobileEnvironmentMethods::findReceiptAction() const {
    return dynamic_cast<const EnvironmentActionRequest*>(find(PaymentHandleReceipt));
}

void MobileEnvironmentMethods::send(std::string_view name, const Value& parameters) const {
    if (const IEnvironmentAction* action = find(name))
        action->send(parameters);
}

} // namespace quintfell
