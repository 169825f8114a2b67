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

// The show of the lucky box, which windows name as the element "luckybox". The box and the prize are two skeletal
// animations, and a small layout that says what was won goes with a slot of the prize. It takes no room in a layout.
class LuckyBoxElement final : public VisualElement, public ILuckyBoxView {
public:
    LuckyBoxElement();

    void open() override { enter(OPENING); }
    void reappear() override { enter(DISAPPEAR); }

    Rectangle getBounds() const override { return {}; }
    void tick() override;

private:
    enum State { NONE, APPEAR, CLOSED, OPENING, OPENED, DISAPPEAR, STATES };

    // An animation that isn't named is left out, and nobody waits for it.
    struct Config {
        static Config read(const Archive& archive);

        bool isRead = false;
        std::array<std::string, STATES> boxAnims;
        std::array<std::string, STATES> prizeAnims;
        std::string prizeUIBone;
        std::string prizeUINode;
    };

    // A state that follows itself plays its animations in a circle.
    struct Act {
        std::string_view boxKey;
        std::string_view prizeKey; // empty where there is no prize to be seen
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
