#pragma once

#include <string>
#include <string_view>
#include <vector>

namespace quintfell {

// The language of the interface. The application chooses it first thing; until then the list and the name are empty.
class Locale {
public:
    Locale() = delete;

    // Takes the first of the device's language tags whose language is allowed.
    static void initializeStatic(const std::vector<std::string>& preferredTags, const std::vector<std::string>& allowed,
                                 const std::string& defaultLanguage);

    // The code of the chosen language, such as "en".
    static const std::vector<std::string>& LIST();

    // Such as "en-GB".
    static const std::string& localeName();

    // Below, at or above 0, as people of this locale would order the texts.
    static int compare(std::string_view left, std::string_view right);
};

} // namespace quintfell
