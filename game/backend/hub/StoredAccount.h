#pragma once

#include <string>

/// Manages the account data that is stored on this device.
namespace StoredAccount {

/// Replaces the stored data if the app is started with another server than the last time. The old server's
/// data is put aside, and the new server's data is restored. A server that is used for the first time gets
/// only the results of offline play.
void followServer();
/// Deletes the stored data of an account that the server no longer knows. The results of offline play are
/// kept for the next account.
void keepOnlyOfflinePlay();
/// Gives the account `uid` the settings that the player chose before having an account.
void handChoicesTo(const std::string& uid);

} // namespace StoredAccount
