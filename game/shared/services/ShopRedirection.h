#pragma once

#include <cstdint>

/// The shop's card that offers the pack which covers what the player is short of.
class ShopRedirection {
public:
    enum class Currency { Coins, Gems };

    virtual ~ShopRedirection() = default;
    /// False where there is no pack to be had.
    virtual bool Show_ShopRedirection(Currency currency, int64_t missing) = 0;
    /// Closes it, and the shop that was opened from it; says whether anything was open.
    virtual bool Hide_ShopRedirection() { return false; }
};

/// Whether the player has so much. If not, they are offered the rest, or told so where there is no shop.
bool canPay(ShopRedirection::Currency currency, int64_t price);
/// The same in coins for a match or a gift, where who is short of them also reads so.
bool canPayFee(int64_t coins);
/// Whether the match of the running game still costs what the player was told. If not, he is told the new
/// fee: a server may ask another one since it came back.
bool costsAsTold();
