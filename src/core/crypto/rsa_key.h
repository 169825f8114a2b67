#pragma once

#include <cstdint>
#include <memory>
#include <span>
#include <string>
#include <string_view>
#include <vector>

struct evp_pkey_st;

namespace quintfell {

// An RSA key of 2048 bits with the public exponent 65537 and PKCS#1 v1.5 padding. The modulus is enough to encrypt.
// Only the server, which has the private half of the key, can decrypt.
class RsaKey {
public:
    static constexpr std::size_t BLOCK_SIZE = 256;

    // Both functions throw DataError for an invalid text. The error never quotes the text.
    static RsaKey fromModulus(std::string_view hexDigits);
    static RsaKey fromPrivatePem(std::string_view text);

    static RsaKey generate();

    std::string modulus() const;
    std::string privatePem() const;

    // Encrypts up to 245 bytes into one block.
    std::vector<std::uint8_t> encrypt(std::span<const std::uint8_t> data) const;

    // Throws DataError if the block has another size or this key has no private half. A block that wasn't encrypted for
    // this key gives either DataError or made-up bytes, which depends on the version of OpenSSL.
    std::vector<std::uint8_t> decrypt(std::span<const std::uint8_t> block) const;

private:
    explicit RsaKey(evp_pkey_st* key);

    std::shared_ptr<evp_pkey_st> m_key;
};

} // namespace quintfell
