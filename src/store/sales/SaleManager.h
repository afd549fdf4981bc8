#pragma once

#include "platform/App.h"
#include "platform/Signal.h"
#include "shared/records/ResponseOb.h"

#include <optional>

/// The limited sale: a few packs at a better price, for some hours, when the player has reached a level.
class SaleManager : public Object {
public:
    SaleManager() { provide(*this); }

    /// Running, and not bought yet.
    bool isSaleActive() const;
    /// Its packs; none without a sale.
    const std::vector<ResponseOb::ShopDetails>& packs() const;
    /// When it ends, by the server's clock in Unix milliseconds.
    int64_t end() const;
    /// One of its packs was bought: the sale is over for this player.
    void onSalePurchased();
    /// It has begun, was bought or has ended.
    Event<> saleActions;

private:
    std::vector<ResponseOb::ShopDetails> offered;
};

inline SaleManager& limitedSale() { return *find<SaleManager>(); }
