#pragma once

#include <cstdint>

/// In milliseconds, as instants are counted.
namespace Span {

constexpr int64_t Second = 1000, Minute = 60 * Second, Hour = 60 * Minute, Day = 24 * Hour;

} // namespace Span
