#pragma once

#include <cstdint>
#include <string>
#include <string_view>

namespace quintfell {

// Where a server listens. The port may be any number: one that can't exist fails when somebody connects to it.
struct InetAddr {
    std::string host;
    std::int32_t port = 0;

    // "host:port", or "host" with the other address's port; the other address itself for anything else.
    static InetAddr safeParse(std::string_view text, const InetAddr& otherwise);

    // Of two texts that a service sends. Without a host and a port it is the other address.
    static InetAddr safeConvert(std::string_view host, std::string_view port, const InetAddr& otherwise);

    bool isValid() const { return !host.empty() && port != 0; }
    std::string toString() const;

    friend bool operator==(const InetAddr&, const InetAddr&) = default;
};

} // namespace quintfell
