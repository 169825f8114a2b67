/*
 * Makes RSA keys with OpenSSL, from a modulus, from a PEM text or anew, and encrypts or decrypts
 * single blocks with them. Each way of making a key ends in the private constructor, which takes
 * over the raw key. Encryption and decryption share perform() and differ only in the two functions
 * they pass to it. Unusable input throws DataError, while a failed generation or encryption throws
 * a runtime_error.
 */
#include "core/crypto/rsa_key.h"

#include "core/serialization/byte_reader.h"

#include <openssl/core_names.h>
#include <openssl/evp.h>
#include <openssl/param_build.h>
#include <openssl/pem.h>
#include <openssl/rsa.h>

#include <algorithm>
#include <stdexcept>

namespace quintfell {

namespace {

// A hexadecimal digit holds 4 bits, so 512 digits make the 2048 bits of a block of 256 bytes.
constexpr std::size_t MODULUS_DIGITS = 512;
constexpr unsigned long PUBLIC_EXPONENT = 65537;

// Turns one of the library's free functions into a deleter type, so the smart pointers below need
// no deleter object.
template <auto FUNCTION>
struct FreedBy {
    void operator()(auto* object) const { FUNCTION(object); }
};

using Number = std::unique_ptr<BIGNUM, FreedBy<BN_free>>;
using Context = std::unique_ptr<EVP_PKEY_CTX, FreedBy<EVP_PKEY_CTX_free>>;
using Memory = std::unique_ptr<BIO, FreedBy<BIO_free_all>>;

using Operation = int (*)(EVP_PKEY_CTX*, unsigned char*, std::size_t*, const unsigned char*, std::size_t);

// Returns an empty list if the library refuses the data.
std::vector<std::uint8_t> perform(EVP_PKEY* key, int (*start)(EVP_PKEY_CTX*), Operation operation,
                                  std::span<const std::uint8_t> data) {
    const Context context(EVP_PKEY_CTX_new(key, nullptr));
    std::vector<std::uint8_t> result(RsaKey::BLOCK_SIZE);
    // The size goes in as the room in the buffer and comes back as the bytes written. Decrypting a
    // message of 5 bytes sets it to 5, and the list is cut to that.
    std::size_t size = result.size();
    // The padding can be set only after the start function. OpenSSL reports failure as 0 or a
    // negative number, hence the comparisons.
    const bool done = start(context.get()) > 0 && EVP_PKEY_CTX_set_rsa_padding(context.get(), RSA_PKCS1_PADDING) > 0 &&
                      operation(context.get(), result.data(), &size, data.data(), data.size()) > 0;
    result.resize(done ? size : 0);
    return result;
}

} // namespace

// Copies of a key share one OpenSSL object, which is freed with the last of them.
RsaKey::RsaKey(evp_pkey_st* key) : m_key(key, EVP_PKEY_free) {}

RsaKey RsaKey::fromModulus(std::string_view hexDigits) {
    // The unsigned parameter matters, because isxdigit() is undefined for negative characters.
    const auto isHexDigit = [](unsigned char digit) { return std::isxdigit(digit) != 0; };
    // BN_hex2bn() accepts a minus sign and stops quietly at the first other character, so the
    // digits are checked beforehand.
    if (hexDigits.size() != MODULUS_DIGITS || !std::ranges::all_of(hexDigits, isHexDigit))
        throw DataError("a modulus that is not " + std::to_string(MODULUS_DIGITS) + " hexadecimal digits");

    BIGNUM* digits = nullptr;
    BN_hex2bn(&digits, std::string(hexDigits).c_str());
    const Number modulus(digits);
    // A first digit below 8 leaves fewer than 2048 bits: 7 gives 2047. An even number can't be the
    // product of two odd primes.
    const bool canEncrypt = BN_num_bits(digits) == BLOCK_SIZE * 8 && BN_is_odd(digits) != 0;
    if (!canEncrypt)
        throw DataError("a modulus that belongs to no key");
    const std::unique_ptr<OSSL_PARAM_BLD, FreedBy<OSSL_PARAM_BLD_free>> builder(OSSL_PARAM_BLD_new());
    // The builder only refers to the modulus until OSSL_PARAM_BLD_to_param() copies it, so the
    // number must live until then.
    OSSL_PARAM_BLD_push_BN(builder.get(), OSSL_PKEY_PARAM_RSA_N, modulus.get());
    OSSL_PARAM_BLD_push_ulong(builder.get(), OSSL_PKEY_PARAM_RSA_E, PUBLIC_EXPONENT);
    const std::unique_ptr<OSSL_PARAM, FreedBy<OSSL_PARAM_free>> parameters(OSSL_PARAM_BLD_to_param(builder.get()));

    const Context context(EVP_PKEY_CTX_new_from_name(nullptr, "RSA", nullptr));
    EVP_PKEY* key = nullptr;
    if (EVP_PKEY_fromdata_init(context.get()) <= 0 ||
        EVP_PKEY_fromdata(context.get(), &key, EVP_PKEY_PUBLIC_KEY, parameters.get()) <= 0)
        throw DataError("a modulus that makes no key");
    return RsaKey(key);
}

RsaKey RsaKey::fromPrivatePem(std::string_view text) {
    const Memory memory(BIO_new_mem_buf(text.data(), static_cast<int>(text.size())));
    EVP_PKEY* key = PEM_read_bio_PrivateKey(memory.get(), nullptr, nullptr, nullptr);
    if (!key)
        throw DataError("a text that holds no private key");
    // The key gets its owner before the checks, so it is freed if they throw.
    RsaKey read(key);
    if (EVP_PKEY_is_a(key, "RSA") != 1 || EVP_PKEY_get_bits(key) != BLOCK_SIZE * 8)
        throw DataError("a private key of another kind");
    return read;
}

RsaKey RsaKey::generate() {
    EVP_PKEY* key = EVP_RSA_gen(BLOCK_SIZE * 8);
    if (!key)
        throw std::runtime_error("No key could be made");
    return RsaKey(key);
}

std::string RsaKey::modulus() const {
    BIGNUM* number = nullptr;
    EVP_PKEY_get_bn_param(m_key.get(), OSSL_PKEY_PARAM_RSA_N, &number);
    const Number modulus(number);
    const auto free = [](char* text) { OPENSSL_free(text); };
    // The library allocates the digits, so its own function must free them. OPENSSL_free is a
    // macro and can't be an argument of FreedBy, hence the lambda.
    const std::unique_ptr<char, decltype(free)> digits(BN_bn2hex(number), free);
    return digits.get();
}

std::string RsaKey::privatePem() const {
    const Memory memory(BIO_new(BIO_s_mem()));
    PEM_write_bio_PrivateKey(memory.get(), m_key.get(), nullptr, nullptr, 0, nullptr, nullptr);
    char* text = nullptr;
    // The text still belongs to the BIO, so the return copies it before the BIO is freed.
    const long size = BIO_get_mem_data(memory.get(), &text);
    return {text, static_cast<std::size_t>(size)};
}

std::vector<std::uint8_t> RsaKey::encrypt(std::span<const std::uint8_t> data) const {
    std::vector<std::uint8_t> block = perform(m_key.get(), EVP_PKEY_encrypt_init, EVP_PKEY_encrypt, data);
    if (block.empty())
        throw std::runtime_error("The data could not be encrypted");
    return block;
}

std::vector<std::uint8_t> RsaKey::decrypt(std::span<const std::uint8_t> block) const {
    if (block.size() != BLOCK_SIZE)
        throw DataError("a block of another size");
    std::vector<std::uint8_t> data = perform(m_key.get(), EVP_PKEY_decrypt_init, EVP_PKEY_decrypt, block);
    // A block made from empty data is refused too, because an empty result counts as a failure.
    if (data.empty())
        throw DataError("a block that this key can't read");
    return data;
}

} // namespace quintfell
