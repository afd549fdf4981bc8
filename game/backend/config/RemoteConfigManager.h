#pragma once

#include "backend/cloud/Session.h"
#include "platform/App.h"
#include "platform/Signal.h"

/// `RemoteConfigManager` loads the developers' settings from the server and copies them to preferences. Until
/// they are loaded, the game uses the settings of its last run.
///
/// `configMappings` lists these preferences. All other settings are read from `cloud().config`.
class RemoteConfigManager : public Object {
public:
    RemoteConfigManager() { provide<RemoteConfigManager>(*this); }

    void initializeRemoteConfig();

    /// Raised when new settings have been copied. Features such as the sales and the asset store then read
    /// their own keys.
    Event<> onCopied;
    /// Raised when the server has a newer level file than this device. Passes the new file's version. Its
    /// name is in `Prefs::FileName`.
    Event<int> onNewLevelFile;
    /// If this is "A", the result screen of a level leads to the next level. Otherwise it leads back to the
    /// map.
    std::string AB_TEST = "A";

private:
    void FetchDataAsync(const std::string& version);
    void remoteConfigResponse();
    void applyUnstoredSettings();
    void checkLevelFile();

    Subscription versionListener;
};
