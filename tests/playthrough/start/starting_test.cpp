#include "sandbox/sandbox.h"
#include "tests/playthrough/frame/playthrough.h"

namespace quintfell {

using Starting = Playthrough;

TEST_F(Starting, TheSecondStartFindsTheSamePlayer) {
    launch();
    see("Loading...");
    step("started");
    waitForGame();
    step("home");
    const std::uint64_t first = player().id;

    start();
    EXPECT_EQ(player().id, first);
    EXPECT_EQ(sandbox().web.callsOf("androidDeviceLogin").size(), 1u);
}

TEST_F(Starting, WithoutTheWebServiceAnotherTryIsOffered) {
    expectComplaint("[failLogon] 1");
    allowComplaint("onLogonFailed");
    stopSandbox();
    launch();
    see("Lost the thread");
    step("no service");

    back();
    see("Leaving already?");
    step("asked");
    back();
    seeNo("Leaving already?");
    back();
    tap("Stay");

    startSandbox();
    tap("Try again");
    waitForGame();
}

} // namespace quintfell
