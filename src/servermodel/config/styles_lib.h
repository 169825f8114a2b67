#pragma once

#include "protocol/messages.h"
#include "servermodel/config/descriptions.h"

#include <cstdint>
#include <map>
#include <string>
#include <string_view>

namespace quintfell {

// The style of each packed type, as the server's configuration gives it. Goods without a style aren't shown.
class StylesLib {
public:
    // Replaces all styles.
    void applySharedConfig(const MsgConfig::SharedConfig& config);

    // For a type without a style these return an empty text and null.
    std::string_view findStyle(std::int32_t packedType) const;
    const EarnableDesc* findDesc(std::int32_t packedType) const;

private:
    std::map<std::int32_t, std::string> m_mapping;
};

} // namespace quintfell
