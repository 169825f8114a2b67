#include "ui/text/text_source_date.h"

#include "ui/state/ui_globals_cache.h"

#include <unicode/datefmt.h>
#include <unicode/locid.h>

#include <memory>

namespace quintfell {

// A formatter is slow to make, so each pair of styles keeps its own.
template <icu::DateFormat::EStyle DATE, icu::DateFormat::EStyle TIME>
static std::string formatInLocale(double time) {
    static std::string locale;
    static std::unique_ptr<icu::DateFormat> formatter;
    if (std::string current = UIGlobalsCache::instance().host().localeName(); !formatter || current != locale) {
        locale = std::move(current);
        formatter.reset(icu::DateFormat::createDateTimeInstance(DATE, TIME, icu::Locale(locale.c_str())));
    }
    std::string text;
    if (icu::UnicodeString formatted; formatter)
        formatter->format(time, formatted).toUTF8String(text);
    return text;
}

std::string TextSourceDate::formatShortDate(double time) {
    return formatInLocale<icu::DateFormat::kShort, icu::DateFormat::kNone>(time);
}

std::string TextSourceDate::formatShortTime(double time) {
    return formatInLocale<icu::DateFormat::kNone, icu::DateFormat::kShort>(time);
}

std::string TextSourceDate::formatShortDateAndTime(double time) {
    return formatInLocale<icu::DateFormat::kShort, icu::DateFormat::kShort>(time);
}

void TextSourceDate::safeUpdate(std::optional<std::int64_t> time) {
    m_time = time;
    doCallback();
}

} // namespace quintfell
