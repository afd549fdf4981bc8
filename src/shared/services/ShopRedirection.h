#pragma once

#include <cstdint>

/// The shop's card that offers the pack which covers what the player is short of.
class ShopRedirection {
public:
    enum class Currency { Coins, Gems };

    virtual ~ShopRedirection() = default;
    virtual void Show_ShopRedirection(Currency currency, int64_t missing) = 0;
    /// Closes it; says whether it was open.
    virtual bool Hide_ShopRedirection() { return false; }
};

/// Whether the player has so much. If not, they are told so, and offered the rest where there is a shop.
bool canPay(ShopRedirection::Currency currency, int64_t price);
