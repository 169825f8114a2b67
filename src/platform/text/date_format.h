#pragma once

#include <string>

namespace quintfell {

// Writes dates and times in the short style of the player's locale and in the device's time zone. The arguments are
// milliseconds since 1970.
class DateFormat {
public:
    DateFormat() = delete;

    // Sets the locale, such as "en-GB".
    static void setLocale(std::string name);

    static std::string formatShortDate(double time);
    static std::string formatShortTime(double time);
    static std::string formatShortDateAndTime(double time);

    // Lets the Worker load the locale's calendar. Otherwise the first date would delay a frame.
    static void prepare();
};

} // namespace quintfell
