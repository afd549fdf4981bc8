#pragma once

#include "shared/CommonUtill.h"

#include <algorithm>
#include <charconv>

// Numbers that come from outside, however large they are.

/// 500, 99.5
inline std::string amountText(double amount) {
    return CommonUtill::Get_RoundValue(float(std::clamp(amount, -1e12, 1e12)));
}

/// 12.50
inline std::string twoDecimals(double amount) {
    char text[32];
    auto held = std::clamp(amount, -1e12, 1e12);
    return {text, std::to_chars(text, std::end(text), held, std::chars_format::fixed, 2).ptr};
}
