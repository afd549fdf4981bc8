#include "rewards/piggy/PiggyBankPopUp.h"

#include "backend/hub/PurchaseCredits.h"
#include "shared/Formatter.h"
#include "shared/services/Clips.h"
#include "shell/queue/HomePopupQueue.h"
#include "store/purchases/PurchaseManager.h"

PiggyBankPopUp::PiggyBankPopUp() : PopupAnimation("PiggyBankPopUp") {
    breakBtn.onClick = [this] { OnClickBreakNowButton(); };
    closeBtn.onClick = [this] { ClosePopup(); };
    for (auto* news : {&piggyBanks().OnRecievePiggyBankResponseData, &purchases().onChanged})
        news->connect(this, [this] {
            if (!isBroken) show();
        });
    // Breaks the money box when the server has credited its purchase.
    purchaseCredits().onPurchaseCredited.connect(this, [this](const std::string& credited) {
        if (credited == box.product) StartBreakAnimation();
    });
    show();
}

void PiggyBankPopUp::show() {
    auto now = PiggyBanks::box();
    if (!now) return HideAnim();
    box = *now;
    number = box.number;
    filled = box.filled();
    saved = Formatter::AbbreviateNumber(box.coins);
    full = Formatter::AbbreviateNumber(box.full);

    auto price = purchases().getPrice(box.product);
    int64_t inShop = 0;
    for (auto& pack : purchases().catalogue(ShopPanel::Coins)->extra_params.shopDetail)
        if (!price.empty() && purchases().getPrice(pack.skuId) == price) inShop = pack.quantity;
    if (inShop > 0 && box.coins > inShop)
        note.term("money_box_in_shop", {{"X", Formatter::AbbreviateNumber(inShop)}});
    else
        note.term("money_box_fills");
    breakBtn.show(!price.empty());
    breakBtn.interactable = !loadingIcon.IsActive();
    breakText.term("money_box_break", {{"X", price}});
}

void PiggyBankPopUp::OnClickBreakNowButton() {
    loadingIcon.show();
    breakBtn.interactable = false;
    purchases().Buy(box.product, {{"coins", box.coins}}, {this, [this](Purchase) {
                                                              loadingIcon.hide();
                                                              if (!isBroken) show();
                                                          }});
}

void PiggyBankPopUp::StartBreakAnimation() {
    constexpr double Joy = 2.2;
    if (isBroken) return;
    isBroken = true;
    breakBtn.hide();
    playClip(Clip::PiggyCoins);
    later("DestroyPopup", Joy, [this] { HideAnim(); });
}

void showPiggyBankPopup() {
    homePopupQueue().ShowOverlayPopup({HomePopupType::PiggyBankPopup, [](Object& scene) -> PopupAnimation* {
                                           return PiggyBanks::box() ? &scene.make<PiggyBankPopUp>() : nullptr;
                                       }});
}
