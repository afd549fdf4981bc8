#include "app/ScreenRows.h"
#include "rewards/chests/ChestRewardUI.h"
#include "shared/prefs/ShopPrefs.h"
#include "shared/session/Tutorials.h"
#include "store/assets/AssetsManager.h"

namespace {

constexpr int All = 99;

/// Opens a chest, and then shows the first `dealt` of the cards in it.
void openChest(const char* type, OpenedChest brought, int dealt) {
    tutorials().SetTutorial(false);
    tutorials().SetTutorial2(false);
    Prefs::ActiveAssetStore = true;
    assetsManager().GetAssetStoreData();
    for (int i = 0; i < 20; ++i) app().tick(0.1, 0);
    for (auto& [id, reward] : brought.assets)
        assetsManager().UpdateUserAssets(std::atoi(id.c_str()), reward.gainedPieces, reward.lockedStatus);
    auto& screen = app().make<ChestRewardUI>(type);
    screen.setContents(brought);
    if (dealt > 0) screen.ChestOpenButton.press();
    if (dealt == All) screen.back();
    for (int card = 1; card < dealt && dealt != All; ++card) {
        while (!screen.ChestOpenButton.press()) app().tick(0.1, 0);
    }
    // Stops the animations for the screenshot.
    for (auto* step : {"OnClick_ChestBox", "LerpCard__ToProfile", "Empty"}) screen.cancel(step);
}

const OpenedChest rich{.coins = 18400,
                       .gems = 12,
                       .assets = {{"8", {18, AssetConfig::Locked}},
                                  {"23", {9, AssetConfig::Locked}},
                                  {"48", {14, AssetConfig::ForSale}}}};

const ScreenRows chestRewardScreens{
    {"ChestRewardUI", [] { openChest("gm", rich, 0); }},
    {"ChestRewardUI/Asset", [] { openChest("p", rich, 1); }},
    {"ChestRewardUI/Complete", [] { openChest("e", rich, 3); }},
    {"ChestRewardUI/Coins", [] { openChest("m", rich, 4); }},
    {"ChestRewardUI/All", [] { openChest("gm", rich, All); }},
};

} // namespace
