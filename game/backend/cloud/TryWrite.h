#pragma once

#include "backend/cloud/DatabaseReference.h"

/// Writes `value` only if the stored value still equals `expected`.
void tryWrite(Session& session, const Path& path, const Json& expected, const Json& value, Object* owner,
              std::function<void(bool written, const Snapshot& present)> done);
