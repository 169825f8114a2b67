#include "network/inet_addr.h"

#include <gtest/gtest.h>

namespace quintfell {

TEST(InetAddr, IsReadFromWhatPeopleAndServicesWrite) {
    const InetAddr otherwise{"home", 5};
    const std::pair<const char*, InetAddr> texts[] = {
        {"host:80", {"host", 80}}, {"host", {"host", 5}}, {"host:", {"host", 5}},
        {"host:9x", {"host", 9}},  {"::1", otherwise},    {":80", {"", 80}},
    };
    for (const auto& [text, address] : texts)
        EXPECT_EQ(InetAddr::safeParse(text, otherwise), address) << text;

    EXPECT_EQ(InetAddr::safeConvert("host", "80").toString(), "host:80");
    for (const auto& [host, port] : {std::pair{"", "80"}, {"host", "0"}, {"host", "x"}})
        EXPECT_EQ(InetAddr::safeConvert(host, port).toString(), "unknown");
}

} // namespace quintfell
