#pragma once

#include "resources/config_loader.h"

#include <string_view>

namespace quintfell {

// The settings that a configuration resource holds. They are made anew from its description at every load, in the same
// place, and have their defaults until the first one.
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
