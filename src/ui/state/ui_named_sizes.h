#pragma once

#include "core/events/named_signals.h"
#include "core/math/geometry.h"

#include <map>
#include <string>
#include <string_view>

namespace quintfell {

// Sizes that one control or screen publishes for others to follow.
class UINamedSizes {
public:
    // Both tell the observers of the name, also when nothing has changed.
    void update(std::string_view name, Size size);
    void remove(std::string_view name);

    bool have(std::string_view name) const { return m_sizes.contains(name); }

    // Both give 0 by 0 for an unknown name; the first logs that.
    Size get(std::string_view name) const;
    Size getOrEmpty(std::string_view name) const;

    // A name may be observed before it is published.
    IObservable& changed(std::string_view name) { return m_changed.observable(name); }

private:
    std::map<std::string, Size, std::less<>> m_sizes;
    NamedSignals m_changed;
};

} // namespace quintfell
