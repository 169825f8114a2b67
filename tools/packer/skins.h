#pragma once

#include "tools/packer/content_tree.h"
#include "tools/packer/page_picture.h"

#include <map>
#include <string>
#include <string_view>
#include <vector>

namespace quintfell {

// The looks of one figure, from the ".skins.yaml" beside its skeleton. A skin gives colours to classes of the figure's
// drawings and says what is worn in some slots; bones and animations are the same for all.
class Skins {
public:
    struct Skin {
        std::string name;
        std::string figure; // the id of its skeleton; the first skin has that of the figure itself
        std::map<std::string, std::string> colors; // by class
        std::map<std::string, std::string> wears;  // pictures by slot
    };

    // A figure without such a file has one skin, which changes nothing.
    Skins(const ContentTree& tree, const std::string& figure);

    const std::vector<Skin>& all() const { return m_skins; }

    // Some skin says what is shown in the slot.
    bool isWornIn(const std::string& slot) const;

    // Gives the classes of the drawings the colours of a skin. That of nobody has them all, without a colour.
    std::string styleSheet(const Skin& skin) const;

    // A drawing that has colours of the skins is drawn once for each skin that shows it, with the skin's name before
    // its own. Its outline, and any other drawing, is there only once.
    std::vector<PagePicture> draw(const SourceFile& file, const Value& description, const DrawingStyles& styles,
                                  double scale) const;

private:
    bool colors(std::string_view drawing) const;
    bool shows(const Skin& skin, std::string_view picture) const;

    std::vector<Skin> m_skins;
    std::map<std::string, std::string> m_blank; // every class that a skin names, without a colour
};

} // namespace quintfell
