#pragma once

#include "core/events/signal.h"
#include "display/animation/composite_animation_part.h"
#include "display/completion.h"
#include "graphics/visual.h"

#include <functional>
#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

namespace quintfell {

class CompositeAnimationDesc;
class IResHandler;

// Plays a composite animation. Its parts are made when the description loads, and anew at each reload; what was in
// their slots is gone then. An animation that is ticked before its description is there is complete, and stays so: it
// then shows its first frame until it is restarted, or plays in a circle.
class CompositeAnimation : public IAnimatedElementRestartable {
public:
    // With a random start the first frames are skipped, up to half of all, so that many of a kind don't move as one.
    // The description may ask for that too.
    explicit CompositeAnimation(std::string_view resId, bool randomizeStart = false);

    // Calls back once, when the first play completes. With a resource that is no such animation that is at once.
    CompositeAnimation(std::string_view resId, Subscription& held, std::function<void()> completed,
                       bool randomizeStart = false);

    // With a frame-by-frame animation in each slot that has one of the tags. The description must be there.
    static std::unique_ptr<CompositeAnimation>
    createWithAnimations(std::string_view resId, const std::map<std::string, std::string>& animations,
                         bool randomizeStart = false);
    static std::unique_ptr<CompositeAnimation>
    createWithAnimations(std::string_view resId, const std::map<std::string, std::string>& animations,
                         Subscription& held, std::function<void()> completed, bool randomizeStart = false);

    bool basedOnSameResource(std::string_view resId) const;

    DisplayNode& node() override { return m_canvas; }

    // Without the placement of the node.
    Rectangle bounds() const override { return m_canvas.getBounds(); }

    // For all parts, now and after a reload.
    void applyColor(Color color) override;

    // For the parts with a tag.
    void setColorByTag(Color color, std::string_view tag);

    // The slots with a tag, the lowest first; the list may be empty. Of several parts with the tag the single one is
    // the first, and null when that is no slot. Keep a Ref to a slot: it may end at a reload.
    std::vector<CompositeAnimationSlot*> getSlotsOrNullByTag(std::string_view tag) const;
    CompositeAnimationSlot* getOneSlotOrNullByTag(std::string_view tag) const;

    // The description is there, and so are the slots. The signal tells that they were made, at first and at each
    // reload; those from before end right after it.
    bool hasParts() const { return m_desc != nullptr; }
    IObservable& partsBuilt() { return m_partsBuilt; }

    void tick() override;

    bool complete() const override { return m_complete; }

    int getFramesLenght() const override;

    using IAnimatedElementRestartable::restart;
    void restart(Subscription& held, std::function<void()> completed) override;

    // Completes at once.
    void stop();

    void resetComplete() { m_complete = false; }

    // Where a part lies now, in the coordinates in which the node stands; a hidden one where the node does.
    Point currentCoordsByIndex(int part) const;

    std::string toString() const;
    std::string debugName() const;

    // While it is traced, the log tells each of its steps and what its slots hold.
    void set_debugTrace(bool on);
    void debug_trace(std::string_view text) const;

private:
    void onResourceUpdated();
    void replaceParts();
    void build();
    void onPartUpdated();
    void findMovingParts();
    void applyFrame();
    void colorParts(Color color, std::string_view tag);
    int framesNum() const;

    IResHandler& m_resource; // lives as long as the program
    bool m_randomizeStart;
    bool m_isTraced = false;
    std::shared_ptr<const CompositeAnimationDesc> m_desc;
    int m_frame = 0;
    bool m_complete = false;
    Completion m_completion;
    Color m_color = WHITE;
    std::map<std::string, Color, std::less<>> m_tagColors;
    DisplayNode m_canvas;
    std::vector<std::unique_ptr<CompositeAnimationPart>> m_parts;
    std::vector<CompositeAnimationPart*> m_movingParts;
    Signal m_partsBuilt;
    Subscription m_listener;
};

} // namespace quintfell
