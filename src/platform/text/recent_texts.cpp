#include "platform/text/recent_texts.h"

#include <unordered_map>
#include <utility>

namespace quintfell {

namespace {

// In square units. Each of the two generations contains about as much text as covers half a screen.
constexpr double GENERATION_AREA = 300'000;
constexpr double LEAST_TEXT_AREA = 1'000;

struct TextKey {
    bool operator==(const TextKey&) const = default;

    std::string text;
    TextStyle style;
    double width;
    TextWrap wrap;
};

struct TextKeyHash {
    std::size_t operator()(const TextKey& key) const { return std::hash<std::string>()(key.text) ^ key.style.color; }
};

// A text that is used moves to the young generation. When that is full, it replaces the old generation.
struct Generations {
    using Texts = std::unordered_map<TextKey, TextLayout, TextKeyHash>;

    Texts young;
    Texts old;
    double youngArea = 0;
};

Generations& generations() {
    // Never destroyed, because the texts must not be destroyed after the fonts.
    static Generations& texts = *new Generations;
    return texts;
}

} // namespace

TextLayout RecentTexts::layOut(const std::string& text, const TextStyle& style, double width, TextWrap wrap) {
    auto& [young, old, youngArea] = generations();
    TextKey key{text, style, width, wrap};
    if (const auto known = young.find(key); known != young.end())
        return known->second;

    const auto known = old.find(key);
    TextLayout layout = known != old.end() ? known->second : TextLayout({text, {}}, style, width, wrap);
    if (youngArea > GENERATION_AREA) {
        old = std::exchange(young, {});
        youngArea = 0;
    }
    const Rectangle bounds = layout.bounds();
    youngArea += LEAST_TEXT_AREA + bounds.width * bounds.height;
    young.emplace(std::move(key), layout);
    return layout;
}

void RecentTexts::forget() {
    generations() = {};
}

} // namespace quintfell
