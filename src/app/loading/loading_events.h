#pragma once

#include "environment/environment_events.h"

#include <string>

namespace quintfell {

// The progress of the expansion state, from 0 to 1 for each type of step.
struct EvExpansionOverlayProgress final : EnvironmentEvent<EvExpansionOverlayProgress> {
    enum Type { TYPE_PROGRESS_DOWNLOAD = 1, TYPE_PROGRESS_EXTRACTION };
    EvExpansionOverlayProgress(double progress, Type typeProgress) : progress(progress), typeProgress(typeProgress) {}

    double progress;
    Type typeProgress;
};

// The progress of the preload state, from 0 to 1 for each type of step.
struct EvPreloadOverlayProgress final : EnvironmentEvent<EvPreloadOverlayProgress> {
    enum Type { TYPE_PROGRESS_INDEX = 1, TYPE_PROGRESS_PACKS, TYPE_PROGRESS_INIT_RESOURCES };
    EvPreloadOverlayProgress(double progress, Type typeProgress) : progress(progress), typeProgress(typeProgress) {}

    double progress;
    Type typeProgress;
};

struct EvExpansionOverlayError final : EnvironmentEvent<EvExpansionOverlayError> {};
struct EvPreloadOverlayError final : EnvironmentEvent<EvPreloadOverlayError> {};

// Shows the player why the loading has paused or failed.
struct EvUpdateLoadingStatusMessage final : EnvironmentEvent<EvUpdateLoadingStatusMessage> {
    explicit EvUpdateLoadingStatusMessage(std::string_view message) : message(message) {}

    std::string toString() const { return "EvUpdateLoadingStatusMessage: #" + message; }

    std::string message;
};

struct EvClearLoadingStatusMessage final : EnvironmentEvent<EvClearLoadingStatusMessage> {
    static std::string toString() { return "EvClearLoadingStatusMessage: #"; }
};

// Sets the text on the progress bar, in the player's language.
struct EvLoadingTextReady final : EnvironmentEvent<EvLoadingTextReady> {
    explicit EvLoadingTextReady(std::string text) : text(std::move(text)) {}

    std::string text;
};

} // namespace quintfell
