#pragma once

#include "resources/config_loader.h"

#include <string_view>

namespace quintfell {

// Holds settings that are read from a configuration resource. They have their defaults until the resource has loaded. A
// reload assigns the new settings to the same object, so a reference to it stays valid.
template <class Settings>
class LoadedConfig final : private ISerializable {
public:
    explicit LoadedConfig(std::string_view resourceId) : m_loader(resourceId, *this) {}

    const Settings& operator*() const { return m_settings; }
    const Settings* operator->() const { return &m_settings; }

    IObservable& updated() { return m_loader.updated(); }

private:
    void serialize(const Archive& archive) override { m_settings = Settings::read(archive); }

    Settings m_settings{};
    ConfigLoader m_loader;
};

} // namespace quintfell
