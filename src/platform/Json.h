#pragma once

// For source files that open or build a tree. No header includes it.

#include "platform/JsonName.h"

#include <nlohmann/json.hpp>
