/*
 * Times the reading of descriptions on two levels. The small benchmarks look up single values in
 * an archive that is already parsed and has a context. The large ones parse the same list of
 * windows from JSON and from AMF3. All input is generated and encoded before the timed loops.
 */
#include "core/serialization/amf3.h"
#include "core/serialization/archive.h"
#include "core/serialization/json.h"
#include "core/text/concat.h"

#include <benchmark/benchmark.h>

namespace quintfell {

namespace {

// Returns the description of a window.
Value window(int index) {
    Value::List children;
    for (int i = 0; i < 10; ++i)
        children.push_back(ValueMap{
            {"type", "ui/button"},
            {"id", concat("button_", index, "_", i)},
            {"x", i * 12.5},
            {"y", 40},
            {"width", 120},
            {"height", 32},
            {"enabled", true},
            {"text", "@button_text_^index"},
            {"links", Value::List{ValueMap{{"type", "link/stats"}, {"name", "home/fish"}, {"min", 5}}}},
        });
    return ValueMap{{"type", "ui/window"}, {"id", concat("window_", index)}, {"children", std::move(children)}};
}

// Returns descriptions that take about 1 MB as JSON.
const Value& description() {
    // Built at the first call and then shared, so both formats encode the same 580 windows with
    // 5800 buttons.
    static const Value windows = [] {
        Value::List list;
        for (int i = 0; i < 580; ++i)
            list.push_back(window(i));
        return Value(std::move(list));
    }();
    return windows;
}

void readNumberOfArchive(benchmark::State& state) {
    const Archive archive = Archive(window(0)["children"].list()[0]).with("^index", 3);
    for ([[maybe_unused]] auto _ : state)
        benchmark::DoNotOptimize(archive.getNumber("width"));
}
BENCHMARK(readNumberOfArchive);

void readStringOfArchiveWithContext(benchmark::State& state) {
    // The text of the button contains ^index, the name that the context defines here. The number
    // read in the benchmark above contains no such name.
    const Archive archive = Archive(window(0)["children"].list()[0]).with("^index", 3);
    for ([[maybe_unused]] auto _ : state)
        benchmark::DoNotOptimize(archive.getString("text"));
}
BENCHMARK(readStringOfArchiveWithContext);

void readDescOfArchive(benchmark::State& state) {
    const Archive archive = Archive(window(0)).with("^index", 3);
    // Takes two steps: from the window to its list of children, and from there to one element by
    // its position, given as text.
    for ([[maybe_unused]] auto _ : state)
        benchmark::DoNotOptimize(archive.getDesc("children").getDesc("5"));
}
BENCHMARK(readDescOfArchive);

void readDescriptionFromJson(benchmark::State& state) {
    const std::string json = writeJson(description());
    for ([[maybe_unused]] auto _ : state)
        benchmark::DoNotOptimize(readJson(json));
    // Stands after the loop, when the number of iterations is final. The bytes are those of the
    // JSON text, and the AMF3 benchmark counts its own, so compare the times of the two rather
    // than their bytes per second.
    state.SetBytesProcessed(static_cast<std::int64_t>(json.size()) * state.iterations());
}
BENCHMARK(readDescriptionFromJson)->Unit(benchmark::kMillisecond);

void readDescriptionFromAmf3(benchmark::State& state) {
    const Value::Bytes data = writeAmf3(description());
    for ([[maybe_unused]] auto _ : state)
        benchmark::DoNotOptimize(readAmf3(data));
    state.SetBytesProcessed(static_cast<std::int64_t>(data.size()) * state.iterations());
}
BENCHMARK(readDescriptionFromAmf3)->Unit(benchmark::kMillisecond);

} // namespace

} // namespace quintfell
