#pragma once

#include <string>
#include <string_view>
#include <vector>

namespace quintfell {

// The language of the interface. The program chooses it first of all. Until then the list and the name are empty.
class Locale {
public:
    Locale() = delete;

    // Chooses the first of the device's language tags with an allowed language, or else the default language.
    static void initializeStatic(const std::vector<std::string>& preferredTags, const std::vector<std::string>& allowed,
                                 const std::string& defaultLanguage);

    // A list with the code of the chosen language, such as "en".
    static const std::vector<std::string>& LIST();

    // The name of the locale, such as "en-GB".
    static const std::string& localeName();

    // Compares two texts in the order of this locale. The result is below, equal to or above 0.
    static int compare(std::string_view left, std::string_view right);
};

} // namespace quintfell
