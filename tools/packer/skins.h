#pragma once

#include "tools/packer/content_tree.h"
#include "tools/packer/page_picture.h"

#include <map>
#include <string>
#include <string_view>
#include <vector>

namespace quintfell {

// The skins of a figure, from the file beside its skeleton that ends in ".skins.yaml". A skin sets the colours of
// classes in the figure's drawings and the pictures in some slots. All skins have the same bones and animations.
class Skins {
public:
    struct Skin {
        std::string name;
        std::string figure; // the id of the skin's skeleton; for the first skin, that of the figure itself
        std::map<std::string, std::string> colors; // the keys are classes
        std::map<std::string, std::string> wears;  // the keys are slots, the values pictures
    };

    // A figure without such a file has one skin without any changes.
    Skins(const ContentTree& tree, const std::string& figure);

    const std::vector<Skin>& all() const { return m_skins; }

    // Returns whether any skin sets the picture in this slot.
    bool isWornIn(const std::string& slot) const;

    // Returns the style sheet with the colours of a skin. For an empty skin it has all classes, but without colours.
    std::string styleSheet(const Skin& skin) const;

    // Draws a drawing. If it uses colours of the skins, it is drawn once for each skin that shows it, and the picture's
    // name begins with the skin's. Outlines and all other drawings are only drawn once.
    std::vector<PagePicture> draw(const SourceFile& file, const Value& description, const DrawingStyles& styles,
                                  double scale) const;

private:
    bool colors(std::string_view drawing) const;
    bool shows(const Skin& skin, std::string_view picture) const;

    std::vector<Skin> m_skins;
    std::map<std::string, std::string> m_blank; // all classes that any skin names, without colours
};

} // namespace quintfell
