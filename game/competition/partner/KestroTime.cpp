#include "competition/partner/KestroTime.h"

#include "platform/Numbers.h"
#include "shared/time/Countdown.h"
#include "time/Dates.h"
#include "time/Spans.h"

#include <algorithm>

namespace {

std::string twoDigits(int64_t number) { return (number < 10 ? "0" : "") + std::to_string(number); }

/// Parses the time zone at the end of a timestamp: "", "Z", "+05:30" or "-0800". Returns its offset from UTC
/// in milliseconds.
std::optional<int64_t> zoneOffset(std::string_view text) {
    if (text.empty() || text == "Z") return 0;
    if (text.front() != '+' && text.front() != '-') return {};
    std::string digits(text.substr(1));
    std::erase(digits, ':');
    auto time = digits.size() == 4 ? numberOf<int>(digits) : std::nullopt;
    if (!time) return {};
    int hours = *time / 100, minutes = *time % 100; // from "hhmm"
    auto offset = hours * Span::Hour + minutes * Span::Minute;
    return text.front() == '-' ? -offset : offset;
}

/// Converts a time to Unix milliseconds as if it were in UTC.
int64_t unixTime(LocalTime time) { return time.time_since_epoch().count(); }

} // namespace

std::optional<int64_t> parseIsoTime(std::string_view text) {
    constexpr size_t DateTimeLength = 19;
    std::string dateTime(text.substr(0, DateTimeLength));
    if (dateTime.size() < DateTimeLength) return {};
    char& separator = dateTime[10]; // between the date and the time of day
    if (separator == 'T') separator = ' ';
    auto zoneText = text.substr(DateTimeLength);
    if (zoneText.starts_with('.')) // skip fractions of a second
        zoneText.remove_prefix(std::min(zoneText.find_first_not_of(".0123456789"), zoneText.size()));
    auto time = Dates::ReadDateTime(dateTime);
    auto zone = zoneOffset(zoneText);
    return time && zone ? std::optional(unixTime(*time) - *zone) : std::nullopt;
}

std::string storedTime(int64_t time) {
    auto timeOfDay = (time % Span::Day + Span::Day) % Span::Day; // also correct for times before 1970
    return Dates::utcDay(time) + " " + twoDigits(timeOfDay / Span::Hour) + ":" +
           twoDigits(timeOfDay % Span::Hour / Span::Minute) + ":" +
           twoDigits(timeOfDay % Span::Minute / Span::Second);
}

std::optional<int64_t> parseStoredTime(const std::string& text) {
    auto time = Dates::GetParsedTime(text);
    return time ? std::optional(unixTime(*time)) : std::nullopt;
}

std::string isoDay(const std::string& stored) {
    if (!parseStoredTime(stored)) return "";
    auto day = stored.substr(0, 2), month = stored.substr(3, 2), year = stored.substr(6, 4);
    return year + "-" + month + "-" + day;
}

bool IsTournamentStarted(int64_t start) { return serverNow() >= start; }
bool IsTournamentEnded(int64_t end) { return serverNow() > end; }
