#include "tests/playthrough/frame/sight.h"

#include "core/text/concat.h"
#include "display/panel/filled_rect.h"
#include "display/root/root.h"
#include "display/text/bitmap_label.h"
#include "display/text/text_box.h"
#include "graphics/display_node_touch.h"
#include "ui/window/ui_dispatcher.h"
#include "ui/window/ui_window.h"
#include "world/home/home_field.h"
#include "world/raid/raid_field.h"
#include "world/view.h"
#include "world/world.h"

#include <algorithm>

namespace quintfell {

static Rectangle onStage(const DisplayNode& node, const Rectangle& local) {
    Matrix matrix;
    for (const DisplayNode* each = &node; each; each = each->parent())
        matrix.concat(each->matrix());
    return Transform(matrix).calculateBound(local);
}

static Point pointOf(const Rectangle& box, double across, double down) {
    return {box.x + box.width * across, box.y + box.height * down};
}

Sight::Sight(Root& root, Sandbox* sandbox) : m_root(root), m_sandbox(sandbox) {
    gather(*root.parent(), 1);
}

void Sight::gather(DisplayNode& node, double alpha) {
    constexpr double FAINTEST = 0.25;
    alpha *= node.alpha();
    if (!node.visible() || alpha < FAINTEST || node.matrix().isFlat())
        return;
    m_shown.push_back(&node);
    for (DisplayNode* child : node.children())
        gather(*child, alpha);
}

std::string Sight::textOf(const DisplayNode& node) {
    if (const auto* field = dynamic_cast<const TextField*>(&node))
        return field->shownText();
    if (const auto* letters = dynamic_cast<const BitmapLabel::Letters*>(&node))
        return letters->text;
    const auto* box = dynamic_cast<const TextBox*>(&node);
    return box ? box->shownText() : "";
}

Point Sight::middleOf(const DisplayNode& node) {
    return pointOf(onStage(node, node.getBounds()), 0.5, 0.5);
}

Sight::Nodes Sight::nodesThat(const std::function<bool(const DisplayNode&)>& fits) const {
    Nodes nodes = m_shown;
    std::erase_if(nodes, [&](const DisplayNode* node) { return !fits(*node); });
    return nodes;
}

Sight::Nodes Sight::shown(Nodes nodes) const {
    std::erase_if(nodes, [&](const DisplayNode* node) { return depthOf(node) < 0; });
    return nodes;
}

// Returns the node's place in the drawing order, or -1 if it isn't shown.
std::ptrdiff_t Sight::depthOf(const DisplayNode* node) const {
    const auto found = std::ranges::find(m_shown, node);
    return found == m_shown.end() ? -1 : found - m_shown.begin();
}

// Returns the root of the window that contains the node. For a node outside of all windows, returns the game, or the
// part above the game that contains the node.
const DisplayNode* Sight::layerOf(const DisplayNode* node) const {
    const std::vector<UIWindow*> all = windows();
    for (; node->parent() && node != &m_root && node->parent() != &m_root.nativeCanvas(); node = node->parent())
        if (std::ranges::any_of(all, [&](UIWindow* each) { return &each->rootNode() == node; }))
            break;
    return node;
}

Rectangle Sight::viewportOf(const DisplayNode& node) const {
    Rectangle viewport{0, 0, m_root.stageSize().width, m_root.stageSize().height};
    for (const DisplayNode* each = &node; each; each = each->parent())
        if (each->clipRect())
            viewport = viewport.intersection(onStage(*each, *each->clipRect()));
    return viewport;
}

Rectangle Sight::listAround(const DisplayNode& node) const {
    const DisplayNode* outermost = &node;
    for (const DisplayNode* each = &node; each; each = each->parent())
        if (each->clipRect())
            outermost = each;
    return viewportOf(*outermost);
}

bool Sight::sees(const Target& target) const {
    return std::ranges::any_of(shown(target.find(*this)), [&](const DisplayNode* node) { return sees(*node); });
}

bool Sight::isBeyondTheEdge(const Target& target) const {
    const Nodes nodes = shown(target.find(*this));
    return !nodes.empty() && std::ranges::none_of(nodes, [&](const DisplayNode* node) {
        return viewportOf(*node).contains(middleOf(*node));
    });
}

bool Sight::sees(const DisplayNode& node) const {
    const Point middle = middleOf(node);
    if (!viewportOf(node).contains(middle))
        return false;
    const DisplayNode* top = m_root.hoveredObject(middle);
    const bool isClear = !top || top->alpha() < 1 || dynamic_cast<const DisplayNodeTouch*>(top);
    return isClear || depthOf(top) < depthOf(&node) || node.contains(top) || layerOf(top) == layerOf(&node);
}

// Returns true if a tap at this place reaches the node or the button that it lies on. A fader takes taps too, but they
// don't count for the nodes beside or behind it.
bool Sight::takesTap(const DisplayNode& node, Point place) const {
    const DisplayNode* top = viewportOf(node).contains(place) ? m_root.hoveredObject(place) : nullptr;
    if (!top || dynamic_cast<const FilledRect*>(top))
        return false;
    if (dynamic_cast<const DisplayNodeTouch*>(&node) ? !node.contains(top) : layerOf(top) != layerOf(&node))
        return false;
    for (; top; top = top->parent())
        if (const auto* touch = dynamic_cast<const DisplayNodeTouch*>(top); touch && touch->hasAdapter())
            return true;
    return node.contains(m_root.hoveredObject(place)) && dynamic_cast<const TextBox*>(&node);
}

std::optional<Point> Sight::placeToTap(const Target& target) const {
    for (const DisplayNode* node : shown(target.find(*this))) {
        const Rectangle box = onStage(*node, node->getBounds());
        for (const double down : {0.5, 0.7, 0.3, 0.9, 0.1})
            for (const double across : {0.5, 0.3, 0.7, 0.1, 0.9})
                if (const Point place = pointOf(box, across, down); takesTap(*node, place))
                    return place;
    }
    return std::nullopt;
}

std::vector<UIWindow*> Sight::windows() const {
    std::vector<UIWindow*> all;
    if (const UIDispatcher* manager = UIDispatcher::instance())
        for (const Ref<UIWindow>& each : manager->debug_windows())
            all.push_back(each.get());
    return all;
}

std::vector<IFieldWidget*> Sight::widgets() const {
    std::vector<IFieldWidget*> all;
    if (World* world = World::current())
        for (FieldBase* field : std::array<FieldBase*, 2>{&world->view().homeField(), &world->view().raidField()})
            for (const auto& each : field->debug_widgets())
                all.push_back(each.get());
    return all;
}

std::string Sight::describe() const {
    const auto placeOf = [&](const DisplayNode& node) {
        const Point middle = middleOf(node);
        return concat(" at ", std::round(middle.x), ",", std::round(middle.y), sees(node) ? "" : " (out of sight)");
    };
    std::string lines;
    for (const UIWindow* each : windows())
        if (!each->hidden())
            lines += concat("\n  ", each->id());
    for (const DisplayNode* node : m_shown)
        if (const std::string text = textOf(*node); !text.empty())
            lines += concat("\n  \"", text.substr(0, 200), "\"", placeOf(*node));
    for (IFieldWidget* each : widgets())
        if (depthOf(&each->clickArea()) >= 0)
            lines += concat("\n  ", each->debug_className(), " ", each->id(), placeOf(each->clickArea()));
    return lines;
}

} // namespace quintfell
