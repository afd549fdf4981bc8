#pragma once

#include "platform/App.h"
#include "store/purchases/DeviceStore.h"

class TestStorePage;

/// Stands in for a phone's store, and no money moves. What it sells, and for how much, it has from the server
/// that takes its receipts. What was paid and not confirmed lies in a file of its own.
///
/// A phone build replaces it.
class TestStore : public Object, public DeviceStore {
public:
    TestStore();

    void look(std::vector<std::string> products, Reply<bool> done) override;
    std::string price(const std::string& product) const override;
    void buy(const std::string& product, Reply<bool> done) override;
    void confirm(const StoreReceipt& receipt) override;

    /// What there is to say about a product before it is bought.
    struct Article {
        std::string price;
        TextMap<long long> gives; ///< amounts, by kinds

        template <class Me>
        static inline const Field<Me> fields[] = {{"price", &Me::price}, {"gives", &Me::gives}};
    };

private:
    /// Writes down what would be open then. Only when the disk has it does it count, and is told.
    bool keep(std::vector<StoreReceipt> next);
    bool pay(const std::string& product);

    const std::string file; ///< empty where the game stores nothing
    bool isReadable = true;
    std::vector<StoreReceipt> paid;
    TextMap<Article> articles;
    Ref<TestStorePage> page;
};
