#pragma once

#include "display/animation/animation.h"
#include "resources/loaded_config.h"
#include "world/field/widget_offset.h"

#include <cstdint>
#include <memory>
#include <optional>
#include <string_view>

namespace quintfell {

class BitmapLabel;
class DisplayNodeTouch;
class QuadBatch;
class SkeletonAnimation;

// A balloon over a widget, with an icon and perhaps a number: a wish, a ready product, a key. It is visible while it
// has an icon and its owner doesn't hide it. It takes no touches itself; the widget adds the balloon's hit area to its
// own.
class WidgetBalloon {
public:
    explicit WidgetBalloon(std::string_view styleId);
    ~WidgetBalloon();

    void attachTo(DisplayNode& container) { m_canvas.attachTo(container); }
    void detachFromParent() { m_canvas.detachFromParent(); }
    void setOffset(const WidgetOffset& offset);
    void tick();

    void setup(std::string_view iconId) { fill(iconId, std::nullopt); }
    void setupWithNumber(std::string_view iconId, std::int32_t number) { fill(iconId, number); }
    void clear();

    void show() { toggle(true); }
    void hide() { toggle(false); }

    bool hasClickArea() const { return m_canvas.visible(); }
    IObservable& clickAreaChanged() { return m_clickAreaChanged; }
    void addHitAreaTo(DisplayNodeTouch& target) const;

    // Outlines the hit area, faintly when it can't be clicked.
    void drawDebug(QuadBatch& target, bool clickable) const;

private:
    struct Style {
        static Style read(const Archive& archive);

        Point alignment;
        Rectangle hitArea;
        Archive keys;
    };

    Rectangle hitArea() const;
    void fill(std::string_view iconId, std::optional<std::int32_t> number);
    void toggle(bool visible);
    void rebuild();
    void rebuildNumber();
    void validateState();

    LoadedConfig<Style> m_style;
    WidgetOffset m_offset;
    std::optional<std::int32_t> m_number;
    bool m_empty = true;
    bool m_visible = true;
    DisplayNodePassive m_canvas;
    std::unique_ptr<SkeletonAnimation> m_back;
    Animation m_icon;
    std::unique_ptr<BitmapLabel> m_numberLabel;
    Signal m_clickAreaChanged;
    Subscription m_styleObserver;
};

} // namespace quintfell
