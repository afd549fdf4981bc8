#pragma once

#include <string>

/// Manages the account data that is stored on this device.
namespace StoredAccount {

/// If the app now uses another server, puts the old server's data aside and restores the data of the new one.
/// The player keeps the results of offline play on both.
void handleServerChange();
/// Deletes the account's data from this device, except the results of offline play.
void keepOnlyOfflinePlay();
/// Gives the account `uid` the settings that the player chose before having an account.
void moveSettingsTo(const std::string& uid);

} // namespace StoredAccount
