/*
 * Times text that changes in every frame, from setting the string to drawing the labels into a
 * texture.
 */
#include "core/text/concat.h"
#include "display/text/text_field.h"
#include "graphics/tree_painter.h"

#include <benchmark/benchmark.h>

#include <cstdlib>
#include <list>

namespace quintfell {

namespace {

// Draws a frame on a large screen, in which all labels show new numbers.
void changeLabels(benchmark::State& state) {
    DisplayNode stage;
    // A list doesn't move its elements when it grows, so attached labels keep their addresses.
    std::list<TextField> labels;
    for (int i = 0; i < state.range(0); ++i) {
        labels.emplace_back(TextField::Look{.width = 150, .height = 24}).attachTo(stage);
        const auto [row, column] = std::div(i, 6);
        labels.back().move(column * 160, row * 30);
    }
    const auto screen = Texture::renderTarget(1920, 1280);
    TreePainter painter;
    // Counts on across the frames, so no text repeats within a run.
    int number = 0;
    for ([[maybe_unused]] auto _ : state) {
        for (TextField& label : labels)
            label.update(concat(++number, " fish"));
        painter.drawInto(*screen, stage, 2);
    }
}
BENCHMARK(changeLabels)->Arg(50)->Unit(benchmark::kMillisecond);

} // namespace

} // namespace quintfell
