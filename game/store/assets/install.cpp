#include "shared/Ranks.h"
#include "shared/prefs/PrefsTables.h"
#include "store/assets/AssetPrefs.h"
#include "store/assets/AssetsManager.h"

void installAssets(App& app) {
    prefsTables().add(Prefs::assetRows);
    auto& assets = app.make<AssetsManager>();
    afterSignIn().add(AfterSignIn::AssetsOut, [&](auto&) { assets.ClearMasterAssetData(); });
    afterSignIn().add(AfterSignIn::Assets, [&](auto&) { assets.GetAssetStoreData(); });
    afterReturn().add(AfterSignIn::Assets, [&](bool) { assets.GetAssetStoreData(); });
    steps<Forgetting>().add(Forgetting::Assets, [&] { assets.LogOut(); });
}
