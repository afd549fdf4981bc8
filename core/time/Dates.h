#pragma once

#include <chrono>
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

/// A date and time of day in the device's zone, without a zone marker.
using LocalTime = std::chrono::local_time<std::chrono::milliseconds>;

/// The device's clock and calendar. Instants are Unix milliseconds, UTC; days are kept as text.
///
/// This clock is as the device has it. Countdowns run by the server's.
struct Dates {
    // --- Now

    static int64_t getCurrentTime();
    static LocalTime getLocalTime();
    /// "yyyy-MM-dd"
    static std::string getCurrentDate();
    /// "dd/MM/yyyy"
    static std::string GetCurrentDateLocal();
    /// The form that `ReadDateTime` reads back.
    static std::string getCurrentDateTime();
    /// "dd/MM/yyyy HH:mm:ss"
    static std::string getCurrentDateTimeWhole();
    /// Whether less than `span` has passed since then. A time more than a day ahead was written by a wrong
    /// clock and holds nothing shut; less may be a journey to the west.
    static bool isWithin(std::chrono::hours span, LocalTime since);

    // --- Dates and texts

    /// The epoch for an instant outside the years 1 to 9999.
    static LocalTime GetDateTimeFromUnixTimeStampInMilliseconds(int64_t instant);
    /// "dd/MM/yyyy" of an instant's day in UTC.
    static std::string utcDay(int64_t instant);
    /// The general text of a date and time: "yyyy-MM-dd HH:mm:ss".
    static std::string DateTimeText(LocalTime time);
    /// Reads that text, or a day stamp alone.
    static std::optional<LocalTime> ReadDateTime(std::string_view text);
    /// Reads a date and time in any of many day-first and month-first forms; day first where both fit.
    static std::optional<LocalTime> GetParsedTime(std::string_view text);
    /// Whole calendar days from the first date to the second; 0 when either can't be read.
    static int getDayOfYearDifference(std::string_view earlier, std::string_view later);

    // --- Time left

    /// "days:hours:minutes" until the expiry; "1" once it has passed, "0" when there is none.
    static std::string GetValidTime(int64_t expiry);
    /// The two leading units of such a time with the word for validity; "0" when nothing is left.
    static std::string GetInTimeFormat(const std::string& days, const std::string& hours,
                                       const std::string& minutes);
    /// "3h 5m", or "5m 20s" below an hour. Whole days are left out.
    static std::string GetinTimeFormat(std::chrono::milliseconds duration);

    // --- Stopwatch, one for the whole game

    static void StartStopwatch();
    static void StopStopwatch();
    static std::chrono::milliseconds GetStopTimespan();
};
