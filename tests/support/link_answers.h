/*
 * Creates UI links from a piece of YAML and turns their joint state into one line of text, which a
 * test can compare with a string. Each item of the state goes through the describe() overload for
 * its type, and the words for visibility and enabling follow. Requests for an update are only
 * counted, until updates() takes the count.
 */
#pragma once

#include "core/serialization/yaml.h"
#include "core/text/concat.h"
#include "ui/link/ui_link.h"

#include <string>
#include <string_view>

namespace quintfell {

// Links from YAML, without a control. ask() returns their answers as a text such as "'3/10' 0.5 hide".
class LinkAnswers {
public:
    // The callback keeps the address of this object, which therefore has to stay where it was
    // built.
    explicit LinkAnswers(std::string_view links, const Archive& context = {})
        : m_links(UILink::createList(Archive(readYaml(concat("links: [", links, "]")), context), "links",
                                     [this] { ++m_updates; })) {}

    std::string ask() const {
        const UIControlState state = UILink::getListState(m_links);
        std::string text;
        for (const UIData& data : state.data())
            text += std::visit([](const auto& item) { return describe(item); }, data) + " ";
        text += concat(state.visible() ? "show " : "", state.hidden() ? "hide " : "", state.enabled() ? "enable " : "",
                       state.disabled() ? "disable " : "");
        // Cuts off the blank after the last word. Without any words, size() - 1 wraps around to
        // the largest number and substr() returns the empty text.
        return text.substr(0, text.size() - 1);
    }

    // Returns the number of update requests since the last call.
    int updates() { return std::exchange(m_updates, 0); }

private:
    static std::string describe(const std::string& text) { return concat("'", text, "'"); }
    static std::string describe(double number) { return concat(number); }
    static std::string describe(bool truth) { return truth ? "true" : "false"; }
    static std::string describe(const UISize& size) { return concat(size.width, "x", size.height); }
    static std::string describe(const UIColor& color) { return concat("color:", color.color); }
    static std::string describe(const UIAlpha& alpha) { return concat("alpha:", alpha.alpha); }
    static std::string describe(const UIEffectRequest&) { return "effect"; }
    static std::string describe(const UIHighlightInRequest&) { return "in"; }
    static std::string describe(const UIHighlightOutRequest&) { return "out"; }
    static std::string describe(const UITooltip& tip) { return concat(tip.style, ":", tip.res); }
    static std::string describe(const UIButtonUpdateRequest& look) { return "button:" + look.icon.value_or(""); }
    // Takes the types that have no overload of their own. For the others the compiler prefers the
    // plain function to this template.
    static std::string describe(const auto&) { return "other"; }

    static std::string describe(const UICatUpdateRequest& cat) {
        return concat(cat.species, "#", cat.transitionId, ":", cat.transitionDir);
    }

    static std::string describe(const UITimerUpdateRequest& timer) {
        if (!timer.endTime)
            return "timer:none";
        // Without a duration the first half stays blank, as in "timer:..500".
        return concat("timer:", timer.duration ? concat(*timer.duration) : "", "..", *timer.endTime);
    }

    static std::string describe(const UIPosition& place) {
        return concat("(", place.x ? concat(*place.x) : "", ",", place.y ? concat(*place.y) : "", ")");
    }

    // Declared before the links, so that it is set before they are created and outlives them:
    // their callback writes to it.
    int m_updates = 0;
    UILinks m_links;
};

} // namespace quintfell
