/*
 * Lets a client codec and a server codec talk in memory, to check how packets are numbered,
 * confirmed and found again after bytes were lost. Both ends keep a position in the cipher stream,
 * so bytes must be read in the order in which they were encoded, or be skipped with a reconnect
 * request. What is pushed or encoded stays queued until the other end confirms it in one of its
 * own packets.
 */
#include "core/serialization/byte_reader.h"
#include "network/session_codec.h"
#include "network/session_receiver.h"
#include "protocol/MsgClient.pb.h"
#include "tests/support/log.h"
#include "tests/support/server_identity.h"

#include <gmock/gmock.h>

namespace quintfell {

namespace {

using testing::ElementsAre;
using testing::HasSubstr;

MsgNetwork::PeerPing ping(std::uint64_t idx) {
    MsgNetwork::PeerPing ping;
    ping.set_idx(idx);
    return ping;
}

class SessionCodecTest : public testing::Test {
protected:
    // Makes a new receiver for each call, so only the codec carries state from one call to the
    // next. Stops when no further message comes out.
    static std::vector<std::uint64_t> read(SessionCodec& codec, SessionCodec::Bytes bytes) {
        std::vector<std::uint64_t> numbers;
        ByteQueue input(std::move(bytes));
        SessionReceiver receiver(codec);
        while (const MessagePtr message = receiver.receive(input))
            numbers.push_back(dynamic_cast<const MsgNetwork::PeerPing&>(*message).idx());
        return numbers;
    }

    // Must stand before m_server, which is built from this codec's handshake.
    SessionCodec m_client{clientSide()};
    SessionCodec m_server{serverSide(), m_client.buildHandshakeRequest()};
    Log m_log;
};

} // namespace

TEST_F(SessionCodecTest, TheServerTakesNoPacketTwiceAndTheClientOnlyTheLast) {
    m_client.push(ping(1));
    m_client.push(ping(2));
    EXPECT_THAT(read(m_server, m_client.queued()), ElementsAre(1, 2));
    // The same packets come again under their old numbers 1 and 2. The server drops them but still
    // has to decrypt them, or ping 3 would be unreadable.
    EXPECT_THAT(read(m_server, m_client.queued()), ElementsAre());
    EXPECT_THAT(read(m_server, m_client.encode(ping(3))), ElementsAre(3));

    m_server.push(ping(4));
    m_server.push(ping(5));
    EXPECT_THAT(read(m_client, m_server.queued()), ElementsAre(4, 5));
    EXPECT_TRUE(m_client.isAllConfirmed());
    // Of the repeated packets 1 and 2, the client drops the first and takes the second again, as
    // it equals the last number it has seen.
    EXPECT_THAT(read(m_client, m_server.queued()), ElementsAre(5));
}

TEST_F(SessionCodecTest, ConfirmingWhatWasNeverSentReleasesNothing) {
    // The copy has the same key and stream position, so the server takes its packets for the
    // client's own. It then confirms packet 2 to a client that has sent only one.
    SessionCodec clientThatSaidMore = m_client;
    read(m_server, clientThatSaidMore.encode(ping(1)));
    read(m_server, clientThatSaidMore.encode(ping(2)));
    m_client.push(ping(1));
    EXPECT_THAT(read(m_client, m_server.encode(ping(3))), ElementsAre(3));
    EXPECT_FALSE(m_client.isAllConfirmed());
    EXPECT_THAT(m_log.take(), ElementsAre(HasSubstr("packet 2 is confirmed, but only 1 were sent")));
}

TEST_F(SessionCodecTest, RefusesFramesOfAnImpossibleLength) {
    // The check word stays valid when the same bit is flipped in it and in the length.
    SessionCodec::Bytes frame = m_client.encode(ping(1));
    // The cipher is a plain XOR, so a bit flipped here is flipped in the decrypted text too. Bytes
    // 1 to 4 hold the length and 6 to 9 the check word, low byte first, so the length grows by
    // 2^30.
    frame[4] ^= 0x40;
    frame[9] ^= 0x40;
    EXPECT_THAT(read(m_server, frame), ElementsAre());
    EXPECT_THAT(m_log.take(), ElementsAre(HasSubstr("Invalid header: a body of"), HasSubstr("header not decoded")));
}

TEST_F(SessionCodecTest, GoesOnBehindWhatWasLostAndNeverGoesBack) {
    m_client.encode(ping(1)); // lost
    SessionCodec::Bytes block = m_client.buildReconnectRequest(77);
    EXPECT_EQ(block.size(), SessionCodec::BLOCK_SIZE);
    EXPECT_EQ(SessionCodec::sessionToResume(block), 77);
    EXPECT_EQ(SessionCodec::sessionToResume(m_client.buildHandshakeRequest()), std::nullopt);
    // The replay below needs the bytes as they were sent, whatever resync() does to its argument.
    const SessionCodec::Bytes original = block;
    ASSERT_TRUE(m_server.resync(block));

    SessionCodec::Bytes repeated = original;
    EXPECT_FALSE(m_server.resync(repeated));
    // Byte 100 lies in the encrypted body, which its CRC covers. Byte 18 is the fourth of the
    // plain stream position in bytes 15 to 22, so its lowest bit moves the position by 2^24 and
    // the header decrypts to nonsense.
    for (const std::size_t place : {100, 18}) { // the second change gives a position far ahead
        SessionCodec::Bytes spoilt = m_client.buildReconnectRequest(77);
        spoilt[place] ^= 1;
        EXPECT_FALSE(m_server.resync(spoilt));
    }
    EXPECT_THAT(m_log.take(),
                ElementsAre(HasSubstr("can't go back"), HasSubstr("CRC check failed"), HasSubstr("Invalid header")));

    m_client.queued(); // lost as well
    block = m_client.buildReconnectRequest(77);
    // The refused blocks have left the server's position usable, so it can still skip forward.
    ASSERT_TRUE(m_server.resync(block));
    EXPECT_THAT(read(m_server, m_client.queued()), ElementsAre(1));
}

TEST_F(SessionCodecTest, OnlyItsServerOpensASession) {
    SessionCodec::Bytes block = m_client.buildHandshakeRequest();
    EXPECT_NE(block[0], 0);
    EXPECT_THROW(SessionCodec(clientSide(), block), DataError);
    EXPECT_THROW(SessionCodec(serverSide(), SessionCodec::Bytes(256, 7)), DataError);
}

} // namespace quintfell
