#pragma once

#include "server/records/PlainRequest.h"

/// Puts a message from the caller into a friend's inbox, `push/I/<uid>`. The request must contain the
/// friend's push token.
PlainHandler relayMessage;
