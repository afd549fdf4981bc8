/*
 * Provides the key of the test store and signs receipts with it. A key given from outside goes
 * first; otherwise one is made at the first need and read back from the preferences afterwards.
 */
#include "shared/StoreReceipt.h"

#include "platform/App.h"
#include "platform/Crypto.h"
#include "platform/PreferenceStore.h"

std::string TestStoreKey::here() {
    if (auto& outside = app().the<FromOutside>().key; !outside.empty()) return outside;
    constexpr auto Name = "testStoreKey";
    auto& secrets = app().preferences();
    auto key = secrets.getText(Name);
    if (key.empty()) {
        secrets.setSecret(Name, key = newSecret());
        secrets.flush(); // it must not be lost before what it signs
    }
    return key;
}

std::string TestStoreKey::sign(const std::string& key, const StoreReceipt& receipt) {
    // The line break keeps the two parts distinct: "ab" with "c" signs differently from "a" with
    // "bc".
    return keyedHash(key, receipt.product + "\n" + receipt.order);
}

std::string TestStoreKey::proof(const std::string& key) { return keyedHash(key, "store"); }
