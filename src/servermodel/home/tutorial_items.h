#pragma once

#include "core/text/concat.h"
#include "servermodel/typed_item.h"

#include <string>

namespace quintfell {

// Remembers whether the player has seen the intro.
class Bootstrap final : public TypedItem {
public:
    using TypedItem::TypedItem;

    bool isIntroRequired() const { return item().bit(); }

    void markIntroCompleted() { send(action(ActionChoice::MarkRead)); }

    std::string debug_report() const override { return reportAs("Bootstrap"); }
};

// A hint that the server has switched on. The hint's script reports the player's progress.
class HintItem final : public TypedItem {
public:
    using TypedItem::TypedItem;

    std::string script() const { return item().descResource("style"); }

    void notify() { send(action()); }

    std::string debug_report() const override { return concat(reportAs("HintAgent"), " script=", script()); }
};

} // namespace quintfell
