#include "ui/text/text_source_date.h"

#include "platform/loop/worker.h"
#include "ui/state/ui_globals_cache.h"

#include <unicode/datefmt.h>
#include <unicode/locid.h>

#include <memory>

namespace quintfell {

using DateStyle = icu::DateFormat::EStyle;

static std::unique_ptr<icu::DateFormat> dateFormatterOf(DateStyle date, DateStyle time, const std::string& locale) {
    return std::unique_ptr<icu::DateFormat>(
        icu::DateFormat::createDateTimeInstance(date, time, icu::Locale(locale.c_str())));
}

// A formatter is slow to make, so each pair of styles keeps its own while the locale stays.
template <DateStyle DATE, DateStyle TIME>
static std::string formatInLocale(double time) {
    static std::string locale;
    static std::unique_ptr<icu::DateFormat> formatter;
    if (std::string current = UIGlobalsCache::instance().host().localeName(); !formatter || current != locale) {
        locale = std::move(current);
        formatter = dateFormatterOf(DATE, TIME, locale);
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

// The library keeps what it has read, for all threads.
void TextSourceDate::prepare() {
    const auto read = [locale = UIGlobalsCache::instance().host().localeName()] {
        return dateFormatterOf(icu::DateFormat::kShort, icu::DateFormat::kShort, locale);
    };
    Worker::instance().run(read, [](const auto&) {}).keepForever();
}

void TextSourceDate::safeUpdate(std::optional<std::int64_t> time) {
    m_time = time;
    doCallback();
}

} // namespace quintfell
