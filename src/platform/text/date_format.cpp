#include "platform/text/date_format.h"

#include "platform/loop/worker.h"

#include <unicode/datefmt.h>
#include <unicode/locid.h>

#include <memory>

namespace quintfell {

namespace {

using DateStyle = icu::DateFormat::EStyle;
using Formatter = std::unique_ptr<icu::DateFormat>;

// Formatters are slow to make, so they are kept until the locale changes.
struct DateFormatters {
    std::string locale;
    Formatter date;
    Formatter time;
    Formatter dateAndTime;
};

DateFormatters& dateFormatters() {
    static DateFormatters formatters;
    return formatters;
}

Formatter makeDateFormatter(DateStyle date, DateStyle time, const std::string& locale) {
    return Formatter(icu::DateFormat::createDateTimeInstance(date, time, icu::Locale(locale.c_str())));
}

std::string formatWith(Formatter& formatter, DateStyle date, DateStyle time, double moment) {
    if (!formatter)
        formatter = makeDateFormatter(date, time, dateFormatters().locale);
    std::string text;
    if (icu::UnicodeString formatted; formatter)
        formatter->format(moment, formatted).toUTF8String(text);
    return text;
}

} // namespace

void DateFormat::setLocale(std::string name) {
    dateFormatters() = {.locale = std::move(name)};
}

std::string DateFormat::formatShortDate(double time) {
    return formatWith(dateFormatters().date, icu::DateFormat::kShort, icu::DateFormat::kNone, time);
}

std::string DateFormat::formatShortTime(double time) {
    return formatWith(dateFormatters().time, icu::DateFormat::kNone, icu::DateFormat::kShort, time);
}

std::string DateFormat::formatShortDateAndTime(double time) {
    return formatWith(dateFormatters().dateAndTime, icu::DateFormat::kShort, icu::DateFormat::kShort, time);
}

// The library keeps the data that it has read, for all threads.
void DateFormat::prepare() {
    const auto read = [locale = dateFormatters().locale] {
        return makeDateFormatter(icu::DateFormat::kShort, icu::DateFormat::kShort, locale);
    };
    Worker::instance().run(read, [](const auto&) {}).keepForever();
}

} // namespace quintfell
