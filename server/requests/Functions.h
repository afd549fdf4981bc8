#pragma once

#include "server/records/Function.h"

/// Null for a name that none has.
Function* findFunction(std::string_view name);
