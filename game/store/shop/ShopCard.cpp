#include "store/shop/ShopCard.h"

#include "shared/Formatter.h"
#include "shared/services/DailyRewards.h"
#include "shared/services/RewardPage.h"
#include "shared/session/UserPrefs.h"
#include "shell/SceneManager.h"
#include "shell/home/HomePage.h"
#include "store/sales/SaleManager.h"
#include "store/shop/ShopPopup.h"

#include <ranges>

using Currency = ShopRedirection::Currency;

namespace {

/// Whatever lies over the screen makes room. Any other scene than home knows best how it is left.
void goToFreeRewards() {
    auto screens = ::app().screens();
    for (auto* screen : screens)
        if (auto* popup = dynamic_cast<PopupAnimation*>(screen)) popup->ClosePopup();
    if (auto* page = find<RewardPage>()) return page->ShowRewardPanel();
    for (auto* screen : screens | std::views::reverse)
        if (!dynamic_cast<PopupAnimation*>(screen) && screen->back()) break;
    if (sceneManager().isLeaving()) userPrefs().TabNumber = TabNumber::Reward;
}

} // namespace

ShopCard::ShopCard(ShopPanel panel, int64_t missing, const ShopItem::Pack& pack, bool isSale)
    : PopupAnimation("ShopCard"),
      balance(*this, "balance", panel == ShopPanel::Gems ? Currency::Gems : Currency::Coins),
      shopType(panel) {
    bool inGems = panel == ShopPanel::Gems;
    icon = inGems ? "icons/gem.png" : "icons/coin.png";
    titleLocale.term(inGems ? "oops_you_dont_have_enough_gems" : "oops_you_dont_have_enough_coins");
    quantityRequired.term(inGems ? "Need_X_more_gems" : "Need_X_more_coins",
                          {{"X", Formatter::AbbreviateNumber(missing)}});
    quantityRequired.show(missing > 0);
    auto* rewards = find<DailyRewards>();
    freeBtn.show(!inGems && rewards && rewards->hasFreeCoins() && !userPrefs().IsGameRunning);
    freeBtn.onClick = [this] { HideAnim(goToFreeRewards); };
    viewMoreBtn.onClick = [this] { OnClick_ViewMore(); };
    closeBtn.onClick = [this] { HideAnim(); };

    auto& item = shopItem.add(pack, "SHOP_REDIRECTION", isSale);
    item.onBought.connect(this, [this, &item] {
        constexpr double Joy = 1.6; // it has arrived by then, and has been counted
        titleLocale.term("Purchase_Successfully");
        quantityRequired.hide();
        item.shopItemButton.interactable = false;
        later("Leave", Joy, [this] { HideAnim(); });
    });
    if (isSale)
        limitedSale().saleActions.connect(this, [this, &item] {
            if (!limitedSale().isSaleActive() && !item.isBusy) HideAnim();
        });
}

/// The store's own page sends the game away too, and what it sells arrives here.
void ShopCard::paused(bool isAway) {
    if (isAway && !shopItem[0].isBusy) ClosePopup();
}

void ShopCard::OnClick_ViewMore() {
    HideAnim([&scene = *parent(), first = shopType] { scene.make<ShopPopup>(first); });
}
