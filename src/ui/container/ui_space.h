#pragma once

#include "ui/container/ui_sized_base.h"

namespace quintfell {

// "ui/space": an empty space in a layout. A new size takes effect at the next arrangement, but doesn't ask for one.
class UISpace final : public UISizedBase {
public:
    explicit UISpace(const Archive& archive);

    // Accepts a size. Doesn't add "dw" and "dh" to it.
    void update(const UIData& data) override;

private:
    Size measure() const override { return measuredSize(); }
    void resize(Size size) override;
};

} // namespace quintfell
