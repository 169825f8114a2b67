/*
 * Fills one factory with the types of the interface by calling the registration function of each
 * group in turn. It then gives bitmap labels a function that finds their fonts by name, which is
 * global and doesn't depend on the factory.
 */
#include "ui/ui_types.h"

#include "display/text/bitmap_label_font.h"
#include "ui/action/generic_actions.h"
#include "ui/button/button_types.h"
#include "ui/condition/conditions.h"
#include "ui/container/container_types.h"
#include "ui/control/ui_node_base.h"
#include "ui/embedding/embedding_types.h"
#include "ui/label/label_types.h"
#include "ui/layout/layout.h"
#include "ui/link/generic_links.h"
#include "ui/picture/picture_types.h"
#include "ui/scroll/scroll_types.h"
#include "ui/state/ui_globals_cache.h"
#include "ui/text/text_source_types.h"
#include "ui/text/time_format.h"
#include "ui/tooltip/tooltip_links.h"

namespace quintfell {

void registerUITypes(TypeFactory& factory) {
    registerTextSources(factory);
    ITimeFormat::registerTypes(factory);
    registerDataLinks(factory);
    registerGameLinks(factory);
    registerLayoutLinks(factory);
    registerTimeLinks(factory);
    registerGenericActions(factory);
    registerConditions(factory);
    Layout::registerTypes(factory);
    registerButtonTypes(factory);
    registerScrollTypes(factory);
    registerTooltipLinks(factory);
    UIControlBase::registerType<UINode>(factory, "ui/node");
    registerContainerControls(factory);
    registerEmbeddingControls(factory);
    registerLabelControls(factory);
    registerPictureControls(factory);
    // The options are looked up when a font is asked for, not here. Registration therefore doesn't
    // need them, and a later lookup sees the options of that moment.
    BitmapLabelFont::setFinder(
        [](std::string_view name) { return UIGlobalsCache::instance().options().getFont(name); });
}

} // namespace quintfell
