#pragma once

#include <cstdint>
#include <string>
#include <string_view>

/// How names and amounts read on screen.
struct Formatter {
    static constexpr int NAME_MAX_LENGTH = 7;

    /// A name cut to `NAME_MAX_LENGTH` characters and "...".
    static std::string FormatName(std::string_view name);
    /// A name cut to `length` characters, with "..." where asked for.
    static std::string FormatName(std::string_view name, int length, bool ellipses);

    // Amounts of coins, gems and prizes. Where the player prefers full numbers, the first two give all
    // digits.

    /// 9999, 12.35K, 2.5M
    static std::string AbbreviateNumber(int64_t amount);
    /// The shorter form of popups and store cards: 999, 1.23K, 2M
    static std::string AbbreviateNumberInit(int64_t amount);
    /// As `AbbreviateNumber`, whatever the player prefers, and without stepping up a rounded 1000K.
    static std::string DefaultFormatNumber(int64_t amount);
    /// All digits, whatever the player prefers: 12,350
    static std::string FullNumber(int64_t amount);
};
