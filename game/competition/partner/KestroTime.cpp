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
std::optional<int64_t> zoneOf(std::string_view text) {
    if (text.empty() || text == "Z") return 0;
    if (text.front() != '+' && text.front() != '-') return {};
    std::string digits(text.substr(1));
    std::erase(digits, ':');
    auto time = digits.size() == 4 ? numberOf<int>(digits) : std::nullopt;
    if (!time) return {};
    auto east = *time / 100 * Span::Hour + *time % 100 * Span::Minute;
    return text.front() == '-' ? -east : east;
}

int64_t since1970(LocalTime time) { return time.time_since_epoch().count(); }

} // namespace

std::optional<int64_t> instantOfIso(std::string_view text) {
    constexpr size_t ToTheSecond = 19;
    std::string moment(text.substr(0, ToTheSecond));
    if (moment.size() < ToTheSecond) return {};
    if (moment[10] == 'T') moment[10] = ' ';
    auto rest = text.substr(ToTheSecond);
    if (rest.starts_with('.'))
        rest.remove_prefix(std::min(rest.find_first_not_of(".0123456789"), rest.size()));
    auto time = Dates::ReadDateTime(moment);
    auto zone = zoneOf(rest);
    return time && zone ? std::optional(since1970(*time) - *zone) : std::nullopt;
}

std::string storedTime(int64_t instant) {
    auto ofDay = (instant % Span::Day + Span::Day) % Span::Day;
    return Dates::utcDay(instant) + " " + twoDigits(ofDay / Span::Hour) + ":" +
           twoDigits(ofDay % Span::Hour / Span::Minute) + ":" +
           twoDigits(ofDay % Span::Minute / Span::Second);
}

std::optional<int64_t> instantOfStored(const std::string& text) {
    auto time = Dates::GetParsedTime(text);
    return time ? std::optional(since1970(*time)) : std::nullopt;
}

std::string isoDay(const std::string& stored) {
    if (!instantOfStored(stored)) return "";
    return stored.substr(6, 4) + "-" + stored.substr(3, 2) + "-" + stored.substr(0, 2);
}

bool IsTournamentStarted(int64_t start) { return serverNow() >= start; }
bool IsTournamentEnded(int64_t end) { return serverNow() > end; }
