#pragma once

#include "environment/environment_events.h"

#include <string>

namespace quintfell {

// How far the two states of the start have come, from 0 to 1 within each of their steps.
struct EvExpansionOverlayProgress final : EnvironmentEvent<EvExpansionOverlayProgress> {
    enum Type { TYPE_PROGRESS_DOWNLOAD = 1, TYPE_PROGRESS_EXTRACTION };
    EvExpansionOverlayProgress(double progress, Type typeProgress) : progress(progress), typeProgress(typeProgress) {}

    double progress;
    Type typeProgress;
};

struct EvPreloadOverlayProgress final : EnvironmentEvent<EvPreloadOverlayProgress> {
    enum Type { TYPE_PROGRESS_INDEX = 1, TYPE_PROGRESS_PACKS, TYPE_PROGRESS_INIT_RESOURCES };
    EvPreloadOverlayProgress(double progress, Type typeProgress) : progress(progress), typeProgress(typeProgress) {}

    double progress;
    Type typeProgress;
};

struct EvExpansionOverlayError final : EnvironmentEvent<EvExpansionOverlayError> {};
struct EvPreloadOverlayError final : EnvironmentEvent<EvPreloadOverlayError> {};

// Tells the player why the loading waits.
struct EvUpdateLoadingStatusMessage final : EnvironmentEvent<EvUpdateLoadingStatusMessage> {
    explicit EvUpdateLoadingStatusMessage(std::string_view message) : message(message) {}

    std::string toString() const { return "EvUpdateLoadingStatusMessage: #" + message; }

    std::string message;
};

struct EvClearLoadingStatusMessage final : EnvironmentEvent<EvClearLoadingStatusMessage> {
    static std::string toString() { return "EvClearLoadingStatusMessage: #"; }
};

// The words on the bar, in the player's language.
struct EvLoadingTextReady final : EnvironmentEvent<EvLoadingTextReady> {
    explicit EvLoadingTextReady(std::string text) : text(std::move(text)) {}

    std::string text;
};

} // namespace quintfell
