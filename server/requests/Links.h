#pragma once

#include "server/records/PlainRequest.h"

/// Keeps the invite link of the request, and answers the path of its short one.
PlainAnswerer shortenLink;
/// Answers the invite link for such a path. Who is invited may have no account yet, so anybody may ask.
PlainAnswerer longLink;
