#include "store/purchases/TestStore.h"

#include "backend/hub/Addresses.h"
#include "platform/Crypto.h"
#include "platform/Device.h"
#include "platform/WholeFile.h"
#include "shared/OwnStoreKey.h"
#include "store/purchases/TestStorePage.h"

#include <fstream>

namespace {

std::string storagePath(const std::string& folder) {
    return folder.empty() ? "" : folder + "/test-store.json";
}

} // namespace

TestStore::TestStore() : file(storagePath(::app().dataFolder())) {
    provide<DeviceStore>(*this);
    if (file.empty()) return; // the app has no data folder, so payments are only in memory
    removeHalfWritten(file);  // the app may have been killed while it was writing
    std::ifstream ledger(file, std::ios::binary);
    if (!ledger) return;
    auto stored =
        readRecordText<std::vector<StoreReceipt>>(std::string(std::istreambuf_iterator(ledger), {}));
    isReadable = stored.has_value();
    if (stored)
        payments = std::move(*stored);
    else // the file isn't overwritten, so nothing can be sold
        app().log("Test store: " + file + " can't be read. " + stored.problem);
}

void TestStore::lookUp(std::vector<std::string> products, Reply<bool> done) {
    auto onResponse = [=, this](HttpResponse response) {
        auto sold = readRecordText<TextMap<Article>>(response.body);
        if (!response.ok() || !sold || !isReadable) return done(false);
        articles.clear();
        for (auto& product : products)
            if (auto* article = sold->find(product)) articles[product] = *article;
        done(true);
        // Reports the payments that the server hasn't credited yet. Skips payments that were made for another
        // server. Their signature differs, because each server has its own key.
        for (auto& receipt : std::vector(payments))
            if (receipt.signature == TestStoreKey::sign(OwnStoreKey::get(), receipt)) onPaid(receipt);
    };
    auto* http = find<Http>();
    if (!http) return done(false);
    // The server returns its products only for a valid proof.
    http->send({.url = addresses().testStoreUrl + TestStoreKey::proof(OwnStoreKey::get())},
               {this, onResponse});
}

std::string TestStore::price(const std::string& product) const {
    auto* article = articles.find(product);
    return article ? article->price : "";
}

void TestStore::buy(const std::string& product, Reply<bool> done) {
    auto* article = articles.find(product);
    if (!article || page) return done(false); // `page` is open during another purchase
    using enum TestStorePage::Choice;
    auto onChoice = [=, this](TestStorePage::Choice choice) {
        bool isPaid = choice == Buy && pay(product);
        done(isPaid);
    };
    page = &make<TestStorePage>(*article, Reply<TestStorePage::Choice>(this, onChoice));
}

/// Stores a payment without real money. The server accepts the payment because of its signature.
bool TestStore::pay(const std::string& product) {
    StoreReceipt receipt{product, "test-" + newSecret()};
    receipt.signature = TestStoreKey::sign(OwnStoreKey::get(), receipt);
    auto newPayments = payments;
    newPayments.push_back(receipt);
    if (!save(std::move(newPayments))) return false;
    onPaid(receipt);
    return true;
}

void TestStore::confirm(const StoreReceipt& receipt) {
    auto newPayments = payments;
    // If the file can't be written, the payment is reported again after the next start. That does no harm,
    // because the server credits each payment only once.
    if (std::erase(newPayments, receipt) > 0) save(std::move(newPayments));
}

bool TestStore::save(std::vector<StoreReceipt> newPayments) {
    std::string problem;
    if (!file.empty()) problem = writeWholeFile(file, recordText(newPayments));
    if (!problem.empty()) {
        app().log("Test store: " + problem);
        return false;
    }
    payments = std::move(newPayments);
    return true;
}
