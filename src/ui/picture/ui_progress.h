#pragma once

#include "display/progress/progress.h"
#include "ui/control/ui_leaf_base.h"

#include <memory>
#include <optional>
#include <utility>

namespace quintfell {

// "ui/progress": a progress indicator in the form of a bar, an arrow or a sector.
class UIProgress final : public UILeafBase {
public:
    explicit UIProgress(const Archive& archive);

    // Accepts a colour, a phase, a range of phases, and a number, also in the form of a text or a boolean.
    void update(const UIData& data) override;

private:
    Size measure() const override { return sizeOf(m_progress->bounds()); }
    void showRange(double begin, double end);
    void showColor(Color color);

    std::unique_ptr<Progress> m_progress;
    std::optional<std::pair<double, double>> m_range; // the last range that was set
    std::optional<Color> m_color;                     // the last colour that was set
};

} // namespace quintfell
