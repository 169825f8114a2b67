#include "sandbox/game_server/server_keys.h"

#include "core/crypto/secure_random.h"
#include "platform/store/local_storage.h"

namespace quintfell {

namespace {

constexpr std::string_view KEY = "privateKey";
constexpr std::string_view MASK = "frameCheckMask";

} // namespace

ServerIdentity keepServerIdentity(const std::filesystem::path& folder) {
    LocalStorage secrets("game_server_secrets", folder);
    if (secrets.getString(KEY).empty()) {
        std::int32_t mask = 0;
        fillSecurely({reinterpret_cast<std::uint8_t*>(&mask), sizeof mask});
        secrets.set(MASK, mask);
        secrets.set(KEY, RsaKey::generate().privatePem());
    }
    return {RsaKey::fromPrivatePem(secrets.getString(KEY)), static_cast<std::uint32_t>(secrets.getInt(MASK, 0))};
}

} // namespace quintfell
