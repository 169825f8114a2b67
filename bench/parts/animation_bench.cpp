/*
 * Times two kinds of animation in crowds: composites, and skeletons whose bones hang on each
 * other. The test data is made in memory once, and crowdOf puts many animations that share it on
 * one stage. One benchmark then only ticks the crowd, and the other only draws it, so that the
 * cost of moving and the cost of painting show separately. An iteration covers the whole crowd,
 * not one animation.
 */
#include "display/animation/composite_animation.h"
#include "display/content_readers.h"
#include "display/skeleton/skeleton_animation.h"
#include "graphics/tree_painter.h"
#include "tests/support/animation_records.h"
#include "tests/support/test_resources.h"

#include <benchmark/benchmark.h>

namespace quintfell {

namespace {

void loadOnce() {
    // The initializer of a local static runs once, so the data is registered a single time,
    // although each benchmark gets here through crowdOf.
    [[maybe_unused]] static const bool loaded = [] {
        registerDisplayReaders();
        TestResources::picture("bench_part", Bitmap::transparent(32, 32));
        TestResources::picture("bench_figure_part", Bitmap::transparent(32, 32));

        // 600 placements for 10 parts make 60 for each part.
        std::vector<Transform> placements(60 * 10);
        for (int i = 0; i < std::ssize(placements); ++i)
            placements[i] = Transform::compose(i % 97, i % 89, i * 0.1, 1, 1, 1);
        const std::vector<std::string> parts(10, "bench_part");
        TestResources::binary("bench_composite", compositeRecord(true, parts, placements));

        Value::List bones{ValueMap{{"name", "0"}}};
        Value::List slots;
        std::vector<ValueMap::Entry> attachments;
        std::vector<ValueMap::Entry> movements;
        const ValueMap place{{"name", "part"}, {"width", 32}, {"height", 32}};
        // Halving the number gives a tree: bones 2 and 3 hang on bone 1, and bone 30 hangs on 15,
        // 7, 3, 1 and 0. A parent's number is smaller than its child's, so the parent is already
        // in the list.
        for (int i = 1; i <= 30; ++i) {
            const std::string name = std::to_string(i);
            bones.push_back(ValueMap{{"name", name}, {"parent", std::to_string(i / 2)}, {"x", 10}});
            slots.push_back(ValueMap{{"name", name}, {"bone", name}, {"attachment", "part"}});
            attachments.emplace_back(name, ValueMap{{"part", place}});
            Value::List keys;
            // The keys lie at 0, 0.5, 1, 1.5 and 2, with the angles 0, 40, 0, 40 and 0. The last
            // pose equals the first. Each key has both an angle and an x, so one list serves the
            // rotation and the translation.
            for (int key = 0; key < 5; ++key)
                keys.push_back(ValueMap{{"time", key * 0.5},
                                        {"angle", key % 2 * 40},
                                        {"x", key % 2 * 5},
                                        {"curve", Value::Numbers{0.3, 0, 0.7, 1}}});
            movements.emplace_back(name, ValueMap{{"rotate", keys}, {"translate", keys}});
        }
        const ValueMap figure{{"bones", bones},
                              {"slots", slots},
                              {"skins", ValueMap{{"default", ValueMap(attachments)}}},
                              {"animations", ValueMap{{"move", ValueMap{{"bones", ValueMap(movements)}}}}}};
        TestResources::binary("bench_figure", skeletonRecord("bench_figure", figure, {"part"}));
        return true;
    }();
}

// Many animations of one kind on one stage.
struct Crowd {
    Crowd(int count, const std::function<std::unique_ptr<IAnimatedElement>()>& create) {
        for (int i = 0; i < count; ++i) {
            members.push_back(create());
            members.back()->attachTo(stage);
        }
    }

    // Must stay declared before the members: they are destroyed in reverse order, so the
    // animations go while their stage still exists.
    DisplayNode stage;
    std::vector<std::unique_ptr<IAnimatedElement>> members;
};

Crowd crowdOf(std::string_view kind) {
    loadOnce();
    if (kind == "composites")
        return Crowd(200, [] { return std::make_unique<CompositeAnimation>("bench_composite"); });
    // Any other kind than "composites" ends up here, even a misspelt one.
    return Crowd(50, [] { return std::make_unique<SkeletonAnimation>("bench_figure", "move", true); });
}

void tick(benchmark::State& state, std::string_view kind) {
    const Crowd crowd = crowdOf(kind);
    for ([[maybe_unused]] auto _ : state)
        for (const auto& member : crowd.members)
            member->tick();
}

// Draws into a tiny texture, so that filling its pixels takes the driver no time.
void draw(benchmark::State& state, std::string_view kind) {
    const Crowd crowd = crowdOf(kind);
    const auto target = Texture::renderTarget(8, 8);
    TreePainter painter;
    for ([[maybe_unused]] auto _ : state)
        painter.drawInto(*target, crowd.stage, 1);
}

// The words in the middle are only the benchmark's name. If a count in crowdOf or loadOnce
// changes, change them too.
BENCHMARK_CAPTURE(tick, 200 composites of 10 parts, "composites")->Unit(benchmark::kMicrosecond);
BENCHMARK_CAPTURE(draw, 200 composites of 10 parts, "composites")->Unit(benchmark::kMicrosecond);
BENCHMARK_CAPTURE(tick, 50 skeletons of 30 bones, "skeletons")->Unit(benchmark::kMicrosecond);
BENCHMARK_CAPTURE(draw, 50 skeletons of 30 bones, "skeletons")->Unit(benchmark::kMicrosecond);

} // namespace

} // namespace quintfell
