#include "bindings/modules/module_bindings.h"
#include "bindings/query.h"
#include "environment/environment.h"
#include "environment/logon/remapper.h"
#include "game/modules/remap_manager.h"
#include "resources/res_handler.h"
#include "resources/res_pack_manager.h"
#include "ui/state/ui_globals_cache.h"

namespace quintfell {

namespace {

Remapper& remapperOf(const Query& q) {
    return q.world().environment().remapper();
}

const LinkType<void, Query> UILinkRemap{
    .name = "link/remap",
    .logName = "UILinkRemap",
    .watch = [](Query& q) { q.watch(remapperOf(q).transactionChanged()); },
    .words{
        {"hasOpenedTransaction", [](Query& q) { q.vote(remapperOf(q).hasOpenedTransaction()); }},
        {"isReady", [](Query& q) { q.vote(remapperOf(q).isReady()); }},
        {"isLinked", [](Query& q) { q.vote(remapperOf(q).isLinked()); }},
    },
};

void pushProfileAvatar(const EnvironmentUserInfo& profile, Query& q) {
    if (!profile.avatar.empty())
        q.push(profile.avatar);
}

void pushProfileName(const EnvironmentUserInfo& profile, Query& q) {
    q.push(profile.name.empty() ? ResPackManager::getHandler(q.text("defaultNameRes")).asText() : profile.name);
}

const LinkType<const EnvironmentUserInfo*, Query> UILinkRemapProfile{
    .name = "link/remapprofile",
    .logName = "UILinkRemapProfile",
    .subject = [](const Query& q) { return q.world().remap().findValuableProfile(q.integer("index")); },
    .words{
        {"avatar", pushProfileAvatar},
        {"name", pushProfileName},
        {"level", [](auto& profile, Query& q) { q.push(profile.level); }},
        {"fish", [](auto& profile, Query& q) { q.push(profile.fish); }},
        {"coins", [](auto& profile, Query& q) { q.push(profile.coins); }},
    },
};

const ActionType<void, Query> UIActionStartRemap{
    .name = "action/startremap",
    .logName = "UIActionStartRemap",
    .run = [](const Query& q) { remapperOf(q).initiateTransaction(); },
};

void keepChosenProfile(const Query& q) {
    const int choice = UIGlobalsCache::instance().getRadioGroup(q.text("group")).getValueOrElse(-1);
    if (choice == -1)
        q.warn("no selection");
    else
        q.world().remap().keepValuableProfile(choice);
}

const ActionType<void, Query> UIActionCompleteRemap{
    .name = "action/completeremap",
    .logName = "UIActionCompleteRemap",
    .run = keepChosenProfile,
};

} // namespace

void registerRemapBindings(TypeFactory& factory) {
    registerTables(factory, UILinkRemap, UILinkRemapProfile, UIActionStartRemap, UIActionCompleteRemap);
}

} // namespace quintfell
