// Compares everything that the packs describe with what the program knows. No window is named here, so new ones are
// tested too.

#include "app/window_show.h"
#include "resources/res_pack_manager.h"
#include "tests/playthrough/frame/playthrough.h"
#include "ui/link/ui_query.h"
#include "ui/window/ui_dispatcher.h"
#include "ui/window/ui_window.h"
#include "world/view.h"
#include "world/world.h"

#include <algorithm>
#include <map>
#include <set>

namespace quintfell {

class EveryWindow : public Playthrough {
protected:
    static bool isBinding(std::string_view type) { return type.starts_with("link/") || type.starts_with("action/"); }

    // Returns true for a window and for what is shown in one: a row, a placeholder's content, a tooltip.
    static bool isLayout(const Value& description) {
        return std::ranges::any_of(description["elements"].list(),
                                   [](const Value& element) { return element["type"].text().starts_with("ui/"); });
    }

    void readDescriptions() {
        for (const std::string& id : ResPackManager::getIndexedRes()) {
            IResHandler& resource = ResPackManager::getHandler(id);
            Subscription held;
            resource.acquire(held, [] {});
            waitUntil(id, [&] { return resource.available(); });
            descriptions[id] = resource.desc();
        }
    }

    // Also checks what isn't reached by opening a window: the actions of a tap, the links that they depend on, a
    // construction's buttons.
    void checkEachPart(const Value& description) {
        if (const std::string& type = description["type"].text(); isBinding(type))
            checkBinding(type, description);
        for (const auto& [key, part] : description.map())
            checkEachPart(part);
        for (const Value& part : description.list())
            checkEachPart(part);
    }

    void checkBinding(const std::string& type, const Value& description) {
        usedTypes.insert(type);
        const auto made = TypeFactory::instance().create(type, Archive(description));
        checkWord(type, description);
        UIControlState state;
        if (auto* link = dynamic_cast<UILink*>(made.get()))
            link->getState(state);
        if (const std::string& id = description["id"].text(); type == "action/openwindow") {
            EXPECT_TRUE(descriptions.contains(id) && isLayout(descriptions.at(id))) << "Unknown window: " << id;
        }
    }

    // Checks that the type knows its word. A link may have none, and then votes on whether its subject exists.
    static void checkWord(const std::string& type, const Value& description) {
        const auto known = debug_typeWords().find(type);
        if (known == debug_typeWords().end() || known->second.words.empty())
            return;
        const std::string& word = description[known->second.key].text();
        EXPECT_TRUE((word.empty() && type.starts_with("link/")) || std::ranges::count(known->second.words, word) > 0)
            << "Unknown word in " << type << ": " << word;
    }

    // Opens the window for a moment. If the program doesn't know something in it, this is logged and fails the story.
    void open(const std::string& id) {
        const Ref<UIWindow> opened = UIDispatcher::instance()->createWindow(id);
        ASSERT_TRUE(opened);
        opened->attachTo(world().view().uiNode());
        step(id, 200ms);
        UIWindow::end(opened);
    }

    std::map<std::string, Value> descriptions;
    std::set<std::string> usedTypes;
};

TEST_F(EveryWindow, OpensAndNamesOnlyWhatThereIsAndEveryLinkAndActionIsNamed) {
    startGrown();
    WindowShow::registerTypes();
    // The gallery needs this element.
    UIDispatcher::instance()->visualElements().attachElement(std::make_shared<VisualElement>("sample"));
    allowComplaint("cannot find enemy: ^key"); // only the map knows the opponent of a pin
    readDescriptions();
    for (const auto& [id, description] : descriptions) {
        SCOPED_TRACE(id);
        checkEachPart(description);
        if (isLayout(description))
            open(id);
        else
            EXPECT_FALSE(id.starts_with("window_")) << "It shows nothing";
    }
    for (const std::string& type : TypeFactory::instance().debug_names())
        EXPECT_TRUE(!isBinding(type) || usedTypes.contains(type)) << "No window uses " << type;
}

} // namespace quintfell
