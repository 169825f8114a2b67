#pragma once

#include "app/loading/backdrop.h"
#include "app/states/windowed_overlay.h"
#include "core/reports/status_code.h"

namespace quintfell {

// The state after an error. It shows a window with the reason and a way to continue.
class ErrorOverlay final : public WindowedOverlay {
public:
    ErrorOverlay(Root& root, StatusCode statusCode);

    void done() override;
    void onResize(Size stage) override;

private:
    WindowsHome windowsHome() override { return {m_uiNode, nullptr}; }
    void begin() override;
    void onBackButton();

    StatusCode m_statusCode;
    Backdrop m_backdrop;
    DisplayNode m_uiNode;
    Subscription m_commands;
    Subscription m_backButton;
};

} // namespace quintfell
