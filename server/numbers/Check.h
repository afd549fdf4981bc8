#pragma once

#include "server/records/Change.h"

/// Checks a value in a file of settings. Throws a `Refusal` with the text `what` if the value is invalid.
inline void require(bool holds, const std::string& what) {
    if (!holds) throw Refusal(what);
}
