#pragma once

#include "display/progress/progress.h"
#include "ui/control/ui_leaf_base.h"

#include <memory>
#include <optional>
#include <utility>

namespace quintfell {

// "ui/progress": a bar, an arrow or a sector that shows how far something has got.
class UIProgress final : public UILeafBase {
public:
    explicit UIProgress(const Archive& archive);

    // Takes a colour, a phase, a range of phases, and whatever reads as a number.
    void update(const UIData& data) override;

private:
    Size measure() const override { return sizeOf(m_progress->bounds()); }
    void showRange(double begin, double end);
    void showColor(Color color);

    std::unique_ptr<Progress> m_progress;
    std::optional<std::pair<double, double>> m_range; // as it was last set
    std::optional<Color> m_color;                     // also
};

} // namespace quintfell
