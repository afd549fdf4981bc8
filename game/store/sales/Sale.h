#pragma once

#include "platform/Signal.h"
#include "records/ResponseOb.h"
#include "shared/prefs/Pref.h"

/// Whether it is known who the player is and how he stands: before that nothing is offered for money.
bool hasSettledIn();

/// A sale whose packs come from the shop service. It belongs to an account, and the device keeps it until the
/// next one.
class Sale : public Object {
public:
    /// Running, and not bought yet.
    bool isSaleActive() const;
    /// The same, and the store knows the first pack's price: only then is the player called to it.
    bool isOnOffer() const { return isSaleActive() && !getLimitedSalePrice().empty(); }
    /// Its packs; none without a sale.
    const std::vector<ResponseOb::ShopDetails>& packs() const { return catalogue().shopDetail; }
    const ResponseOb::ExtraParams& catalogue() const;
    std::string getLimitedSalePrice() const;
    /// When it ends, by the server's clock in Unix milliseconds; 0 for one without an end.
    virtual int64_t end() const { return 0; }

    /// One of its packs was bought: the sale is over for this player.
    void onSalePurchased(const std::string& product);
    /// It has begun, was bought or has ended.
    Event<> saleActions;

    /// The store learns what the sale sells.
    void addProducts() const;

protected:
    struct Rows {
        const Pref<std::string>&data, &used;
        /// What the last one has begun for.
        const Pref<int>& reason;
    };
    explicit Sale(const Rows& rows) : rows(rows) {}

    /// Whether its time has come and isn't over.
    virtual bool isRunning() const { return true; }
    /// Whether one may begin for it now.
    virtual bool isDue(int reason) const { return reason != rows.reason; }
    /// Begins with what has been fetched; false for one that can't be.
    virtual bool begins(const ResponseOb::ExtraParams&) { return true; }

    void fetch(int configId, int reason);
    /// At once and in place of any other, for developers.
    void fetchTest(int configId, bool& isPrinted);

private:
    void started() override;
    /// Whether that was an answer.
    bool take(const std::string& reply);

    const Rows rows;
    mutable std::string read; ///< of which `parsed` was made
    mutable ResponseOb parsed;
};
