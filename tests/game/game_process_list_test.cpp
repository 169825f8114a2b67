#include "game/game_process_list.h"
#include "servermodel/home/counters.h"
#include "tests/game/home_test.h"

namespace quintfell {
namespace {

TEST_F(HomeTest, AProcessRunsWhileItsItemHasATimer) {
    GameProcessList processes;
    Changes changes(processes.changed("energy"));
    const auto energy = items.make<Energy>("{id: 5, duration: 60}");
    const auto write = [&] { processes.update("energy", energy->timer(), energy->refillBoost()); };
    write();
    processes.update("box", ItemTimer{}, {}, "text_box");
    EXPECT_EQ(changes.take(), 0);
    EXPECT_FALSE(processes.find("box")->canBoost());
    EXPECT_EQ(processes.find("box")->boostPriceCoins(), 0);

    items.change("{id: 5, timeTo: 0}");
    write();
    items.change("{id: 5, timeTo: 90, duration: 60, refillPriceCoins: 4}");
    write();
    write();
    EXPECT_EQ(changes.take(), 2);
    const GameProcess& process = *processes.find("energy");
    EXPECT_EQ(process.timer().endTime, 90);
    EXPECT_EQ(process.timer().duration, 60);
    EXPECT_EQ(process.boostPriceCoins(), 4);
    process.boost();
    EXPECT_EQ(sent.take(), Lines{"who: 7 item: 5 debug_value: 0"});

    items.change("{id: 5, timeTo: 90, duration: 60, refillPriceCoins: 3}");
    write();
    EXPECT_EQ(changes.take(), 1);

    items.change("{id: 5}");
    write();
    EXPECT_EQ(processes.find("energy"), nullptr);
    EXPECT_EQ(changes.take(), 1);
}

} // namespace
} // namespace quintfell
