#pragma once

#include "core/events/named_signals.h"
#include "core/math/geometry.h"

#include <map>
#include <string>
#include <string_view>

namespace quintfell {

// Sizes that controls and screens publish under a name, so that others can follow them.
class UINamedSizes {
public:
    // Both functions notify the observers of the name even if nothing has changed.
    void update(std::string_view name, Size size);
    void remove(std::string_view name);

    bool have(std::string_view name) const { return m_sizes.contains(name); }

    // Both functions return 0 by 0 for an unknown name. get() also logs that.
    Size get(std::string_view name) const;
    Size getOrEmpty(std::string_view name) const;

    // The signal exists even if no size has been published under the name yet.
    IObservable& changed(std::string_view name) { return m_changed.observable(name); }

private:
    std::map<std::string, Size, std::less<>> m_sizes;
    NamedSignals m_changed;
};

} // namespace quintfell
