#pragma once

// For source files that open or build a tree. No header includes it.

#include "platform/JsonName.h"

#include <nlohmann/json.hpp>

/// A tree as text without blanks. Bytes that are no UTF-8 are replaced, where `dump` would throw.
inline std::string jsonText(const Json& tree) {
    return tree.dump(-1, ' ', false, Json::error_handler_t::replace);
}
