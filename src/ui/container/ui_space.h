#pragma once

#include "ui/container/ui_sized_base.h"

namespace quintfell {

// "ui/space": room in a layout, and nothing in it. A new size waits for the next arrangement and asks for none.
class UISpace final : public UISizedBase {
public:
    explicit UISpace(const Archive& archive);

    // Takes a size, just as it is.
    void update(const UIData& data) override;

private:
    Size measure() const override { return measuredSize(); }
    void resize(Size size) override;
};

} // namespace quintfell
