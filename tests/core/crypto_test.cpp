#include "core/crypto/crc32.h"
#include "core/crypto/rsa_key.h"
#include "core/crypto/salsa20.h"
#include "core/crypto/secure_random.h"
#include "core/serialization/byte_reader.h"

#include <gmock/gmock.h>

#include <algorithm>

namespace quintfell {

using Bytes = std::vector<std::uint8_t>;

TEST(Salsa20, GivesThePublishedKeystreams) {
    struct {
        std::size_t keySize;
        int rounds;
        Bytes keystream;
    } const cases[] = {
        {32, 12, {0xAF, 0xE4, 0x11, 0xED, 0x1C, 0x4E, 0x07, 0xE4}},
        {32, 20, {0xE3, 0xBE, 0x8F, 0xDD, 0x8B, 0xEC, 0xA2, 0xE3}},
        {16, 20, {0x4D, 0xFA, 0x5E, 0x48, 0x1D, 0xA2, 0x3E, 0xA0}},
    };
    for (const auto& [keySize, rounds, keystream] : cases) {
        Bytes key(keySize);
        key[0] = 0x80;
        Bytes data(keystream.size());
        Salsa20(key, Bytes(8), rounds).inplaceTransform(data);
        EXPECT_EQ(data, keystream);
    }
    EXPECT_THROW(Salsa20(Bytes(31), Bytes(8)), std::invalid_argument);
    EXPECT_THROW(Salsa20(Bytes(32), Bytes(9)), std::invalid_argument);
}

TEST(Salsa20, TheKeystreamIsTheSameInPiecesAndFromAnyByte) {
    const Bytes key(32, 1), nonce(8, 2);
    Bytes whole(40000);
    Salsa20(key, nonce).inplaceTransform(whole);

    Bytes inPieces(whole.size());
    Salsa20 cipher(key, nonce);
    for (std::size_t at = 0, size = 0; at < inPieces.size(); at += size++) {
        size = std::min(size, inPieces.size() - at);
        cipher.inplaceTransform(std::span(inPieces).subspan(at, size));
        EXPECT_EQ(cipher.getShift(), at + size);
    }
    EXPECT_TRUE(inPieces == whole);

    for (const std::size_t at :
         {std::size_t{0}, std::size_t{63}, std::size_t{64}, std::size_t{16383}, std::size_t{5}}) {
        Bytes piece(100);
        cipher.rehash(at);
        cipher.inplaceTransform(piece);
        EXPECT_TRUE(std::ranges::equal(piece, std::span(whole).subspan(at, piece.size()))) << at;
    }
}

TEST(Salsa20, EncryptsBlockwiseAndTakesAnotherKeyWhenItIsMoved) {
    const Bytes key(32, 1), nonce(8, 2);
    Bytes whole(256);
    Salsa20(key, nonce).inplaceTransform(whole);
    const auto keystream = [&](std::size_t from, std::size_t size) {
        return Bytes(whole.begin() + static_cast<std::ptrdiff_t>(from),
                     whole.begin() + static_cast<std::ptrdiff_t>(from + size));
    };

    Salsa20 cipher(Bytes(16), Bytes(8));
    cipher.setKey(key);
    cipher.setNonce(nonce);
    Bytes piece(5);
    cipher.inplaceTransform(piece);
    EXPECT_NE(piece, keystream(0, 5));
    piece.assign(5, 0);
    cipher.inplaceTransform(piece, 65);
    EXPECT_EQ(piece, keystream(65, 5));

    EXPECT_EQ(cipher.encryptNext(Bytes(70)), keystream(64, 70));
    EXPECT_EQ(cipher.getShift(), 192 + 6);
    piece.assign(5, 0);
    cipher.inplaceTransform(piece);
    EXPECT_EQ(piece, keystream(198, 5));
}

TEST(Crc32, GivesTheStandardCheckValue) {
    const std::string_view digits = "123456789";
    EXPECT_EQ(CRC32::compute(Bytes(digits.begin(), digits.end())), 0xCBF43926);
    EXPECT_EQ(CRC32::compute({}), 0);
}

TEST(RsaKey, OnlyTheServerReadsWhatTheModulusEncrypted) {
    const RsaKey server = RsaKey::fromPrivatePem(RsaKey::generate().privatePem());
    const RsaKey client = RsaKey::fromModulus(server.modulus());
    EXPECT_EQ(server.modulus().size(), 512);

    Bytes secret(54);
    fillSecurely(secret);
    const Bytes block = client.encrypt(secret);
    EXPECT_EQ(block.size(), RsaKey::BLOCK_SIZE);
    EXPECT_NE(block, client.encrypt(secret));
    EXPECT_EQ(server.decrypt(block), secret);
    EXPECT_THROW(client.decrypt(block), DataError);
    EXPECT_THROW(server.decrypt(Bytes(20)), DataError);

    const std::string tooSmall = std::string(500, '0') + "C00000000001";
    const std::string even(512, 'A');
    for (const std::string& modulus : {std::string(), std::string(512, 'x'), std::string(510, 'B'), tooSmall, even})
        EXPECT_THROW(RsaKey::fromModulus(modulus), DataError);
    const std::string notRsa = "-----BEGIN PRIVATE KEY-----\n"
                               "MC4CAQAwBQYDK2VwBCIEIMrHhhp9zMKaRuLsn6CXrJ4yoTa33pOsmpTmPBnO9aP6\n"
                               "-----END PRIVATE KEY-----\n";
    for (const std::string& text : {std::string("no key"), notRsa})
        EXPECT_THROW(RsaKey::fromPrivatePem(text), DataError);
}

} // namespace quintfell
