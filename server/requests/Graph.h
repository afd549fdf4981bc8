#pragma once

#include "server/records/PlainRequest.h"

/// The social network of test accounts, under "/graph/". A server without any answers 404 to everything.
///
///     GET   accounts                 {data: [{id, name}]}
///     GET   <id>/picture             its bytes
///     POST  login {id, token}        the token, which the device has made, stands for that account
///     POST  logout {token}           not any more
///
/// With "access_token" in the query, and 401 for one that is nobody's:
///
///     GET   me                       {id, first_name}
///     GET   me/friends               {data: [{id, name}]}
///     GET   me/picture
namespace Graph {
PlainAnswerer read, login, logout;
}
