#pragma once

#include "display/text/label.h"
#include "ui/control/ui_leaf_base.h"
#include "ui/label/followed_text.h"

#include <memory>
#include <string>

namespace quintfell {

// "ui/text": a label, which may insert its text into a template. If the description names a text resource, texts from
// links are treated as ids of text resources too, except for a UIStringExt or a UIStringDynamic.
class UIText final : public UILeafBase {
public:
    explicit UIText(const Archive& archive);

    // The label only has the text() while the control and all its parents are visible.
    void show() override;
    void hide() override;
    void setVisibleByParent(bool visible) override;

    // Accepts a text or a number, a colour and an alpha.
    void update(const UIData& data) override;

    // The text that the control shows while it is visible.
    const std::string& text() const { return m_text; }

private:
    // A hidden text keeps its last size.
    Size measure() const override { return visible() ? sizeOf(m_label->bounds()) : measuredSize(); }

    void takePlain(const UIData& data);
    void setText(std::string_view text);
    void writeLabel();

    bool cfg_html;
    std::string cfg_template;
    std::unique_ptr<ILabel> m_label;
    std::string m_text;
    bool m_hasText = false; // while false, the label shows the text of its description
    FollowedText m_resource{[this](std::string_view text) { setText(text); }};
};

} // namespace quintfell
