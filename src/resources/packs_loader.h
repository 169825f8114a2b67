#pragma once

#include "core/lifetime/ref.h"
#include "resources/res_pack.h"

#include <functional>
#include <vector>

namespace quintfell {

// Loads a set of packs and reports the progress.
class PacksLoader : public Referable {
public:
    enum Mode { IN_SERIES, IN_PARALLEL };

    explicit PacksLoader(Mode mode = IN_SERIES) : m_mode(mode) {}

    Mode mode() const { return m_mode; }

    // Loads the packs and then calls one of the two callbacks once, perhaps within this call. A failed pack ends the
    // set. start() can be called again in the callback, or while a set is still loading, which is then dropped.
    void start(const std::vector<ResPack*>& packs, std::function<void()> completed, std::function<void()> failed);

    // The loaded part of all bytes, from 0 to 1; 0 before the start.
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
    int m_set = 0; // the number of the current set
    std::vector<Entry> m_packs;
};

} // namespace quintfell
