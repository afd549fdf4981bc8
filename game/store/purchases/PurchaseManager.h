#pragma once

#include "backend/cloud/Session.h"
#include "platform/Reply.h"
#include "platform/Signal.h"
#include "records/ResponseOb.h"
#include "records/StoreReceipt.h"

#include <array>
#include <map>
#include <set>

/// How a purchase has ended. `PurchaseCredits` answers with the same codes.
enum class PurchaseResult {
    Credited = 200,
    CreditedBefore = 201, ///< credited by an earlier request, whose answer was lost
    NotAvailable = 404,
    NotPaid = 405,     ///< the player cancelled, or the store refused
    NotCredited = 406, ///< paid, but not credited yet; that happens later, without the player
};
/// True if the player has got what they paid for.
constexpr bool isCredited(PurchaseResult result) { return int(result) < 300; }

/// Kinds of goods, with the numbers used in `Prefs::ShopType`. Most of them have a panel in the shop.
/// `FriendSlots` are additional slots in the list of friends.
enum class ShopPanel { Coins, Gems, Boosters, Voice, Assets, FriendSlots };

/// Sells products for money, and makes sure that each payment is credited.
///
/// After each new connection and each sign-in, it asks the app store for payments that aren't confirmed yet,
/// and has the server credit them. No screen has to be open for this.
class PurchaseManager : public Object {
public:
    PurchaseManager();

    /// Returns the packs, such as coins, that a panel of the shop sells. Null for `ShopPanel::Assets`, which
    /// sells items instead.
    const ResponseOb* catalogue(ShopPanel panel) const;

    /// True if the app store is available, and has looked up the app's products.
    bool IsInitialized() const { return isReady; }
    /// Returns the price as a text with non-breaking spaces. Empty if the price isn't known.
    std::string getPrice(const std::string& product) const;
    /// Notifies listeners that the shop's catalogues or prices have changed.
    Event<> onChanged;

    /// Buys a product: the player pays in the app store, and the server credits the goods. Shows the result
    /// to the player.
    ///
    /// `expectedAmounts` contains the amounts that the player sees before the purchase, such as 500 for
    /// "coins". If the server sells less than that, the player can't pay.
    void Buy(const std::string& product, const TextMap<int64_t>& expectedAmounts,
             Reply<PurchaseResult> done = {});
    /// Notifies listeners that a product can't be sold as shown. For example, its contents have changed, or
    /// the player has already bought it on another device.
    Event<const std::string&> onOutdated;
    /// Requests one catalogue from the shop service, as text. Empty if that fails.
    void getShopData(int configId, Reply<std::string> done);
    /// Adds a product that isn't in the shop's catalogues, such as a product of a sale. Asks the app store
    /// for its price.
    void addProduct(const std::string& product);

private:
    void started() override;
    void readCatalogues();
    void fetchCatalogues();
    void lookUpProducts();
    void requestCredit(const StoreReceipt& receipt);
    void openStore(const std::string& product);
    void limitCreditWait(const std::string& product);
    void finishPurchase(const std::string& product, PurchaseResult result);
    /// True if the server has refused to credit a paid product. False if it hasn't answered yet.
    bool isRefused(const std::string& product) const;

    struct Payment {
        StoreReceipt receipt;
        bool isRequested = false; ///< a request to the server is running
    };

    std::array<ResponseOb, 5> catalogues; ///< in the order of `storedCatalogues`
    bool isReady = false, areCataloguesNew = false;
    std::set<std::string> saleProducts;
    Subscription connection;

    /// Callers that wait for the result of a purchase, by product.
    std::map<std::string, Reply<PurchaseResult>> pendingPurchases;
    /// Payments that haven't been credited yet, as far as this device knows. By order id.
    std::map<std::string, Payment> payments;
};

inline PurchaseManager& purchases() { return *find<PurchaseManager>(); }
