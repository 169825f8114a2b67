#pragma once

#include "core/serialization/type_factory.h"
#include "ui/condition/condition.h"
#include "world/hint/hints_view.h"

#include <string>
#include <vector>

namespace quintfell {

class HintsManager;

// One thing that a hint script can show. The script calls show() and hide() in turn. It hides the element before
// destroying it, unless the world ends.
class IHintElement : public Creatable {
public:
    // Called once. From now on, the element must call the manager's trigger() whenever the result of its own trigger()
    // may have changed. The manager outlives the element.
    virtual void init(HintsManager& manager) = 0;

    // Returns whether the element has something to show.
    virtual bool trigger(HintsManager& manager) = 0;

    virtual void show(HintsManager& manager) = 0;
    virtual void hide(HintsManager& manager) = 0;

    // Called in every frame while the element is shown, for changes that no callback reports.
    virtual void tick(HintsManager&) {}
};

// A dialog of several phrases. With each phrase, a node with the name given as "anchor" is brought into view. After the
// last phrase the element sends its signal. The element is over as soon as that signal is sent, no matter who sends it.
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

// An arrow that points at a node with the name given as "anchor": of those that are wholly on the stage, the one
// nearest to its middle. The arrow stays with that node as long as the node has the name. If none is wholly on the
// stage, the ground is moved. It is also moved when the node has left the stage, by a drag or a turned phone, and stays
// outside.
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
    Point m_lastPlace;    // the target's place in the last frame
    int m_framesLost = 0; // frames for which the target has been off the stage at the same place
    bool m_isShown = false;
    Conditions m_conditions;
    Subscription m_anchorObserver;
};

namespace HintElementTypes {

void registerTypes(TypeFactory& factory);

} // namespace HintElementTypes

} // namespace quintfell
