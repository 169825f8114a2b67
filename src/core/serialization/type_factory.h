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

// Whatever a description can name by its "type".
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

// The names that descriptions give to classes: a group, a slash and a name, such as "ui/button". Whoever owns a class
// registers it, once, when the program starts.
class TypeFactory {
public:
    static TypeFactory& instance();

    void add(std::string_view name, TypeCreator creator);

    // A class that is made without arguments and then reads the description.
    template <class T>
    void add(std::string_view name) {
        add(name, [](const Archive& archive) {
            auto object = std::make_unique<T>();
            object->serialize(archive);
            return object;
        });
    }

    // A class whose constructor reads the description.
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
