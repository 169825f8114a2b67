/*
 * Checks that an address is read leniently from text, with a second address to fall back on, and
 * that one without a host or a port prints as "unknown".
 */
#include "network/inet_addr.h"

#include <gtest/gtest.h>

namespace quintfell {

TEST(InetAddr, IsReadFromWhatPeopleAndServicesWrite) {
    const InetAddr otherwise{"home", 5};
    // The fallback lends only its port to a text without one, but takes the place of a text like
    // "::1" as a whole.
    const std::pair<const char*, InetAddr> texts[] = {
        {"host:80", {"host", 80}}, {"host", {"host", 5}}, {"host:", {"host", 5}},
        {"host:9x", {"host", 9}},  {"::1", otherwise},    {":80", {"", 80}},
    };
    for (const auto& [text, address] : texts)
        EXPECT_EQ(InetAddr::safeParse(text, otherwise), address) << text;

    EXPECT_EQ(InetAddr::safeConvert("host", "80x", otherwise), (InetAddr{"host", 80}));
    for (const auto& [host, port] : {std::pair{"", "80"}, {"host", "0"}, {"host", "x"}})
        EXPECT_EQ(InetAddr::safeConvert(host, port, otherwise), otherwise) << host << ':' << port;

    EXPECT_EQ(otherwise.toString(), "home:5");
    for (const char* text : {":80", "host:0"})
        EXPECT_EQ(InetAddr::safeParse(text, otherwise).toString(), "unknown");
}

} // namespace quintfell
