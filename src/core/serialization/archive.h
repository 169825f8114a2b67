#pragma once

#include "core/math/transform.h"
#include "core/serialization/type_factory.h"
#include "core/serialization/value.h"

#include <concepts>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

namespace quintfell {

// A read-only, typed view on one node of a description, with a context: the values that texts of the description may
// ask for ("^index") and live objects that what is built from it needs. It never fails; a missing or wrong value gives
// what the getter says. An archive is itself a small immutable value: copy it freely, and keep a copy to read later.
class Archive {
public:
    static const Archive EMPTY;

    Archive() = default;

    // Anything but a map or a list reads as an empty description.
    explicit Archive(Value data, const Archive& context = {});

    // The same node with one more entry in its context, and in the context of all that is read through it.
    Archive with(std::string_view key, Value value) const;
    Archive with(const ValueMap& entries) const;
    const Value& getContextValue(std::string_view key) const;

    // Another node, read with this context.
    Archive getArchive(const Value& value) const;

    // True also for a key that holds none. The context has no say here.
    bool hasKey(std::string_view key) const { return stored(key) != nullptr; }

    // The keys of the description and of the context.
    std::vector<std::string> enumerateKeys() const;

    // Mind the answer for a value of another kind: the default here...
    bool getBool(std::string_view key, bool otherwise = false) const;

    // The list lives as long as this archive; of one that is not kept it is a copy.
    const Value::List& getArray(std::string_view key, const Value::List& otherwise = Value().list()) const&;
    Value::List getArray(std::string_view key, const Value::List& otherwise = Value().list()) const&& {
        const Archive& self = *this;
        return self.getArray(key, otherwise);
    }
    void getArray(std::string_view key, Value::List&& otherwise) const = delete; // would end before the answer

    // ...but 0, not the default, for numbers. getInteger cuts toward zero.
    double getNumber(std::string_view key, double otherwise = 0) const;
    int getInteger(std::string_view key, int otherwise = 0) const;

    // The value as text. A text that is a key of the context stands for the context's value, and so does the end of a
    // text from its first "^" on: "item_^index" becomes "item_3". getIdentifier substitutes nothing.
    std::string getString(std::string_view key, std::string_view otherwise = {}) const;
    std::string getIdentifier(std::string_view key, std::string_view otherwise = {}) const;

    // The node under the key; an empty one when there is none. The entries of a list go by their positions.
    Archive getDesc(std::string_view key) const;

    // The elements of a list, each as a node.
    std::vector<Archive> getDescs(std::string_view key) const;

    Point getPoint(std::string_view key) const;
    Rectangle getRectangle(std::string_view key) const;

    // From x, y, scale, scaleX, scaleY, rotation (radians) and alpha.
    Transform getTransform(std::string_view key) const;

    // The object that the "type" of this description names; none without a type, and when the object is no T.
    template <class T>
    std::unique_ptr<T> createObject() const {
        return castCreated<T>(createAny());
    }

    template <class T>
    std::unique_ptr<T> getObject(std::string_view key) const {
        return getDesc(key).createObject<T>();
    }

    // An object of the class, which has read this description.
    template <std::derived_from<ISerializable> T>
    std::unique_ptr<T> createClass() const {
        auto object = std::make_unique<T>();
        object->serialize(*this);
        return object;
    }

    const Value& data() const { return m_data; }
    friend bool operator==(const Archive&, const Archive&) = default;

private:
    const Value* stored(std::string_view key) const;
    std::string substituted(const std::string& text) const;
    std::unique_ptr<Creatable> createAny() const;

    Value m_data;
    Value m_context;
};

// Moves a node, or whatever else can be moved, to the point under the key.
void readAndApplyPosition(const Archive& archive, std::string_view key, auto& target) {
    const Point position = archive.getPoint(key);
    target.move(position.x, position.y);
}

} // namespace quintfell
