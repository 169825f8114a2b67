/*
 * Picks the interface language from the device's tags and keeps it in one static object, which the
 * list, the name and the comparison read. initializeStatic() replaces the whole object, collator
 * included, so the next comparison makes a collator for the new name. DateFormat gets the same
 * name, so it must be set again whenever the locale changes.
 */
#include "environment/settings/locale.h"

#include "core/logger/logger.h"
#include "core/text/concat.h"
#include "platform/text/date_format.h"

#include <unicode/coll.h>
#include <unicode/locid.h>

#include <algorithm>
#include <memory>

namespace quintfell {

namespace {

struct ChosenLocale {
    std::vector<std::string> list;
    std::string name;
    std::unique_ptr<icu::Collator> collator; // made at the first comparison
};

ChosenLocale& chosenLocale() {
    static ChosenLocale chosen;
    return chosen;
}

struct ParsedLocale {
    UErrorCode status = U_ZERO_ERROR;
    std::string language;
    std::string name;

    explicit ParsedLocale(const std::string& tag) {
        // ICU functions do nothing if the status already holds a failure. One check of the status
        // after construction therefore covers both the parsing and the conversion back to a tag.
        const icu::Locale locale = icu::Locale::forLanguageTag(tag, status);
        language = locale.getLanguage();
        name = locale.toLanguageTag<std::string>(status);
    }
};

ChosenLocale chooseLocale(const std::vector<std::string>& preferredTags, const std::vector<std::string>& allowed,
                          const std::string& defaultLanguage) {
    for (const std::string& tag : preferredTags) {
        const ParsedLocale parsed(tag);
        // Only the language has to be allowed, but the name keeps the whole tag. If "en" is
        // allowed, "en-GB" gives the list {"en"} and the name "en-GB".
        if (U_SUCCESS(parsed.status) && std::ranges::count(allowed, parsed.language) > 0)
            return {{parsed.language}, parsed.name};
    }
    const ParsedLocale parsed(defaultLanguage);
    Logger::debug(concat("[Locale][initializeStatic] initByDefaultLang: ", defaultLanguage,
                         "LastOperationStatus: ", u_errorName(parsed.status)));
    // The default language isn't compared with the allowed ones. If ICU rejects it, the list still
    // holds it as given.
    return {{defaultLanguage}, U_SUCCESS(parsed.status) ? parsed.name : "i-default"};
}

} // namespace

void Locale::initializeStatic(const std::vector<std::string>& preferredTags, const std::vector<std::string>& allowed,
                              const std::string& defaultLanguage) {
    chosenLocale() = chooseLocale(preferredTags, allowed, defaultLanguage);
    DateFormat::setLocale(chosenLocale().name);
}

const std::vector<std::string>& Locale::LIST() {
    return chosenLocale().list;
}

const std::string& Locale::localeName() {
    return chosenLocale().name;
}

int Locale::compare(std::string_view left, std::string_view right) {
    ChosenLocale& chosen = chosenLocale();
    UErrorCode status = U_ZERO_ERROR;
    if (!chosen.collator)
        chosen.collator.reset(icu::Collator::createInstance(icu::Locale::forLanguageTag(chosen.name, status), status));
    // If no collator could be made, the texts are compared by their bytes, and the next call tries
    // again to make one.
    return chosen.collator ? chosen.collator->compareUTF8(left, right, status) : left.compare(right);
}

} // namespace quintfell
