#pragma once

#include "display/text/text_picture.h"
#include "graphics/quad_batch.h"

#include <optional>

namespace quintfell {

class Archive;

// A framed box that shows as much of a text as fits, and can be scrolled: what text views and input fields are made of.
class TextBox : public DisplayNode {
public:
    struct Look {
        TextStyle style;
        double width = 0;
        double height = 0;
        double leftMargin = 0;
        double rightMargin = 0;
        bool wordWrap = false;
        bool halfwayUp = false; // or the text begins at the top
        std::optional<Color> background;
        std::optional<Color> border;

        // Reads the keys that views and input fields share. The log names the owner when it has no size.
        static Look from(const Archive& archive, std::string_view owner);
    };

    explicit TextBox(Look look);

    double width() const { return m_look.width; }
    double height() const { return m_look.height; }

    void updateSize(double width, double height);

    // The colour is that of all that the text gives no other.
    void setText(RichText text, Color color);

    const std::string& shownText() const { return m_text.text; }
    const TextLayout& layout() const { return m_layout; }

    // Where the layout's origin lies.
    Point textPlace() const;

    // The part of the box that the text has for itself.
    Rectangle room() const;

    // How far the text is moved up and to the left.
    Point scrolled() const { return m_scrolled; }

    void scrollTo(Point scrolled);

    // What lies between the background and the text.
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
