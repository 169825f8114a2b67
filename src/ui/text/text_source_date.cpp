#include "ui/text/text_source_date.h"

#include "platform/loop/worker.h"
#include "ui/state/ui_globals_cache.h"

#include <unicode/datefmt.h>
#include <unicode/locid.h>

#include <memory>

namespace quintfell {

static std::unique_ptr<icu::DateFormat> dateFormatterOf(const std::string& locale) {
    return std::unique_ptr<icu::DateFormat>(icu::DateFormat::createDateTimeInstance(
        icu::DateFormat::kShort, icu::DateFormat::kShort, icu::Locale(locale.c_str())));
}

// The library keeps what it has read, for all threads.
void TextSourceDate::prepare() {
    const auto read = [locale = UIGlobalsCache::instance().host().localeName()] { return dateFormatterOf(locale); };
    Worker::instance().run(read, [](const auto&) {}).keepForever();
}

// A formatter is slow to make, so it is kept while the locale stays.
std::string TextSourceDate::formatShortDateAndTime(double time) {
    static std::string locale;
    static std::unique_ptr<icu::DateFormat> formatter;
    if (std::string current = UIGlobalsCache::instance().host().localeName(); !formatter || current != locale) {
        locale = std::move(current);
        formatter = dateFormatterOf(locale);
    }
    std::string text;
    if (icu::UnicodeString formatted; formatter)
        formatter->format(time, formatted).toUTF8String(text);
    return text;
}

} // namespace quintfell
