#pragma once

#include "core/math/geometry.h"

#include <cstddef>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace quintfell {

// A text with different styles for some of its parts.
struct RichText {
    struct Span {
        std::size_t begin; // the range in the text, in bytes
        std::size_t end;
        std::optional<Color> color;
        std::optional<double> size;
        bool bold = false;
        bool italic = false;
        bool underline = false;
    };

    std::string text;
    std::vector<Span> spans;

    // Reads <b>, <i>, <u>, <br>, <font color="#RRGGBB" size="20"> and the common entities. Everything else counts as
    // text, because texts of players and translators may contain any character.
    static RichText fromHtml(std::string_view html);
};

} // namespace quintfell
