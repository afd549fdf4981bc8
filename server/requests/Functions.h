#pragma once

#include "server/records/Function.h"

/// Returns the server function with this name, or null if there is none.
Function* findFunction(std::string_view name);
