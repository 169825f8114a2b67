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

// Thrown for a message of a class that this program doesn't have.
class UnknownPacketClassError : public std::runtime_error {
public:
    explicit UnknownPacketClassError(const std::string& name) : std::runtime_error("UnknownPacketClassError:" + name) {}
};

// One end of a session, the client's or the server's, with all that must survive a lost connection. Messages are
// numbered and kept until the other end confirms them. Each is sent in a frame with a checksum, and all frames of one
// direction are encrypted with one keystream. After a loss, the next connection begins with a block that tells the
// position in the keystream and the number of the last message received, so that both ends continue where they stopped.
class SessionCodec {
public:
    using Bytes = std::vector<std::uint8_t>;

    static constexpr std::size_t HEADER_SIZE = 15;
    static constexpr std::size_t BLOCK_SIZE = 256; // the block that begins each connection
    static constexpr std::size_t MAGIC_SIZE = 23;  // the unencrypted part of a block that resumes a session

    // Makes the client's end of a new session, with new keys.
    explicit SessionCodec(const ServerIdentity& server);

    // Makes the server's end from the client's first block. Throws DataError for a block that isn't for this server.
    SessionCodec(const ServerIdentity& server, std::span<const std::uint8_t> handshakeRequest);

    // The first block of a new session: the client's keys, which only the server can decrypt.
    Bytes buildHandshakeRequest() const;

    // The first block of each further connection. Both ends send one.
    Bytes buildReconnectRequest(std::uint64_t session);

    // Returns the session that a block wants to resume, or nothing if the block begins a new session. Needs no key.
    static std::optional<std::uint64_t> sessionToResume(std::span<const std::uint8_t> block);

    // Applies the other end's resume block. Logs an invalid block, changes nothing and returns false.
    bool resync(std::span<std::uint8_t> block);

    // Numbers a message and adds it to those that queued() returns.
    void push(const google::protobuf::Message& message);

    // Like push(), and returns the message's frame to be sent now.
    Bytes encode(const google::protobuf::Message& message);

    // Returns the frames of all messages that the other end has not confirmed.
    Bytes queued();
    bool isAllConfirmed() const { return m_outgoingPackets.empty(); }

    // decodeHeader() and decodeContent() decrypt the bytes in place and throw DataError if they are no valid frame.
    MsgNetwork::TransportHeader decodeHeader(std::span<std::uint8_t> bytes);

    // Returns null for a repeated packet that must not be handled again. Also throws UnknownPacketClassError.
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
    std::deque<MsgNetwork::TransportPacket> m_outgoingPackets; // not confirmed yet; m_sentIdx is the last one's number
};

} // namespace quintfell
