#include "rewards/chests/SlotPopup.h"

#include "platform/Numbers.h"
#include "rewards/chests/ChestSlots.h"
#include "rewards/chests/HomeSlot.h"
#include "shared/GameTerms.h"
#include "shared/services/ShopRedirection.h"
#include "store/assets/AssetsManager.h"

namespace {

std::string rangeText(const ChestRewardRange& range) {
    auto least = std::to_string(range.lowerValue), most = std::to_string(range.uperValue);
    return least == most ? most : least + " - " + most;
}

/// Shows how many coins, gems or pieces a chest can contain. Hidden if it can't contain any.
void showRange(Text& label, const ChestRewardRange& range) {
    label.show(range.uperValue > 0);
    label = rangeText(range);
}

} // namespace

SlotPopup::SlotPopup(int slot) : PopupAnimation("SlotPopup"), SlotId(slot) {
    UnclockBtn.onClick = [this] { chestSlots().StartUnLock_Slot_Cloud(SlotId); };
    AdsButton.onClick = [this] { chestSlots().WatchAds(SlotId, adLoadingObj); };
    PurchaseBtn.onClick = [this] { openSlot_withPurchase(); };
    closeBtn.onClick = [this] { ClosePopup(); };
    if (auto* chest = chestSlots().chestIn(slot)) InitSlot_OnPopup(*chest);
    chestSlots().callback_OnSlotDataFetch.connect(this, [this] { EnableBtn_OnStatus(); });
    EnableBtn_OnStatus();
}

void SlotPopup::InitSlot_OnPopup(const ChestSlotConfig& chest) {
    chestNumber = chest.number;
    // Despite its name, `betCountryname` is the number of the city where the chest was won.
    BetName.term(cityTerm(chest.betCountryname));
    city = numberOf<int>(chest.betCountryname).value_or(-1);
    chestName.term(chestTerm(chest.chestType) + std::string("_title"));
    chestType = chest.chestType;
    showRange(CoinGem, chest.rewards.coins); // the least and the most that the chest can contain
    showRange(GemsTxt, chest.rewards.gems);

    ChestRewardRange pieces; // the sum for all items
    for (auto& [id, range] : chest.rewards.pieces) {
        pieces.lowerValue += range.lowerValue;
        pieces.uperValue += range.uperValue;
        auto* asset = assetsManager().GetAssetByID(numberOf<int>(id).value_or(0));
        if (!asset) continue;
        auto& item = finds.add();
        item.Init(*asset);
        item.range = rangeText(range);
        item.range.show();
    }
    AssetPiece.show(pieces.uperValue > 0);
    AssetPiece.term("X_pieces", {{"x", rangeText(pieces)}});
    purchaseGem = std::to_string(chest.pricePurchase.value); // the price for opening the chest at once
    showDuration(ReduceTime, chest.reduceTime, "Skip", "Skip_minutes"); // the time that a video saves
}

void SlotPopup::EnableBtn_OnStatus() {
    auto* chest = chestSlots().chestIn(SlotId);
    bool isSameChest = chest && chest->number == chestNumber;
    // Closes the popup if the chest was opened, or if it can now be opened in its slot.
    if (!isSameChest || chest->status == ChestSlotConfig::Ready) {
        if (!leaving) HideAnim();
        return;
    }
    int videosBefore = std::exchange(videosLeft, chest->num_video);
    bool wasLastVideo = videosBefore > 0 && videosLeft == 0;
    if (wasLastVideo) return HideAnim(); // no other video can shorten the unlocking
    isUnlocking = chest->status == ChestSlotConfig::Unlocking;
    UnclockBtn.show(!isUnlocking);
    AdsButton.show(ChestSlots::canReduce(*chest));
    if (!isUnlocking) showDuration(Opentime, chest->lockTime, "X_hours", "X_minutes");
    secondHand = {}; // shows the new time in the next frame
}

void SlotPopup::frame() {
    PopupAnimation::frame();
    auto* chest = chestSlots().chestIn(SlotId);
    if (chest && isUnlocking && secondHand.updateSecond())
        Opentime = timeLeftText(ChestSlots::RemainTime(*chest), TimeForms::Whole);
}

void SlotPopup::openSlot_withPurchase() {
    auto* chest = chestSlots().chestIn(SlotId);
    if (!chest || !requireBalance(ShopRedirection::Currency::Gems, chest->pricePurchase.value)) return;
    chestSlots().PurchaseSlot_Cloud(SlotId);
}
