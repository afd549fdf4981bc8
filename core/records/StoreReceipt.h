#pragma once

#include "platform/Record.h"

/// The store's receipt for a paid purchase.
struct StoreReceipt {
    std::string product;
    std::string orderId;   ///< the store's id of this purchase
    std::string signature; ///< proves to the server that the receipt is from the store

    template <class Me>
    static inline const Field<Me> fields[] = {
        {"skuId", &Me::product}, {"order", &Me::orderId}, {"signature", &Me::signature}};
    bool operator==(const StoreReceipt&) const = default;
};

/// Signatures of the test store. They use a secret key that the store shares with the server.
namespace TestStoreKey {

std::string sign(const std::string& key, const StoreReceipt& receipt);
/// Returns a text that proves that the test store has the key. Without this proof, the server doesn't send
/// prices.
std::string proof(const std::string& key);

} // namespace TestStoreKey
