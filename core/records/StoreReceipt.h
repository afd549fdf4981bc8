#pragma once

#include "platform/Record.h"

/// The store's receipt for a paid purchase.
struct StoreReceipt {
    std::string product;
    std::string order;     ///< the store's id of this purchase
    std::string signature; ///< proves to the server that the receipt is from the store

    template <class Me>
    static inline const Field<Me> fields[] = {
        {"skuId", &Me::product}, {"order", &Me::order}, {"signature", &Me::signature}};
    bool operator==(const StoreReceipt&) const = default;
};

/// Signatures of the test store. The store and the server that accepts its receipts share a secret key.
namespace TestStoreKey {

std::string sign(const std::string& key, const StoreReceipt& receipt);
/// Returns a proof that the test store has the key. The server checks this proof before anything is sold.
std::string proof(const std::string& key);

} // namespace TestStoreKey
