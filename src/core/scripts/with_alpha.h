#pragma once

namespace quintfell {

// An object that FadeEffect can fade.
class IWithAlpha {
public:
    virtual ~IWithAlpha() = default;
    virtual void setAlpha(double alpha) = 0;
    virtual void setVisible(bool visible) = 0;
};

} // namespace quintfell
