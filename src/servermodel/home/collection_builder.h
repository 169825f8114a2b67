#pragma once

#include "servermodel/typed_item.h"

#include <string>

namespace quintfell {

// Takes the requests to build a collection. Its caller guards them.
class CollectionBuilder final : public TypedItem {
public:
    using TypedItem::TypedItem;

    // The server names a recipe by its position in the shared configuration.
    void build(int configIndex) { send(action().withArg1(configIndex)); }

    std::string debug_report() const override { return reportAs("CollectionBuilder"); }
};

} // namespace quintfell
