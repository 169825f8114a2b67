#pragma once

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

    // The progress of a phase, from 0 to 1. False when the step is too small to be shown, or leads back.
    bool update(Phase phase, double progress);

    // From 0 to a little more than 1.
    double total() const;

private:
    Phase m_phase = Phase::PROGRAM;
    double m_progress = 0;
};

} // namespace quintfell
