#pragma once

#include "core/text/concat.h"
#include "platform/loop/device_loop.h"

#include <asio/io_context.hpp>
#include <asio/ip/tcp.hpp>

#include <system_error>

namespace quintfell {

// Listens on the loopback address, which only this machine can reach. With port 0, the system chooses a free port.
// Throws std::system_error, which names the port.
inline asio::ip::tcp::acceptor listenOnLoopback(std::int32_t port) {
    try {
        return {DeviceLoop::instance().context(),
                asio::ip::tcp::endpoint(asio::ip::address_v4::loopback(), static_cast<std::uint16_t>(port))};
    } catch (const std::system_error& error) {
        throw std::system_error(error.code(), concat("can't listen on port ", port));
    }
}

} // namespace quintfell
