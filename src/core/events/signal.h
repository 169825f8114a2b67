#pragma once

#include "core/events/callbacks.h"

#include <functional>

namespace quintfell {

// What observers subscribe to. Observers take no arguments: they are told that something changed and read the holder.
class IObservable {
public:
    using Observer = std::function<void()>;

    virtual ~IObservable() = default;
    [[nodiscard]] virtual Subscription addObserver(Observer observer) = 0;
};

class ISignal : public IObservable {
public:
    virtual void dispatch() = 0;
};

// Tells its observers at once, in the order in which they were added. A state holder owns it and hands it out as an
// IObservable.
class Signal final : public ISignal {
public:
    [[nodiscard]] Subscription addObserver(Observer observer) override { return m_observers.add(std::move(observer)); }
    void dispatch() override { m_observers.call(); }
    bool hasObservers() const { return !m_observers.empty(); }

private:
    Callbacks<> m_observers;
};

// Tells its observers from the events queue: one delivery for each dispatch(), to the observers present by then.
class SignalAsync final : public ISignal {
public:
    [[nodiscard]] Subscription addObserver(Observer observer) override { return m_observers->add(std::move(observer)); }
    void dispatch() override;

private:
    std::shared_ptr<Callbacks<>> m_observers = std::make_shared<Callbacks<>>();
};

// Stands in for a signal that never comes.
class DummySignal final : public ISignal {
public:
    static DummySignal& instance();
    [[nodiscard]] Subscription addObserver(Observer) override { return {}; }
    void dispatch() override;
};

// Moves one observer between observables. Attaching it again to the observable that it has changes nothing.
class SignalSubscription {
public:
    explicit SignalSubscription(IObservable::Observer observer) : m_observer(std::move(observer)) {}

    void safeReconnect(IObservable* observable);
    void disconnect() { safeReconnect(nullptr); }

private:
    IObservable::Observer m_observer;
    const IObservable* m_observable = nullptr; // only compared, and only while the subscription holds
    Subscription m_subscription;
};

} // namespace quintfell
