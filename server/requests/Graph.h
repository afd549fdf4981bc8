#pragma once

#include "server/records/PlainRequest.h"

/// A simulated social network for test accounts, under "/graph/". If the server has no test accounts, it
/// answers all these requests with 404.
///
///     GET   accounts                 {data: [{id, name}]}
///     GET   <id>/picture             the bytes of the picture
///     POST  login {id, token}        makes a token valid for the account `id`; the device chooses the token
///     POST  logout {token}           makes the token invalid
///
/// The following requests need an "access_token" in the query. The answer is 401 if the token is invalid.
///
///     GET   me                       {id, first_name}
///     GET   me/friends               {data: [{id, name}]}
///     GET   me/picture
namespace Graph {
PlainHandler read, login, logout;
}
