#pragma once

#include <nlohmann/json_fwd.hpp>

/// Declares the type of all JSON trees. Headers include only this declaration, because the library takes
/// seconds to compile. The type keeps the order of keys, because some stored records depend on it.
using Json = nlohmann::ordered_json;
