#pragma once

#include "core/events/events_queue.h"
#include "platform/picture/bitmap.h"

namespace quintfell {

// Asks for a blurred picture of the screen, to be shown behind a window. The owner of the screen answers with send().
class EvScreenshotRequired final : public IEvent {
public:
    static inline const EventId ID;

    // The sides of the picture are multiplied by `scale`. Then it is blurred by `blur` pixels.
    EvScreenshotRequired(int blur, double scale, Subscription& held, std::function<void(const Bitmap&)> callback)
        : m_blur(blur), m_scale(scale) {
        held = m_callback.add(std::move(callback));
    }

    const EventId& id() const override { return ID; }
    int blur() const { return m_blur; }
    double scale() const { return m_scale; }
    void send(const Bitmap& screenshot) const { m_callback.call(screenshot); }

private:
    int m_blur;
    double m_scale;
    Callbacks<const Bitmap&> m_callback;
};

} // namespace quintfell
