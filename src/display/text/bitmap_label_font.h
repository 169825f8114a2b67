#pragma once

#include "core/events/signal.h"
#include "display/frames/frame_loader.h"

#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <string_view>

namespace quintfell {

class IResHandler;

// A font with a picture for each character, for the decorated numbers of the interface. Its resource has an "alphabet",
// each entry of which gives a "char" and the id of its picture, "res". The picture's own description may move it by
// "dx" and "dy". Labels share their font.
class BitmapLabelFont {
public:
    explicit BitmapLabelFont(std::string_view id);

    struct Glyph {
        const Frame& frame;
        int dx;
        int dy;
    };

    // Returns nothing for a character that the font doesn't have or whose picture hasn't loaded yet. Loads a picture
    // again that was unloaded because it wasn't shown.
    std::optional<Glyph> glyph(std::string_view character);

    // Fires when pictures have loaded, so that labels must update their text.
    IObservable& changed() { return m_changed; }

    // Finds a font by its name. The interface installs this function, because its options define the names.
    using Finder = std::function<std::shared_ptr<BitmapLabelFont>(std::string_view name)>;
    static void setFinder(Finder finder);
    static std::shared_ptr<BitmapLabelFont> find(std::string_view name);

private:
    struct Letter {
        std::string resource;
        FrameLoader picture;
    };

    void read();

    const IResHandler& m_description; // lives as long as the program
    std::map<std::string, std::unique_ptr<Letter>, std::less<>> m_letters;
    SignalAsync m_changed;
    Subscription m_listener;
};

} // namespace quintfell
