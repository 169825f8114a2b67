#pragma once

#include <array>
#include <string_view>

namespace quintfell {

// The progress of the start over all phases. It never returns to an earlier phase. Skipped phases count as done.
class LoadingProgress {
public:
    enum class Phase {
        PROGRAM,
        CLIENT,
        ROOT,
        APPLICATION,
        EXPANSION_DOWNLOAD,
        EXPANSION_EXTRACTION,
        INDEX,
        PACKS,
        RESOURCES,
    };

    // The editions of the client. The share of each phase depends on the edition.
    static constexpr std::string_view FACET_MOBILE_IOS = "mobile_ios";
    static constexpr std::string_view FACET_MOBILE_ANDROID = "mobile_android";
    static constexpr std::string_view FACET_WEB = "web";

    // An unknown facet is treated like the web's.
    explicit LoadingProgress(std::string_view facet);

    // Sets the progress of a phase, from 0 to 1. Returns false and changes nothing if the phase is over already, or if
    // the step is too small to be shown.
    bool update(Phase phase, double progress);

    // Returns the progress of the whole start, from 0 to a little more than 1.
    double total() const;

private:
    using Weights = std::array<double, 9>; // the share of each phase

    static const Weights& weightsOf(std::string_view facet);

    const Weights* m_weights;
    Phase m_phase = Phase::PROGRAM;
    double m_progress = 0;
};

} // namespace quintfell
