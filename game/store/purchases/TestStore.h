#pragma once

#include "platform/App.h"
#include "store/purchases/DeviceStore.h"

class TestStorePage;

/// An app store for tests, in which no real money is paid. A build for phones must use the phone's app store
/// instead.
///
/// The server sends the products and their prices. Payments that aren't confirmed yet are stored in a file.
class TestStore : public Object, public DeviceStore {
public:
    TestStore();

    void lookUp(std::vector<std::string> products, Reply<bool> done) override;
    std::string price(const std::string& product) const override;
    void buy(const std::string& product, Reply<bool> done) override;
    void confirm(const StoreReceipt& receipt) override;

    /// A product's price and contents, which are shown before the purchase.
    struct Article {
        std::string price;
        TextMap<long long> contents; ///< amounts, by kind of goods

        template <class Me>
        static inline const Field<Me> fields[] = {{"price", &Me::price}, {"gives", &Me::contents}};
    };

private:
    /// Writes `newPayments`, the new list of unconfirmed payments, to the disk. If that fails, returns false,
    /// and the old list stays valid.
    bool save(std::vector<StoreReceipt> newPayments);
    bool pay(const std::string& product);

    const std::string file; ///< empty if the app stores nothing
    bool isReadable = true;
    std::vector<StoreReceipt> payments;
    TextMap<Article> articles;
    Ref<TestStorePage> page;
};
