#pragma once

#include "core/crypto/salsa20.h"
#include "network/server_identity.h"
#include "protocol/MsgNetwork.pb.h"
#include "protocol/messages.h"

#include <deque>
#include <optional>
#include <span>
#include <stdexcept>
#include <string>
#include <unordered_map>
#include <vector>

namespace quintfell {

// The other end speaks of a kind of message that this end doesn't have.
class UnknownPacketClassError : public std::runtime_error {
public:
    explicit UnknownPacketClassError(const std::string& name) : std::runtime_error("UnknownPacketClassError:" + name) {}
};

// One end of a session, the client's or the server's: all that outlives a lost connection. Messages are numbered, and
// kept until the other end confirms them; each travels in a frame with a checksum, and all bytes in a direction pass
// through one keystream. When a connection is lost, a block at the head of the next one tells the place in the
// keystream and the last number received, so that both ends go on where they were.
class SessionCodec {
public:
    using Bytes = std::vector<std::uint8_t>;

    static constexpr std::size_t HEADER_SIZE = 15;
    static constexpr std::size_t BLOCK_SIZE = 256; // of what a connection begins with
    static constexpr std::size_t MAGIC_SIZE = 23;  // of its readable head, when it resumes a session

    // The client's end of a new session, with fresh secrets.
    explicit SessionCodec(const ServerIdentity& server);

    // The server's end of the session that a client asks for. Throws DataError for a block that isn't for this server.
    SessionCodec(const ServerIdentity& server, std::span<const std::uint8_t> handshakeRequest);

    // The client's first bytes: the secrets, which only the server can read.
    Bytes buildHandshakeRequest() const;

    // The first bytes of each further connection, in both directions.
    Bytes buildReconnectRequest(std::uint64_t session);

    // The session that such a block means, which anybody can read; nothing when it is a handshake.
    static std::optional<std::uint64_t> sessionToResume(std::span<const std::uint8_t> block);

    // Goes on where such a block of the other end says. A block that can't be right is logged and changes nothing.
    bool resync(std::span<std::uint8_t> block);

    // Numbers a message and keeps it for queued().
    void push(const google::protobuf::Message& message);

    // The same, and the frame to send now.
    Bytes encode(const google::protobuf::Message& message);

    // The frames of all messages that the other end has not confirmed.
    Bytes queued();
    bool isAllConfirmed() const { return m_outgoingPackets.empty(); }

    // Both decrypt the bytes in their place and throw DataError for what is no frame.
    MsgNetwork::TransportHeader decodeHeader(std::span<std::uint8_t> bytes);

    // Nothing for a packet that came before. Throws UnknownPacketClassError.
    MessagePtr decodeContent(const MsgNetwork::TransportHeader& header, std::span<std::uint8_t> bytes);

private:
    enum class End { CLIENT, SERVER };

    SessionCodec(End end, const ServerIdentity& server, MsgNetwork::SessionHandshakeInPayload secrets);

    MsgNetwork::TransportPacket setupTransportPacket(const google::protobuf::Message& message, bool outOfOrder);
    void appendFrame(const MsgNetwork::TransportPacket& packet, Bytes& bytes);
    std::uint32_t checkWord(const MsgNetwork::TransportHeader& header) const;
    bool accept(std::uint64_t packetId);
    void release(std::uint64_t confirmed);
    std::string classNameOf(const MsgNetwork::TransportPacket& packet);

    End m_end;
    ServerIdentity m_server;
    MsgNetwork::SessionHandshakeInPayload m_secrets;
    Salsa20 m_salsaOut;
    Salsa20 m_salsaIn;
    std::unordered_map<std::string, std::int32_t> m_tagsOut;
    std::unordered_map<std::int32_t, std::string> m_tagsIn;
    std::uint64_t m_sentIdx = 0;
    std::uint64_t m_receivedIdx = 0;
    std::deque<MsgNetwork::TransportPacket> m_outgoingPackets; // not confirmed yet; the last one has m_sentIdx
};

} // namespace quintfell
