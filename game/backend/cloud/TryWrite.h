#pragma once

#include "backend/cloud/DatabaseReference.h"

/// Writes `value` only if the stored value still equals `expected`. `done` gets whether it was written, and
/// the value that is stored now.
void tryWrite(Session& session, const Path& place, const Json& expected, const Json& value, Object* owner,
              std::function<void(bool written, const Snapshot& present)> done);
