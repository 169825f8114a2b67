#include "tests/playthrough/frame/target.h"

#include "core/text/concat.h"
#include "display/frames/frame_loader.h"
#include "display/skeleton/skeleton_node.h"
#include "graphics/picture.h"
#include "sandbox/sandbox.h"
#include "tests/playthrough/frame/sight.h"
#include "ui/window/ui_window.h"
#include "world/field/field_widget.h"
#include "world/hint/hints_manager.h"
#include "world/hint/hints_view.h"
#include "world/world.h"

#include <algorithm>

namespace quintfell {

using Nodes = Target::Nodes;

static Target labelThat(std::string name, std::function<bool(const std::string&)> fits) {
    return {std::move(name), [fits = std::move(fits)](const Sight& sight) {
                return sight.nodesThat([&](const DisplayNode& node) { return fits(Sight::textOf(node)); });
            }};
}

Target::Target(const std::string& text)
    : Target(labelThat(concat("\"", text, "\""), [text](const std::string& shown) { return shown == text; })) {}

Target containing(const std::string& part) {
    return labelThat(concat("a text with \"", part, "\""),
                     [part](const std::string& shown) { return shown.find(part) != std::string::npos; });
}

Target picture(const std::string& resourceId) {
    return {"the picture " + resourceId, [resourceId](const Sight& sight) {
                FrameLoader resource([] {});
                resource.load(resourceId);
                return sight.nodesThat([&](const DisplayNode& node) {
                    const auto* shown = dynamic_cast<const Picture*>(&node);
                    return shown && std::ranges::count(*resource.frames(), shown->frame()) > 0;
                });
            }};
}

// If the anchor belongs to a widget, the target is the area in which the widget takes taps.
Target anchor(const std::string& name) {
    return {"the anchor " + name, [name](const Sight& sight) {
                Nodes nodes = World::current() ? World::current()->anchors().allByName(name) : Nodes();
                for (DisplayNode*& node : nodes)
                    for (IFieldWidget* each : sight.widgets())
                        if (each->node().contains(node))
                            node = &each->clickArea();
                return nodes;
            }};
}

Target hintArrow() {
    return {"an arrow", [](const Sight&) {
                Nodes arrows;
                for (const auto name : {HintsView::LAYER_FIELD, HintsView::LAYER_WINDOW})
                    for (DisplayNode* shown : World::current()->hints().view().layer(name).children())
                        if (shown->alpha() == 1 && !shown->children().empty())
                            for (DisplayNode* part : shown->children().back()->children())
                                if (dynamic_cast<const SkeletonNode*>(part))
                                    arrows.push_back(part);
                return arrows;
            }};
}

Target window(const std::string& id) {
    return {id, [id](const Sight& sight) {
                Nodes nodes;
                for (UIWindow* each : sight.windows())
                    if (each->id() == id && !each->hidden())
                        nodes.push_back(&each->rootNode());
                return nodes;
            }};
}

static Target onGround(std::string name, std::function<Nodes(const Sight&)> find) {
    Target target(std::move(name), std::move(find));
    target.isOnGround = true;
    return target;
}

Target widget(std::int32_t itemId) {
    return onGround(concat("the widget of item ", itemId), [itemId](const Sight& sight) {
        Nodes nodes;
        for (IFieldWidget* each : sight.widgets())
            if (each->id() == itemId)
                nodes.push_back(&each->clickArea());
        return nodes;
    });
}

Target widget(HomeItemType type, std::size_t index) {
    const auto find = [type, index](const Sight& sight) {
        if (!World::current())
            return Nodes();
        std::size_t passed = 0;
        for (const auto& [id, item] : sight.sandbox().player().home.items)
            if (item.type == type && passed++ == index)
                return widget(id).find(sight);
        return Nodes();
    };
    return onGround(concat("widget ", index, " of the type ", HOME_ITEM_TYPE_NAMES.toStr(type)), find);
}

Target Target::in(const std::string& windowId) const {
    return {concat(name, " in ", windowId), [find = find, windowId](const Sight& sight) {
                const Nodes windows = window(windowId).find(sight);
                Nodes nodes = find(sight);
                std::erase_if(nodes, [&](const DisplayNode* node) {
                    return std::ranges::none_of(windows, [&](const DisplayNode* each) { return each->contains(node); });
                });
                return nodes;
            }};
}

Target Target::near(const Target& other) const {
    return {concat(name, " near ", other.name), [find = find, other](const Sight& sight) {
                const Nodes nodes = sight.shown(find(sight));
                const Nodes others = sight.shown(other.find(sight));
                if (nodes.empty() || others.empty())
                    return Nodes();
                return Nodes{std::ranges::min(nodes, {}, [&](const DisplayNode* node) {
                    return (Sight::middleOf(*node) - Sight::middleOf(*others.back())).length();
                })};
            }};
}

Target Target::nth(std::size_t index) const {
    return {concat(name, " number ", index), [find = find, index](const Sight& sight) {
                const Nodes nodes = sight.shown(find(sight));
                return index < nodes.size() ? Nodes{nodes[index]} : Nodes();
            }};
}

} // namespace quintfell
