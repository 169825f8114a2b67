#include "platform/loop/device_loop.h"
#include "platform/services/device_id.h"

#include <gtest/gtest.h>

namespace quintfell {

TEST(DeviceId, AnAdvertisingIdentifierStaysWhenTheNextOneCannotBeHad) {
    DeviceId device;
    const auto ask = [&] {
        device.requestAdvertisingId();
        DeviceLoop::instance().run({});
        return device.isSuccess();
    };
    EXPECT_FALSE(device.getAdvertisingID());
    ASSERT_TRUE(ask());
    EXPECT_EQ(device.getAdvertisingID()->size(), 32);

    device.trouble.advertisingAnswer = R"({"sucess": true, "gaid": "a", "isLAT": true})";
    EXPECT_TRUE(ask() && device.isAdTrackingLimited());
    device.trouble.advertisingAnswer = R"({"sucess": false, "gaid": "b"})";
    EXPECT_FALSE(ask());
    EXPECT_EQ(device.getAdvertisingID(), "a");
}

} // namespace quintfell
