/*
 * Shows the home's current quest with its progress, texts and rewards, and passes the player's
 * actions on to it. The quest is looked up through currentQuest for each table, including the
 * reward link, which goes on from the quest to one of its items. Both links watch the same signal,
 * questChanged(), so rewards are refreshed together with the quest.
 */
#include "bindings/common/common_bindings.h"
#include "bindings/reward_words.h"
#include "core/text/concat.h"
#include "environment/environment.h"
#include "game/home/home_globals.h"
#include "servermodel/home/quest.h"

namespace quintfell {

namespace {

void watchQuest(Query& q) {
    q.watch(q.home().questChanged());
}

Quest* currentQuest(const Query& q) {
    return q.home().questOrNull();
}

// Gives the progress as one text: 2 actions performed out of 5 become "2/5".
void pushQuestStat(const Quest& quest, Query& q) {
    q.push(concat(quest.actionsPerformed(), "/", quest.actionsTotal()));
}

// The description holds only a path, so the environment completes it to a full address.
void pushQuestImageUrl(const Quest& quest, Query& q) {
    q.push(q.world().environment().makeAbsoluteWebUrl(quest.desc().imagePath));
}

// The name, description, congratulation and goal text pass through quest.text() before they are
// pushed, so a new text word should do the same. The goal icon is pushed as it stands in the
// description.
const LinkType<Quest*, Query> UILinkQuest{
    .name = "link/quest",
    .logName = "UILinkQuest",
    .watch = watchQuest,
    .subject = currentQuest,
    .words{
        {"actionsPerformed", [](auto& quest, Query& q) { q.push(quest.actionsPerformed()); }},
        {"actionsTotal", [](auto& quest, Query& q) { q.push(quest.actionsTotal()); }},
        {"actionsStat", [](auto& quest, Query& q) { pushQuestStat(quest, q); }},
        {"isNew", [](auto& quest, Query& q) { q.vote(quest.isNew()); }},
        {"isCompleted", [](auto& quest, Query& q) { q.vote(quest.isCompleted()); }},
        {"imageUrl", [](auto& quest, Query& q) { pushQuestImageUrl(quest, q); }},
        {"name", [](auto& quest, Query& q) { q.push(quest.text(quest.desc().name)); }},
        {"description", [](auto& quest, Query& q) { q.push(quest.text(quest.desc().description)); }},
        {"congratulation", [](auto& quest, Query& q) { q.push(quest.text(quest.desc().congratulation)); }},
        {"goalText", [](auto& quest, Query& q) { q.push(quest.text(quest.desc().goalText)); }},
        {"goalIcon", [](auto& quest, Query& q) { q.push(quest.desc().goalIcon); }},
    },
};

// Without a quest there is no reward either, so the null is passed on instead of being
// dereferenced.
const ItemUnit* questRewardEntry(const Query& q) {
    const Quest* quest = currentQuest(q);
    return quest ? entry(quest->rewardItems(), q.integer("index")) : nullptr;
}

// The words come from rewardWords(), not from this file, so a change there also changes what this
// link can answer.
const LinkType<const ItemUnit*, Query> UILinkQuestReward{
    .name = "link/questreward",
    .logName = "UILinkQuestReward",
    .watch = watchQuest,
    .subject = questRewardEntry,
    .words = rewardWords(),
};

const ActionType<Quest*, Query> QuestAction{
    .name = "action/quest",
    .logName = "QuestAction",
    .subject = currentQuest,
    .missing = [](const Query& q) { q.warn("quest not found"); },
    .words{
        {"markAsSeen", [](auto& quest, const Query&) { quest.markAsSeen(); }},
        {"claimReward", [](auto& quest, const Query&) { quest.claimReward(); }},
    },
};

} // namespace

void registerQuestBindings(TypeFactory& factory) {
    registerTables(factory, UILinkQuest, UILinkQuestReward, QuestAction);
}

} // namespace quintfell
