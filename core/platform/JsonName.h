#pragma once

#include <nlohmann/json_fwd.hpp>

/// The JSON tree of the whole game, by name only: all that a header may know of it, since the library takes
/// seconds to compile. It keeps the order of keys: some stored records rely on it.
using Json = nlohmann::ordered_json;
