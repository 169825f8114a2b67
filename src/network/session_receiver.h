#pragma once

#include "network/byte_queue.h"
#include "network/session_codec.h"

#include <optional>

namespace quintfell {

// Cuts what arrives over one connection into messages. A frame that can't be read is logged and ends it: nothing behind
// it could be trusted.
class SessionReceiver {
public:
    explicit SessionReceiver(SessionCodec& codec) : m_codec(codec) {}

    // The next message, or nothing while none is whole. Ask until nothing is left. Throws UnknownPacketClassError,
    // which ends it too.
    MessagePtr receive(ByteQueue& input);

    bool isOK() const { return m_isOK; }

private:
    std::size_t neededBytes() const;

    SessionCodec& m_codec;
    std::optional<MsgNetwork::TransportHeader> m_header; // of the frame whose body is awaited
    bool m_isOK = true;
};

// Reads the block that answers a request to resume a session.
enum class ReconnectReply { MORE, OK, ERROR };
ReconnectReply readReconnectReply(SessionCodec& codec, ByteQueue& input);

} // namespace quintfell
