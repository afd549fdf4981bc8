#pragma once

#include "server/records/Change.h"

/// What a signed-in game calls by name. The reply's `s` and `m` say how it went; a `Refusal` fails the call.
using Function = Json(Change&, const Caller&, const Json& arguments);

/// The reply of a function that has done what was asked, and has nothing more to say.
inline Json success() { return {{"s", true}, {"m", 200}}; }
