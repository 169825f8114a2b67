#pragma once

#include "core/lifetime/ref.h"

#include <string_view>

namespace quintfell {

class Flags;
class GameStatsList;
class IntLock;
class IObservable;
class Juggler;
class NamedSignals;
class NodeAnchors;
class NodeAnchorsGroup;

// The part of a game that windows can use. The world implements it. A screen without a game, such as the error screen,
// has none.
class UIContext : public Referable {
public:
    virtual GameStatsList& statsList() = 0;
    virtual NamedSignals& signals() = 0;
    virtual Flags& flags() = 0;
    virtual Juggler& juggler() = 0;
    virtual NodeAnchors& anchors() = 0;

    // Returns the anchors of "homefield" or "raidfield", or null for any other name.
    virtual NodeAnchorsGroup* anchorsGroup(std::string_view name) = 0;

    // Returns "none", "home", "raid", "boss", "tournament", "movie" or "map".
    virtual std::string_view currentScreen() const = 0;
    virtual IObservable& screenChanged() = 0;
    virtual IntLock& screenTransitionLock() = 0;

    virtual bool fullScreen() const = 0;
    virtual void toggleFullScreen() = 0;
    virtual bool cheatsAllowed() const = 0;
};

} // namespace quintfell
