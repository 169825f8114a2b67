#pragma once

#include <string>

namespace quintfell::TextSourceDate {

// A moment, in milliseconds since 1970, as the player's locale writes it in the device's time zone.
std::string formatShortDateAndTime(double time);

// Has the Worker read the locale's calendar, which would hold up the frame that writes the first date.
void prepare();

} // namespace quintfell::TextSourceDate
