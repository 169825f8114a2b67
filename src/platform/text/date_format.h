#pragma once

#include <string>

namespace quintfell {

// Writes moments in the short style of the player's locale, in the device's time zone. Times are milliseconds since
// 1970.
class DateFormat {
public:
    DateFormat() = delete;

    // Such as "en-GB".
    static void setLocale(std::string name);

    static std::string formatShortDate(double time);
    static std::string formatShortTime(double time);
    static std::string formatShortDateAndTime(double time);

    // Has the Worker read the locale's calendar, which would hold up the frame that writes the first date.
    static void prepare();
};

} // namespace quintfell
