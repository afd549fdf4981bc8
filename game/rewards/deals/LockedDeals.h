#pragma once

#include "platform/App.h"
#include "platform/Signal.h"
#include "records/LockedDealsData.h"

class Snapshot;

/// Three deals that the player can take one after the other: a free one, one for watching videos, and a
/// purchase.
///
/// The server stores the deals and what it has granted. The device caches the last answer for the current
/// account.
class LockedDeals : public Object {
public:
    LockedDeals();

    /// Returns all deals, or null until the server has sent them. `deal` returns a single deal, counted from
    /// 1.
    const ConfigsData* FetchlockedDealsData() const;
    const DealsData* deal(int number) const;
    /// True if the player can still get a deal.
    bool isOnOffer() const;
    Event<> OnRecieveLockedDealsData;

    void GetLockedDealsData();
    /// Claims a deal, or one of the videos that it requires. Because the claim has the deal's number, a late
    /// claim can't count for another deal.
    void ClaimLockedDeals(int deal);
    /// Deletes the deals, so that those of another account can be loaded.
    void forget();

private:
    void started() override;
    bool sells(const std::string& product) const;
    bool take(const Snapshot& reply);
};

/// Returns the `LockedDeals` of the running game.
inline LockedDeals& lockedDeals() { return *find<LockedDeals>(); }
