#pragma once

#include "backend/cloud/Session.h"
#include "platform/App.h"
#include "platform/Signal.h"

/// `RemoteConfigManager` loads the developers' settings from the server and copies them into the preferences
/// that `configMirrors` lists. It loads them once in each run, and again if the server's settings have
/// changed. The game doesn't wait for them: until then, a preference has its last copy or its default.
///
/// Keys that aren't in `configMirrors` are read from `cloud().config`.
class RemoteConfigManager : public Object {
public:
    RemoteConfigManager() { provide<RemoteConfigManager>(*this); }

    void initializeRemoteConfig();

    /// Raised when new settings have been copied. Features such as the sales and the asset store then read
    /// their own keys.
    Event<> onCopied;
    /// Raised with the version of a level file on the server that is newer than the stored one.
    /// `Prefs::FileName` has the file's name.
    Event<int> onNewLevelFile;
    /// If this is "A", the result screen of a level leads to the next level. Otherwise it leads back to the
    /// map.
    std::string AB_TEST = "A";

private:
    void FetchDataAsync(const std::string& numbers);
    void remoteConfigResponse();
    void copyForThisRun();
    void checkLevelFile();

    Listening line;
};
