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

    bool isValid() const { return !host.empty() && port != 0; }
    std::string toString() const;

    friend bool operator==(const InetAddr&, const InetAddr&) = default;
};

} // namespace quintfell
