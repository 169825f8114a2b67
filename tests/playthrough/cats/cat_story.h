#pragma once

#include "sandbox/rules/themes/cats.h"
#include "sandbox/sandbox.h"
#include "tests/playthrough/frame/playthrough.h"

namespace quintfell {

// A story about the cats of a home. A fresh home has a ginger and a tabby of level 3 that wish to learn, an injured
// tuxedo and a ginger of level 2, and 250 fish, 30 coins, 4 stars and 30 souls.
class CatStory : public Playthrough {
protected:
    static Target cat(std::size_t index) { return widget(HomeItemType::debug_cat, index); }
    static Target incubator() { return widget(HomeItemType::debug_incubator); }

    // Returns the cats as the server has them, the oldest first.
    std::vector<rules::Cat> cats() {
        std::vector<rules::Cat> all;
        for (const auto& [id, item] : player().home.items)
            if (item.type == HomeItemType::debug_cat)
                all.push_back(rules::Cat::of(item));
        return all;
    }

    void hold(const char* goods, int amount) {
        arrange([=](rules::Turn& turn) { turn.set(goods, amount); });
    }

    // Replaces all cats of the home by these.
    void keepCats(const std::vector<rules::Cat>& kept) {
        arrange([kept](rules::Turn& turn) {
            for (const rules::Item* each : turn.home.all(HomeItemType::debug_cat))
                turn.home.remove(*each);
            for (const rules::Cat& each : kept)
                rules::addCat(turn, each);
        });
    }

    void readMessage(const std::string& title, Here here = Here::current()) {
        see(title, here);
        step(title);
        tap("OK", here);
        seeNo(title, here);
    }

    void askForNewCat(Here here = Here::current()) {
        tap(incubator(), here);
        tap("New cat", here);
        see("Hatch a cat", here);
    }
};

} // namespace quintfell
