#pragma once

#include <cstdint>

// A guest can't play friends for more than he was given or has won online: the server would refuse.

bool isBeyondGuest(int64_t fee);
/// The same, and he is told.
bool refusesGuest(int64_t fee);
