#pragma once

#include "server/records/PlainRequest.h"

/// Puts a message from the caller into the inbox of the friend whose push token he shows: `push/I/<uid>`.
PlainAnswerer relayMessage;
