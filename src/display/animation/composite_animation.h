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

// Plays a composite animation. Its parts are made when the description loads, and again at each reload, which removes
// the content of their slots. If it is ticked before the description has loaded, it counts as complete and stays so.
// After loading it then shows its first frame until it is restarted, unless it repeats.
class CompositeAnimation : public IAnimatedElementRestartable {
public:
    // A random start skips up to half of the frames, so that several equal animations don't move in step. The
    // description can ask for that too.
    explicit CompositeAnimation(std::string_view resId, bool randomizeStart = false);

    // Calls back once, when the first play is complete, or at once if the resource isn't a composite animation.
    CompositeAnimation(std::string_view resId, Subscription& held, std::function<void()> completed,
                       bool randomizeStart = false);

    // Makes a composite animation and puts frame-by-frame animations into its slots. The keys of the map are the tags
    // of the slots, and its values are the resources for them. The description must be loaded.
    static std::unique_ptr<CompositeAnimation>
    createWithAnimations(std::string_view resId, const std::map<std::string, std::string>& animations,
                         bool randomizeStart = false);
    static std::unique_ptr<CompositeAnimation>
    createWithAnimations(std::string_view resId, const std::map<std::string, std::string>& animations,
                         Subscription& held, std::function<void()> completed, bool randomizeStart = false);

    bool basedOnSameResource(std::string_view resId) const;

    DisplayNode& node() override { return m_canvas; }

    // Doesn't include the placement of the node.
    Rectangle bounds() const override { return m_canvas.getBounds(); }

    // Colours all parts, also after a reload.
    void applyColor(Color color) override;

    // Colours the parts with the tag.
    void setColorByTag(Color color, std::string_view tag);

    // The first function returns all slots with the tag, the lowest first. The second returns the first part with the
    // tag, or null if that isn't a slot. Keep a Ref to a slot, because a reload destroys it.
    std::vector<CompositeAnimationSlot*> getSlotsOrNullByTag(std::string_view tag) const;
    CompositeAnimationSlot* getOneSlotOrNullByTag(std::string_view tag) const;

    // True once the description has loaded and the parts exist. The signal fires whenever the parts have been made. At
    // a reload, the old parts are destroyed right after the signal.
    bool hasParts() const { return m_desc != nullptr; }
    IObservable& partsBuilt() { return m_partsBuilt; }

    void tick() override;

    bool complete() const override { return m_complete; }

    int getFramesLenght() const override;

    using IAnimatedElementRestartable::restart;
    void restart(Subscription& held, std::function<void()> completed) override;

    // Makes the animation complete at once. A repeating one still goes on playing.
    void stop();

    void resetComplete() { m_complete = false; }

    // Returns the current place of a part in the coordinates of the node's parent, if the node is neither scaled nor
    // rotated. For a hidden part this is the node's place.
    Point currentCoordsByIndex(int part) const;

    std::string toString() const;
    std::string debugName() const;

    // Writes each step of the animation and the content of its slots to the log.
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
