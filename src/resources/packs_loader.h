#pragma once

#include "core/lifetime/ref.h"
#include "resources/res_pack.h"

#include <functional>
#include <vector>

namespace quintfell {

// Loads a set of packs, and tells how far it is.
class PacksLoader : public Referable {
public:
    enum Mode { IN_SERIES, IN_PARALLEL };

    explicit PacksLoader(Mode mode = IN_SERIES) : m_mode(mode) {}

    Mode mode() const { return m_mode; }

    // Calls one of the two back, once, and from within this call when there is nothing to wait for. A pack that fails
    // ends the set. Another set may begin from the callback, or in the place of one that still loads.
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

    Mode m_mode;
    std::function<void()> m_completed;
    std::function<void()> m_failed;
    bool m_isStarted = false;
    int m_set = 0; // counts them
    std::vector<Entry> m_packs;
};

} // namespace quintfell
