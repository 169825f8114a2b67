#pragma once

#include "core/lifetime/ref.h"
#include "graphics/touch_adapter.h"
#include "resources/config_loader.h"

#include <memory>
#include <optional>
#include <string_view>

namespace quintfell {

class DisplayNode;
class ScrollBehaviourBase;

// What is dragged. A displacement is always the whole way since the push, in stage units.
class IScrollDragListener {
public:
    virtual ~IScrollDragListener() = default;

    // A press begins. The answer holds all displacements that are allowed; none allows any.
    virtual std::optional<Rectangle> onClick(Point /*place*/) { return std::nullopt; }

    virtual void onDragStart(Point displacement) = 0;

    // By the finger, and after it has let go by the coast.
    virtual void onDragMove(Point displacement) = 0;

    // The finger has let go.
    virtual void onPop(Point /*displacement*/) {}

    // All has come to rest.
    virtual void onDragFinish(Point /*displacement*/) {}
};

// Makes drags of the touches of a node. A drag gives way elastically beyond its range; where the configuration names a
// behaviour under "inertia", it coasts on after the release, and the next press catches it where it is.
class ScrollDragAdapter final : public ITouchAdapter, public Referable, private ISerializable {
public:
    // What becomes of the wish for another page.
    enum class PageStep { SUCCESS, IN_PROCESS, NOT_IMPLEMENTED };

    static void registerTypes(TypeFactory& factory);

    // How large the stage's units are in those of the places that come in; 1 at first. The answer is its reciprocal, by
    // which the places are multiplied.
    static void setScale(double scale);
    static double scale();

    // The adapter of a node, where it has one of this kind.
    static ScrollDragAdapter* of(const DisplayNode& node);

    // The listener must outlive the node. An empty id means the usual settings, without a behaviour.
    ScrollDragAdapter(IScrollDragListener& listener, std::string_view configId);
    ~ScrollDragAdapter() override;

    // Reads another configuration, and follows it from then on.
    void updateConfig(std::string_view configId) { m_config.update(configId); }

    // One page of the content: the measure of how far a drag gives way, and the step of a behaviour that snaps.
    void initBlockSize(Size block) { m_block = block; }

    // The press has gone too far to be a click, or has caught a coast. What lies inside the node hears of the release
    // first, and can still ask then.
    bool clickDisabledByDrag() const { return m_clickDisabledByDrag; }

    // Bring the page before, or after, without a finger. A behaviour that doesn't snap to pages can't.
    PageStep onPrev() { return turnPage(m_block.width); }
    PageStep onNext() { return turnPage(-m_block.width); }

    void onPush(Point place) override;
    void onMove(Point place, bool inside) override;
    void onPop(Point place, bool inside) override;

    // The owner calls it once a frame.
    void tick() override;

    // A coast, if there is one, comes to rest where it is.
    void endCoast();

    // Before the content is laid out anew. A coast ends; a drag goes on from the finger's next place, within the range
    // that the listener gives then.
    void interrupt();

private:
    static constexpr double USUAL_FORCE = 0.4;
    static constexpr double USUAL_BLOCK_COEFF = 0.5;

    enum class Mode { IDLE, DRAG, COAST };

    void serialize(const Archive& archive) override;

    void resume(Point place);
    Point overRange() const;
    Point displacementAt(Point place) const;
    Point wayTo(Point displacement) const;
    Point trimmed(Point displacement) const;
    void finish(Point displacement);
    PageStep turnPage(double way);

    IScrollDragListener& m_listener;
    Point cfg_elasticForce{USUAL_FORCE, USUAL_FORCE};
    Point cfg_elasticBlockCoeff{USUAL_BLOCK_COEFF, USUAL_BLOCK_COEFF};
    std::unique_ptr<ScrollBehaviourBase> m_behaviour;
    Size m_block;
    Mode m_mode = Mode::IDLE;
    bool m_clickDisabledByDrag = false;
    bool m_isInterrupted = false;
    Point m_pushPos;
    Point m_displacement; // the latest
    std::optional<Rectangle> m_range;
    ConfigLoader m_config;
};

} // namespace quintfell
