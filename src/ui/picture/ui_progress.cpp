/*
 * Turns the pushed data into a range of phases or a colour for a Progress. A single phase, number,
 * boolean or numeric text becomes a range that starts at 0, and data that gives no phase leaves
 * the indicator as it is. The last range and colour are remembered, so that repeated passes with
 * equal data don't reach the Progress again.
 */
#include "ui/picture/ui_progress.h"

#include "core/text/string_utils.h"

#include <charconv>
#include <cmath>

namespace quintfell {

// Reads a text that consists only of a number. A blank text is 0.
static std::optional<double> phaseInText(std::string_view text) {
    text = StringUtils::trim(text);
    if (text.empty())
        return 0;
    // std::from_chars accepts a minus sign but no plus sign, so "+0.5" would fail without this.
    if (text.starts_with('+'))
        text.remove_prefix(1);
    double number = 0;
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
    // The whole text must be used up, so "50%" is rejected although 50 was read. The last check is
    // needed because from_chars also reads "inf" and "nan".
    const bool isNumber = error == std::errc() && end == text.data() + text.size() && std::isfinite(number);
    return isNumber ? std::optional(number) : std::nullopt;
}

static std::optional<double> phaseIn(const UIData& data) {
    if (const auto* phase = std::get_if<UIPhase>(&data))
        return phase->phase;
    // NaN is left out because it never equals itself, so showRange() would take it for a new range
    // each time.
    if (const auto* number = std::get_if<double>(&data); number && !std::isnan(*number))
        return *number;
    if (const auto* truth = std::get_if<bool>(&data))
        return *truth ? 1 : 0;
    if (const auto* text = std::get_if<std::string>(&data))
        return phaseInText(*text);
    return std::nullopt;
}

UIProgress::UIProgress(const Archive& archive) : UILeafBase(archive, 0xFF00FF), m_progress(Progress::create(archive)) {
    if (archive.hasKey("value"))
        showRange(0, archive.getNumber("value"));
    present(*m_progress);
}

void UIProgress::update(const UIData& data) {
    UILeafBase::update(data);
    if (const auto* color = std::get_if<UIColor>(&data))
        showColor(color->color);
    else if (const auto* range = std::get_if<UIPhaseRange>(&data))
        showRange(range->begin, range->end);
    else if (const auto phase = phaseIn(data))
        showRange(0, *phase);
}

void UIProgress::showRange(double begin, double end) {
    // The first call always passes, as an empty m_range differs from any pair. Values aren't
    // clamped here: 1.5 goes on as 1.5.
    if (const std::pair range(begin, end); std::exchange(m_range, range) != range)
        m_progress->setProgress(begin, end);
}

void UIProgress::showColor(Color color) {
    if (std::exchange(m_color, color) != color)
        m_progress->applyColor(color);
}

} // namespace quintfell
