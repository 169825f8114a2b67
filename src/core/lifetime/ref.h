#pragma once

#include <memory>

namespace quintfell {

// What a Ref can point at: an object that somebody else owns and that may end at any time.
class Referable {
public:
    Referable() : m_life(std::make_shared<Referable*>(this)) {}

    // A copy or a moved-to object is an object of its own: references stay with the original.
    Referable(const Referable&) : Referable() {}
    Referable(Referable&&) noexcept(false) : Referable() {}
    Referable& operator=(const Referable&) { return *this; }
    Referable& operator=(Referable&&) noexcept { return *this; }

    virtual ~Referable() = default;

private:
    template <class T>
    friend class Ref;

    std::shared_ptr<Referable*> m_life;
};

// The one weak reference to an object that somebody else owns. It turns empty when the object ends, so ask each time
// and never keep what get() answers.
template <class T>
class Ref {
public:
    Ref() = default;
    Ref(std::nullptr_t) {}

    Ref(T* object) : m_object(object) {
        if (object)
            m_life = static_cast<const Referable*>(object)->m_life;
    }

    Ref(T& object) : Ref(&object) {}

    T* get() const { return m_life.expired() ? nullptr : m_object; }
    explicit operator bool() const { return get() != nullptr; }
    T* operator->() const { return get(); }
    T& operator*() const { return *get(); }

    friend bool operator==(const Ref& left, const Ref& right) { return left.get() == right.get(); }

private:
    std::weak_ptr<Referable*> m_life;
    T* m_object = nullptr;
};

} // namespace quintfell
