#pragma once

#include "server/records/Change.h"

/// For what a file of numbers must keep to: refuses it by name when it doesn't.
inline void require(bool holds, const std::string& what) {
    if (!holds) throw Refusal(what);
}
