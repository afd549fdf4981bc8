#include "shared/Ranks.h"
#include "shared/prefs/PrefsTables.h"
#include "store/assets/AssetPrefs.h"
#include "store/assets/AssetsManager.h"

void installAssets(App& app) {
    prefsTables().add(Prefs::assetRows);
    auto& assets = app.make<AssetsManager>();
    afterSignIn().add(AfterSignIn::DeleteAssets, [&](auto&) { assets.ClearMasterAssetData(); });
    afterSignIn().add(AfterSignIn::Assets, [&](auto&) { assets.GetAssetStoreData(); });
    afterSignedInStart().add(AfterSignIn::Assets, [&](bool) { assets.GetAssetStoreData(); });
    steps<DataDeletion>().add(DataDeletion::Assets, [&] { assets.LogOut(); });
}
