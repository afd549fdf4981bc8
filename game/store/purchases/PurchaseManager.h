#pragma once

#include "backend/cloud/Session.h"
#include "platform/Reply.h"
#include "platform/Signal.h"
#include "records/ResponseOb.h"
#include "records/StoreReceipt.h"

#include <array>
#include <map>
#include <set>

/// How a purchase has ended. The numbers are the makers' codes.
enum class Purchase {
    Credited = 200,
    CreditedBefore = 201, ///< an earlier try had done it, and its answer never came
    NotAvailable = 404,
    NotPaid = 405,     ///< the player changed his mind, or the store refused
    NotCredited = 406, ///< paid, and the server hasn't said yet that it counts: it will, by itself
};
/// The player has what he paid for.
constexpr bool isCredited(Purchase purchase) { return int(purchase) < 300; }

/// The shop's panels, as `Prefs::ShopType` numbers them. Places for friends are sold on their own page.
enum class ShopPanel { Coins, Gems, Boosters, Voice, Assets, Places };

/// What is sold for money, and the way from a press to its being credited.
///
/// With each new line, and each new account, it asks the store what is paid and not yet confirmed, and has
/// the server credit that: the player needs no screen for it.
class PurchaseManager : public Object {
public:
    PurchaseManager();

    /// The packs of a panel; those for money among the assets have none. Null where there are none.
    const ResponseOb* catalogue(ShopPanel panel) const;

    /// The store is there, and knows what the game sells.
    bool IsInitialized() const { return isReady; }
    /// As the player will read it, on one line; empty while it isn't known.
    std::string getPrice(const std::string& product) const;
    /// Catalogues or prices are new.
    Event<> onChanged;

    /// Has the store sell it and the server credit it, and tells the player how that went; where he has to
    /// wait, it shows the overlay. Answers when it has ended; what was paid is credited however late, and
    /// once. `shown` is what the player is to get for it, by the server's kinds: only if the server says so
    /// can he pay.
    void Buy(const std::string& product, const TextMap<int64_t>& shown, Reply<Purchase> done = {});
    /// That product isn't sold as it was shown: another device was quicker, or the numbers have changed.
    Event<const std::string&> onOutdated;
    /// One catalogue of the makers' shop service, as text; empty when it can't be had.
    void getShopData(int configId, Reply<std::string> done);
    /// A product that the store hasn't been asked about yet: a sale's.
    void add(const std::string& product);

private:
    void started() override;
    void readCatalogues();
    void fetchCatalogues();
    void askStore();
    void credit(const StoreReceipt& receipt);
    void openStore(const std::string& product);
    void waitForCredit(const std::string& product);
    void answer(const std::string& product, Purchase how);
    /// The server has been asked for all that was paid of it, and gives none.
    bool isRefused(const std::string& product) const;

    struct Paid {
        StoreReceipt receipt;
        bool isAsked = false; ///< the server is about to answer
    };

    std::array<ResponseOb, 5> shops; ///< as `places` has them
    bool isReady = false, areCataloguesNew = false;
    std::set<std::string> sales;
    Listening line;

    /// By products: who waits for how a purchase ends.
    std::map<std::string, Reply<Purchase>> buyers;
    /// By orders: what, as far as this game knows, isn't credited yet.
    std::map<std::string, Paid> paid;
};

/// That of the running game.
inline PurchaseManager& purchases() { return *find<PurchaseManager>(); }
