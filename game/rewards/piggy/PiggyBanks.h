#pragma once

#include "backend/hub/FreshState.h"
#include "platform/Reply.h"
#include "platform/Signal.h"
#include "records/PiggyBankResponseData.h"
#include "shared/services/MatchGifts.h"

/// The player's money box. The server adds coins to it after online matches. To get these coins, the player
/// breaks the box by buying a product.
///
/// The last known state is stored on the device. So the box stays visible if a request fails.
class PiggyBanks : public Object, public MatchSavings {
public:
    PiggyBanks();

    /// The money box that is being filled. There are two boxes, one after the other.
    struct Box {
        int number = 1, coins = 0, capacity = 0;
        std::string product; ///< store product that breaks the box

        double fillLevel() const { return capacity > 0 ? std::min(1.0, double(coins) / capacity) : 0; }
    };
    /// Returns the current money box. Empty before the server has sent its state, and after the last box was
    /// broken.
    static std::optional<Box> box();
    Event<> OnRecievePiggyBankResponseData;

    /// Requests the state of the money box. With `force`, does so even if all boxes are broken.
    void GetPiggyBankData(bool force = false);
    /// Starts to listen for the server's events about this account's matches, and requests the state of the
    /// money box.
    void listenForEvents();
    /// Deletes the state of the money box when the account changes, so that the next player doesn't see it.
    void forget();

    int coinsFrom(const std::string& gameId) const override;
    void markShown() override;
    const char* picture() const override;

private:
    void started() override;
    /// Registers the product that breaks the money box, so that the app store is asked for its price.
    static void addProducts();

    /// Coins that the last match has added to the money box, and the id of that match.
    int savedCoins = 0;
    std::string savedMatchId;
    FreshState freshState{*this, [this] { GetPiggyBankData(); }};
};

inline PiggyBanks& piggyBanks() { return *find<PiggyBanks>(); }
