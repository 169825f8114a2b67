#pragma once

#include "ui/control/ui_leaf_base.h"

#include <string>

namespace quintfell {

// A control that can follow the size which another publishes under the "sizeName", larger by "dw" and "dh".
class UISizedBase : public UILeafBase {
public:
    explicit UISizedBase(const Archive& archive);

    void close() override;

protected:
    // The last step of a constructor: the size may be known already.
    void followNamedSize(std::string name);

    Size enlarged(double width, double height) const { return {width + cfg_extra.width, height + cfg_extra.height}; }
    virtual void resize(Size size) = 0;

private:
    Size cfg_extra;
    Subscription m_sizeChanged;
};

} // namespace quintfell
