#pragma once

#include "server/records/Change.h"

/// Checks a value in a file of settings. Throws a `Refusal` with the text `problem` if the value is invalid.
inline void require(bool isValid, const std::string& problem) {
    if (!isValid) throw Refusal(problem);
}
