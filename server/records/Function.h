#pragma once

#include "server/records/Change.h"

/// A server function that signed-in clients call by name. The reply has the members `s` (success) and `m`
/// (status code). If the function throws a `Refusal`, the call fails.
using Function = Json(Change&, const Caller&, const Json& arguments);

/// The reply of a function that succeeded and returns no data.
inline Json success() { return {{"s", true}, {"m", 200}}; }
