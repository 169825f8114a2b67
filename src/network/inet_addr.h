#pragma once

#include <cstdint>
#include <string>
#include <string_view>

namespace quintfell {

// The address of a server. Connecting fails if the port is impossible.
struct InetAddr {
    std::string host;
    std::int32_t port = 0;

    // Reads "host:port". If there is no readable port, takes that of `otherwise`. Returns `otherwise` for a text with
    // several colons.
    static InetAddr safeParse(std::string_view text, const InetAddr& otherwise);

    // Reads a host and a port that a service sent as texts. Returns `otherwise` unless both are given.
    static InetAddr safeConvert(std::string_view host, std::string_view port, const InetAddr& otherwise);

    bool isValid() const { return !host.empty() && port != 0; }
    std::string toString() const;

    friend bool operator==(const InetAddr&, const InetAddr&) = default;
};

} // namespace quintfell
