// Furnishes a raid with rooms. Their strength fits the raiders, and some of their targets hold the keys to the next
// room.

#include "sandbox/rules/themes/cat_grades.h"
#include "sandbox/rules/themes/cats.h"
#include "sandbox/rules/themes/raids/raids.h"

#include <algorithm>

namespace quintfell::rules {

namespace {

// Indexes cat.skills, so the values have to follow the order in which a cat stores its skills.
enum Skill { THEFT, ATTACK, DEFENSE, INTELLIGENCE };

// Grows in a straight line with level and skill. With a base of 50, 2 per level and 1 per skill
// point, a cat of level 3 with skill 4 gets 1000 * (50 + 6 + 4) = 60000.
std::int32_t raidersFactor(const Numbers& chance, std::int32_t level, std::int32_t skill) {
    return 1000 *
           (chance["base"].integer() + chance["perLevel"].integer() * level + chance["perSkill"].integer() * skill);
}

// Falls as the target gets stronger, but ever more slowly: strength 0 gives 1000, and the factor
// is halved once resistance times strength reaches 100. The division rounds down, so resistance 10
// and strength 5 give 100000 / 150 = 666.
std::int32_t targetsFactor(const Numbers& chance, std::int32_t strength) {
    return 100'000 / (100 + chance["resistance"].integer() * strength);
}

std::int32_t byStrength(const Numbers& amount, std::int32_t strength) {
    return amount["base"].integer() + amount["perStrength"].integer() * strength;
}

// Copies what the raid needs from a cat at home into a new raid item. The copy is made once, so
// later changes of the home cat don't reach a running raid through it.
void addVisitor(Raid& raid, const Item& homeCat) {
    const Cat cat = Cat::of(homeCat);
    const Numbers attack = numbers("raids.attack");
    // A percentage, capped so that intelligence can't make attacks free beyond the configured
    // limit. Below, 25 saved percent become the factor 10 * (100 - 25) = 750 promille.
    const std::int32_t saved = std::min(attack["fish.savedPerIntelligence"].integer() * cat.skills[INTELLIGENCE],
                                        attack["fish.mostSaved"].integer());
    const std::int32_t spared = std::min(attack["injury.sparedPerDefense"].integer() * cat.skills[DEFENSE],
                                         attack["injury.mostSpared"].integer());
    Item& visitor = raid.place.add(VISITOR_CAT);
    visitor.state = ACTIVE;
    visitor.num1 = cat.level;
    visitor.num2 = cat.species;
    visitor.nums = {
        {"theftChanceFactorPromille", raidersFactor(numbers("raids.theft.chance"), cat.level, cat.skills[THEFT])},
        {"killChanceFactorPromille", raidersFactor(attack["chance"], cat.level, cat.skills[ATTACK])},
        {"fishForAttackFactorPromille", 10 * (100 - saved)}};
    for (std::size_t skill = 0; skill < cat.skills.size(); ++skill)
        visitor.nums.emplace(SKILL_KEYS[skill], cat.skills[skill]);
    // The link to the home cat is needed at the end, when rewardRaiders passes the experience on
    // to it.
    visitor.hidden = {{"homeId", homeCat.id}, {"spared", spared}};
}

// A box keeps its room in num1, while a host cat keeps its strength there and its room in nums.
// Code that handles both has to tell them apart, as thingsInRoom does. The state isn't set here,
// but by enterRoom.
Item& addFishBox(Raid& raid, std::int32_t room, std::int32_t strength) {
    Item& box = raid.place.add(FISH_BOX);
    box.num1 = room;
    box.nums = {{"theftChanceFactorPromille", targetsFactor(numbers("raids.theft.chance"), strength)}};
    box.hidden = {{"prize", byStrength(numbers("raids.theft.fish"), strength)}};
    return box;
}

// Takes the whole turn because hatching rolls its dice. Only the species of the hatched cat is
// used; everything else follows from the strength.
Item& addHostCat(Turn& turn, std::int32_t room, std::int32_t strength) {
    const Numbers attack = numbers("raids.attack");
    Item& cat = turn.player.raid->place.add(HOST_CAT);
    cat.num1 = strength;
    cat.nums = {{"species", Cat::hatched(strength, turn.dice).species},
                {"roomIdx", room},
                {"killChanceFactorPromille", targetsFactor(attack["chance"], strength)},
                {"fishForAttackFactorPromille", 1000 * byStrength(attack["fish"], strength)}};
    cat.hidden = {{"prize", byStrength(attack["souls"], strength)}};
    return cat;
}

// Adds the room's boxes and cats, then hides the keys among them. The room needs at least as many
// targets as keys, or the draw runs out of holders.
void furnishRoom(Turn& turn, std::int32_t room, std::int32_t strength, std::int32_t keys) {
    const Numbers row = numbers("raids.rooms").at(room);
    // These pointers are kept while further items are added, so adding an item must not move the
    // earlier ones.
    std::vector<Item*> keyless;
    for (std::int32_t count = row["boxes"].integer(); count > 0; --count)
        keyless.push_back(&addFishBox(*turn.player.raid, room, strength));
    for (std::int32_t count = row["cats"].integer(); count > 0; --count)
        keyless.push_back(&addHostCat(turn, room, strength));
    for (; keys > 0; --keys) {
        const auto holder = keyless.begin() + turn.dice(static_cast<std::int32_t>(keyless.size()));
        (*holder)->bit = true;
        // A holder leaves the list once it has a key, so no target gets two. With 3 targets and 2
        // keys, the second draw is between the remaining 2.
        keyless.erase(holder);
    }
}

std::vector<Item*> thingsInRoom(Raid& raid, std::int32_t room) {
    std::vector<Item*> things = raid.place.all(FISH_BOX);
    std::ranges::copy(raid.place.all(HOST_CAT), std::back_inserter(things));
    std::erase_if(things,
                  [&](Item* each) { return (each->type == FISH_BOX ? each->num1 : each->nums["roomIdx"]) != room; });
    return things;
}

} // namespace

// The raid must already exist, and at least one cat must be healthy, because the average level is
// divided by the size of the army. startRaid sees to both.
void furnishRaid(Turn& turn, std::int32_t hostLevel) {
    const Numbers raids = numbers("raids");
    Raid& raid = *turn.player.raid;
    // A host below the configured level has one room less. It is the last row that is dropped, so
    // the other rooms keep their indexes.
    const std::int32_t rooms = raids["rooms"].size() - (hostLevel < raids["thirdRoomFrom"].integer() ? 1 : 0);
    Item& mission = raid.place.add(MISSION);
    mission.num2 = raids["allowedFails"].integer();

    std::vector<Item*> army = healthyCats(turn);
    // The minimum matters: without it, a small army would be filled up with null pointers, which
    // the loop below would follow.
    army.resize(std::min<std::size_t>(army.size(), raids["mostCats"].integer()));
    std::int32_t levels = 0;
    for (const Item* cat : army) {
        addVisitor(raid, *cat);
        levels += cat->num1;
    }

    const std::int32_t mostSteps = raids["strength.mostSteps"].integer();
    // The division drops the remainder towards zero. With 5 levels per step, a host who is 7
    // levels higher adds one step, and one who is 4 levels lower changes nothing.
    const std::int32_t steps = (hostLevel - turn.player.level()) / raids["strength.hostLevelsPerStep"].integer();
    // Cats of the levels 4, 5 and 5 have an average of 14 / 3 = 4 after rounding down. The host's
    // steps are limited in both directions before they are added.
    const std::int32_t strength =
        levels / static_cast<std::int32_t>(army.size()) + std::clamp(steps, -mostSteps, mostSteps);
    for (std::int32_t room = 0; room < rooms; ++room) {
        const Numbers row = raids["rooms"].at(room);
        // The row's step can push the strength out of the range of cat levels, hence the clamp.
        // The last room gets no keys, as no door follows it.
        furnishRoom(turn, room, std::clamp(strength + row["step"].integer(), 1, highestCatLevel()),
                    room + 1 < rooms ? row["keys"].integer() : 0);
    }
    // Has to come last: it counts the keys and sets the states of targets that must exist by then.
    enterRoom(raid, 0);
}

// The mission's numbers are replaced as a whole, so the keys found in the room before don't count
// here.
void enterRoom(Raid& raid, std::int32_t room) {
    const auto keys = static_cast<std::int32_t>(std::ranges::count(thingsInRoom(raid, room), true, &Item::bit));
    raid.place.the(MISSION).nums = {{"roomIdx", room}, {"keysFound", 0}, {"keysRequired", keys}};
    for (Item* box : raid.place.all(FISH_BOX))
        if (box->state != SPENT)
            box->state = box->num1 == room ? ACTIVE : WAITING;
    // Only cats that are normal or inactive are switched by room. A cat in any other state keeps
    // it, just as a spent box stays spent.
    for (Item* cat : raid.place.all(HOST_CAT)) {
        const HostCatState state{cat->num2};
        if (state == HostCatState::Normal || state == HostCatState::Inactive)
            cat->num2 =
                static_cast<std::int32_t>(cat->nums["roomIdx"] == room ? HostCatState::Normal : HostCatState::Inactive);
    }
}

} // namespace quintfell::rules
