#pragma once

#include "display/root/root.h"
#include "tests/playthrough/frame/playthrough.h"
#include "tests/playthrough/frame/sight.h"

#include <algorithm>

namespace quintfell {

// A story in which windows are given more to show than usual.
class CrowdedStory : public Playthrough {
protected:
    // Returns the visible part of the node on the stage, without its margin.
    static Rectangle coreOf(const DisplayNode& node, const Sight& sight) {
        const Rectangle box = node.getBounds();
        const Point from = node.localToGlobal({box.x + 2, box.y + 6});
        const Point to = node.localToGlobal({box.right() - 2, box.bottom() - 6});
        return sight.viewportOf(node).intersection({from.x, from.y, to.x - from.x, to.y - from.y});
    }

    // Checks that no text, avatar or close button reaches the left or right edge of the screen, and that no text lies
    // over any of them. Only a title may lie over its own shadow.
    void expectRoomFor(const std::string& windowId) {
        step(windowId, 3s);
        const Sight now = sight();
        const Target anyText("any text", [](const Sight& sight) {
            return sight.nodesThat([](const DisplayNode& node) { return !Sight::textOf(node).empty(); });
        });
        Target::Nodes things;
        for (const Target& kind : {anyText, picture("ui_avatar_frame"), picture("ui_button_close")})
            std::ranges::copy(now.shown(kind.in(windowId).find(now)), std::back_inserter(things));
        ASSERT_FALSE(things.empty()) << windowId;

        const Size stage = root().stageSize();
        for (const DisplayNode* one : things) {
            const Rectangle box = coreOf(*one, now);
            const std::string words = Sight::textOf(*one);
            EXPECT_TRUE(box.x > 0 && box.right() < stage.width) << windowId << ": " << words;
            for (const DisplayNode* other : things)
                EXPECT_TRUE(words <= Sight::textOf(*other) || box.intersection(coreOf(*other, now)).empty())
                    << windowId << ": " << words << " lies over " << Sight::textOf(*other);
        }
    }
};

} // namespace quintfell
