#include "app/ScreenRows.h"
#include "rewards/chests/ChestRewardUI.h"
#include "shared/prefs/ShopPrefs.h"
#include "shared/session/Tutorials.h"
#include "store/assets/AssetsManager.h"

namespace {

const OpenedChest contents{.coins = 18400,
                           .gems = 12,
                           .assets = {{"8", {18, AssetConfig::Locked}},
                                      {"23", {9, AssetConfig::Locked}},
                                      {"48", {14, AssetConfig::ForSale}}}};
constexpr int AllCards = 99;

/// Opens a chest of this kind, and then shows the first `shownCards` of the cards in it.
void openChest(const char* kind, int shownCards) {
    tutorials().SetTutorial(false);
    tutorials().SetTutorial2(false);
    Prefs::ActiveAssetStore = true;
    assetsManager().GetAssetStoreData();
    for (int i = 0; i < 20; ++i) app().tick(0.1, 0);
    for (auto& [id, reward] : contents.assets)
        assetsManager().UpdateUserAssets(std::atoi(id.c_str()), reward.gainedPieces, reward.lockedStatus);
    auto& screen = app().make<ChestRewardUI>(kind);
    screen.setContents(contents);
    if (shownCards > 0) screen.ChestOpenButton.press();
    if (shownCards == AllCards) screen.back();
    for (int card = 1; card < shownCards && shownCards != AllCards; ++card) {
        while (!screen.ChestOpenButton.press()) app().tick(0.1, 0);
    }
    // Stops the animations for the screenshot.
    for (auto* step : {"OnClick_ChestBox", "LerpCard__ToProfile", "Empty"}) screen.cancel(step);
}

const ScreenRows chestRewardScreens{
    {"ChestRewardUI", [] { openChest("gm", 0); }},
    {"ChestRewardUI/Asset", [] { openChest("p", 1); }},
    {"ChestRewardUI/Complete", [] { openChest("e", 3); }},
    {"ChestRewardUI/Coins", [] { openChest("m", 4); }},
    {"ChestRewardUI/All", [] { openChest("gm", AllCards); }},
};

} // namespace
