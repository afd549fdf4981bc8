#pragma once

#include "shared/CommonUtill.h"

#include <algorithm>
#include <charconv>

// These functions format numbers from the tournament partner. Extreme numbers are limited first.

/// Formats an amount without needless decimals, such as "500" or "99.5".
inline std::string amountText(double amount) {
    return CommonUtill::Get_RoundValue(float(std::clamp(amount, -1e12, 1e12)));
}

/// Formats an amount with two decimals, such as "12.50".
inline std::string twoDecimals(double amount) {
    char text[32];
    auto limited = std::clamp(amount, -1e12, 1e12);
    return {text, std::to_chars(text, std::end(text), limited, std::chars_format::fixed, 2).ptr};
}
