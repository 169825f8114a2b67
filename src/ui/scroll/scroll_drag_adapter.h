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

// The interface of draggable content. A displacement is always the whole distance from the content's place at
// onDragStart(), in stage units.
class IScrollDragListener {
public:
    virtual ~IScrollDragListener() = default;

    // Called when a press begins, unless it catches coasting content, and when a press continues after interrupt().
    // Returns the range of allowed displacements in the units of the place, or nothing if there is no limit.
    virtual std::optional<Rectangle> onClick(Point /*place*/) { return std::nullopt; }

    virtual void onDragStart(Point displacement) = 0;

    // Called for each movement, during the drag and while the content coasts afterwards.
    virtual void onDragMove(Point displacement) = 0;

    // Called when the finger has released the content after a drag.
    virtual void onPop(Point /*displacement*/) {}

    // Called when the movement has ended.
    virtual void onDragFinish(Point /*displacement*/) {}
};

// Turns the touches of a node into drags. The content can be pulled elastically beyond its range. If the configuration
// names a behaviour under "inertia", the content coasts after the release, and the next press catches it.
class ScrollDragAdapter final : public ITouchAdapter, public Referable, private ISerializable {
public:
    // The result of a request for another page.
    enum class PageStep { SUCCESS, IN_PROCESS, NOT_IMPLEMENTED };

    static void registerTypes(TypeFactory& factory);

    // Sets the size of a stage unit in the units of the incoming places; 1 at first. The getter returns its reciprocal,
    // by which the places are multiplied.
    static void setScale(double scale);
    static double scale();

    // Returns the node's adapter, or null if it has none of this class.
    static ScrollDragAdapter* of(const DisplayNode& node);

    // The listener must outlive the node. An empty id means the default settings without inertia.
    ScrollDragAdapter(IScrollDragListener& listener, std::string_view configId);
    ~ScrollDragAdapter() override;

    // Changes to another configuration, and follows its reloads.
    void updateConfig(std::string_view configId) { m_config.update(configId); }

    // Sets the size of one page. It limits how far the content can be pulled beyond its range, and is the step of a
    // behaviour with pages.
    void initBlockSize(Size block) { m_block = block; }

    // True if the current press has moved too far for a click, or has caught coasting content. Controls inside the node
    // learn of the release first, so they can still ask this.
    bool clickDisabledByDrag() const { return m_clickDisabledByDrag; }

    // True while the finger that moves the content is down.
    bool isDragged() const { return m_mode == Mode::DRAG; }

    // Move to the previous or the next page without a drag. This needs a behaviour with pages.
    PageStep onPrev() { return turnPage(m_block.width); }
    PageStep onNext() { return turnPage(-m_block.width); }

    void onPush(Point place) override;
    void onMove(Point place, bool inside) override;
    void onPop(Point place, bool inside) override;

    // The owner must call this once a frame if the configuration can name a behaviour.
    void tick() override;

    // Stops coasting content at its current place.
    void endCoast();

    // Call this before the content gets a new layout. Coasting content stops. A drag continues at the finger's next
    // place, with a new range from the listener.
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
    Point m_displacement;
    std::optional<Rectangle> m_range;
    ConfigLoader m_config;
};

} // namespace quintfell
