#pragma once

#include "platform/App.h"
#include "platform/Signal.h"
#include "records/LockedDealsData.h"

class Snapshot;

/// Three offers, each of which opens the next: a gift, one for videos, and one for money.
///
/// The server keeps them and says what has been granted. Its last word is kept on the device, for the account
/// alone.
class LockedDeals : public Object {
public:
    LockedDeals();

    /// Null while the server hasn't told. `deal` counts from 1.
    const ConfigsData* FetchlockedDealsData() const;
    const DealsData* deal(int number) const;
    /// Something is left to get.
    bool isOnOffer() const;
    Event<> OnRecieveLockedDealsData;

    void GetLockedDealsData();
    /// The player has earned it, or a part of it. A claim that comes late takes no other deal.
    void ClaimLockedDeals(int deal);
    /// Another account's are to come.
    void forget();

private:
    void started() override;
    bool sells(const std::string& product) const;
    bool take(const Snapshot& reply);
};

/// That of the running game.
inline LockedDeals& lockedDeals() { return *find<LockedDeals>(); }
