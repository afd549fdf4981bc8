#pragma once

#include "platform/Reply.h"

/// Sends the server everything that was played on this device. Call this before deleting the data on the
/// device. `done` gets true if the server has all of it.
void uploadResults(Reply<bool> done, int triesLeft = 1);
