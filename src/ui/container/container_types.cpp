#include "ui/container/container_types.h"

#include "ui/container/ui_node_rect.h"
#include "ui/container/ui_node_transform.h"
#include "ui/container/ui_node_with_mask.h"
#include "ui/container/ui_rect.h"
#include "ui/container/ui_space.h"

namespace quintfell {

void registerContainerControls(TypeFactory& factory) {
    UIControlBase::registerType<UISpace>(factory, "ui/space");
    UIControlBase::registerType<UIRect>(factory, "ui/rect");
    UIControlBase::registerType<UINodeRect>(factory, "ui/noderect");
    UIControlBase::registerType<UINodeWithMask>(factory, "ui/nodemask");
    UIControlBase::registerType<UINodeTransform>(factory, "ui/nodetransform");
}

} // namespace quintfell
