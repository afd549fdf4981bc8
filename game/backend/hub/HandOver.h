#pragma once

#include "platform/Reply.h"

/// Has the server take all that was played here, before the device forgets it; answers whether it has.
void handOver(Reply<bool> done, int triesLeft = 1);
