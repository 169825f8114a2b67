#include "core/events/flags.h"

namespace quintfell {

void Flags::setFlag(std::string_view name, const void* owner) {
    const auto [flag, isFirst] = m_owners.try_emplace(std::string(name));
    flag->second.insert(owner);
    if (isFirst)
        m_signals.dispatch(name);
}

void Flags::unsetFlag(std::string_view name, const void* owner) {
    const auto flag = m_owners.find(name);
    if (flag == m_owners.end())
        return;
    flag->second.erase(owner);
    if (!flag->second.empty())
        return;
    m_owners.erase(flag);
    m_signals.dispatch(name);
}

} // namespace quintfell
