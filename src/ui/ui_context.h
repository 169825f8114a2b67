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

// The little that windows may know of a game. The world implements it; a screen without a game, such as that of an
// error, has none.
class UIContext : public Referable {
public:
    virtual GameStatsList& statsList() = 0;
    virtual NamedSignals& signals() = 0;
    virtual Flags& flags() = 0;
    virtual Juggler& juggler() = 0;
    virtual NodeAnchors& anchors() = 0;

    // The anchors of "homefield" or of "raidfield"; none for another name.
    virtual NodeAnchorsGroup* anchorsGroup(std::string_view name) = 0;

    // "none", "home", "raid", "boss", "tournament", "movie" or "map".
    virtual std::string_view currentScreen() const = 0;
    virtual IObservable& screenChanged() = 0;
    virtual IntLock& screenTransitionLock() = 0;

    virtual bool fullScreen() const = 0;
    virtual void toggleFullScreen() = 0;
    virtual bool cheatsAllowed() const = 0;
};

} // namespace quintfell
