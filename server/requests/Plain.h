#pragma once

#include "server/records/PlainRequest.h"

/// 404 for a path that nobody answers.
PlainAnswerer answerPlain;
