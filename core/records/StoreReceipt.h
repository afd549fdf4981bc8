#pragma once

#include "platform/Record.h"

/// What the store tells of a purchase that has been paid.
struct StoreReceipt {
    std::string product;
    std::string order;     ///< of this one purchase, at the store
    std::string signature; ///< by which the server knows that the store has written both

    template <class Me>
    static inline const Field<Me> fields[] = {
        {"skuId", &Me::product}, {"order", &Me::order}, {"signature", &Me::signature}};
    bool operator==(const StoreReceipt&) const = default;
};

/// How the test store signs. The server that takes its receipts has the same key.
namespace TestStoreKey {

std::string sign(const std::string& key, const StoreReceipt& receipt);
/// By which a server sees that a store has its key, before anything is sold.
std::string proof(const std::string& key);

} // namespace TestStoreKey
