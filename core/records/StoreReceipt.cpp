#include "records/StoreReceipt.h"

#include "platform/Crypto.h"

std::string TestStoreKey::sign(const std::string& key, const StoreReceipt& receipt) {
    return keyedHash(key, receipt.product + "\n" + receipt.orderId);
}

std::string TestStoreKey::proof(const std::string& key) { return keyedHash(key, "store"); }
