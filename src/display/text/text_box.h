#pragma once

#include "display/text/text_picture.h"
#include "graphics/quad_batch.h"

#include <optional>

namespace quintfell {

class Archive;

// A framed box that shows the part of a text that fits, and can be scrolled. Used by text views and input fields.
class TextBox : public DisplayNode {
public:
    struct Look {
        TextStyle style;
        double width = 0;
        double height = 0;
        double leftMargin = 0;
        double rightMargin = 0;
        bool wordWrap = false;
        bool halfwayUp = false; // true centres the text vertically, false begins at the top
        std::optional<Color> background;
        std::optional<Color> border;

        // Reads the keys that text views and input fields have in common. If the size is missing, the log names the
        // owner.
        static Look from(const Archive& archive, std::string_view owner);
    };

    explicit TextBox(Look look);

    double width() const { return m_look.width; }
    double height() const { return m_look.height; }

    void updateSize(double width, double height);

    // The colour is for the parts of the text that have no colour of their own.
    void setText(RichText text, Color color);

    const std::string& shownText() const { return m_text.text; }
    const TextLayout& layout() const { return m_layout; }

    // The place of the text layout's origin.
    Point textPlace() const;

    // The part of the box that is available for the text.
    Rectangle room() const;

    // The distance by which the text is scrolled to the left and up.
    Point scrolled() const { return m_scrolled; }

    void scrollTo(Point scrolled);

    // A layer between the background and the text, for the selection.
    QuadBatch& marks() { return m_marks; }

protected:
    void draw(Painter& painter) const override;

    Rectangle contentBounds() const override { return {0, 0, m_look.width, m_look.height}; }

private:
    void layOut();

    Look m_look;
    RichText m_text;
    TextLayout m_layout;
    Point m_scrolled;
    mutable TextPicture m_picture;
    QuadBatch m_background;
    QuadBatch m_marks;
    QuadBatch m_border;
};

} // namespace quintfell
