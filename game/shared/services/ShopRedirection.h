#pragma once

#include <cstdint>

/// When the player has too few coins or gems, offers the pack in the shop that covers the missing amount.
class ShopRedirection {
public:
    enum class Currency { Coins, Gems };

    virtual ~ShopRedirection() = default;
    /// Opens the offer. Returns false if there is no pack to buy.
    virtual bool Show_ShopRedirection(Currency currency, int64_t missing) = 0;
    /// Closes the offer, and the shop if it is open as a popup. Returns false if neither was open.
    virtual bool Hide_ShopRedirection() { return false; }
};

/// Returns whether the player has enough coins or gems to pay `price`. If not, offers a pack with the missing
/// amount. If there is no such pack, shows a toast.
bool requireBalance(ShopRedirection::Currency currency, int64_t price);
/// Returns whether the player has enough coins for a match or a gift. If not, offers a pack with the missing
/// amount, and also shows a toast.
bool requireFee(int64_t coins);
/// Returns whether the entry fee of the current match is still the one that the player has seen. If not,
/// shows the new fee. A fee can change when the server is restarted with a new configuration.
bool requireSameFee();
