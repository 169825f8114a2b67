#pragma once

#include "core/events/callbacks.h"

#include <functional>

namespace quintfell {

// The interface for observers of a signal. An observer gets no arguments; it learns that something has changed and
// reads the new state itself.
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

// Calls its observers at once, in the order in which they were added. The owner of some state has it as a member and
// hands it out as an IObservable.
class Signal final : public ISignal {
public:
    [[nodiscard]] Subscription addObserver(Observer observer) override { return m_observers.add(std::move(observer)); }
    void dispatch() override { m_observers.call(); }
    bool hasObservers() const { return !m_observers.empty(); }

private:
    Callbacks<> m_observers;
};

// Calls its observers from the events queue: once for each dispatch(), and only those that are present by then.
class SignalAsync final : public ISignal {
public:
    [[nodiscard]] Subscription addObserver(Observer observer) override { return m_observers->add(std::move(observer)); }
    void dispatch() override;

private:
    std::shared_ptr<Callbacks<>> m_observers = std::make_shared<Callbacks<>>();
};

// A signal that never fires.
class DummySignal final : public ISignal {
public:
    static DummySignal& instance();
    [[nodiscard]] Subscription addObserver(Observer) override { return {}; }
    void dispatch() override;
};

// Keeps an observer attached to one observable at a time. Attaching it to the same one again changes nothing.
class SignalSubscription {
public:
    explicit SignalSubscription(IObservable::Observer observer) : m_observer(std::move(observer)) {}

    void safeReconnect(IObservable* observable);
    void disconnect() { safeReconnect(nullptr); }

private:
    IObservable::Observer m_observer;
    const IObservable* m_observable = nullptr; // only compared, and only while the subscription is active
    Subscription m_subscription;
};

} // namespace quintfell
