/*
 * Lists the states of the money box popup: partly filled, full and broken. A shared helper makes
 * the store, saves a successful answer with the box, and only then makes the popup and advances
 * it.
 */
#include "app/ScreenRows.h"
#include "rewards/piggy/PiggyBankPopUp.h"
#include "rewards/piggy/SavedPiggyBank.h"
#include "store/DearStore.h"

namespace {

PiggyBankPopUp& openBox(const PiggyBanks::Box& shown) {
    app().make<DearStore>();
    PiggyBank box{.coins = shown.coins, .capacity = shown.capacity};
    // Both banks get the same box, so `currentBank` can be 1 or 2 without changing the contents.
    savedPiggyBank().SetSavedPiggyBankData(
        PiggyBankResponseData{.data = PiggyBanksData{.currentBank = shown.number, .bank1 = box, .bank2 = box},
                              .code = 200,
                              .isSuccess = true,
                              .sku1 = "a",
                              .sku2 = "b"});
    auto& popup = app().make<PiggyBankPopUp>();
    // Twenty steps of 0.1 advance the popup by 2.
    for (int i = 0; i < 20; ++i) app().tick(0.1, 0);
    return popup;
}

const ScreenRows piggyScreens{
    {"PiggyBankPopUp", [] { openBox({.number = 1, .coins = 32450, .capacity = 50000}); }},
    {"PiggyBankPopUp/Full",
     [] {
         openBox({.number = 2, .coins = 200000, .capacity = 200000})
             .note.term("money_box_in_shop", {{"X", "90,000"}});
     }},
    {"PiggyBankPopUp/Broken",
     [] {
         auto& popup = openBox({.number = 1, .coins = 50000, .capacity = 50000});
         popup.breakBtn.hide();
         popup.isBroken = true;
         // One more step lets the popup react to `isBroken`.
         app().tick(0.1, 0);
     }},
};

} // namespace
