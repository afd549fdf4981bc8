#include "app/ScreenRows.h"
#include "match/SomeStrikers.h"
#include "shared/prefs/ShopPrefs.h"
#include "shared/session/Tutorials.h"
#include "shared/session/UserPrefs.h"
#include "store/assets/AssetsManager.h"
#include "store/page/AssetInfo.h"
#include "store/page/AssetStoreUI.h"
#include "store/page/AssetsPopup.h"

namespace {

void openStore() {
    tutorials().SetTutorial(false);
    tutorials().SetTutorial2(false);
    Prefs::ActiveAssetStore = true;
    userPrefs().TabNumber = TabNumber::Strikers;
    app().scenes().load("MainMenu_NewUI");
    app().tick(0.1, 0);
    assetsManager().GetAssetStoreData();
    for (int i = 0; i < 20; ++i) app().tick(0.1, 0);
}

void openPopup(int id, AssetType type) {
    haveSomeStrikers();
    openStore();
    app().make<AssetsPopup>(id, type, AssetOffer::Seller::Store);
}

const ScreenRows pageScreens{
    {"AssetStoreUI", openStore},
    {"AssetInfo", [] { app().make<AssetInfo>(); }},
    {"AssetInfo/Use", [] { app().make<AssetInfo>().ForwardArrow.onClick(); }},
    {"AssetsPopup", [] { openPopup(23, AssetType::THEME); }},
    {"AssetsPopup/Striker", [] { openPopup(79, AssetType::STRIKER); }},
    {"AssetsPopup/Frame", [] { openPopup(77, AssetType::FRAME); }},
};

} // namespace
