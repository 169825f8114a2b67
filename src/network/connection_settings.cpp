#include "network/connection_settings.h"

#include "platform/store/local_storage.h"

namespace quintfell {

namespace {

constexpr std::string_view KEY = "serverKey";
constexpr std::string_view MASK = "frameCheckMask";
constexpr std::string_view DEFAULT_PORT = "defaultPort";
constexpr std::string_view FALLBACK_PORT = "fallbackPort";
constexpr std::string_view HTTP_PORT = "httpPort";

} // namespace

ConnectionSettings ConnectionSettings::read(const LocalStorage& storage) {
    ConnectionSettings settings{.server = {.key = RsaKey::fromModulus(storage.getString(KEY)),
                                           .frameCheckMask = static_cast<std::uint32_t>(storage.getInt(MASK, 0))}};
    settings.defaultPort = storage.getInt(DEFAULT_PORT, settings.defaultPort);
    settings.fallbackPort = storage.getInt(FALLBACK_PORT, settings.fallbackPort);
    settings.httpPort = storage.getInt(HTTP_PORT, settings.httpPort);
    return settings;
}

void ConnectionSettings::write(LocalStorage& storage) const {
    storage.set(KEY, server.key.modulus());
    storage.set(MASK, static_cast<std::int32_t>(server.frameCheckMask));
    storage.set(DEFAULT_PORT, defaultPort);
    storage.set(FALLBACK_PORT, fallbackPort);
    storage.set(HTTP_PORT, httpPort);
}

} // namespace quintfell
