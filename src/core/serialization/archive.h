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

// A read-only, typed view of one node of a description, with a context. The context holds values that texts of the
// description may refer to, such as "^index", and live objects that the described objects need. Reading never fails:
// for a missing key each getter returns its default, and also for a value of another kind, unless its comment says
// something else. An archive is small and immutable, so copy it freely, and keep a copy to read later.
class Archive {
public:
    static const Archive EMPTY;

    Archive() = default;

    // Data that is neither a map nor a list counts as an empty description.
    explicit Archive(Value data, const Archive& context = {});

    // Returns the same node with one more entry in its context. Nodes that are read through the result inherit it.
    Archive with(std::string_view key, Value value) const;
    Archive with(const ValueMap& entries) const;
    const Value& getContextValue(std::string_view key) const;

    // Returns an archive for another node, with the same context.
    Archive getArchive(const Value& value) const;

    // True also for a key whose value is null. Ignores the context.
    bool hasKey(std::string_view key) const { return stored(key) != nullptr; }

    // Returns the keys of the description and of the context.
    std::vector<std::string> enumerateKeys() const;

    // Returns the default also for a value that isn't a boolean.
    bool getBool(std::string_view key, bool otherwise = false) const;

    // Returns the default also for a value that isn't a list. The returned list lives as long as this archive. For a
    // temporary archive the second form returns a copy.
    const Value::List& getArray(std::string_view key, const Value::List& otherwise = Value().list()) const&;
    Value::List getArray(std::string_view key, const Value::List& otherwise = Value().list()) const&& {
        const Archive& self = *this;
        return self.getArray(key, otherwise);
    }

    // Deleted, because a temporary default would be destroyed before the result is used.
    void getArray(std::string_view key, Value::List&& otherwise) const = delete;

    // For a value that isn't a number these return 0, not the default. getInteger() cuts toward zero.
    double getNumber(std::string_view key, double otherwise = 0) const;
    int getInteger(std::string_view key, int otherwise = 0) const;

    // Returns the value as text, which is "null" for a null value. If the text is a key of the context, it is replaced
    // by the context's value. So is the end of a text from its first "^" on: "item_^index" becomes "item_3".
    // getIdentifier() doesn't replace anything.
    std::string getString(std::string_view key, std::string_view otherwise = {}) const;
    std::string getIdentifier(std::string_view key, std::string_view otherwise = {}) const;

    // Returns the node under the key, or an empty one. The keys of a list are its positions.
    Archive getDesc(std::string_view key) const;

    // Returns the elements of a list as nodes.
    std::vector<Archive> getDescs(std::string_view key) const;

    Point getPoint(std::string_view key) const;
    Rectangle getRectangle(std::string_view key) const;

    // Reads a transform from the keys x, y, scale, scaleX, scaleY, rotation (in radians) and alpha.
    Transform getTransform(std::string_view key) const;

    // Makes the object that the "type" of this description names. Returns null without a type or if it is no T. An
    // unknown type is a fatal error.
    template <class T>
    std::unique_ptr<T> createObject() const {
        return castCreated<T>(createAny());
    }

    template <class T>
    std::unique_ptr<T> getObject(std::string_view key) const {
        return getDesc(key).createObject<T>();
    }

    // Makes an object of the class and lets it read this description.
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

// Moves the target to the point under the key. The target may be any object with a move() function.
void readAndApplyPosition(const Archive& archive, std::string_view key, auto& target) {
    const Point position = archive.getPoint(key);
    target.move(position.x, position.y);
}

} // namespace quintfell
