#pragma once

#include "resources/res_pack.h"

#include <functional>
#include <string>
#include <vector>

namespace quintfell {

// Loads a set of packs and tells how far it is. They come one after another, so that each is ready as early as can be,
// or all at once where the device is up to it.
class PacksLoader {
public:
    explicit PacksLoader(bool concurrently = false) : m_concurrently(concurrently) {}

    // Calls one of the two back, once, and from within this call when there is nothing to wait for. A pack that fails
    // ends the set; the others go on loading by themselves.
    void start(const std::vector<ResPack*>& packs, std::function<void()> completed, std::function<void()> failed);

    // From 0 to 1, by bytes.
    double progress() const;

private:
    struct Entry {
        ResPack* pack;
        bool isCompleted = false;
    };

    void onPackEvent(const std::string& packName, bool isLoaded);
    void promote();
    void finish(std::function<void()> callback);

    bool m_concurrently;
    std::vector<Entry> m_packs;
    std::function<void()> m_completed;
    std::function<void()> m_failed;
    Subscription m_packLoaded;
    Subscription m_packFailed;
};

} // namespace quintfell
