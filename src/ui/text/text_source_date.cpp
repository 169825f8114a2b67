#include "ui/text/text_source_date.h"

#include "ui/state/ui_globals_cache.h"

#include <unicode/datefmt.h>
#include <unicode/locid.h>

#include <memory>

namespace quintfell {

// A formatter is slow to make, so it is kept while the locale stays.
std::string TextSourceDate::formatShortDateAndTime(double time) {
    static std::string locale;
    static std::unique_ptr<icu::DateFormat> formatter;
    if (std::string current = UIGlobalsCache::instance().host().localeName(); !formatter || current != locale) {
        locale = std::move(current);
        formatter.reset(icu::DateFormat::createDateTimeInstance(icu::DateFormat::kShort, icu::DateFormat::kShort,
                                                                icu::Locale(locale.c_str())));
    }
    std::string text;
    if (icu::UnicodeString formatted; formatter)
        formatter->format(time, formatted).toUTF8String(text);
    return text;
}

} // namespace quintfell
