#pragma once

#include "store/purchases/PurchaseManager.h"
#include "store/shop/ShopCard.h"

/// Offers a pack to a player who has too few coins or gems, over whatever screen is open.
class ShopRedirectionManager : public Object, public ShopRedirection {
public:
    using Packs = std::vector<ResponseOb::ShopDetails>;

    ShopRedirectionManager() {
        provide<ShopRedirection>(*this);
        provide(*this);
    }

    bool Show_ShopRedirection(Currency currency, int64_t missing) override;
    bool Hide_ShopRedirection() override;

    /// Returns the index of the limited sale's pack that this panel offers, or -1 if there is no sale. For
    /// coins, prefers the pack that `ShopCard` has offered.
    int salePack(ShopPanel panel) const;
    /// Returns the index of the smallest pack that covers the missing amount. If no pack is large enough,
    /// returns the largest one. -1 if there is no pack for this panel.
    static int findCoveringPack(const Packs& packs, ShopPanel panel, int64_t missing);

private:
    /// Index of the pack from the limited sale that `ShopCard` offers, or -1.
    int ShopRedirection_Sale_Index = -1;
};
