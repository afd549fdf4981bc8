#include "backend/config/ConfigPrefs.h"
#include "backend/config/RemoteConfigManager.h"
#include "shared/Ranks.h"
#include "shared/prefs/PrefsTables.h"

void installConfig(App& app) {
    prefsTables().add(Prefs::configRows);
    auto& manager = app.make<RemoteConfigManager>();
    steps<BackendStart>().add(BackendStart::RemoteConfig, [&manager] { manager.initializeRemoteConfig(); });
}
