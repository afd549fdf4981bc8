#pragma once

#include "backend/cloud/DatabaseReference.h"

/// Writes a value if what lies there is still the `expected` one. Tells whether it has, and what lies there
/// now.
void tryWrite(Session& session, const Path& place, const Json& expected, const Json& value, Object* owner,
              std::function<void(bool written, const Snapshot& present)> done);
