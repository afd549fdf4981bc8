#pragma once

#include <nlohmann/json.hpp>

/// The JSON tree of the whole game. It keeps the order of keys: some stored records rely on it.
using Json = nlohmann::ordered_json;
