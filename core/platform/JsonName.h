#pragma once

#include <nlohmann/json_fwd.hpp>

/// The type of all JSON trees. Headers include only this declaration, because the full library takes seconds
/// to compile. `ordered_json` keeps the order of keys, which matters in some stored records.
using Json = nlohmann::ordered_json;
