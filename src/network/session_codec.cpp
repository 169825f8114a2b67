#include "network/session_codec.h"

#include "core/crypto/crc32.h"
#include "core/crypto/secure_random.h"
#include "core/logger/logger.h"
#include "core/serialization/byte_reader.h"
#include "core/text/bytes.h"
#include "core/text/concat.h"
#include "protocol/message_coding.h"

namespace quintfell {

using google::protobuf::Message;
using MsgNetwork::SessionHandshakeInPayload;
using MsgNetwork::SessionMagic;
using MsgNetwork::TransportHeader;
using MsgNetwork::TransportPacket;

namespace {

constexpr std::uint32_t MAGIC = 0x3EAFA4A7;
constexpr std::size_t KEY_SIZE = 32;
constexpr std::size_t NONCE_SIZE = 8;
constexpr std::uint32_t MOST_BODY_BYTES = 64 << 20;
constexpr std::size_t LONGEST_CLASS_NAME = 200;

bool parse(Message& message, std::span<const std::uint8_t> bytes) {
    return message.ParseFromArray(bytes.data(), static_cast<int>(bytes.size()));
}

std::string secret(std::size_t size) {
    std::string bytes(size, '\0');
    fillSecurely({reinterpret_cast<std::uint8_t*>(bytes.data()), size});
    return bytes;
}

SessionHandshakeInPayload freshSecrets() {
    SessionHandshakeInPayload secrets;
    secrets.set_session_key(secret(KEY_SIZE));
    secrets.set_iv_in(secret(NONCE_SIZE));
    secrets.set_iv_out(secret(NONCE_SIZE));
    return secrets;
}

SessionHandshakeInPayload readSecrets(const ServerIdentity& server, std::span<const std::uint8_t> handshakeRequest) {
    SessionHandshakeInPayload secrets;
    if (!parse(secrets, server.key.decrypt(handshakeRequest)) || secrets.session_key().size() != KEY_SIZE ||
        secrets.iv_in().size() != NONCE_SIZE || secrets.iv_out().size() != NONCE_SIZE)
        throw DataError("a handshake without the secrets of a session");
    return secrets;
}

} // namespace

SessionCodec::SessionCodec(const ServerIdentity& server) : SessionCodec(End::CLIENT, server, freshSecrets()) {}

SessionCodec::SessionCodec(const ServerIdentity& server, std::span<const std::uint8_t> handshakeRequest)
    : SessionCodec(End::SERVER, server, readSecrets(server, handshakeRequest)) {}

// The names "iv_in" and "iv_out" are from the server's point of view.
SessionCodec::SessionCodec(End end, const ServerIdentity& server, SessionHandshakeInPayload secrets)
    : m_end(end),
      m_server(server),
      m_secrets(std::move(secrets)),
      m_salsaOut(bytesOf(m_secrets.session_key()),
                 bytesOf(end == End::CLIENT ? m_secrets.iv_in() : m_secrets.iv_out())),
      m_salsaIn(bytesOf(m_secrets.session_key()),
                bytesOf(end == End::CLIENT ? m_secrets.iv_out() : m_secrets.iv_in())) {}

SessionCodec::Bytes SessionCodec::buildHandshakeRequest() const {
    const std::string secrets = m_secrets.SerializeAsString();
    Bytes block;
    do
        block = m_server.key.encrypt(bytesOf(secrets));
    while (block[0] == 0); // a server that reads the block as a number would find it too short
    return block;
}

SessionCodec::Bytes SessionCodec::buildReconnectRequest(std::uint64_t session) {
    SessionMagic magic;
    magic.set_magic(MAGIC);
    magic.set_session(session);
    magic.set_shift(m_salsaOut.getShift());
    Bytes block(MAGIC_SIZE);
    magic.SerializeToArray(block.data(), MAGIC_SIZE);
    appendFrame(setupTransportPacket(MsgNetwork::SessionMagicPayload(), true), block);

    const std::size_t filled = block.size();
    block.resize(BLOCK_SIZE);
    m_salsaOut.inplaceTransform(std::span(block).subspan(filled));
    return block;
}

std::optional<std::uint64_t> SessionCodec::sessionToResume(std::span<const std::uint8_t> block) {
    SessionMagic magic;
    if (!parse(magic, block.first(MAGIC_SIZE)) || magic.magic() != MAGIC)
        return {};
    return magic.session();
}

bool SessionCodec::resync(std::span<std::uint8_t> block) {
    const Salsa20 before = m_salsaIn;
    try {
        SessionMagic magic;
        if (!parse(magic, block.first(MAGIC_SIZE)))
            throw DataError("Invalid resume: failed to read");
        if (magic.shift() < m_salsaIn.getShift())
            throw DataError("Invalid resume: the stream can't go back");
        m_salsaIn.rehash(magic.shift());

        const std::span<std::uint8_t> rest = block.subspan(MAGIC_SIZE);
        const TransportHeader header = decodeHeader(rest.first(HEADER_SIZE));
        if (header.length() > rest.size() - HEADER_SIZE)
            throw DataError("Invalid packet: not enough data received");
        decodeContent(header, rest.subspan(HEADER_SIZE, header.length()));
        m_salsaIn.rehash(magic.shift() + rest.size());
        return true;
    } catch (const DataError& error) {
        Logger::error(error.what());
    } catch (const UnknownPacketClassError&) { // decodeContent has logged it
    }
    m_salsaIn = before;
    return false;
}

void SessionCodec::push(const Message& message) {
    m_outgoingPackets.push_back(setupTransportPacket(message, false));
}

SessionCodec::Bytes SessionCodec::encode(const Message& message) {
    push(message);
    Bytes bytes;
    appendFrame(m_outgoingPackets.back(), bytes);
    return bytes;
}

SessionCodec::Bytes SessionCodec::queued() {
    Bytes bytes;
    for (const TransportPacket& packet : m_outgoingPackets)
        appendFrame(packet, bytes);
    return bytes;
}

// The first packet of a class carries its name and a number for it, the tag. Later packets carry only the tag.
TransportPacket SessionCodec::setupTransportPacket(const Message& message, bool outOfOrder) {
    std::string className;
    std::int32_t tag = 0;
    if (outOfOrder) {
        className = wireName(message);
    } else {
        const auto [known, isNew] = m_tagsOut.try_emplace(message.GetDescriptor()->full_name(),
                                                          static_cast<std::int32_t>(m_tagsOut.size() + 1));
        tag = known->second;
        if (isNew)
            className = wireName(message);
    }

    TransportPacket packet;
    packet.set_class_name(std::move(className));
    packet.set_class_tag(tag);
    packet.set_send_id(0);
    packet.set_recv_id(0);
    packet.set_packet(encodeMessage(message));
    packet.set_persistent_id(0);
    packet.set_packet_id(outOfOrder ? 0 : ++m_sentIdx);
    packet.set_confirmed(m_receivedIdx);
    return packet;
}

void SessionCodec::appendFrame(const TransportPacket& packet, Bytes& bytes) {
    const std::size_t start = bytes.size();
    bytes.resize(start + HEADER_SIZE + packet.ByteSizeLong());
    const std::span<std::uint8_t> frame = std::span(bytes).subspan(start);
    const std::span<std::uint8_t> body = frame.subspan(HEADER_SIZE);
    packet.SerializeWithCachedSizesToArray(body.data());

    TransportHeader header;
    header.set_length(static_cast<std::uint32_t>(body.size()));
    header.set_crc(CRC32::compute(body));
    header.set_magic(checkWord(header));
    header.SerializeToArray(frame.data(), HEADER_SIZE);
    m_salsaOut.inplaceTransform(frame);
}

std::uint32_t SessionCodec::checkWord(const TransportHeader& header) const {
    return header.length() ^ header.crc() ^ m_server.frameCheckMask;
}

TransportHeader SessionCodec::decodeHeader(std::span<std::uint8_t> bytes) {
    m_salsaIn.inplaceTransform(bytes);
    TransportHeader header;
    if (!parse(header, bytes))
        throw DataError("Invalid header: failed to read");
    if (header.magic() != checkWord(header))
        throw DataError("Invalid header: magic check failed");
    if (header.length() > MOST_BODY_BYTES)
        throw DataError(concat("Invalid header: a body of ", header.length(), " bytes"));
    return header;
}

MessagePtr SessionCodec::decodeContent(const TransportHeader& header, std::span<std::uint8_t> bytes) {
    m_salsaIn.inplaceTransform(bytes);
    if (CRC32::compute(bytes) != header.crc())
        throw DataError("Invalid packet: CRC check failed");
    TransportPacket packet;
    if (!parse(packet, bytes) || packet.class_name().size() > LONGEST_CLASS_NAME)
        throw DataError("Invalid packet: failed to read");
    if (!accept(packet.packet_id()))
        return nullptr;
    release(packet.confirmed());

    const std::string className = classNameOf(packet);
    const Message* messageClass = findMessageClass(className);
    if (!messageClass) {
        Logger::error(concat("Class '", className, "' not found"));
        throw UnknownPacketClassError(className);
    }
    const std::shared_ptr<Message> message(messageClass->New());
    if (!message->ParseFromString(packet.packet()))
        throw DataError(concat("Decoding error 'DataError': 'no ", className, "'"));
    return message;
}

// When the game server repeats its last packet, it wants the packet to be handled again. When a client repeats one,
// only the confirmation was lost, and the action in the packet must not be carried out twice.
bool SessionCodec::accept(std::uint64_t packetId) {
    if (packetId == 0)
        return true; // a packet outside the numbered order
    if (packetId < m_receivedIdx || (packetId == m_receivedIdx && m_end == End::SERVER))
        return false;
    m_receivedIdx = packetId;
    return true;
}

void SessionCodec::release(std::uint64_t confirmed) {
    if (confirmed > m_sentIdx) {
        Logger::error(
            concat("[SessionCodec][release] packet ", confirmed, " is confirmed, but only ", m_sentIdx, " were sent"));
        return;
    }
    while (!m_outgoingPackets.empty() && m_outgoingPackets.front().packet_id() <= confirmed)
        m_outgoingPackets.pop_front();
}

std::string SessionCodec::classNameOf(const TransportPacket& packet) {
    if (packet.class_tag() == 0)
        return classNameOfWireName(packet.class_name());
    std::string& className = m_tagsIn[packet.class_tag()];
    if (!packet.class_name().empty())
        className = classNameOfWireName(packet.class_name());
    return className;
}

} // namespace quintfell
