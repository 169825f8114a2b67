#pragma once

#include "core/serialization/archive.h"

#include <map>
#include <string>
#include <string_view>

namespace quintfell {

// Picks a resource by the species of a cat: one of the "customs", or the "default".
class CatResourceSelector {
public:
    explicit CatResourceSelector(const Archive& archive = {});

    const std::string& select(std::string_view species) const;
    const std::string& defaultValue() const { return m_default; }

private:
    std::string m_default;
    std::map<std::string, std::string, std::less<>> m_customs;
};

} // namespace quintfell
