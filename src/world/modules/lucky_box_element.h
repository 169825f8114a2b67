#pragma once

#include "display/skeleton/skeleton_animation.h"
#include "game/modules/lucky_box_manager.h"
#include "resources/loaded_config.h"
#include "ui/embedding/ui_composite_element.h"
#include "ui/window/visual_elements.h"

#include <array>
#include <memory>
#include <string>

namespace quintfell {

// The animated lucky box, which windows name as the element "luckybox". The box and the prize are two skeletal
// animations. A small layout that says what was won follows a slot of the prize, which "prizeUIBone" names. The element
// takes no room in a layout.
class LuckyBoxElement final : public VisualElement, public ILuckyBoxView {
public:
    LuckyBoxElement();

    void open() override { enter(OPENING); }
    void reappear() override { enter(DISAPPEAR); }

    Rectangle getBounds() const override { return {}; }
    void tick() override;

private:
    enum State { NONE, APPEAR, CLOSED, OPENING, OPENED, DISAPPEAR, STATES };

    // An animation with an empty id isn't shown, and no state waits for it.
    struct Config {
        static Config read(const Archive& archive);

        bool isRead = false;
        std::array<std::string, STATES> boxAnims;
        std::array<std::string, STATES> prizeAnims;
        std::string prizeUIBone;
        std::string prizeUINode;
    };

    // What a state plays, and the state after it. A state that is followed by itself repeats its animations.
    struct Act {
        std::string_view boxKey;
        std::string_view prizeKey; // empty if the state shows no prize
        State next;
    };

    static const std::array<Act, STATES> ACTS;

    void onFirstGet() override { enter(APPEAR); }
    void onLastRelease() override { enter(NONE); }
    void close() override { enter(NONE); }

    void onConfigRead();
    void enter(State state);
    std::unique_ptr<SkeletonAnimation> play(const std::string& animationId);
    void showPanel();
    void dropPanel();
    void placePanel();

    std::unique_ptr<SkeletonAnimation> m_boxAnimOrNull;
    std::unique_ptr<SkeletonAnimation> m_prizeAnimOrNull;
    std::shared_ptr<UICompositeElement> m_prizeUIOrNull;
    State m_state = NONE;
    LoadedConfig<Config> m_config;
    bool m_hasConfig;
    Subscription m_configObserver;
};

} // namespace quintfell
