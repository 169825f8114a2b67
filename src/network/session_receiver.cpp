/*
 * Turns the bytes of a connection into messages by taking a header of fixed size and then a body
 * of the length that the header gives. The header is kept between calls, so a frame may arrive in
 * any number of pieces. Frames share one keystream, so their bytes must reach the codec once and
 * in order.
 */
#include "network/session_receiver.h"

#include "core/logger/logger.h"
#include "core/serialization/byte_reader.h"
#include "core/text/concat.h"

#include <algorithm>
#include <utility>

namespace quintfell {

MessagePtr SessionReceiver::receive(ByteQueue& input) {
    while (m_isOK && input.size() >= neededBytes()) {
        const std::span<std::uint8_t> bytes = input.take(neededBytes());
        // Emptying m_header here makes the next round expect a header again.
        const std::optional<MsgNetwork::TransportHeader> header = std::exchange(m_header, {});
        try {
            // A repeated packet gives null, so the loop goes on with the next frame.
            if (!header)
                m_header = m_codec.decodeHeader(bytes);
            else if (MessagePtr message = m_codec.decodeContent(*header, bytes))
                return message;
        } catch (const DataError& error) {
            m_isOK = false;
            Logger::error(error.what());
            Logger::error(concat("[SessionReceiver][receive][state = ", header ? "PACKET] packet" : "HEADER] header",
                                 " not decoded. ", bytes.size(), " bytes"));
        } catch (const UnknownPacketClassError&) {
            m_isOK = false;
            throw;
        }
    }
    return nullptr;
}

std::size_t SessionReceiver::neededBytes() const {
    return m_header ? m_header->length() : SessionCodec::HEADER_SIZE;
}

ReconnectReply readReconnectReply(SessionCodec& codec, ByteQueue& input) {
    if (input.size() < SessionCodec::BLOCK_SIZE)
        return ReconnectReply::MORE;
    const std::span<std::uint8_t> block = input.take(SessionCodec::BLOCK_SIZE);
    // A block of zeros counts as a refusal and doesn't reach resync().
    const bool isRefused = std::ranges::all_of(block, [](std::uint8_t byte) { return byte == 0; });
    return !isRefused && codec.resync(block) ? ReconnectReply::OK : ReconnectReply::ERROR;
}

} // namespace quintfell
