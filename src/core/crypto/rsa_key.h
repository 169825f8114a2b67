#pragma once

#include <cstdint>
#include <memory>
#include <span>
#include <string>
#include <string_view>
#include <vector>

struct evp_pkey_st;

namespace quintfell {

// An RSA key of 2048 bits with the public exponent 65537. Whoever has the modulus can encrypt; only the server, which
// made the key and keeps its private half, can decrypt. Blocks are padded as PKCS#1 v1.5 says.
class RsaKey {
public:
    static constexpr std::size_t BLOCK_SIZE = 256;

    // Both throw DataError, which never quotes the text.
    static RsaKey fromModulus(std::string_view hexDigits);
    static RsaKey fromPrivatePem(std::string_view text);

    static RsaKey generate();

    std::string modulus() const;
    std::string privatePem() const;

    // One block out of up to 245 bytes.
    std::vector<std::uint8_t> encrypt(std::span<const std::uint8_t> data) const;

    // Throws DataError for a block that this key can't read.
    std::vector<std::uint8_t> decrypt(std::span<const std::uint8_t> block) const;

private:
    explicit RsaKey(evp_pkey_st* key);

    std::shared_ptr<evp_pkey_st> m_key;
};

} // namespace quintfell
