#pragma once

#include <cstdint>
#include <string>

/// The clock that countdowns use, in Unix milliseconds: the server's, or the device's where none is known.
int64_t serverNow();

/// The day that it is there, by which the counts of a day are kept here: "dd/MM/yyyy".
std::string serverDay();

/// How a countdown reads. Each place has its own form.
struct TimeForm {
    /// What stands behind days, hours, minutes and seconds. The first that has something takes all above it.
    const char* units[4];
    int least; ///< so many of the last units are shown also where they are 0
    int most = 3;
    bool twoDigits = true;
    char between = ' ';
};
namespace TimeForms {
inline constexpr const char* None = nullptr;
/// "01:29:59", with all its hours however many there are
inline constexpr TimeForm Clock{.units = {None, "", "", ""}, .least = 3, .between = ':'};
/// "03h 59m 07s"
inline constexpr TimeForm Whole{.units = {None, "h", "m", "s"}, .least = 3};
/// "26h 03m", "00h 05m"
inline constexpr TimeForm Minutes{.units = {None, "h", "m", None}, .least = 2};
/// "05h", "12m", "09s"
inline constexpr TimeForm Largest{.units = {None, "h", "m", "s"}, .least = 1, .most = 1};
/// "5h 3m 20s", "3m 5s"
inline constexpr TimeForm Tasks{.units = {None, "h", "m", "s"}, .least = 2, .twoDigits = false};
/// "3h 7m", "5m 9s"
inline constexpr TimeForm Tab{.units = {None, "h", "m", "s"}, .least = 2, .most = 2, .twoDigits = false};
/// "2D 5h", "5h 7m"
inline constexpr TimeForm League{.units = {"D", "h", "m", None}, .least = 2, .most = 2, .twoDigits = false};
/// "5h", "7m"; whole days have words of their own
inline constexpr TimeForm LeagueCard{
    .units = {None, "h", "m", None}, .least = 1, .most = 1, .twoDigits = false};
/// "02d 05h 09m", "03h 07m", "05m"
inline constexpr TimeForm Tournament{.units = {"d", "h", "m", None}, .least = 1};
} // namespace TimeForms

/// A second that has begun counts, so that "00:00:01" is the last one. What is over shows zeros.
std::string timeLeftText(int64_t milliseconds, const TimeForm& form = TimeForms::Clock);

/// The term for so many days, X.
inline const char* daysTerm(int64_t days) { return days == 1 ? "One_day" : "X_days"; }

/// Tells whoever counts down when to look again: once in each second of the server's clock.
class SecondHand {
public:
    bool hasMoved();

private:
    int64_t second = -1;
};
