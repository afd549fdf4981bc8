#pragma once

#include "platform/Signal.h"
#include "records/ResponseOb.h"
#include "shared/prefs/Pref.h"

/// True if the player is signed in and their stats are loaded. Sales start only then.
bool isPlayerReady();

/// Base class of sales, which offer packs such as coins from the shop service. A sale belongs to an account.
/// The device stores it until the next sale.
class Sale : public Object {
public:
    /// True if the sale is running, and the player hasn't bought any of its packs.
    bool isSaleActive() const;
    /// True if the sale is active and the price of its first pack is known. Only then is the sale shown to
    /// the player.
    bool isOnOffer() const { return isSaleActive() && !getLimitedSalePrice().empty(); }
    /// Returns the packs of the sale. Empty if there is no sale.
    const std::vector<ResponseOb::ShopDetails>& packs() const { return catalogue().shopDetail; }
    const ResponseOb::ExtraParams& catalogue() const;
    std::string getLimitedSalePrice() const;
    /// Returns when the sale ends, in Unix milliseconds of the server's clock. 0 if the sale has no end.
    virtual int64_t end() const { return 0; }

    /// Ends the sale for this player, because one of its packs was bought.
    void onSalePurchased(const std::string& product);
    /// Notifies listeners that the sale has started, has ended, or was bought.
    Event<> saleActions;

    /// Registers the packs of the sale, so that the app store is asked for their prices.
    void addProducts() const;

protected:
    struct StoredSale {
        const Pref<std::string>&data, &bought;
        /// For the limited sale, the player's level when the last sale started. For the one-time offer, the
        /// id of its catalogue.
        const Pref<int>& reason;
    };
    explicit Sale(const StoredSale& stored) : stored(stored) {}

    /// True if the time of the sale isn't over.
    virtual bool isRunning() const { return true; }
    /// True if a new sale can start, for example because the player has reached another level.
    virtual bool isDue(int reason) const { return reason != stored.reason; }
    /// Starts a sale with the loaded catalogue. Returns false if the catalogue can't be used.
    virtual bool start(const ResponseOb::ExtraParams&) { return true; }

    void fetch(int configId, int reason);
    /// For developers: starts a sale immediately. `isPrinted` is a switch that logs the server's answer once.
    void fetchTest(int configId, bool& isPrinted);

private:
    void started() override;
    /// Starts the sale in `reply`, if there is one. Returns false if `reply` isn't a valid answer.
    bool applyReply(const std::string& reply);

    const StoredSale stored;
    mutable std::string parsedText; ///< the text that `parsed` was read from
    mutable ResponseOb parsed;
};
