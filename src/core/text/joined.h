/*
 * Joins texts with a separator between neighbours, telling the first by its address so that equal
 * texts don't confuse it.
 */
#pragma once

#include <span>
#include <string>
#include <string_view>

namespace quintfell {

inline std::string joined(std::span<const std::string> texts, std::string_view separator) {
    std::string all;
    for (const std::string& text : texts)
        all.append(&text == texts.data() ? "" : separator).append(text);
    return all;
}

} // namespace quintfell
