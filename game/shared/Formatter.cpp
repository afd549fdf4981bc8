#include "shared/Formatter.h"

#include "platform/App.h"
#include "platform/Characters.h"
#include "platform/Device.h"
#include "shared/prefs/SettingsPrefs.h"

#include <charconv>

namespace {

struct Unit {
    uint64_t size;
    char suffix;
};
constexpr Unit units[] = {{1'000, 'K'}, {1'000'000, 'M'}, {1'000'000'000, 'B'}};

/// An amount of coins or gems in its largest unit (K, M, B), rounded to hundredths of that unit.
struct ShortAmount {
    bool negative;
    uint64_t magnitude;
    const Unit* unit = nullptr; ///< null if the amount is smaller than the smallest unit
    uint64_t hundredths = 0;

    explicit ShortAmount(int64_t amount)
        : negative(amount < 0), magnitude(negative ? -uint64_t(amount) : amount) {
        for (auto& each : units)
            if (magnitude >= each.size) unit = &each;
        if (!unit) return;
        auto wholeUnits = magnitude / unit->size, rest = magnitude % unit->size;
        hundredths = wholeUnits * 100 + (rest * 100 + unit->size / 2) / unit->size; // rounds to the nearest
    }
    std::string text(int decimals) const {
        auto text = (negative ? "-" : "") + std::to_string(hundredths / 100);
        auto fraction = std::to_string(100 + hundredths % 100).substr(1); // two digits, with a leading zero
        if (decimals > 0) text += app().device().numbers.point + fraction.substr(0, decimals);
        return text + unit->suffix;
    }
};

/// Shortens amounts from 10,000 on, for example to "12.35K". If `useNextUnit` is true, 1000K becomes 1M.
std::string abbreviate(int64_t amount, bool useNextUnit) {
    ShortAmount number(amount); // in its largest unit (K, M, B), rounded to hundredths of that unit
    constexpr int LargestFullAmount = 9999; // negative amounts are shortened from 1,000 on
    if (!number.unit || (amount >= 1 && amount <= LargestFullAmount)) return std::to_string(amount);
    bool isThousandUnits = number.hundredths == 1000 * 100,
         isLargestUnit = number.unit == std::end(units) - 1;
    if (useNextUnit && isThousandUnits && !isLargestUnit) { // 1M instead of 1000K
        ++number.unit;
        number.hundredths = 100;
    }
    if (number.hundredths % 100 == 0) return number.text(0);
    return number.text(number.hundredths % 10 == 0 ? 1 : 2);
}

/// Returns the amount with the separators of the device's region. With `lakhs`, as in India, all groups
/// except the last have two digits.
std::string allDigits(int64_t amount) {
    auto& numbers = app().device().numbers;
    auto text = std::to_string(amount);
    int firstDigit = amount < 0 ? 1 : 0;
    for (int position = int(text.size()) - 3; position > firstDigit; position -= numbers.lakhs ? 2 : 3)
        text.insert(position, numbers.group);
    return text;
}

} // namespace

std::string Formatter::FormatName(std::string_view name) { return FormatName(name, NAME_MAX_LENGTH, true); }

std::string Formatter::FormatName(std::string_view name, int length, bool ellipses) {
    std::string cut(firstCharacters(name, length));
    if (ellipses && cut.size() < name.size()) cut += "...";
    return cut;
}

std::string Formatter::AbbreviateNumber(int64_t amount) {
    return Prefs::IsCoinsNumeralValueOn ? allDigits(amount) : abbreviate(amount, true);
}

/// Shortens amounts from 1,000 on, unless the player has chosen to see all digits.
std::string Formatter::AbbreviateNumberInit(int64_t amount) {
    if (Prefs::IsCoinsNumeralValueOn) return allDigits(amount);
    if (amount <= 999) return std::to_string(amount);
    // Shows no more decimals than needed: 2M, 1.5M, 1.23M. Tiny remainders don't count: 2,000,000,001 becomes
    // 2B, not 2.00B.
    ShortAmount number(amount); // in its largest unit (K, M, B), rounded to hundredths of that unit
    constexpr int SignificantDigits = 7;
    char digits[32];
    auto end = std::to_chars(digits, std::end(digits), double(amount) / double(number.unit->size),
                             std::chars_format::general, SignificantDigits);
    std::string_view exact(digits, end.ptr - digits);
    auto point = exact.find('.');
    // Only ten million units or more are written with an exponent. Their decimals don't matter.
    bool isWhole = point == exact.npos || exact.find('e') != exact.npos;
    if (isWhole) return number.text(0);
    auto decimals = exact.size() - point - 1;
    return number.text(decimals > 1 ? 2 : 1);
}

std::string Formatter::DefaultFormatNumber(int64_t amount) { return abbreviate(amount, false); }

std::string Formatter::FullNumber(int64_t amount) { return allDigits(amount); }
