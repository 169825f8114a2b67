/*
 * Builds one look of a button from its description and changes its parts in place later. The
 * constructor stacks the parts in m_node and then makes the overlays, which stay unattached until
 * showIn() puts one above m_node. m_parts owns both kinds, and the other members are plain
 * pointers into it. They stay valid while the vector grows, because it moves the unique pointers
 * and not the parts, and nothing is ever removed from it.
 */
#include "ui/button/button_state.h"

#include "core/math/numbers.h"
#include "core/text/concat.h"
#include "display/animation/animation.h"
#include "display/images/external_image.h"
#include "display/panel/tiled_bar.h"
#include "display/panel/tiled_rect.h"
#include "display/progress/progress.h"
#include "display/text/label.h"
#include "ui/state/ui_globals_cache.h"

namespace quintfell {

static std::unique_ptr<Animation> createLayer(const Archive& archive) {
    auto layer = Animation::create(archive);
    if (archive.hasKey("transform"))
        layer->setTransform(archive.getTransform("transform"));
    return layer;
}

// Makes the bar or else the panel of the description. Returns null if it has neither.
static std::unique_ptr<IVisual> createTiles(const Archive& archive, std::string_view barKey,
                                            std::string_view panelKey) {
    if (!archive.hasKey(barKey))
        return archive.hasKey(panelKey) ? TiledRect::create(archive.getDesc(panelKey)) : nullptr;
    auto bar = std::make_unique<TiledBar>();
    bar->serialize(archive.getDesc(barKey));
    return bar;
}

// Changes the resource of a layer. If it shows that resource already, the animation just continues.
static void switchLayer(Animation* layer, std::string_view resId) {
    if (layer && !layer->basedOnSameResource(resId))
        layer->switchResource(resId);
}

// Each key is optional, and a layer keeps whatever has no key. The resource is switched first, and
// color, description and transform are applied afterwards.
static void customizeLayer(Animation& layer, const Archive& changes) {
    if (changes.hasKey("src"))
        switchLayer(&layer, changes.getString("src"));
    if (changes.hasKey("color"))
        layer.applyColor(toUInt32(changes.getNumber("color")));
    if (changes.hasKey("desc"))
        layer.setDesc(changes.getDesc("desc"));
    if (changes.hasKey("transform"))
        layer.setTransform(changes.getTransform("transform"));
}

// Takes ownership and returns a pointer of the part's own type. The cast is valid because the
// element was made from a Part just before. Null passes through without an entry in m_parts.
template <class Part>
Part* ButtonState::keep(std::unique_ptr<Part> part) {
    return part ? static_cast<Part*>(m_parts.emplace_back(std::move(part)).get()) : nullptr;
}

// Overlays go through keep() alone, so they are neither attached to m_node nor observed for
// updates of their resources. The observers are declared after m_parts and are therefore destroyed
// before the parts they watch.
template <class Part>
Part* ButtonState::add(std::unique_ptr<Part> part) {
    if (part) {
        part->attachTo(m_node);
        m_partObservers.push_back(part->setOnResUpdateCallBack(m_onResUpdated));
    }
    return keep(std::move(part));
}

// m_onResUpdated must be set before addParts() runs, because add() hands it to each part.
ButtonState::ButtonState(const Archive& archive, std::function<void()> onResUpdated)
    : m_onResUpdated(std::move(onResUpdated)) {
    addParts(archive);
    m_hover = keepOverlay(archive, "hover", "hoverBar", "hoverTiles");
    m_pushed = keepOverlay(archive, "pushed", "pushedBar", "pushedTiles");
    if (archive.hasKey("hitarea"))
        m_node.addHitArea(archive.getRectangle("hitarea"));
}

// The order of these calls is the order of the stack, from the tiles at the bottom to the
// foregrounds at the top. Moving a line changes which part covers which.
void ButtonState::addParts(const Archive& archive) {
    add(createTiles(archive, "back", "backTiles"));
    m_backgrounds = addLayers(archive, "background");
    if (archive.hasKey("progress"))
        m_progress = add(Progress::create(archive.getDesc("progress")));
    if (archive.hasKey("icon"))
        m_icon = add(createLayer(archive.getDesc("icon")));
    if (archive.hasKey("avatar"))
        m_avatar = add(ExternalImage::create(archive.getDesc("avatar"), UIGlobalsCache::instance().avatarOptions()));
    if (archive.hasKey("externalImage"))
        m_externalImage = add(ExternalImage::create(archive.getDesc("externalImage")));
    if (archive.hasKey("label"))
        m_label = add(Label::create(archive.getDesc("label")));
    if (m_label && archive.hasKey("labelTransform"))
        m_label->setTransform(archive.getTransform("labelTransform"));
    m_foregrounds = addLayers(archive, "foreground");
}

// Adds a layer for each key of a series such as "background", "background1", "background2".
std::vector<Animation*> ButtonState::addLayers(const Archive& archive, std::string_view key) {
    std::vector<Animation*> layers;
    // The number of layers so far gives the next key: after "background" it is 1, so "background1"
    // follows, then "background2". The series ends at the first gap, so "background2" is ignored
    // if "background1" is missing.
    for (std::string next(key); archive.hasKey(next); next = concat(key, layers.size()))
        layers.push_back(add(createLayer(archive.getDesc(next))));
    return layers;
}

// A layer takes precedence over a bar, and a bar over a panel. The result is null if the
// description has none of them.
IVisual* ButtonState::keepOverlay(const Archive& archive, std::string_view key, std::string_view barKey,
                                  std::string_view tilesKey) {
    if (archive.hasKey(key))
        return keep(createLayer(archive.getDesc(key)));
    return keep(createTiles(archive, barKey, tilesKey));
}

// The overlay is attached after m_node so that it lies on top. At most one is shown, as the state
// has a single value: a pushed button without a pushed overlay doesn't fall back to the hover
// overlay.
void ButtonState::showIn(DisplayNode& canvas, InteractiveState state) {
    canvas.clear();
    m_node.attachTo(canvas);
    if (m_hover && state == InteractiveState::HOVERED)
        m_hover->attachTo(canvas);
    if (m_pushed && state == InteractiveState::PUSHED)
        m_pushed->attachTo(canvas);
}

// The same text serves as the resource of the icon and the pictures and as the content of the
// label.
void ButtonState::update(const std::string& text) {
    setIcon(text);
    for (ExternalImage* image : {m_avatar, m_externalImage})
        if (image)
            image->switchResource(text);
    if (m_label)
        m_label->update(text);
}

void ButtonState::setIcon(const std::string& resId) {
    switchLayer(m_icon, resId);
}

void ButtonState::setProgress(double phase) {
    if (m_progress)
        m_progress->setProgress(0, phase);
}

// The general key "src" comes first, so that the specific keys can override it. With "src" as
// "fish" and "label" as "Buy", the icon gets "fish", while the label gets "fish" and then "Buy".
void ButtonState::customize(const Archive& changes) {
    if (changes.hasKey("src"))
        update(changes.getString("src"));
    if (changes.hasKey("icon"))
        setIcon(changes.getString("icon"));
    for (const auto& [image, key] : {std::pair{m_avatar, "avatar"}, {m_externalImage, "externalImage"}})
        if (image && changes.hasKey(key))
            image->switchResource(changes.getString(key));
    if (m_label && changes.hasKey("label"))
        m_label->update(changes.getString("label"));
    // "button" changes the bottom background and "background" the top one. If there is just one,
    // both apply to it, and "background" wins where they have the same key. Layers in between
    // can't be reached from here.
    if (!m_backgrounds.empty()) {
        customizeLayer(*m_backgrounds.front(), changes.getDesc("button"));
        customizeLayer(*m_backgrounds.back(), changes.getDesc("background"));
    }
    if (!m_foregrounds.empty())
        customizeLayer(*m_foregrounds.back(), changes.getDesc("foreground"));
    // Only an overlay made as a layer can change its resource. For a bar, a panel or a missing
    // overlay the cast gives null, which switchLayer() ignores.
    for (const auto& [overlay, key] : {std::pair{m_hover, "hover"}, {m_pushed, "pushed"}})
        if (changes.hasKey(key))
            switchLayer(dynamic_cast<Animation*>(overlay), changes.getString(key));
}

// Only the layers and the icon are advanced here. The overlays, the progress, the label and the
// pictures get no tick from this method.
void ButtonState::tick() {
    for (Animation* layer : m_backgrounds)
        layer->tick();
    if (m_icon)
        m_icon->tick();
    for (Animation* layer : m_foregrounds)
        layer->tick();
}

// The bounds are relative to m_node, the parent of these parts, so the canvas must use the same
// coordinates.
void ButtonState::drawDebug(QuadBatch& canvas) const {
    const std::pair<IVisual*, Color> outlined[] = {{m_progress, 0xFF00FF},
                                                   {m_label, 0x00FF00},
                                                   {m_avatar, 0x00FFFF},
                                                   {m_externalImage, 0x00FFFF},
                                                   {m_icon, 0xFFFFFF}};
    for (const auto& [part, color] : outlined)
        if (part)
            canvas.addOutline(part->node().getBoundsInParent(), color, 0.4);
}

} // namespace quintfell
