#pragma once

#include "app/exhibit.h"
#include "display/root/root.h"
#include "display/text/label.h"
#include "graphics/display_node_touch.h"
#include "resources/indexed_res_handler.h"

#include <memory>
#include <string>
#include <string_view>
#include <vector>

namespace quintfell {

class WindowShow;

// Shows every resource whose name matches one of the filters, with marks for its bounds and its origin. A tap logs the
// resource's description; for a sound it also plays the sound. A reloaded resource is drawn again, so that a developer
// sees changes to loose files. If all resources are windows, they can be opened instead.
class Showcase {
public:
    // How to show a set that contains only windows. Opening them needs a separate window manager, so it isn't possible
    // while a game is running.
    enum class Windows { OPENED, LAID_OUT };

    Showcase(Root& root, std::vector<std::string> filters, Windows windows);
    ~Showcase();

    void tick();

private:
    class Shown;

    void collectNames();
    void layOutSome();
    void layOutNext();

    Root& m_root;
    std::vector<std::string> m_filters;
    Windows m_windows;
    DisplayNode m_node;
    std::vector<std::string> m_names; // in the order in which they are shown
    Point m_cursor{0, 100};
    double m_rowHeight = 0;
    std::vector<std::unique_ptr<Shown>> m_shown;
    std::unique_ptr<WindowShow> m_windowShow;
    std::vector<Subscription> m_looseFilesLoaded;
};

} // namespace quintfell
