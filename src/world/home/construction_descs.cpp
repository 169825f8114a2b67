/*
 * Turns the archives of a construction's style into plain structs. Each constructor reads its
 * fields once, so a description must be built again when the style changes. Nested lists go
 * through descsUnder(), and texts are resolved through the resource packs while the description is
 * built.
 */
#include "world/home/construction_descs.h"

#include "core/logger/logger.h"
#include "core/stats/game_stats.h"
#include "core/text/string_utils.h"
#include "resources/res_handler.h"
#include "resources/res_pack_manager.h"

namespace quintfell {

// The archive holds the id of a text resource under the key, not the text itself.
static std::string requiredText(const Archive& archive, std::string_view key) {
    return ResPackManager::getHandler(archive.getString(key)).asText();
}

static std::string labelText(const Archive& archive) {
    return ResPackManager::getHandlerOrEmpty(archive.getString("label")).asText();
}

template <class Desc>
static std::vector<Desc> descsUnder(const Archive& archive, std::string_view key) {
    // The range constructor builds each Desc in place from its Archive, so the explicit
    // constructors work here. The order is kept, and an empty list gives an empty vector.
    const std::vector<Archive> descs = archive.getDescs(key);
    return {descs.begin(), descs.end()};
}

ContextMenuStatDesc::ContextMenuStatDesc(const Archive& archive)
    : label(labelText(archive)),
      type(archive.getString("type")),
      stat(archive.getString("stat")),
      stat1(archive.getString("stat1")),
      stat2(archive.getString("stat2")) {}

ConstructionMenuButtonDesc::ConstructionMenuButtonDesc(const Archive& archive)
    : icon(archive.getString("icon")),
      text(requiredText(archive, "text")),
      actions(UIAction::createList(archive, "actions")) {
    // A missing icon is only reported; the button is still built with its text and actions.
    if (icon.empty())
        Logger::warning("[ConstructionMenuProductionDesc] icon not specified");
}

ConstructionContextMenuDesc::ConstructionContextMenuDesc(const Archive& archive)
    : title(requiredText(archive, "title")),
      stats(descsUnder<ContextMenuStatDesc>(archive, "stats")),
      buttons(descsUnder<ConstructionMenuButtonDesc>(archive, "buttons")) {}

UpgradeWindowStatDesc::UpgradeWindowStatDesc(const Archive& archive)
    : label(labelText(archive)),
      statCurrent(archive.getString("statCurrent")),
      statNext(archive.getString("statNext")),
      type(archive.getString("type")),
      statTime(archive.getString("statTime")) {}

UpgradeWindowDesc::UpgradeWindowDesc(const Archive& archive, GameStatsList& statsList)
    : title(requiredText(archive, "title")),
      description(requiredText(archive, "description")),
      levelStat(statsList.accessStats(archive.getString("levelStat"))),
      stats(descsUnder<UpgradeWindowStatDesc>(archive, "stats")) {}

// With the title "Level {0}", a level of 3 gives "Level 3", while the stored title keeps its
// placeholder for the next call.
std::string UpgradeWindowDesc::getTitle(int level) const {
    return StringUtils::substitute(title, level);
}

WidgetMarkerDesc::WidgetMarkerDesc(const Archive& archive)
    : image(archive.getString("image")), x(archive.getInteger("x")), y(archive.getInteger("y")) {}

} // namespace quintfell
