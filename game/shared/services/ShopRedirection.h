#pragma once

#include <cstdint>

/// Offers a player who is short of coins or gems the shop's pack that covers the missing amount.
class ShopRedirection {
public:
    enum class Currency { Coins, Gems };

    virtual ~ShopRedirection() = default;
    /// Opens the offer. Returns false if there is no pack to buy.
    virtual bool Show_ShopRedirection(Currency currency, int64_t missing) = 0;
    /// Closes the offer, and the shop if the player opened it from there. Returns whether anything was open.
    virtual bool Hide_ShopRedirection() { return false; }
};

/// Returns whether the player has enough coins or gems. If not, offers a pack with the missing amount, or
/// shows a toast if there is no offer.
bool canPay(ShopRedirection::Currency currency, int64_t price);
/// Returns whether the player has enough coins for a match or a gift. If not, offers a pack and always shows
/// a toast, too.
bool canPayFee(int64_t coins);
/// Returns whether the fee of the current match is still the one that the player has seen. If not, tells the
/// player the new fee. The fee can change when the server restarts with a new configuration.
bool isFeeUnchanged();
