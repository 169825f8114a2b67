#pragma once

#include "display/panel/tiled_bar.h"
#include "ui/button/interactive_transformer.h"
#include "ui/button/ui_clickable.h"
#include "ui/control/ui_node_base.h"

#include <memory>
#include <string>

namespace quintfell {

// "ui/nodebutton": a button that contains other controls, on a bar that grows with them. A style resource describes the
// bar for each state. Touches only reach the button as a whole.
class UINodeButton final : public UIClickable<UINodeBase>, public IUIAnimatedControl {
public:
    explicit UINodeButton(const Archive& archive);

    // Also accepts the id of another style.
    void update(const UIData& data) override;

    void arrangeUp() override;
    void tick() override { m_transformer.tick(); }

private:
    struct Bar {
        TiledBar tiles;
        Subscription observer;
    };

    Size selfSize() const override;
    void arrangeImpl() override;
    void onStateChanged() override;
    Color debugColor() const override { return 0xFF8000; }
    void drawDebug(QuadBatch& canvas) const override;

    void readStyle(const std::string& styleId);
    std::unique_ptr<Bar> createBar();
    void showBar();
    void fitToSize();
    TiledBar& normalBar() const { return m_back[indexOf(InteractiveState::NORMAL)]->tiles; }

    double m_bgDw;
    std::string m_styleId;
    double m_leastWidth = 0;
    InteractiveTransformer m_transformer;
    DisplayNode m_backNode;
    ByInteractiveState<std::unique_ptr<Bar>> m_back; // a state without a bar uses the normal one
};

} // namespace quintfell
