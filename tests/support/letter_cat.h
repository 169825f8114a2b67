#pragma once

#include "core/serialization/json.h"
#include "core/serialization/yaml.h"
#include "core/text/concat.h"
#include "graphics/display_node.h"
#include "graphics/tree_painter.h"
#include "tests/support/animation_records.h"
#include "tests/support/test_resources.h"

#include <algorithm>

namespace quintfell {

// The animations of the test cat, each named by a letter, and their lengths in frames. Each shows a square of 10 x 10
// at its own place, 20 units from the next, so that the place tells which animation plays.
inline constexpr std::string_view CAT_MOVES = "iabcxyse";
inline constexpr int CAT_MOVE_FRAMES[] = {3, 2, 2, 2, 2, 2, 2, 4};

inline void loadLetterCat() {
    ValueMap animations;
    for (std::size_t i = 0; i < CAT_MOVES.size(); ++i) {
        const std::string name(1, CAT_MOVES[i]);
        const double duration = CAT_MOVE_FRAMES[i] / 30.0;
        const Value::List keys{ValueMap{{"time", 0}, {"x", 20 * i}}, ValueMap{{"time", duration}, {"x", 20 * i}}};
        animations.set(name, ValueMap{{"bones", ValueMap{{"body", ValueMap{{"translate", keys}}}}}});
        TestResources::description("move_" + name,
                                   ValueMap{{"skeleton", "letter_cat"}, {"animation", name}, {"duration", duration}});
        TestResources::description(
            name, readYaml(concat("{animation: {default: move_", name, "}, cyclic: ", i == 0 ? "true" : "false",
                                  ", hitArea: {x: -1, y: -2, width: ", i + 3, ", height: 4}}")));
    }
    ValueMap figure = readJson(R"({
        "bones": [{"name": "root"}, {"name": "body", "parent": "root"}],
        "slots": [{"name": "body", "bone": "body", "attachment": "fur"}],
        "skins": {"default": {"body": {"fur": {"width": 10, "height": 10},
                                       "hat": {"path": "fur", "width": 10, "height": 30}}}}})")
                          .map();
    figure.set("animations", animations);
    Bitmap fur = Bitmap::transparent(10, 10);
    std::ranges::fill(fur.pixels, 255);
    TestResources::binary("letter_cat", skeletonRecord("letter_cat", figure, {"fur"}));
    TestResources::picture("letter_cat_fur", fur);
    TestResources::description("fancy", readYaml(R"(
        animation:
          default: move_a
          customs: [{species: siamese, resource: move_b}, {species: siamese, resource: move_s}, {species: bald}]
        effect: {default: move_e})"));
}

// Returns the letters of the visible animations, or "-". Takes the node from its parent.
inline std::string catMovesSeen(DisplayNode& canvas) {
    DisplayNode window;
    canvas.attachTo(window);
    canvas.move(10, 5);
    const Bitmap bitmap = drawToBitmap(window, 160, 10);
    std::string letters;
    for (std::size_t i = 0; i < CAT_MOVES.size(); ++i)
        if (bitmap.at(static_cast<int>(10 + 20 * i), 5)[0] > 200)
            letters += CAT_MOVES[i];
    return letters.empty() ? "-" : letters;
}

} // namespace quintfell
