#pragma once

#include <string>

/// What the device has stored of the account that it plays with.
namespace StoredAccount {

/// When the game is started with another server than the last time: puts aside what belongs to that one, and
/// takes out what belongs to this one. A server that is new to it finds what was played offline, and no more.
void followServer();
/// The server doesn't know the account any more: only what was played offline stays, for the next one.
void keepOnlyOfflinePlay();
/// What was chosen before there was an account stays chosen with it.
void handChoicesTo(const std::string& uid);

} // namespace StoredAccount
