#pragma once

#include "display/animation/animation.h"
#include "display/animation/distortion.h"
#include "ui/control/ui_leaf_base.h"

#include <memory>
#include <string>

namespace quintfell {

// "ui/showcase": a picture that goes out along one track before the next comes in along another. The first picture is
// just there. However fast the ids come, it comes to rest on the last one, or empty for the empty text.
class UIShowcase final : public UILeafBase, public IUIAnimatedControl {
public:
    explicit UIShowcase(const Archive& archive);

    // Takes the id of the next picture.
    void update(const UIData& data) override;

    void tick() override;

private:
    enum class State { NONE, IDLE, IN, OUT };

    Size measure() const override { return roundedUp(m_picture.bounds()); }

    void switchPicture();
    void startTransition(State state, Distortion* transition);
    void apply(const Distortion& transition);

    // True when the transition is over.
    bool step(Distortion* transition);

    void finishIn();
    void finishOut();

    Animation m_picture;
    std::unique_ptr<Distortion> m_inTransition;
    std::unique_ptr<Distortion> m_outTransition;
    State m_state = State::NONE;
    std::string m_wanted;
};

} // namespace quintfell
