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

// A font made of pictures, one for each character, for the decorated numbers of the interface. It is built from a
// resource whose "alphabet" lists a "char" and the picture "res" of each; a picture's description may move it by "dx"
// and "dy". Labels share their font.
class BitmapLabelFont {
public:
    explicit BitmapLabelFont(std::string_view id);

    struct Glyph {
        const Frame& frame;
        int dx;
        int dy;
    };

    // None for a character that the font lacks or whose picture is still to come. A picture that was unloaded while
    // nobody showed it is fetched again.
    std::optional<Glyph> glyph(std::string_view character);

    // Pictures came: time to show texts anew.
    IObservable& changed() { return m_changed; }

    // The interface's options name the fonts; they hand in here how a name is looked up.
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
