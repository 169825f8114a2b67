#include "app/scene.h"

#include "display/animation/composite_animation.h"
#include "graphics/display_node_touch.h"
#include "graphics/touch_adapters.h"
#include "resources/res_pack_manager.h"
#include "sound/sound_system.h"

#include <algorithm>
#include <optional>

namespace quintfell {

class Scene::Thing {
public:
    Thing(const Archive& desc, DisplayNode& layer)
        : m_sound(desc.getString("sound")), m_effectId(desc.getString("effect")), m_exhibit(makeExhibit(desc)) {
        const bool answers = !m_sound.empty() || !m_effectId.empty();
        m_place = answers ? std::make_unique<DisplayNodeTouch>(std::make_unique<TapTouchAdapter>([this] { onTap(); }))
                          : std::make_unique<DisplayNode>();
        m_place->toggleHandCursor(answers);
        m_place->attachTo(layer);
        const double scale = desc.getNumber("scale", 1);
        m_place->setTransform(Transform::compose(desc.getNumber("x"), desc.getNumber("y"), 0,
                                                 desc.getBool("mirrored") ? -scale : scale, scale, 1));
        if (m_exhibit.node)
            m_exhibit.node->attachTo(*m_place);
    }

    void tick() {
        m_exhibit.tick();
        if (m_effect && m_effect->complete())
            m_effect.reset();
        if (m_effect)
            m_effect->tick();
    }

private:
    void onTap() {
        SoundSystem::play(m_sound, {}, m_place->localToGlobal());
        if (m_effectId.empty())
            return;
        const Rectangle bounds = m_exhibit.bounds();
        m_effect.emplace(m_effectId);
        m_effect->attachTo(*m_place);
        m_effect->node().move(bounds.x + bounds.width / 2, bounds.y + bounds.height / 3);
    }

    std::string m_sound;
    std::string m_effectId;
    std::unique_ptr<DisplayNode> m_place;
    Exhibit m_exhibit;
    std::optional<CompositeAnimation> m_effect;
};

Scene::Scene(std::string_view resourceId) {
    const Archive desc = ResPackManager::getHandler(resourceId).asArchive();
    m_size = {desc.getNumber("width"), desc.getNumber("height")};
    for (DisplayNode* layer : {&m_world, &m_left, &m_right})
        layer->attachTo(*this);
    for (const Archive& thing : desc.getDescs("scene"))
        m_things.push_back(std::make_unique<Thing>(thing, layerOf(thing)));
}

Scene::~Scene() = default;

DisplayNode& Scene::layerOf(const Archive& thing) {
    const std::string side = thing.getString("side");
    return side == "left" ? m_left : side == "right" ? m_right : m_world;
}

void Scene::tick() {
    for (const auto& thing : m_things)
        thing->tick();
}

void Scene::onResize(Size stage) {
    const double scale = std::max(stage.width / m_size.width, stage.height / m_size.height);
    m_world.setTransform(Transform::compose((stage.width - m_size.width * scale) / 2,
                                            (stage.height - m_size.height * scale) / 2, 0, scale, scale, 1));
    m_right.move(stage.width - m_size.width, 0);
}

} // namespace quintfell
