/*
 * Builds easing equations by pairing a base curve with a form, both taken from the parts of the
 * name. The returned function first turns elapsed time into a phase from 0 to 1, then bends it
 * with the form and curve, and finally scales it to the start and change. Names that match nothing
 * lead to a warning and the caller's fallback.
 */
#include "core/math/easing.h"

#include "core/logger/logger.h"
#include "core/serialization/archive.h"
#include "core/text/concat.h"

#include <algorithm>
#include <cmath>
#include <numbers>

namespace quintfell {

namespace {

// A curve in its "easeIn" form, which leads from 0 at phase 0 to 1 at phase 1. The other forms are derived from it.
using Curve = double (*)(double phase);

// Four parabolas of equal curvature, joined where each reaches 1: at times 1, 2, 2.5 and 2.75. For
// example, at time 2 the second gives 0.25 + 0.75 and the third 0.0625 + 0.9375.
double bounceOut(double phase) {
    const double time = phase * 2.75;
    const auto bounce = [time](double middle, double height) { return (time - middle) * (time - middle) + height; };
    if (time < 1)
        return bounce(0, 0);
    if (time < 2)
        return bounce(1.5, 0.75);
    return time < 2.5 ? bounce(2.25, 0.9375) : bounce(2.625, 0.984375);
}

struct NamedCurve {
    std::string_view name;
    Curve curve;
};

// The curves rely on a phase within 0 and 1; beyond it Circ would take the root of a negative
// number. Expo treats phase 0 apart, since the power alone gives about 0.001 there.
constexpr NamedCurve CURVES[] = {
    {"Sine", [](double phase) { return 1 - std::cos(phase * std::numbers::pi / 2); }},
    {"Quad", [](double phase) { return phase * phase; }},
    {"Cubic", [](double phase) { return phase * phase * phase; }},
    {"Quart", [](double phase) { return std::pow(phase, 4); }},
    {"Quint", [](double phase) { return std::pow(phase, 5); }},
    {"Expo", [](double phase) { return phase == 0 ? 0 : std::exp2(10 * (phase - 1)); }},
    {"Circ", [](double phase) { return 1 - std::sqrt(1 - phase * phase); }},
    {"Back", [](double phase) { return phase * phase * (2.70158 * phase - 1.70158); }},
    {"Elastic",
     [](double phase) {
         // The formula misses 0 slightly at the start, so both ends are returned exactly.
         const bool isEnd = phase == 0 || phase == 1;
         return isEnd ? phase : -std::exp2(10 * (phase - 1)) * std::sin((phase - 1.075) * 2 * std::numbers::pi / 0.3);
     }},
    {"Bounce", [](double phase) { return 1 - bounceOut(1 - phase); }},
};

double in(Curve curve, double phase) {
    return curve(phase);
}

// Runs the curve backwards and upside down. Quad at phase 0.25 gives 1 - 0.75 * 0.75 = 0.4375.
double out(Curve curve, double phase) {
    return 1 - curve(1 - phase);
}

double inOut(Curve curve, double phase) {
    return phase < 0.5 ? in(curve, 2 * phase) / 2 : 0.5 + out(curve, 2 * phase - 1) / 2;
}

double outIn(Curve curve, double phase) {
    return phase < 0.5 ? out(curve, 2 * phase) / 2 : 0.5 + in(curve, 2 * phase - 1) / 2;
}

struct Form {
    std::string_view prefix;
    double (*apply)(Curve curve, double phase);
};

constexpr Form FORMS[] = {{"easeInOut", inOut}, {"easeOutIn", outIn}, {"easeIn", in}, {"easeOut", out}};

// A duration of 0 or less counts as finished, which avoids the division and yields the end value.
double phaseOf(double elapsed, double duration) {
    return duration > 0 ? std::clamp(elapsed / duration, 0.0, 1.0) : 1;
}

Easing find(std::string_view name) {
    if (name == "easeNone")
        return [](double elapsed, double start, double change, double duration) {
            return start + change * phaseOf(elapsed, duration);
        };
    // The whole rest of the name must match a curve. "easeInOutSine" also begins with "easeIn",
    // but "OutSine" is no curve, so the order of the forms doesn't matter.
    for (const Form& form : FORMS)
        for (const NamedCurve& named : CURVES)
            if (name.starts_with(form.prefix) && name.substr(form.prefix.size()) == named.name)
                return [apply = form.apply, curve = named.curve](double elapsed, double start, double change,
                                                                 double duration) {
                    return start + change * apply(curve, phaseOf(elapsed, duration));
                };
    return nullptr;
}

} // namespace

Easing getEasingOrElse(std::string_view name, Easing otherwise) {
    if (name.empty())
        return otherwise;
    if (Easing found = find(name))
        return found;
    Logger::warning(concat("[Utils] failed to load easing function: ", name));
    return otherwise;
}

Easing readEasing(const Archive& archive, std::string_view key, Easing otherwise) {
    return getEasingOrElse(archive.getString(key), std::move(otherwise));
}

} // namespace quintfell
