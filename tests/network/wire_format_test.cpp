/*
 * Compares the client's bytes with a second implementation of the wire format. ForeignServer opens
 * the handshake, takes the key and one nonce for each direction from it, and then encrypts or
 * decrypts at a given stream position. frame() builds the plain bytes that are expected. The test
 * goes through one session in order: handshake, two messages, an answer and a reconnect request.
 * The position of each step is the number of bytes sent before it in the same direction.
 */
#include "core/text/bytes.h"
#include "core/text/concat.h"
#include "network/session_receiver.h"
#include "tests/support/server_identity.h"

#include <gmock/gmock.h>

#include <array>
#include <bit>

namespace quintfell {

namespace {

using Bytes = std::vector<std::uint8_t>;

// Speaks the wire format like a server of another make. The cipher and the checksum are written here once more, so that
// an error in the client's code is noticed.
class ForeignServer {
public:
    // The secrets are a protobuf message of three byte fields, each behind a key byte and a length
    // byte: 2 + 32 for the key, then twice 2 + 8 for the nonces, 54 bytes in all.
    explicit ForeignServer(const Bytes& handshake) {
        const Bytes secrets = serverSide().key.decrypt(handshake);
        EXPECT_EQ(secrets.size(), 54);
        EXPECT_THAT(std::span(secrets).first(2), testing::ElementsAre(0x0A, 32));
        EXPECT_THAT(std::span(secrets).subspan(34, 2), testing::ElementsAre(0x12, 8));
        EXPECT_THAT(std::span(secrets).subspan(44, 2), testing::ElementsAre(0x1A, 8));
        m_key.assign(secrets.begin() + 2, secrets.begin() + 34);
        m_fromClient.assign(secrets.begin() + 36, secrets.begin() + 44);
        m_toClient.assign(secrets.begin() + 46, secrets.end());
    }

    // Reading and writing are the same XOR and differ only in the nonce. The shift counts the
    // bytes that went before in that direction.
    Bytes read(Bytes data, std::size_t shift) const { return crypt(std::move(data), m_fromClient, shift); }
    Bytes write(Bytes data, std::size_t shift) const { return crypt(std::move(data), m_toClient, shift); }

private:
    // Reads four bytes, lowest first. The last one is widened before the shift, as it would
    // otherwise be a signed int and could reach the sign bit.
    static std::uint32_t word(const Bytes& bytes, std::size_t at) {
        return bytes[at] | bytes[at + 1] << 8 | bytes[at + 2] << 16 | std::uint32_t{bytes[at + 3]} << 24;
    }

    // Makes 64 bytes of the Salsa20 key stream with 12 rounds. The constants lie on the diagonal
    // of a 4 by 4 square, the key in words 1 to 4 and 11 to 14. Word 9, the upper half of the
    // counter, stays zero.
    std::array<std::uint32_t, 16> block(const Bytes& nonce, std::uint32_t counter) const {
        std::array<std::uint32_t, 16> input{};
        for (int i = 0; i < 4; ++i) {
            input[i * 5] =
                word({'e', 'x', 'p', 'a', 'n', 'd', ' ', '3', '2', '-', 'b', 'y', 't', 'e', ' ', 'k'}, i * 4);
            input[i + 1] = word(m_key, i * 4);
            input[i + 11] = word(m_key, i * 4 + 16);
        }
        input[6] = word(nonce, 0);
        input[7] = word(nonce, 4);
        input[8] = counter;
        std::array<std::uint32_t, 16> x = input;
        const auto quarter = [&x](int a, int b, int c, int d) {
            x[b] ^= std::rotl(x[a] + x[d], 7);
            x[c] ^= std::rotl(x[b] + x[a], 9);
            x[d] ^= std::rotl(x[c] + x[b], 13);
            x[a] ^= std::rotl(x[d] + x[c], 18);
        };
        // Each pass makes two rounds, one by columns and one by rows, so six passes give 12.
        for (int round = 0; round < 12; round += 2)
            for (const int step : {4, 1}) // down the columns, then along the rows
                for (int i = 0; i < 4; ++i) {
                    // Both kinds start on the diagonal: for i = 1 the column is 5, 9, 13, 1 and
                    // the row is 5, 6, 7, 4.
                    const auto place = [&](int k) { return step == 4 ? (i * 5 + k * 4) % 16 : i * 4 + (i + k) % 4; };
                    quarter(place(0), place(1), place(2), place(3));
                }
        for (int i = 0; i < 16; ++i)
            x[i] += input[i];
        return x;
    }

    // Computes the block anew for each byte, so that any position can be reached without state.
    // Position 70, for example, is in block 1, word 1, byte 2, which is shifted down by 16 bits.
    Bytes crypt(Bytes data, const Bytes& nonce, std::size_t shift) const {
        for (std::size_t i = 0; i < data.size(); ++i) {
            const std::size_t at = shift + i;
            data[i] ^= block(nonce, static_cast<std::uint32_t>(at / 64))[at % 64 / 4] >> at % 4 * 8;
        }
        return data;
    }

    Bytes m_key;
    Bytes m_fromClient;
    Bytes m_toClient;
};

// CRC-32, bit by bit and lowest bit first. It is 0 for empty data.
std::uint32_t checksum(const Bytes& data) {
    std::uint32_t sum = ~0U;
    for (const std::uint8_t byte : data) {
        sum ^= byte;
        for (int bit = 0; bit < 8; ++bit)
            sum = sum >> 1 ^ (sum & 1 ? 0xEDB88320 : 0);
    }
    return ~sum;
}

// Writes the key byte and then the number in a fixed size, lowest byte first: key 0x0D with 65 in
// four bytes gives 0D 41 00 00 00.
void append(Bytes& bytes, std::uint8_t key, std::uint64_t number, int size) {
    bytes.push_back(key);
    for (int i = 0; i < size; ++i)
        bytes.push_back(static_cast<std::uint8_t>(number >> i * 8));
}

// Returns the unencrypted frame of a message that has an empty body or only one number.
Bytes frame(std::string_view className, std::uint8_t tag, const Bytes& message, std::uint8_t number,
            std::uint8_t confirmed) {
    // Lengths and numbers take one byte each, which is a valid varint only below 128. Fields that
    // are zero or empty are written out too, as the comparison is made byte by byte.
    Bytes body{0x0A, static_cast<std::uint8_t>(className.size())};
    body.insert(body.end(), className.begin(), className.end());
    body.insert(body.end(), {0x10, tag, 0x18, 0, 0x20, 0, 0x2A, static_cast<std::uint8_t>(message.size())});
    body.insert(body.end(), message.begin(), message.end());
    body.insert(body.end(), {0x30, 0, 0x38, number, 0x40, confirmed});

    Bytes bytes;
    const auto length = static_cast<std::uint32_t>(body.size());
    append(bytes, 0x0D, length, 4);
    // XORs the length, the checksum and a constant, so a change in just one of the three header
    // words is noticed.
    append(bytes, 0x15, length ^ checksum(body) ^ 0x5EED1234, 4);
    append(bytes, 0x1D, checksum(body), 4);
    bytes.insert(bytes.end(), body.begin(), body.end());
    return bytes;
}

constexpr std::string_view PING = "com.brasswick.core.protocol.MsgNetwork$PeerPing";
constexpr std::string_view RESUME = "com.brasswick.core.protocol.MsgNetwork$SessionMagicPayload";

} // namespace

TEST(WireFormat, IsWhatServersOfAnotherMakeExpect) {
    SessionCodec client(clientSide());
    const Bytes handshake = client.buildHandshakeRequest();
    ASSERT_EQ(handshake.size(), 256);
    const ForeignServer server(handshake);
    // Encrypting zeros gives the bare key stream.
    EXPECT_NE(server.read(Bytes(64), 0), server.write(Bytes(64), 0)) << "one stream for both directions";

    MsgNetwork::PeerPing ping;
    ping.set_idx(5);
    const Bytes first = client.encode(ping);
    // {8, 5} is field 1 with the value 5. The first frame names its class and gives it tag 1, and
    // later ones carry the tag alone.
    EXPECT_EQ(server.read(first, 0), frame(PING, 1, {8, 5}, 1, 0));
    const Bytes second = client.encode(ping);
    EXPECT_EQ(server.read(second, first.size()), frame("", 1, {8, 5}, 2, 0)) << "the tag is known by now";

    SessionReceiver receiver(client);
    // The server uses tag 9 for the class that the client calls 1, as each side hands out its own
    // tags. Its packet 3 confirms both pings.
    ByteQueue answer(server.write(frame(PING, 9, {8, 7}, 3, 2), 0));
    const MessagePtr message = receiver.receive(answer);
    ASSERT_TRUE(message);
    EXPECT_EQ(dynamic_cast<const MsgNetwork::PeerPing&>(*message).idx(), 7);
    EXPECT_TRUE(client.isAllConfirmed());

    // The frames have 80 and 33 bytes, so the position is 113. The handshake isn't part of the
    // stream.
    const std::size_t shift = first.size() + second.size();
    const Bytes block = client.buildReconnectRequest(0x1122334455667788);
    ASSERT_EQ(block.size(), 256);
    Bytes head;
    append(head, 0x0D, 0x3EAFA4A7, 4);
    append(head, 0x11, 0x1122334455667788, 8);
    append(head, 0x19, shift, 8);
    EXPECT_EQ(Bytes(block.begin(), block.begin() + 23), head);
    // The request has number 0, outside the count of packets, and confirms the server's packet 3.
    // The zeros that fill the block are encrypted with it.
    Bytes rest = frame(RESUME, 0, {}, 0, 3);
    rest.resize(256 - 23);
    EXPECT_EQ(server.read({block.begin() + 23, block.end()}, shift), rest);
}

} // namespace quintfell
