#pragma once

// Include this only in source files that read or build a JSON tree. Headers use `platform/JsonName.h`.

#include "platform/JsonName.h"

#include <nlohmann/json.hpp>

/// Returns a JSON tree as text without blanks. Bytes that aren't valid UTF-8 are replaced, whereas a plain
/// `dump` would throw.
inline std::string jsonText(const Json& tree) {
    return tree.dump(-1, ' ', false, Json::error_handler_t::replace);
}
