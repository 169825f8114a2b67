#pragma once

#include "tests/support/animation_records.h"
#include "tests/support/letters.h"
#include "tests/support/ui_stage.h"

namespace quintfell {

// A stage for testing one control at a time. The pictures "a" to "d" are one pixel with that letter, "wide" is three
// pixels with "w".
class ControlStage : public UIStage {
protected:
    using Lines = std::vector<std::string>;

    ControlStage() {
        for (const char* letter : {"a", "b", "c", "d"})
            TestResources::picture(letter, letterBitmap({letter}));
        TestResources::picture("wide", letterBitmap({"www"}));
        describe("font_default", "name: DejaVu Sans");
    }

    // Opens a window with these elements in a row, and returns its first control.
    template <class Control = UIControlBase>
    Control& make(std::string_view elements) {
        window = open(concat("{layout: {type: layout/horizontal}, elements: [", elements, "]}"));
        return dynamic_cast<Control&>(*controlsOf(window).at(0));
    }

    static void push(UIControlBase& control, const char* text) { control.update(std::string(text)); }
    static Size sizeOf(const LayoutItem& item) { return {item.format().width(), item.format().height()}; }

    // Makes an animation whose part is at these places on the x axis, frame by frame. A negative place hides the part.
    static void track(std::string_view id, std::initializer_list<double> places, const std::string& part = "part",
                      bool cyclic = false) {
        std::vector<Transform> placements;
        for (const double x : places)
            placements.push_back(x < 0 ? HIDDEN : Transform::moving(x, 0));
        TestResources::binary(id, compositeRecord(cyclic, {part}, placements));
    }

    // Returns the first pixels of the stage's top row, as letters.
    std::string row(int width = 4) { return drawLetters(stage, width, 1)[0]; }

    // Returns the row after each of the next frames, with a "|" after each row.
    std::string film(int count, int width = 4) {
        std::string rows;
        for (int i = 0; i < count; ++i) {
            frames();
            rows += row(width) + '|';
        }
        return rows;
    }

    Ref<UIWindow> window;
};

} // namespace quintfell
