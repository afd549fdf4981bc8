#pragma once

#include "store/purchases/PurchaseManager.h"
#include "store/shop/ShopCard.h"

/// Offers whoever is short of coins or gems the pack that covers the rest, over whatever screen is open.
class ShopRedirectionManager : public Object, public ShopRedirection {
public:
    using Packs = std::vector<ResponseOb::ShopDetails>;

    ShopRedirectionManager() { provide<ShopRedirection>(*this), provide(*this); }

    bool Show_ShopRedirection(Currency currency, int64_t missing) override;
    bool Hide_ShopRedirection() override;

    /// The place of the pack that a panel has of the limited sale: the first one, and among the coins the one
    /// that was offered last. -1 without a sale.
    int salePack(ShopPanel panel) const;
    /// The place of the smallest pack of that kind that brings so much; of the largest one where none does.
    /// -1 where there is none to be had.
    static int covering(const Packs& packs, ShopPanel panel, int64_t missing);

private:
    /// The place of a pack in the sale; -1 while none is offered.
    int ShopRedirection_Sale_Index = -1;
};
