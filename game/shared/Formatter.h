#pragma once

#include <cstdint>
#include <string>
#include <string_view>

/// Formats names and amounts for the screen.
struct Formatter {
    static constexpr int NAME_MAX_LENGTH = 7;

    /// Shortens a name to `NAME_MAX_LENGTH` characters, followed by "...".
    static std::string FormatName(std::string_view name);
    /// Shortens a name to `length` characters. Appends "..." if `ellipses` is true.
    static std::string FormatName(std::string_view name, int length, bool ellipses);

    // Amounts of coins, gems and prizes. If the player prefers full numbers, the first two functions return
    // all digits.

    /// Shortens amounts from 10,000 on: 9999, 12.35K, 2.5M
    static std::string AbbreviateNumber(int64_t amount);
    /// Formats an amount for popups and store cards. Unlike `AbbreviateNumber`, this function also shortens
    /// amounts from 1,000 to 9,999: 999, 1.23K, 2.5M
    static std::string AbbreviateNumberInit(int64_t amount);
    /// Shortens amounts like `AbbreviateNumber`, but ignores the player's preference for full numbers.
    /// Another difference: 999,999 becomes 1000K, not 1M.
    static std::string DefaultFormatNumber(int64_t amount);
    /// Formats an amount with all digits and separators, regardless of the player's preference: 12,350
    static std::string FullNumber(int64_t amount);
};
