#pragma once

#include "servermodel/typed_item.h"

#include <string>

namespace quintfell {

// The item to which requests for building a collection are sent. The caller must prevent repeated requests.
class CollectionBuilder final : public TypedItem {
public:
    using TypedItem::TypedItem;

    // The index is the recipe's position in the shared configuration.
    void build(int configIndex) { send(action().withArg1(configIndex)); }

    std::string debug_report() const override { return reportAs("CollectionBuilder"); }
};

} // namespace quintfell
