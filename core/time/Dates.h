#pragma once

#include <chrono>
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

/// A date and time of day in the device's time zone.
using LocalTime = std::chrono::local_time<std::chrono::milliseconds>;

/// The device's clock and calendar. Instants are in Unix milliseconds (UTC), and days are stored as text.
///
/// The device's clock may be wrong, so countdowns use the server's clock instead.
struct Dates {
    // --- Now

    static int64_t getCurrentTime();
    static LocalTime getLocalTime();
    /// Returns the current date as "yyyy-MM-dd".
    static std::string getCurrentDate();
    /// Returns the current date as "dd/MM/yyyy".
    static std::string GetCurrentDateLocal();
    /// Returns the current date and time in the format that `ReadDateTime` reads.
    static std::string getCurrentDateTime();
    /// Returns the current date and time as "dd/MM/yyyy HH:mm:ss".
    static std::string getCurrentDateTimeWhole();
    /// Returns whether less than `span` has passed since the time `since`. A time up to a day in the future
    /// counts, too, because the player may have changed the time zone.
    static bool isWithin(std::chrono::hours span, LocalTime since);

    // --- Dates and texts

    /// Converts an instant to local time. Returns the epoch if the instant is outside the years 1 to 9999.
    static LocalTime GetDateTimeFromUnixTimeStampInMilliseconds(int64_t instant);
    /// Returns the UTC day of an instant as "dd/MM/yyyy".
    static std::string utcDay(int64_t instant);
    /// Returns a date and time in the usual format, "yyyy-MM-dd HH:mm:ss".
    static std::string DateTimeText(LocalTime time);
    /// Reads a text like "yyyy-MM-dd HH:mm:ss" or "yyyy-MM-dd".
    static std::optional<LocalTime> ReadDateTime(std::string_view text);
    /// Reads a date and time in any of many formats. If the first number could be the day or the month, it is
    /// the day.
    static std::optional<LocalTime> GetParsedTime(std::string_view text);
    /// Returns the number of calendar days from the first date to the second, or 0 if a date can't be read.
    static int getDayOfYearDifference(std::string_view earlier, std::string_view later);

    // --- Time left

    /// Returns the time until the expiry as "days:hours:minutes". Returns "1" if the expiry has passed, and
    /// "0" if there is none.
    static std::string GetValidTime(int64_t expiry);
    /// Returns the time left as a text for the player, such as "3d 5h left" or "20m left". Returns "0" if no
    /// time is left.
    static std::string GetInTimeFormat(const std::string& days, const std::string& hours,
                                       const std::string& minutes);
    /// Returns a duration like "3h 5m", or "5m 20s" if it is below an hour. Days are left out: 25 hours are
    /// "1h 0m".
    static std::string GetinTimeFormat(std::chrono::milliseconds duration);

    // --- Stopwatch, one for the whole app

    static void StartStopwatch();
    static void StopStopwatch();
    static std::chrono::milliseconds GetStopTimespan();
};
