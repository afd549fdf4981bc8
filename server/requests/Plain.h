#pragma once

#include "server/records/PlainRequest.h"

/// Answers a plain request. The status is 404 if no handler has this path.
PlainHandler answerPlain;
