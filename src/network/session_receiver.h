#pragma once

#include "network/byte_queue.h"
#include "network/session_codec.h"

#include <optional>

namespace quintfell {

// Splits the bytes of one connection into messages. An invalid frame is logged and ends the receiver, because the bytes
// after it can't be trusted.
class SessionReceiver {
public:
    explicit SessionReceiver(SessionCodec& codec) : m_codec(codec) {}

    // Returns the next complete message, or null if there is none. Call it until it returns null. For a message of an
    // unknown class it throws UnknownPacketClassError, which ends the receiver too.
    MessagePtr receive(ByteQueue& input);

    bool isOK() const { return m_isOK; }

private:
    std::size_t neededBytes() const;

    SessionCodec& m_codec;
    std::optional<MsgNetwork::TransportHeader> m_header; // set while the body of its frame is incomplete
    bool m_isOK = true;
};

// Reads the server's reply to a resume request. MORE means that the reply is still incomplete.
enum class ReconnectReply { MORE, OK, ERROR };
ReconnectReply readReconnectReply(SessionCodec& codec, ByteQueue& input);

} // namespace quintfell
