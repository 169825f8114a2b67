#pragma once

#include <concepts>
#include <cstddef>
#include <memory>
#include <utility>

namespace quintfell {

// What a Ref can point at: an object that somebody else owns and that may end at any time.
class Referable {
public:
    Referable() = default;

    // A copy or a moved-to object is an object of its own: references stay with the original.
    Referable(const Referable&) noexcept {}
    Referable& operator=(const Referable&) noexcept { return *this; }

    virtual ~Referable() = default;

protected:
    // Turns all references empty now. Otherwise that happens only after the members have ended, so a class whose
    // members call out when they end begins its destructor with this.
    void releaseRefs() { m_life.reset(); }

private:
    template <class T>
    friend class Ref;

    // Ends with the object. Most objects are never referred to, so it is made for the first reference.
    const std::shared_ptr<char>& life() const {
        if (!m_life)
            m_life = std::make_shared<char>();
        return m_life;
    }

    mutable std::shared_ptr<char> m_life;
};

[[noreturn]] void stopAtEmptyRef();

template <class Object, class T>
concept PointableAs = std::convertible_to<Object*, T*>;

// The one weak reference to an object that somebody else owns. It turns empty when the object ends, so ask each time
// and never keep what get() answers. T may also be an interface that knows nothing of references, as long as the object
// itself is Referable.
template <class T>
class Ref {
public:
    Ref() = default;
    Ref(std::nullptr_t) {}

    template <PointableAs<T> Object>
    Ref(Object* object) : m_object(object) {
        if (object)
            m_life = static_cast<const Referable*>(object)->life();
    }

    template <PointableAs<T> Object>
    Ref(Object& object) : Ref(&object) {}

    T* get() const { return m_life.expired() ? nullptr : m_object; }
    explicit operator bool() const { return get() != nullptr; }
    T* operator->() const { return &**this; }

    T& operator*() const {
        if (m_life.expired())
            stopAtEmptyRef();
        return *m_object;
    }

    friend bool operator==(const Ref& left, const Ref& right) { return left.get() == right.get(); }

private:
    std::weak_ptr<char> m_life;
    T* m_object = nullptr;
};

// A callback that falls away with its owner, for calls that are made later and have no subscription:
// queue.callLater(whileAlive(*this, [this] { update(); })).
template <class Function>
auto whileAlive(const Referable& owner, Function function) {
    return [owner = Ref<const Referable>(owner), function = std::move(function)]<class... Args>(Args&&... args) {
        if (owner)
            function(std::forward<Args>(args)...);
    };
}

} // namespace quintfell
