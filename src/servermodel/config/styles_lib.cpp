/*
 * Looks up the style of a packed type and, through it, the description.
 */
#include "servermodel/config/styles_lib.h"

#include "protocol/MsgConfig.pb.h"

namespace quintfell {

void StylesLib::applySharedConfig(const MsgConfig::SharedConfig& config) {
    // Otherwise types that the new configuration omits would keep their old styles.
    m_mapping.clear();
    for (const auto& entry : config.style_map())
        m_mapping[entry.packed_type()] = entry.style();
}

std::string_view StylesLib::findStyle(std::int32_t packedType) const {
    const auto found = m_mapping.find(packedType);
    // The view points into the map, so don't keep it across applySharedConfig().
    return found != m_mapping.end() ? found->second : std::string_view();
}

const EarnableDesc* StylesLib::findDesc(std::int32_t packedType) const {
    const std::string_view style = findStyle(packedType);
    return style.empty() ? nullptr : &EarnablesLib::getDesc(style);
}

} // namespace quintfell
