#pragma once

#include "core/events/signal.h"
#include "core/serialization/archive.h"

#include <string_view>

namespace quintfell {

class IResHandler;

// Binds a configuration resource to the object that reads it: the object reads it when it loads and again whenever it
// is loaded anew, and then its users hear updated(). What is there already is read at once, so a class that binds
// itself declares the loader as its last member.
class ConfigLoader {
public:
    // Unless the resource is required, an empty id is fine and reads as an empty description.
    ConfigLoader(std::string_view resourceId, ISerializable& target, bool required = true, Archive context = {});
    ConfigLoader(const ConfigLoader&) = delete;
    ConfigLoader& operator=(const ConfigLoader&) = delete;

    // Binds another resource. The one that is bound already is not read again.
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
