#include "app/ScreenRows.h"
#include "records/MultiplayerStats_Node.h"
#include "rewards/chests/ChestSlots.h"
#include "rewards/chests/SlotPopup.h"
#include "shared/prefs/ShopPrefs.h"
#include "shared/session/PlayerStats.h"
#include "shared/session/Tutorials.h"
#include "shared/session/UserPrefs.h"
#include "shell/home/HomePage.h"
#include "store/assets/AssetsManager.h"

namespace {

ChestSlotConfig chest(const char* type, const char* city, ChestSlotConfig::Status status) {
    ChestSlotConfig chest{.lockTime = 720,
                          .num_video = 2,
                          .pricePurchase = {"g", 20},
                          .rewards = {{2500, 6000}, {2, 5}, {}},
                          .reduceTime = 180,
                          .status = status,
                          .chestType = type,
                          .betCountryname = city,
                          .unlockTime = 11 * 3600000 + 59 * 60000,
                          .number = 3};
    for (auto* id : {"10", "20", "34"}) chest.rewards.pieces[id] = {8, 18};
    return chest;
}

void openPage(TextMap<ChestSlotConfig> slots) {
    tutorials().SetTutorial(false);
    tutorials().SetTutorial2(false);
    Prefs::ActiveAssetStore = true;
    chestSlots().slots = std::move(slots);
    assetsManager().BetCityData =
        readRecordText<BetDataClass>(R"({"0":{"c":"p","u":1},"1":{"c":"e","u":1},"2":{"c":"m","u":1},)"
                                     R"("3":{"c":"gm","u":1},"4":{"c":"gm","u":1}})")
            .value();
    onlineStats().totalCoins = 100000000;
    userPrefs().TabNumber = TabNumber::Chests;
    app().scenes().load("MainMenu_NewUI");
    app().tick(0.1, 0);
    assetsManager().GetAssetStoreData();
    for (int i = 0; i < 20; ++i) app().tick(0.1, 0);
}

void openPopup(ChestSlotConfig::Status status) {
    openPage({{"0", chest("gm", "3", status)}});
    app().make<SlotPopup>(0);
}

const ScreenRows chestsScreens{
    {"SlotManager",
     [] {
         openPage({{"0", chest("e", "1", ChestSlotConfig::Ready)},
                   {"1", chest("m", "2", ChestSlotConfig::Unlocking)},
                   {"2", chest("gm", "3", ChestSlotConfig::Locked)}});
     }},
    {"SlotManager/Empty",
     [] {
         openPage({{"1", chest("p", "0", ChestSlotConfig::Locked)}});
     }},
    {"SlotPopup", [] { openPopup(ChestSlotConfig::Locked); }},
    {"SlotPopup/Unlocking", [] { openPopup(ChestSlotConfig::Unlocking); }},
};

} // namespace
