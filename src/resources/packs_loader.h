#pragma once

#include "resources/res_pack.h"

#include <functional>
#include <vector>

namespace quintfell {

// Loads a set of packs, one after another, and tells how far it is.
class PacksLoader {
public:
    // Calls one of the two back, once, and from within this call when there is nothing to wait for. A pack that fails
    // ends the set.
    void start(const std::vector<ResPack*>& packs, std::function<void()> completed, std::function<void()> failed);

    // From 0 to 1, by bytes; 0 before the start.
    double progress() const;

private:
    struct Entry {
        ResPack* pack;
        bool isCompleted = false;
        Subscription finished = {};
    };

    void loadNext();
    void finish(std::function<void()>& callback);

    std::function<void()> m_completed;
    std::function<void()> m_failed;
    bool m_isStarted = false;
    std::vector<Entry> m_packs;
};

} // namespace quintfell
