#include "ui/state/ui_named_sizes.h"

#include "core/logger/logger.h"
#include "core/text/concat.h"

namespace quintfell {

void UINamedSizes::update(std::string_view name, Size size) {
    if (const auto known = m_sizes.find(name); known != m_sizes.end())
        known->second = size;
    else
        m_sizes.emplace(name, size);
    m_changed.dispatch(name);
}

void UINamedSizes::remove(std::string_view name) {
    m_sizes.erase(std::string(name));
    m_changed.dispatch(name);
}

Size UINamedSizes::get(std::string_view name) const {
    if (!have(name))
        Logger::error(concat("[UINamedSizes][get][unknown size][name:", name, "]"));
    return getOrEmpty(name);
}

Size UINamedSizes::getOrEmpty(std::string_view name) const {
    const auto known = m_sizes.find(name);
    return known == m_sizes.end() ? Size{} : known->second;
}

} // namespace quintfell
