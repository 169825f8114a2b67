#pragma once

#include "core/events/signal.h"
#include "core/lifetime/ref.h"

#include <memory>
#include <string>
#include <vector>

namespace quintfell {

// Something that advances by one step each frame until it has finished.
class IAnimable {
public:
    virtual ~IAnimable() = default;

    // True when it has finished; it is then told so by done() and let go.
    virtual bool tick() = 0;

    virtual void done() {}
};

// The frame items of one owner, who ticks them once a frame. An item that is started joins at the next tick, whatever
// runs now. Items that are left when the juggler ends are let go without done(): a call that waited is never made. An
// item may end the juggler from its tick.
class Juggler : public Referable {
public:
    ~Juggler() override { releaseRefs(); }

    void start(std::shared_ptr<IAnimable> item) { m_newItems.push_back(std::move(item)); }

    // The item started last goes first.
    void tick();

    // Tells that a tick is over.
    IObservable& tickSignal() { return m_tickSignal; }

    std::string debug_report() const;

private:
    std::vector<std::shared_ptr<IAnimable>> m_items;
    std::vector<std::shared_ptr<IAnimable>> m_newItems;
    Signal m_tickSignal;
};

} // namespace quintfell
