#include "rewards/piggy/PiggyBankPopUp.h"

#include "backend/hub/PurchaseCredits.h"
#include "shared/Formatter.h"
#include "shared/services/Clips.h"
#include "shell/queue/HomePopupQueue.h"
#include "store/purchases/PurchaseManager.h"

PiggyBankPopUp::PiggyBankPopUp() : PopupAnimation("PiggyBankPopUp") {
    breakBtn.onClick = [this] { OnClickBreakNowButton(); };
    closeBtn.onClick = [this] { ClosePopup(); };
    for (auto* event : {&piggyBanks().OnRecievePiggyBankResponseData, &purchases().onChanged})
        event->connect(this, [this] {
            if (!isBroken) refresh();
        });
    // Breaks the money box when the server has credited its purchase.
    purchaseCredits().onPurchaseCredited.connect(this, [this](const std::string& credited) {
        if (credited == box.product) StartBreakAnimation();
    });
    refresh();
}

void PiggyBankPopUp::refresh() {
    auto current = PiggyBanks::box();
    if (!current) return HideAnim();
    box = *current;
    number = box.number;
    filled = box.fillLevel();
    saved = Formatter::AbbreviateNumber(box.coins);
    full = Formatter::AbbreviateNumber(box.capacity);

    auto price = purchases().getPrice(box.product);
    int64_t shopCoins = 0; // coins that the shop sells for the same price
    for (auto& pack : purchases().catalogue(ShopPanel::Coins)->extra_params.shopDetail)
        if (!price.empty() && purchases().getPrice(pack.skuId) == price) shopCoins = pack.quantity;
    if (shopCoins > 0 && box.coins > shopCoins)
        note.term("money_box_in_shop", {{"X", Formatter::AbbreviateNumber(shopCoins)}});
    else
        note.term("money_box_fills");
    breakBtn.show(!price.empty());
    breakBtn.interactable = !loadingIcon.IsActive();
    breakText.term("money_box_break", {{"X", price}});
}

void PiggyBankPopUp::OnClickBreakNowButton() {
    loadingIcon.show();
    breakBtn.interactable = false;
    auto onResult = [this](PurchaseResult) {
        loadingIcon.hide();
        // After a purchase, the money box is already breaking.
        if (!isBroken) refresh();
    };
    purchases().Buy(box.product, {{"coins", box.coins}}, {this, onResult});
}

void PiggyBankPopUp::StartBreakAnimation() {
    constexpr double AutoCloseTime = 2.2;
    if (isBroken) return;
    isBroken = true;
    breakBtn.hide();
    playClip(Clip::PiggyCoins);
    later("DestroyPopup", AutoCloseTime, [this] { HideAnim(); });
}

void showPiggyBankPopup() {
    auto makePopup = [](Object& scene) {
        return PiggyBanks::box() ? &scene.make<PiggyBankPopUp>() : nullptr;
    };
    homePopupQueue().ShowOverlayPopup({HomePopupType::PiggyBankPopup, makePopup});
}
