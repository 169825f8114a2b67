#pragma once

#include "display/text/label.h"
#include "ui/control/ui_leaf_base.h"
#include "ui/label/followed_text.h"

#include <memory>
#include <string>

namespace quintfell {

// "ui/text": a label that shows a text, perhaps set into a template. One that was described with the id of a text
// resource takes the texts that are pushed for ids too.
class UIText final : public UILeafBase {
public:
    explicit UIText(const Archive& archive);

    // Hidden, by itself or with the nodes around it, it has no letters on its label.
    void show() override;
    void hide() override;
    void setVisibleByParent(bool visible) override;

    // Takes a text or a number, a colour and an alpha.
    void update(const UIData& data) override;

    // What the control shows whenever it can be seen.
    const std::string& text() const { return m_text; }

private:
    // While it is hidden it keeps its room.
    Size measure() const override { return visible() ? sizeOf(m_label->bounds()) : measuredSize(); }

    void takePlain(const UIData& data);
    void setText(std::string_view text);
    void writeLabel();

    bool cfg_html;
    std::string cfg_template;
    std::unique_ptr<ILabel> m_label;
    std::string m_text;
    bool m_hasText = false; // until then the label shows what its own description says
    FollowedText m_resource{[this](std::string_view text) { setText(text); }};
};

} // namespace quintfell
