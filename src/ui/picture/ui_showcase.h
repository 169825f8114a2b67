#pragma once

#include "display/animation/animation.h"
#include "display/animation/distortion.h"
#include "ui/control/ui_leaf_base.h"

#include <memory>
#include <string>

namespace quintfell {

// "ui/showcase": shows changing pictures. The old picture leaves along one track before the new one enters along
// another. The first picture appears at once. If the ids change faster than that, only the last one is shown in the
// end. An empty id shows nothing.
class UIShowcase final : public UILeafBase, public IUIAnimatedControl {
public:
    explicit UIShowcase(const Archive& archive);

    // Accepts the id of the next picture.
    void update(const UIData& data) override;

    void tick() override;

private:
    enum class State { NONE, IDLE, IN, OUT };

    Size measure() const override { return roundedUp(m_picture.bounds()); }

    void switchPicture();
    void startTransition(State state, Distortion* transition);
    void apply(const Distortion& transition);

    // Advances the transition. Returns true if it is over.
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
