#pragma once

#include "platform/Reply.h"
#include "platform/Signal.h"
#include "records/StoreReceipt.h"

#include <string>
#include <vector>

/// The machine's store. It keeps what was paid until it is told that the player has it, also when the game
/// ends meanwhile: then it tells of it again.
class DeviceStore {
public:
    virtual ~DeviceStore() = default;

    /// Has it look up products; answers whether it could. Further ones may follow later.
    virtual void look(std::vector<std::string> products, Reply<bool> done) = 0;
    /// As the player will read it; empty for a product that it doesn't sell.
    virtual std::string price(const std::string& product) const = 0;
    /// Its own screen takes over; game time stands still meanwhile. Answers whether it was paid, after
    /// `onPaid`.
    virtual void buy(const std::string& product, Reply<bool> done) = 0;
    /// The player has what was paid for: the store forgets it, and sells it again if it can be used up.
    virtual void confirm(const StoreReceipt& receipt) = 0;
    /// Told for each purchase that isn't confirmed: when it is paid, and after each `look`.
    Event<const StoreReceipt&> onPaid;
};
