#pragma once

#include "core/lifetime/ref.h"

#include <algorithm>
#include <vector>

namespace quintfell {

// The objects that qualify for something right now, such as the boxes that can be stolen. Objects belong to others;
// one that has ended does not count.
template <class T>
class ConditionalSet {
public:
    bool hasAny() const {
        return std::ranges::any_of(m_entries, [](const Ref<T>& entry) { return static_cast<bool>(entry); });
    }

    // Puts the object in or takes it out. The answer is the count afterwards.
    int update(const Ref<T>& object, bool isAvailable) {
        std::erase_if(m_entries, [&](const Ref<T>& entry) { return !entry || entry == object; });
        if (isAvailable)
            m_entries.push_back(object);
        return static_cast<int>(m_entries.size());
    }

private:
    std::vector<Ref<T>> m_entries;
};

} // namespace quintfell
