#pragma once

#include "display/text/text_field.h"
#include "display/text/text_source.h"
#include "graphics/visual.h"

#include <memory>
#include <string_view>

namespace quintfell {

class Archive;

// A text on the screen, drawn with a font or with pictures.
class ILabel : public IVisual {
public:
    virtual void update(std::string_view text) = 0;

    // Shows a text with tags (see RichText).
    virtual void updateHtml(std::string_view text) = 0;

    virtual void move(double x, double y) { node().move(x, y); }
    void setAlpha(double alpha) { node().setAlpha(alpha); }

    // See TextField. Labels with pictures ignore these.
    virtual void setFontFallback(bool) {}
    virtual void setDynamicText(bool) {}
};

// A label with a font, made from a description. Its text may come from a source that changes.
class Label : public ILabel {
public:
    // The text comes from "res" (a text resource), "text" or "source" (a text source by type). The first of them that
    // is present counts.
    static std::unique_ptr<Label> create(const Archive& archive);
    static std::unique_ptr<Label> createWithSource(const Archive& archive, std::unique_ptr<ITextSource> source);
    static std::unique_ptr<Label> createWithText(const Archive& archive, std::string_view text);

    // Without a source, the label shows the text of update() or updateHtml().
    Label(std::unique_ptr<ITextSource> source, Point place, TextField::Look look);

    DisplayNode& node() override { return m_field; }
    Rectangle bounds() const override { return m_field.bounds(); }
    void applyColor(Color color) override { m_field.setColor(color); }

    void update(std::string_view text) override;
    void updateHtml(std::string_view text) override;

    void setFontFallback(bool on) override { m_field.setFontFallback(on); }
    void setDynamicText(bool on) override { m_field.setDynamic(on); }

    void setHAlign(TextAlign align) { m_field.setHAlign(align); }
    void setVAlign(VerticalAlign align) { m_field.setVAlign(align); }
    void applyUnderline(bool on) { m_field.setUnderline(on); }
    bool kerning() const { return m_field.kerning(); }
    void setKerning(bool on) { m_field.setKerning(on); }
    double leading() const { return m_field.leading(); }
    void setLeading(double leading) { m_field.setLeading(leading); }
    bool autoWidth() const { return m_field.autoWidth(); }

    // Decides whether the label is only as wide as its text. A change asks the owner for a new layout.
    void setAutoWidth(bool on);

    // The box around the text itself, in the label's coordinates.
    Rectangle textBounds() const { return m_field.textBounds(); }

private:
    void showSource();

    TextField m_field;
    std::unique_ptr<ITextSource> m_source;
    Subscription m_sourceUpdated;
};

// An empty label, for use where a description asks for none.
class DummyLabel : public ILabel {
public:
    DisplayNode& node() override { return m_node; }
    Rectangle bounds() const override { return {}; }
    void update(std::string_view) override {}
    void updateHtml(std::string_view) override {}

private:
    DisplayNodePassive m_node;
};

} // namespace quintfell
