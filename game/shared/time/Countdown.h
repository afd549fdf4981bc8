#pragma once

#include <cstdint>
#include <string>

/// Returns the current time for countdowns, in Unix milliseconds. This is the server's time, or the device's
/// if the server's isn't known.
int64_t serverNow();

/// Returns the current day on the server as "dd/MM/yyyy". The app uses this day to count, for example, the
/// videos watched today.
std::string serverDay();

/// Defines the text format of the time that a countdown has left. Different screens use different formats.
struct TimeFormat {
    /// Suffixes for days, hours, minutes and seconds; null for a unit that isn't shown. If days aren't shown,
    /// they are counted as hours: 26h instead of 1d 2h.
    const char* units[4];
    int minUnits; ///< how many of the smallest units are shown even if they are 0
    int maxUnits = 3;
    bool twoDigits = true;
    char separator = ' ';
};
namespace TimeForms {
inline constexpr const char* None = nullptr;
/// Format "01:29:59". The hours can exceed 24.
inline constexpr TimeFormat Clock{.units = {None, "", "", ""}, .minUnits = 3, .separator = ':'};
/// Format "03h 59m 07s".
inline constexpr TimeFormat Whole{.units = {None, "h", "m", "s"}, .minUnits = 3};
/// Format "26h 03m" or "00h 05m".
inline constexpr TimeFormat Minutes{.units = {None, "h", "m", None}, .minUnits = 2};
/// Format "05h", "12m" or "09s".
inline constexpr TimeFormat Largest{.units = {None, "h", "m", "s"}, .minUnits = 1, .maxUnits = 1};
/// Format "5h 3m 20s" or "3m 5s".
inline constexpr TimeFormat Tasks{.units = {None, "h", "m", "s"}, .minUnits = 2, .twoDigits = false};
/// Format "3h 7m" or "5m 9s".
inline constexpr TimeFormat Tab{
    .units = {None, "h", "m", "s"}, .minUnits = 2, .maxUnits = 2, .twoDigits = false};
/// Format "2D 5h" or "5h 7m".
inline constexpr TimeFormat League{
    .units = {"D", "h", "m", None}, .minUnits = 2, .maxUnits = 2, .twoDigits = false};
/// Format "5h" or "7m". If a day or more is left, the league card uses `daysTerm` instead.
inline constexpr TimeFormat LeagueCard{
    .units = {None, "h", "m", None}, .minUnits = 1, .maxUnits = 1, .twoDigits = false};
/// Format "02d 05h 09m", "03h 07m" or "05m".
inline constexpr TimeFormat Tournament{.units = {"d", "h", "m", None}, .minUnits = 1};
} // namespace TimeForms

/// Formats the remaining time of a countdown. Rounds up to whole seconds, so the last second shows
/// "00:00:01". Shows zeros if the time is over.
std::string timeLeftText(int64_t milliseconds, const TimeFormat& format = TimeForms::Clock);

/// Returns the translation key of the text for a number of days.
inline const char* daysTerm(int64_t days) { return days == 1 ? "One_day" : "X_days"; }

/// Limits the updates of a countdown on screen to one per second. `updateSecond` returns true if a new second
/// has begun since its last call.
class SecondHand {
public:
    bool updateSecond();

private:
    int64_t second = -1;
};
