#pragma once

#include "core/events/signal.h"
#include "world/field/windows_group.h"
#include "world/hint/hint_flare.h"

#include <array>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace quintfell {

class IHintElement;

// Shows the hints: a phrase in the dialog's windows, or an arrow that follows a node. It has three layers, which the
// View attaches at different depths.
class HintsView {
public:
    static constexpr std::string_view LAYER_FIELD = "field";
    static constexpr std::string_view LAYER_POPUP = "popup";
    static constexpr std::string_view LAYER_WINDOW = "window";

    struct ArrowLook {
        Rectangle zone;                 // the area to point at, relative to the target's origin, in stage units
        std::vector<std::string> sides; // the preferred one first
        std::optional<HintFlareConfig> flare;
        std::string layer;
    };

    explicit HintsView(Size stage);
    ~HintsView();

    // Returns the layer with this name. For an unknown name, logs an error and returns a node that is never shown.
    DisplayNode& layer(std::string_view name);

    // Shows a phrase. The windows stay open for the next phrase, until the source of the last one hides them.
    void showDialog(std::string phraseId, std::string_view layerName, const IHintElement& source);
    void hideDialog(const IHintElement& source);
    const std::string& dialogPhraseId() const { return m_phraseId; }
    IObservable& dialogUpdated() { return m_dialogUpdated; }

    // Shows an arrow at the target. The previous arrow fades out at its place.
    void showArrow(DisplayNode& target, const ArrowLook& look);
    void hideArrow();

    void tick();
    void showDebug(bool show);

    Rectangle stage() const { return m_stage; }
    IObservable& screenSizeChanged() { return m_screenSizeChanged; }
    void onResize(Size stage);

private:
    class Arrow;

    Rectangle m_stage;
    bool m_showsDebug = false;
    std::array<DisplayNode, 3> m_layers;
    DisplayNode m_dummyLayer;
    std::unique_ptr<Arrow> m_arrow;
    std::vector<std::unique_ptr<Arrow>> m_fadingArrows;
    const IHintElement* m_dialogSource = nullptr; // only compared, never dereferenced
    std::string m_phraseId;
    WindowsGroup m_dialogWindows;
    Signal m_dialogUpdated;
    Signal m_screenSizeChanged;
};

} // namespace quintfell
