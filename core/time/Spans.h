#pragma once

#include <cstdint>

/// Lengths of time in milliseconds.
namespace Span {

constexpr int64_t Second = 1000, Minute = 60 * Second, Hour = 60 * Minute, Day = 24 * Hour;

} // namespace Span
