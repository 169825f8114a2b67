/*
 * Runs the lucky box as a state machine over the table ACTS. enter() starts the animations of a
 * state and shows or drops the prize panel, and tick() moves on to the next state when the
 * animations are complete. Opening, closing and reappearing are just calls of enter(). The
 * animation ids come from a configuration that may arrive after the element is already in use.
 */
#include "world/modules/lucky_box_element.h"

#include "core/lifetime/bin.h"
#include "servermodel/config/game_options.h"
#include "ui/state/ui_globals_cache.h"

namespace quintfell {

// Indexed by State, so the rows must keep the order of that enum.
const std::array<LuckyBoxElement::Act, LuckyBoxElement::STATES> LuckyBoxElement::ACTS{{
    {"", "", NONE},
    {"boxAnimAppear", "", CLOSED},
    {"boxAnimClosed", "", CLOSED},
    {"boxAnimOpening", "prizeAnimOpening", OPENED},
    {"boxAnimOpened", "prizeAnimOpened", OPENED},
    {"boxAnimDisappear", "prizeAnimDisappear", APPEAR},
}};

LuckyBoxElement::Config LuckyBoxElement::Config::read(const Archive& archive) {
    Config config{.isRead = true,
                  .prizeUIBone = archive.getString("prizeUIBone"),
                  .prizeUINode = archive.getString("prizeUINode")};
    for (int state = NONE; state < STATES; ++state) {
        config.boxAnims[state] = archive.getString(ACTS[state].boxKey);
        config.prizeAnims[state] = archive.getString(ACTS[state].prizeKey);
    }
    return config;
}

LuckyBoxElement::LuckyBoxElement()
    : VisualElement("luckybox"),
      m_config(GameOptions::LUCKY_BOX_ELEMENT_CONF),
      m_hasConfig(m_config->isRead),
      m_configObserver(m_config.updated().addObserver([this] { onConfigRead(); })) {}

void LuckyBoxElement::onConfigRead() {
    // Without ids nothing plays, yet tick() still moves from state to state. The first update
    // therefore enters the state reached by then once more, now with its animations. Later updates
    // take effect on animations only at the next enter().
    if (!std::exchange(m_hasConfig, true))
        enter(m_state);
}

void LuckyBoxElement::enter(State state) {
    // Must come first, because play() reads m_state to decide whether to repeat.
    m_state = state;
    m_boxAnimOrNull = play(m_config->boxAnims[state]);
    m_prizeAnimOrNull = play(m_config->prizeAnims[state]);
    if (ACTS[state].prizeKey.empty() || m_config->prizeUINode.empty())
        dropPanel();
    else
        showPanel();
}

std::unique_ptr<SkeletonAnimation> LuckyBoxElement::play(const std::string& animationId) {
    if (animationId.empty())
        return nullptr;
    auto animation = SkeletonAnimation::create(animationId, ACTS[m_state].next == m_state);
    animation->node().attachTo(root());
    return animation;
}

void LuckyBoxElement::showPanel() {
    // The panel is kept from OPENING through DISAPPEAR. It is only attached again, after the new
    // animations.
    if (!m_prizeUIOrNull)
        m_prizeUIOrNull = std::make_shared<UICompositeElement>(m_config->prizeUINode,
                                                               UIGlobalsCache::instance().options().writeSkinTo({}));
    m_prizeUIOrNull->node().detachFromParent();
    m_prizeUIOrNull->node().attachTo(root());
    placePanel();
}

// Removes the panel. It is destroyed later, because one of its own buttons may have led to this call.
void LuckyBoxElement::dropPanel() {
    // The member is null before close() runs, so a nested call finds no panel to drop.
    if (const auto panel = std::move(m_prizeUIOrNull)) {
        Bin::put(panel);
        panel->node().detachFromParent();
        panel->close();
    }
}

void LuckyBoxElement::placePanel() {
    Transform place = m_prizeAnimOrNull ? m_prizeAnimOrNull->getBonePosAndScale(m_config->prizeUIBone) : Transform();
    const Rectangle bounds = m_prizeUIOrNull->bounds();
    // Shifts the panel by half its size to centre it: 120 by 40 gives (-60, -20).
    m_prizeUIOrNull->node().setTransform(place.translate(-bounds.width / 2, -bounds.height / 2));
}

void LuckyBoxElement::tick() {
    // Stays true if nothing plays. With two animations, the state lasts until both are complete.
    bool done = true;
    for (SkeletonAnimation* animation : {m_boxAnimOrNull.get(), m_prizeAnimOrNull.get()})
        if (animation) {
            animation->tick();
            done = done && animation->complete();
        }
    if (m_prizeUIOrNull) {
        // Follows the bone after the prize animation has moved it in this tick.
        placePanel();
        m_prizeUIOrNull->tick();
    }
    // Must stay behind the loop, because enter() destroys the animations to which the loop's
    // pointers refer.
    if (done && ACTS[m_state].next != m_state)
        enter(ACTS[m_state].next);
}

} // namespace quintfell
