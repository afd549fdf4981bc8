#pragma once

#include "backend/cloud/Session.h"
#include "platform/App.h"
#include "platform/Signal.h"

/// Fetches the makers' switches and numbers once a run, and again where the server comes back with others,
/// and copies them into the preferences that mirror them (`configMirrors`). Nobody waits for that: a
/// preference holds its last copy, or its own default.
///
/// Keys that no preference mirrors are read from `cloud().config`.
class RemoteConfigManager : public Object {
public:
    RemoteConfigManager() { provide<RemoteConfigManager>(*this); }

    void initializeRemoteConfig();

    /// New values have been copied: the time for the sales and the asset store to read their own keys.
    Event<> onCopied;
    /// The server has a level file of that version, newer than the stored one; `Prefs::FileName` names it.
    Event<int> onNewLevelFile;
    /// "A": a level's result leads to the next level. Anything else: back to the map.
    std::string AB_TEST = "A";

private:
    void FetchDataAsync(const std::string& numbers);
    void remoteConfigResponse();
    void copyForThisRun();
    void checkLevelFile();

    Listening line;
};
