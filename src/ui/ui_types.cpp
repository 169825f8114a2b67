#include "ui/ui_types.h"

#include "ui/control/ui_node_base.h"
#include "ui/layout/layout.h"

namespace quintfell {

void registerUITypes(TypeFactory& factory) {
    Layout::registerTypes(factory);
    UIControlBase::registerType<UINode>(factory, "ui/node");
}

} // namespace quintfell
