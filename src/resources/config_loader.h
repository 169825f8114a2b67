#pragma once

#include "core/events/signal.h"
#include "core/serialization/archive.h"

#include <string_view>

namespace quintfell {

class IResHandler;

// Connects a configuration resource with the object that reads it. The object reads the resource after each load, even
// a failed one, and then updated() fires. An unknown resource is read too, as an empty description. If the resource has
// loaded already, it is read within the constructor. So a class that reads its own configuration must declare the
// loader as its last member.
class ConfigLoader {
public:
    // With `required` = false the id may be empty, which reads as an empty description.
    ConfigLoader(std::string_view resourceId, ISerializable& target, bool required = true, Archive context = {});
    ConfigLoader(const ConfigLoader&) = delete;
    ConfigLoader& operator=(const ConfigLoader&) = delete;

    // Changes to another resource. Does nothing if it is the current one.
    void update(std::string_view resourceId);

    IObservable& updated() { return m_updated; }

private:
    void read();

    ISerializable& m_target;
    bool m_isRequired;
    Archive m_context;
    IResHandler* m_resource = nullptr; // lives as long as the program
    Signal m_updated;
    Subscription m_listener;
};

} // namespace quintfell
