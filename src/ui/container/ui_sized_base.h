#pragma once

#include "ui/control/ui_leaf_base.h"

#include <string>

namespace quintfell {

// A control that can follow the size of another one, which publishes it under the "sizeName". It is larger than that by
// "dw" and "dh".
class UISizedBase : public UILeafBase {
public:
    explicit UISizedBase(const Archive& archive);

    void close() override;

protected:
    // Call this last in the constructor, because the size may be known already and is then applied at once.
    void followNamedSize(std::string name);

    Size enlarged(double width, double height) const { return {width + cfg_extra.width, height + cfg_extra.height}; }
    virtual void resize(Size size) = 0;

private:
    Size cfg_extra;
    Subscription m_sizeChanged;
};

} // namespace quintfell
