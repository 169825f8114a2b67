#pragma once

#include <array>
#include <string_view>

namespace quintfell {

// How far the start has come. It never goes back to an earlier phase, and one that was never reported counts as done.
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

    // The editions of the client, whose phases take their time in other shares.
    static constexpr std::string_view FACET_MOBILE_IOS = "mobile_ios";
    static constexpr std::string_view FACET_MOBILE_ANDROID = "mobile_android";
    static constexpr std::string_view FACET_WEB = "web";

    // One that is not known counts as the web's.
    explicit LoadingProgress(std::string_view facet);

    // The progress of a phase, from 0 to 1. False when the step is too small to be shown, or leads back.
    bool update(Phase phase, double progress);

    // From 0 to a little more than 1.
    double total() const;

private:
    using Weights = std::array<double, 9>; // of the phases

    static const Weights& weightsOf(std::string_view facet);

    const Weights* m_weights;
    Phase m_phase = Phase::PROGRAM;
    double m_progress = 0;
};

} // namespace quintfell
