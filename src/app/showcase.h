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

// Lays out every resource whose name matches one of the filters, each as what it is, with its bounds and its origin. A
// tap tells the log what the resource is; a sound plays. What reloads is drawn again in its place, so that a developer
// sees a change to a loose file at once. When all of them are windows, it may open them instead.
class Showcase {
public:
    // Opening them takes a window manager of its own, which can't be had beside a game.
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
