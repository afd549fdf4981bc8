#include "app/ScreenRows.h"
#include "rewards/piggy/PiggyBankPopUp.h"
#include "rewards/piggy/SavedPiggyBank.h"
#include "store/DearStore.h"

namespace {

PiggyBankPopUp& open(int number, int coins, int full) {
    app().make<DearStore>();
    PiggyBank box{coins, full};
    savedPiggyBank().SetSavedPiggyBankData(
        PiggyBankResponseData{.data = PiggyBanksData{.currentBank = number, .bank1 = box, .bank2 = box},
                              .code = 200,
                              .isSuccess = true,
                              .sku1 = "a",
                              .sku2 = "b"});
    auto& popup = app().make<PiggyBankPopUp>();
    for (int i = 0; i < 20; ++i) app().tick(0.1, 0);
    return popup;
}

const ScreenRows piggyScreens{
    {"PiggyBankPopUp", [] { open(1, 32450, 50000); }},
    {"PiggyBankPopUp/Full",
     [] {
         open(2, 200000, 200000).note.term("money_box_in_shop", {{"X", "90,000"}});
     }},
    {"PiggyBankPopUp/Broken",
     [] {
         auto& popup = open(1, 50000, 50000);
         popup.breakBtn.hide();
         popup.isBroken = true;
         app().tick(0.1, 0);
     }},
};

} // namespace
