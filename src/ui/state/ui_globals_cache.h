#pragma once

#include "display/images/external_image.h"
#include "ui/state/list_scroll_state.h"
#include "ui/state/radio_group.h"
#include "ui/state/ui_named_sizes.h"
#include "ui/state/ui_options.h"
#include "ui/tooltip/tooltips.h"
#include "ui/ui_host.h"

#include <map>
#include <memory>
#include <string>
#include <string_view>

namespace quintfell {

// The state of the interface that outlives single windows. The application makes the only instance before any window.
class UIGlobalsCache : public Referable {
public:
    explicit UIGlobalsCache(UIHost host);

    static UIGlobalsCache& instance();

    // Drops everything that belongs to one screen state. Call this at the end of a screen state, after its window
    // manager has been closed.
    void reset();

    const UIHost& host() const { return m_host; }
    UIOptions& options() { return m_options; }
    Tooltips& tooltips() { return m_tooltips; }

    // These are valid until the next reset().
    const ExternalImageOptions& avatarOptions() const { return m_screen->avatarOptions; }
    UINamedSizes& namedSizes() { return m_screen->namedSizes; }
    RadioGroup& getRadioGroup(std::string_view name);

    // The status that the error screen explains.
    int statusCode() const { return m_screen->statusCode; }
    void setStatusCode(int code) { m_screen->statusCode = code; }

    // Returns the last text of a named input field.
    std::string getInputTextValue(std::string_view name) const;
    void setInputTextValue(std::string_view name, std::string_view text);
    IObservable& inputTextChangedSignal() { return m_inputTextChanged; }

    // The scroll state's length follows the number of products in the shop.
    ListScrollState& getPaymentProductsScroll(std::string_view group);

private:
    template <class T>
    using ByName = std::map<std::string, T, std::less<>>;

    struct OfScreen {
        OfScreen();

        ExternalImageOptions avatarOptions;
        UINamedSizes namedSizes;
        ByName<RadioGroup> radioGroups;
        ByName<std::string> inputTexts;
        int statusCode = 0;
    };

    UIHost m_host;
    UIOptions m_options;
    Tooltips m_tooltips;
    std::unique_ptr<OfScreen> m_screen = std::make_unique<OfScreen>();
    ByName<ListScrollState> m_productScrolls;
    Signal m_inputTextChanged;
    Subscription m_productsObserver;
};

} // namespace quintfell
