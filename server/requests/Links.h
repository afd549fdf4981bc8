#pragma once

#include "server/records/PlainRequest.h"

/// Stores the invite link from the request, and returns the path of a short link.
PlainHandler shortenLink;
/// Returns the invite link for the path of a short link. No sign-in is needed, because the invited player may
/// not have an account yet.
PlainHandler longLink;
