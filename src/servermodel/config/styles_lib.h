#pragma once

#include "protocol/messages.h"
#include "servermodel/config/descriptions.h"

#include <cstdint>
#include <map>
#include <string>
#include <string_view>

namespace quintfell {

// Which style the server gives to each packed type. Goods without one aren't shown.
class StylesLib {
public:
    // Replaces all styles.
    void applySharedConfig(const MsgConfig::SharedConfig& config);

    // Empty, and none, for a type without a style.
    std::string_view findStyle(std::int32_t packedType) const;
    const EarnableDesc* findDesc(std::int32_t packedType) const;

private:
    std::map<std::int32_t, std::string> m_mapping;
};

} // namespace quintfell
