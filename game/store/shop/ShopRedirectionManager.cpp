#include "store/shop/ShopRedirectionManager.h"

#include "platform/Scenes.h"
#include "shell/SceneManager.h"
#include "store/sales/SaleManager.h"
#include "store/shop/ShopPopup.h"

int ShopRedirectionManager::findCoveringPack(const Packs& packs, ShopPanel panel, int64_t missing) {
    constexpr int NoPack = -1;
    int best = NoPack;
    for (int i = 0; i < int(packs.size()); ++i) {
        auto& pack = packs[size_t(i)];
        if (!pack.isConsumable || pack.quantity <= 0 || ShopItem::panelOf(pack) != panel) continue;
        auto bestQuantity = best == NoPack ? 0 : packs[size_t(best)].quantity;
        bool coversMissing = bestQuantity >= missing;
        // A larger pack is better until one covers the missing amount. Then a smaller one is better, if it
        // still covers this amount.
        bool isBetter = coversMissing ? pack.quantity >= missing && pack.quantity < bestQuantity
                                      : pack.quantity > bestQuantity;
        if (best == NoPack || isBetter) best = i;
    }
    return best;
}

bool ShopRedirectionManager::Show_ShopRedirection(Currency currency, int64_t missing) {
    Hide_ShopRedirection(); // also resets `ShopRedirection_Sale_Index` to -1
    auto panel = currency == Currency::Gems ? ShopPanel::Gems : ShopPanel::Coins;
    // If a pack of the running sale covers the missing amount, it is offered instead of a usual pack.
    if (auto& sale = limitedSale(); sale.isOnOffer() && !SceneManager::isAtOnlineMatch()) {
        int packIndex = findCoveringPack(sale.packs(), panel, missing);
        if (packIndex >= 0 && sale.packs()[size_t(packIndex)].quantity >= missing)
            ShopRedirection_Sale_Index = packIndex;
    }
    bool isSale = ShopRedirection_Sale_Index >= 0;
    auto& packs = isSale ? limitedSale().packs() : purchases().catalogue(panel)->extra_params.shopDetail;
    int packIndex = isSale ? ShopRedirection_Sale_Index : findCoveringPack(packs, panel, missing);
    if (packIndex < 0) return false;
    app().scenes().root()->make<ShopCard>(panel, missing, packs[size_t(packIndex)], isSale);
    return true;
}

/// Closes the shop's popups. Returns whether one was open.
bool ShopRedirectionManager::Hide_ShopRedirection() {
    ShopRedirection_Sale_Index = -1;
    bool wasOpen = false;
    for (auto* screen : app().screens()) {
        auto* shop = dynamic_cast<PopupAnimation*>(screen);
        if (!dynamic_cast<ShopCard*>(shop) && !dynamic_cast<ShopPopup*>(shop)) continue;
        if (shop->isDestroyed() || shop->leaving) continue;
        shop->ClosePopup();
        wasOpen = true;
    }
    return wasOpen;
}

int ShopRedirectionManager::salePack(ShopPanel panel) const {
    constexpr int NoPack = -1, FirstPack = 0;
    if (!limitedSale().isOnOffer()) return NoPack;
    bool isOffered = panel == ShopPanel::Coins && ShopRedirection_Sale_Index >= 0 &&
                     ShopRedirection_Sale_Index < int(limitedSale().packs().size());
    return isOffered ? ShopRedirection_Sale_Index : FirstPack;
}
