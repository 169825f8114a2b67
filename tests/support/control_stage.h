#pragma once

#include "tests/support/animation_records.h"
#include "tests/support/letters.h"
#include "tests/support/ui_stage.h"

namespace quintfell {

// For looking at one control at a time. The pictures "a" to "d" are one pixel of that letter, "wide" is three "w".
class ControlStage : public UIStage {
protected:
    using Lines = std::vector<std::string>;

    ControlStage() {
        for (const char* letter : {"a", "b", "c", "d"})
            TestResources::picture(letter, letterBitmap({letter}));
        TestResources::picture("wide", letterBitmap({"www"}));
        describe("font_default", "name: DejaVu Sans");
    }

    // The first control of a new window that has these in a row.
    template <class Control = UIControlBase>
    Control& make(std::string_view elements) {
        window = open(concat("{layout: {type: layout/horizontal}, elements: [", elements, "]}"));
        return dynamic_cast<Control&>(*controlsOf(window).at(0));
    }

    static void push(UIControlBase& control, const char* text) { control.update(std::string(text)); }
    static Size sizeOf(const LayoutItem& item) { return {item.format().width(), item.format().height()}; }

    // A track that moves to these places on the x axis, frame by frame.
    static void track(std::string_view id, std::initializer_list<double> places, const std::string& part = "part",
                      bool cyclic = false) {
        std::vector<Transform> placements;
        for (const double x : places)
            placements.push_back(x < 0 ? HIDDEN : Transform::moving(x, 0));
        TestResources::binary(id, compositeRecord(cyclic, {part}, placements));
    }

    // The top left corner of the stage.
    std::string row(int width = 4) { return drawLetters(stage, width, 1)[0]; }

    // That row after each of the next frames, with a "|" after each.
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
