#include "core/crypto/secure_random.h"

#include <openssl/rand.h>

#include <stdexcept>

namespace quintfell {

void fillSecurely(std::span<std::uint8_t> bytes) {
    if (RAND_bytes(bytes.data(), static_cast<int>(bytes.size())) != 1)
        throw std::runtime_error("The system gives no secure random numbers");
}

} // namespace quintfell
