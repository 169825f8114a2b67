#include "core/timers/clock.h"
#include "servermodel/home/counters.h"
#include "tests/support/test_items.h"

#include <benchmark/benchmark.h>

namespace quintfell {

namespace {

class CountingAgent final : public IAgent {
public:
    explicit CountingAgent(ItemPtr item) : m_counter(std::make_shared<MaterialCounter>(std::move(item), "Fish")) {}

    const Item& item() const override { return m_counter->item(); }
    void updateWorld() override { benchmark::DoNotOptimize(m_counter->num()); }
    std::string debug_report() const override { return m_counter->debug_report(); }

private:
    std::shared_ptr<MaterialCounter> m_counter;
};

// Updates a location twice with a list of all items, and then resets it. So each item is added once, changed once and
// deleted once.
void items(benchmark::State& state) {
    AgentsFactory factory("Measured");
    factory.add(3, [](ItemPtr item) { return std::make_shared<CountingAgent>(std::move(item)); });
    ServerLocation location(7, {factory});
    location.updateDescriptors(testDescriptorList(7, {testDescriptor(3, 3)}));

    const auto list = testItemList(7, {}, "{initial: true}");
    for (int id = 1; id <= state.range(0); ++id)
        *list->add_changed() = testItem(concat("{id: ", id, ", type: 3, num1: 5, expNum: 2, timeTo: 9000}"));

    for ([[maybe_unused]] auto _ : state) {
        location.update(list, Clock::now()).apply();
        location.update(list, Clock::now()).apply();
        location.reset(7).apply();
    }
}
BENCHMARK(items)->Arg(200)->Arg(2000);

} // namespace

} // namespace quintfell
