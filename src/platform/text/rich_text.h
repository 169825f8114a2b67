#pragma once

#include "core/math/geometry.h"

#include <cstddef>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace quintfell {

// A text of which parts may look different from the rest.
struct RichText {
    struct Span {
        std::size_t begin; // bytes of the text
        std::size_t end;
        std::optional<Color> color;
        std::optional<double> size;
        bool bold = false;
        bool italic = false;
        bool underline = false;
    };

    std::string text;
    std::vector<Span> spans;

    // Understands <b>, <i>, <u>, <br>, <font color="#RRGGBB" size="20"> and the usual entities. Whatever else it meets
    // is text: what players and translators write may hold any sign.
    static RichText fromHtml(std::string_view html);
};

} // namespace quintfell
