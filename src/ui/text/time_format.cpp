/*
 * Turns milliseconds into text for timers. A table pairs each type name with its text for an
 * unknown time and with a writer function, and registration adds one creator for each row. The
 * created object keeps its row and its archive of keys. format() takes off the sign and gives the
 * absolute value to the writer, so that the writers handle no negative durations.
 */
#include "ui/text/time_format.h"

#include "core/math/numbers.h"
#include "core/serialization/archive.h"
#include "core/text/string_utils.h"
#include "resources/res_pack_manager.h"

#include <cmath>

namespace quintfell {

namespace {

// A duration that isn't negative. It is divided before it is converted to an integer, because 32 bits of milliseconds
// are only 24 days.
struct Duration {
    int totalDays() const { return toInt32(milliseconds / 86'400'000); }
    int totalHours() const { return toInt32(milliseconds / 3'600'000); }
    int totalMinutes() const { return toInt32(milliseconds / 60'000); }
    // Hours, minutes and seconds are what the next larger unit leaves over: 90,061,000 ms are 25
    // total hours, but 1 day, 1 hour, 1 minute and 1 second.
    int hours() const { return totalHours() % 24; }
    int minutes() const { return totalMinutes() % 60; }
    int seconds() const { return toInt32(std::fmod(milliseconds, 60'000) / 1000); }

    double milliseconds;
};

std::string twoDigits(int number) {
    return StringUtils::formatUIntWithLeadingZeros(number, 2);
}

std::string writeHHMM(Duration time, const Archive&) {
    return concat(twoDigits(time.totalHours()), ':', twoDigits(time.minutes()));
}

std::string writeHHMMSS(Duration time, const Archive& keys) {
    return concat(writeHHMM(time, keys), ':', twoDigits(time.seconds()));
}

std::string writeMMSS(Duration time, const Archive&) {
    return concat(twoDigits(time.totalMinutes()), ':', twoDigits(time.seconds()));
}

std::string writeCompact(Duration time, const Archive& keys) {
    // Leading units that are zero are left out: 42,000 ms give "42", 65,000 ms give "1:05" and
    // 3,600,000 ms give "01:00:00".
    if (time.totalHours() > 0)
        return writeHHMMSS(time, keys);
    return time.minutes() > 0 ? concat(time.minutes(), ':', twoDigits(time.seconds())) : concat(time.seconds());
}

std::string writeSingleUnit(Duration time, const Archive& keys) {
    const auto fill = [&](std::string_view key, const auto& amount) {
        return StringUtils::substitute(ResPackManager::getHandler(keys.getString(key)).asText(), amount);
    };
    if (time.totalHours() > 0)
        return fill("templateHours", time.totalHours());
    // Below one minute the minutes template is used again, with "<1" as its amount, so that a
    // running timer doesn't show zero minutes.
    return time.minutes() > 0 ? fill("templateMinutes", time.minutes()) : fill("templateMinutes", "<1");
}

std::string writePart(Duration time, const Archive& keys) {
    const std::pair<std::string_view, int> parts[] = {
        {"day", time.totalDays()}, {"hour", time.hours()}, {"min", time.minutes()}, {"sec", time.seconds()}};
    const std::string asked = keys.getString("part");
    for (const auto& [name, amount] : parts)
        if (name == asked)
            return twoDigits(amount);
    // A wrong part name doesn't fail. It shows up as this text in the label.
    return "unknown time format";
}

struct TimeFormatType {
    std::string_view name;
    std::string_view empty;
    std::string (*write)(Duration, const Archive& keys);
};

constexpr TimeFormatType TIME_FORMATS[] = {
    {"time/hhmmss", "--:--:--", writeHHMMSS},   {"time/mmss", "--:--", writeMMSS},
    {"time/hhmm", "--:--", writeHHMM},          {"time/compact", "--", writeCompact},
    {"time/singleunit", "--", writeSingleUnit}, {"time/part", "00", writePart},
};

class TimeFormat final : public ITimeFormat {
public:
    TimeFormat(const TimeFormatType& type, Archive keys) : m_type(type), m_keys(std::move(keys)) {}

    std::string format(double milliseconds) const override {
        // With "time/mmss", -65,000 ms become "-01:05".
        return (milliseconds >= 0 ? "" : "-") + m_type.write({std::abs(milliseconds)}, m_keys);
    }

    std::string_view empty() const override { return m_type.empty; }

private:
    const TimeFormatType& m_type;
    Archive m_keys;
};

} // namespace

void ITimeFormat::registerTypes(TypeFactory& factory) {
    // The creators and formats keep references to the rows. This works because the table is static
    // and outlives them.
    for (const TimeFormatType& type : TIME_FORMATS)
        factory.add(type.name, [&type](const Archive& keys) { return std::make_unique<TimeFormat>(type, keys); });
}

} // namespace quintfell
