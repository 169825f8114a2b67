#pragma once

#include "core/events/signal.h"
#include "core/lifetime/ref.h"

#include <memory>
#include <string>
#include <vector>

namespace quintfell {

// An object that advances by one step in each frame until it has finished.
class IAnimable {
public:
    virtual ~IAnimable() = default;

    // Returns true when the item has finished. The juggler then calls done() and releases it.
    virtual bool tick() = 0;

    virtual void done() {}
};

// Holds the frame items of one owner, which must call tick() once a frame. A new item has its first tick in the next
// call of tick(). When the juggler is destroyed, its items are released without done(), so a waiting call is never
// made. An item may destroy the juggler in its own tick.
class Juggler : public Referable {
public:
    ~Juggler() override { releaseRefs(); }

    void start(std::shared_ptr<IAnimable> item) { m_newItems.push_back(std::move(item)); }

    // Ticks all items. Those that were started since the last call come first; the order of the others isn't fixed.
    void tick();

    // Fires after each tick.
    IObservable& tickSignal() { return m_tickSignal; }

    std::string debug_report() const;

private:
    std::vector<std::shared_ptr<IAnimable>> m_items;
    std::vector<std::shared_ptr<IAnimable>> m_newItems;
    Signal m_tickSignal;
};

} // namespace quintfell
