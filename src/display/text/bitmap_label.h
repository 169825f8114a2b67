#pragma once

#include "display/text/bitmap_label_font.h"
#include "display/text/label.h"
#include "graphics/quad_batch.h"

#include <memory>
#include <string>

namespace quintfell {

// A label whose letters are pictures. It can't show HTML.
class BitmapLabel : public ILabel {
public:
    struct Look {
        Point place;
        double width = 0; // 0 means as wide as the text
        double height = 0;
        double maxWidth = 0; // a wider text is drawn smaller; 0 means no limit
        TextAlign align = TextAlign::LEFT;
        VerticalAlign verticalAlign = VerticalAlign::TOP;
        std::shared_ptr<BitmapLabelFont> font; // null shows nothing
        double alpha = 1;                      // the alpha of each letter, multiplied by the label's
        Color color = WHITE;
        int spacing = 0; // the extra distance between letters
    };

    // The node that shows the text. It also keeps the text, by which tests find it.
    struct Letters : QuadBatch {
        std::string text;
    };

    // The key "source" of the description names a text source by its type.
    static std::unique_ptr<BitmapLabel> create(const Archive& archive);
    static std::unique_ptr<BitmapLabel> createWithSource(const Archive& archive, std::unique_ptr<ITextSource> source);
    static std::unique_ptr<BitmapLabel> createWithText(const Archive& archive, std::string_view text);

    BitmapLabel(std::unique_ptr<ITextSource> source, Look look);

    DisplayNode& node() override { return m_node; }

    Rectangle bounds() const override;
    void applyColor(Color color) override;
    void update(std::string_view text) override;

    void updateHtml(std::string_view) override {}

    void move(double x, double y) override;

private:
    void showSource();
    void build();
    void align();

    DisplayNodePassive m_node;
    Letters m_letters;
    Look m_look;
    Size m_textSize;
    std::unique_ptr<ITextSource> m_source;
    Subscription m_sourceUpdated;
    Subscription m_fontChanged;
};

} // namespace quintfell
