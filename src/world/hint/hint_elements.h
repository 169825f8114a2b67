#pragma once

#include "core/serialization/type_factory.h"
#include "ui/condition/condition.h"
#include "world/hint/hints_view.h"

#include <string>
#include <vector>

namespace quintfell {

class HintsManager;

// One thing that a hint script can show. Its script shows and hides it in turn, and hides it before it ends.
class IHintElement : public Creatable {
public:
    // From now on it triggers the manager, which outlives it, whenever its answer may have changed.
    virtual void init(HintsManager& manager) = 0;

    // Whether it has something to show.
    virtual bool trigger(HintsManager& manager) = 0;

    virtual void show(HintsManager& manager) = 0;
    virtual void hide(HintsManager& manager) = 0;

    // In every frame while it is shown, for changes of which nobody tells.
    virtual void tick(HintsManager&) {}
};

// Some phrases, one after the other, and in sight what they are about: a node of the "anchor". Behind the last one it
// sends its signal; once that has come, from anybody, it is over.
class HintDialogElement final : public IHintElement {
public:
    explicit HintDialogElement(const Archive& archive);

    void init(HintsManager& manager) override;
    bool trigger(HintsManager&) override { return !m_hasFired && ConditionUtils::check(m_conditions); }
    void show(HintsManager& manager) override;
    void hide(HintsManager& manager) override;

    void next(HintsManager& manager);

private:
    std::string m_signal;
    std::string m_anchor;
    std::vector<std::string> m_phrases;
    std::string m_layer;
    std::size_t m_phraseIndex = 0;
    bool m_hasFired = false;
    Conditions m_conditions;
    Subscription m_signalObserver;
};

// An arrow at the node of an anchor that is nearest to the middle of the screen. It stays with that node for as long as
// the node has the name. Where all are out of sight, the ground is moved. So it is when the node has left the screen,
// by a drag or a turned phone, and stays outside.
class HintArrowElement final : public IHintElement {
public:
    explicit HintArrowElement(const Archive& archive);

    void init(HintsManager& manager) override;
    bool trigger(HintsManager& manager) override;
    void show(HintsManager& manager) override;
    void hide(HintsManager& manager) override;
    void tick(HintsManager& manager) override;

private:
    bool hasTarget(HintsManager& manager) const;

    std::string m_anchor;
    HintsView::ArrowLook m_look;
    Ref<DisplayNode> m_target;
    Point m_lostAt;       // off the screen
    int m_framesLost = 0; // at that place
    bool m_isShown = false;
    Conditions m_conditions;
    Subscription m_anchorObserver;
};

namespace HintElementTypes {

void registerTypes(TypeFactory& factory);

} // namespace HintElementTypes

} // namespace quintfell
