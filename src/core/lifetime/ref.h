#pragma once

#include <concepts>
#include <cstddef>
#include <memory>
#include <utility>

namespace quintfell {

// The base of objects that a Ref can refer to.
class Referable {
public:
    Referable() = default;

    // References belong to one object. Copying or moving it doesn't pass them on.
    Referable(const Referable&) noexcept {}
    Referable& operator=(const Referable&) noexcept { return *this; }

    virtual ~Referable() = default;

protected:
    // Empties all references to this object now. Otherwise that happens only after the members were destroyed. A class
    // whose members call other objects in their destructors must call this first in its own destructor.
    void releaseRefs() { m_life.reset(); }

private:
    template <class T>
    friend class Ref;

    // A token that ends with the object. It is made for the first reference, because most objects never have one.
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

// A weak reference to an object with another owner. It becomes empty when the object is destroyed, so check it before
// each use and never keep the result of get(). T may be an interface that isn't Referable, if the object itself is.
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

// Wraps a callback so that it does nothing once its owner is destroyed. For later calls that have no subscription, as
// in queue.callLater(whileAlive(*this, [this] { update(); })).
template <class Function>
auto whileAlive(const Referable& owner, Function function) {
    return [owner = Ref<const Referable>(owner), function = std::move(function)]<class... Args>(Args&&... args) {
        if (owner)
            function(std::forward<Args>(args)...);
    };
}

} // namespace quintfell
