#pragma once

#include "ui/button/ui_clickable.h"

namespace quintfell {

// "ui/clickzone": an invisible rectangle that can be tapped.
class UIClickZone final : public UIClickableBase {
public:
    explicit UIClickZone(const Archive& archive);

    // Also accepts the size of the zone.
    void update(const UIData& data) override;

private:
    void arrangeImpl() override;
    void drawDebug(QuadBatch& canvas) const override;

    Rectangle m_zone;
};

} // namespace quintfell
