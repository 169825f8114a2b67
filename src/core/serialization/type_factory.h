#pragma once

#include <concepts>
#include <functional>
#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

namespace quintfell {

class Archive;

// The base of all objects that a description can name by its "type".
class Creatable {
public:
    virtual ~Creatable() = default;
};

// An object that reads its settings from a description.
class ISerializable {
public:
    virtual ~ISerializable() = default;
    virtual void serialize(const Archive& archive) = 0;
};

using TypeCreator = std::function<std::unique_ptr<Creatable>(const Archive&)>;

// Makes objects by the type names that descriptions use, such as "ui/button". Each library registers its own classes
// once, when the program starts.
class TypeFactory {
public:
    static TypeFactory& instance();

    void add(std::string_view name, TypeCreator creator);

    // Registers a class that has a constructor without arguments and reads the description with serialize().
    template <class T>
    void add(std::string_view name) {
        add(name, [](const Archive& archive) {
            auto object = std::make_unique<T>();
            object->serialize(archive);
            return object;
        });
    }

    // Registers a class whose constructor reads the description.
    template <std::constructible_from<const Archive&> T>
    void add(std::string_view name) {
        add(name, [](const Archive& archive) { return std::make_unique<T>(archive); });
    }

    std::unique_ptr<Creatable> create(std::string_view name, const Archive& archive) const;

    std::vector<std::string> debug_names() const;

private:
    std::map<std::string, TypeCreator, std::less<>> m_creators;
};

template <class T>
std::unique_ptr<T> castCreated(std::unique_ptr<Creatable> created) {
    T* object = dynamic_cast<T*>(created.get());
    if (object)
        static_cast<void>(created.release());
    return std::unique_ptr<T>(object);
}

} // namespace quintfell
