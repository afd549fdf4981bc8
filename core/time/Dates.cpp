#include "time/Dates.h"

#include "platform/App.h"
#include "platform/Device.h"
#include "platform/Texts.h"

#include <algorithm>
#include <charconv>

using namespace std::chrono;

namespace {

struct Stopwatch {
    int64_t started = 0, stopped = 0;
    bool running = false;
};

// Date formats use these letters: y year, M month, d day, H hour from 0 to 23, h hour from 1 to 12, m minute,
// s second, t "AM" or "PM". Two equal letters stand for two digits, and a single letter for one or two
// digits. "yy" is a year from 1930 to 2029. All other characters stand for themselves.

struct Moment {
    int year = 0, month = 0, day = 0, hour = 0, minute = 0, second = 0;

    int* field(char letter) {
        switch (letter) {
        case 'y':
            return &year;
        case 'M':
            return &month;
        case 'd':
            return &day;
        case 'H':
        case 'h':
            return &hour;
        case 'm':
            return &minute;
        case 's':
            return &second;
        default:
            return nullptr;
        }
    }
};

/// Removes the first group of equal letters, such as "yyyy", from the date format `format`. Returns the
/// length of the group.
size_t removeLetterGroup(std::string_view& format) {
    auto length = std::min(format.find_first_not_of(format.front()), format.size());
    format.remove_prefix(length);
    return length;
}

std::string formatTime(LocalTime time, std::string_view format) {
    year_month_day date(floor<days>(time));
    hh_mm_ss clock(time - floor<days>(time));
    Moment moment{int(date.year()),           int(unsigned(date.month())),  int(unsigned(date.day())),
                  int(clock.hours().count()), int(clock.minutes().count()), int(clock.seconds().count())};
    std::string text;
    while (!format.empty()) {
        char letter = format.front();
        auto length = removeLetterGroup(format);
        if (auto field = moment.field(letter)) {
            auto digits = std::to_string(*field);
            auto leadingZeros = length - std::min(length, digits.size());
            text.append(leadingZeros, '0').append(digits);
        } else {
            text.append(length, letter); // a separator, such as ":"
        }
    }
    return text;
}

/// Removes a number from the start of `text`, and returns it. `length` is the number of letters that stand
/// for it in the date format. Returns nothing if the number has too few digits.
std::optional<int> removeNumber(std::string_view& text, size_t length) {
    auto digits = std::min(text.find_first_not_of("0123456789"), text.size());
    if (length == 1 && digits > 1) length = 2; // a single letter stands for one or two digits
    if (digits < length) return {};
    int number = 0;
    std::from_chars(text.data(), text.data() + length, number);
    text.remove_prefix(length);
    return number;
}

/// Reads a time in the given date format. Returns nothing if the text doesn't have this format.
std::optional<LocalTime> parseTime(std::string_view text, std::string_view format) {
    Moment moment;
    bool isTwelveHour = false, isAfternoon = false;
    while (!format.empty()) {
        char letter = format.front();
        auto length = removeLetterGroup(format);
        if (letter == 't') {
            if (!text.starts_with("AM") && !text.starts_with("PM")) return {};
            isAfternoon = text.front() == 'P';
            text.remove_prefix(2);
        } else if (auto field = moment.field(letter)) {
            auto number = removeNumber(text, length);
            if (!number) return {};
            *field = *number;
            bool isShortYear = letter == 'y' && length == 2;
            if (isShortYear) moment.year += moment.year < 30 ? 2000 : 1900;
            isTwelveHour |= letter == 'h';
        } else {
            if (!text.starts_with(letter)) return {};
            text.remove_prefix(1);
        }
    }
    if (isTwelveHour) {
        if (moment.hour < 1 || moment.hour > 12) return {};
        moment.hour = moment.hour % 12 + (isAfternoon ? 12 : 0);
    }
    year_month_day date{year(moment.year), month(moment.month), day(moment.day)};
    if (!text.empty() || !date.ok() || moment.hour > 23 || moment.minute > 59 || moment.second > 59)
        return {};
    return local_days(date) + moment.hour * 1h + moment.minute * 1min + moment.second * 1s;
}

std::optional<LocalTime> parseTime(std::string_view text, std::initializer_list<const char*> formats) {
    for (auto format : formats)
        if (auto time = parseTime(text, format)) return time;
    return {};
}

} // namespace

int64_t Dates::getCurrentTime() { return app().utc(); }

LocalTime Dates::getLocalTime() { return GetDateTimeFromUnixTimeStampInMilliseconds(getCurrentTime()); }

bool Dates::isWithin(std::chrono::hours span, LocalTime since) {
    auto passed = getLocalTime() - since;
    return passed < span && passed > -std::chrono::days(1);
}

std::string Dates::getCurrentDate() { return formatTime(getLocalTime(), "yyyy-MM-dd"); }

std::string Dates::GetCurrentDateLocal() { return formatTime(getLocalTime(), "dd/MM/yyyy"); }

std::string Dates::utcDay(int64_t instant) {
    return formatTime(LocalTime(milliseconds(instant)), "dd/MM/yyyy");
}

std::string Dates::getCurrentDateTime() { return DateTimeText(getLocalTime()); }

std::string Dates::getCurrentDateTimeWhole() { return formatTime(getLocalTime(), "dd/MM/yyyy HH:mm:ss"); }

LocalTime Dates::GetDateTimeFromUnixTimeStampInMilliseconds(int64_t instant) {
    LocalTime utc{milliseconds(instant)};
    // The date formats have four digits for the year, so all other instants become the epoch.
    if (utc < local_days(year(1) / 1 / 1) || utc >= local_days(year(10000) / 1 / 1)) return LocalTime();
    return utc + app().device().utcOffsetNow * 1s;
}

std::string Dates::DateTimeText(LocalTime time) { return formatTime(time, "yyyy-MM-dd HH:mm:ss"); }

std::optional<LocalTime> Dates::ReadDateTime(std::string_view text) {
    return parseTime(text, {"yyyy-MM-dd HH:mm:ss", "yyyy-MM-dd"});
}

std::optional<LocalTime> Dates::GetParsedTime(std::string_view text) {
    // The first format that fits is used. So "01/02" is 1 February, because the day comes first.
    return parseTime(text, {"dd.MM.yyyy HH.mm.ss",   "dd.MM.yyyy HH:mm:ss",   "dd-MM-yyyy HH:mm:ss",
                            "dd/MM/yyyy HH:mm:ss",   "dd:MM:yyyy HH:mm:ss",   "dd.MM.yyyy h:mm:ss tt",
                            "dd-MM-yyyy h:mm:ss tt", "dd/MM/yyyy h:mm:ss tt", "dd:MM:yyyy h:mm:ss tt",
                            "MM.dd.yyyy HH:mm:ss",   "MM-dd-yyyy HH:mm:ss",   "MM/dd/yyyy HH:mm:ss",
                            "MM:dd:yyyy HH:mm:ss",   "MM.dd.yyyy h:mm:ss tt", "MM-dd-yyyy h:mm:ss tt",
                            "MM/dd/yyyy h:mm:ss tt", "MM:dd:yyyy h:mm:ss tt", "MM-dd-yy HH:mm:ss",
                            "dd-MM-yy HH:mm:ss",     "MM/d/yyyy HH:mm:ss",    "M:dd:yyyy HH:mm:ss",
                            "M:d:yyyy HH:mm:ss",     "MM/d/yyyy hh:mm:ss tt", "M:dd:yyyy hh:mm:ss tt",
                            "M:d:yyyy hh:mm:ss tt"});
}

int Dates::getDayOfYearDifference(std::string_view earlier, std::string_view later) {
    auto from = ReadDateTime(earlier), to = ReadDateTime(later);
    return from && to ? int((floor<days>(*to) - floor<days>(*from)).count()) : 0;
}

std::string Dates::GetValidTime(int64_t expiry) {
    if (expiry <= 0) return "0"; // there is no expiry
    auto left = milliseconds(expiry - getCurrentTime());
    if (left <= left.zero()) return "1"; // the expiry has passed
    return std::to_string(left / 24h) + ":" + std::to_string(left % 24h / 1h) + ":" +
           std::to_string(left % 1h / 1min);
}

std::string Dates::GetInTimeFormat(const std::string& days, const std::string& hours,
                                   const std::string& minutes) {
    auto isLeft = [](const std::string& number) { return std::atoi(number.c_str()) >= 1; };
    std::string time = isLeft(days)      ? days + "d " + hours + "h "
                       : isLeft(hours)   ? hours + "h "
                       : isLeft(minutes) ? minutes + "m "
                                         : "";
    // The term "validity_txt" is "left" in the player's language.
    return time.empty() ? "0" : time + app().singleton<Texts>().translate("validity_txt").value_or("");
}

std::string Dates::GetinTimeFormat(milliseconds duration) {
    auto hour = duration % 24h / 1h, minute = duration % 1h / 1min;
    if (hour >= 1) return std::to_string(hour) + "h " + std::to_string(minute) + "m";
    return std::to_string(minute) + "m " + std::to_string(duration % 1min / 1s) + "s";
}

void Dates::StartStopwatch() { app().singleton<Stopwatch>() = {getCurrentTime(), 0, true}; }

void Dates::StopStopwatch() {
    auto& watch = app().singleton<Stopwatch>();
    if (watch.running) watch.stopped = getCurrentTime();
    watch.running = false;
}

milliseconds Dates::GetStopTimespan() {
    auto& watch = app().singleton<Stopwatch>();
    return milliseconds((watch.running ? getCurrentTime() : watch.stopped) - watch.started);
}
