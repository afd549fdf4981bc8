#include "app/ScreenRows.h"
#include "match/SomeStrikers.h"
#include "shared/prefs/ShopPrefs.h"
#include "shared/session/Tutorials.h"
#include "shared/session/UserPrefs.h"
#include "store/SomeAssets.h"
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

void openItemPopup(int item, AssetType type) {
    installThreeStrikers();
    openStore();
    app().make<AssetsPopup>(item, type, AssetOffer::Seller::Store);
}

const ScreenRows pageScreens{
    {"AssetStoreUI", openStore},
    {"AssetInfo", [] { app().make<AssetInfo>(); }},
    {"AssetInfo/Use", [] { app().make<AssetInfo>().ForwardArrow.onClick(); }},
    {"AssetsPopup", [] { openItemPopup(SomeAssets::Sherwood, AssetType::THEME); }},
    {"AssetsPopup/Striker", [] { openItemPopup(SomeAssets::Blaze, AssetType::STRIKER); }},
    {"AssetsPopup/Frame", [] { openItemPopup(SomeAssets::DefaultFrame, AssetType::FRAME); }},
};

} // namespace
