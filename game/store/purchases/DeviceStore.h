#pragma once

#include "platform/Reply.h"
#include "platform/Signal.h"
#include "records/StoreReceipt.h"

#include <string>
#include <vector>

/// The device's app store. It reports a payment again after each start of the app, until `confirm` is called.
class DeviceStore {
public:
    virtual ~DeviceStore() = default;

    /// Looks up products in the app store, and answers whether that was possible. Can be called again with
    /// more products.
    virtual void lookUp(std::vector<std::string> products, Reply<bool> done) = 0;
    /// Returns the price as a text for the player. Empty if the app store doesn't sell the product.
    virtual std::string price(const std::string& product) const = 0;
    /// Opens the app store's payment screen. If the player pays, triggers `onPaid`, and then answers with
    /// true.
    virtual void buy(const std::string& product, Reply<bool> done) = 0;
    /// Confirms to the app store that the player has got what they paid for. The store then deletes the
    /// payment, and can sell the product again if it is consumable.
    virtual void confirm(const StoreReceipt& receipt) = 0;
    /// Reports each payment that isn't confirmed yet: when the player pays, and again after each `lookUp`.
    Event<const StoreReceipt&> onPaid;
};
