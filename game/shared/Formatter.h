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

    /// Formats an amount in short form: 9999, 12.35K, 2.5M
    static std::string AbbreviateNumber(int64_t amount);
    /// Formats an amount in an even shorter form, for popups and store cards: 999, 1.23K, 2M
    static std::string AbbreviateNumberInit(int64_t amount);
    /// Like `AbbreviateNumber`, but always uses the short form, even if the player prefers full numbers. A
    /// rounded 1000K isn't turned into 1M.
    static std::string DefaultFormatNumber(int64_t amount);
    /// Formats an amount with all digits and separators, regardless of the player's preference: 12,350
    static std::string FullNumber(int64_t amount);
};
