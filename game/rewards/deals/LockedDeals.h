#pragma once

#include "backend/hub/FreshState.h"
#include "platform/App.h"
#include "platform/Signal.h"
#include "records/LockedDealsData.h"

class Snapshot;

/// Three special offers ("deals") that the player can get one after the other: a free one, one for watching
/// videos, and a purchase.
///
/// The server stores the deals, and which of them the player has got. The device caches the server's last
/// answer for the current account.
class LockedDeals : public Object {
public:
    LockedDeals();

    /// The server function that `ClaimLockedDeals` calls.
    static constexpr const char* ClaimFunction = "LockedDealManagerFunc-onLockedDealClaimManager";

    /// Returns all deals, or null until the server has sent them. `deal` returns a single deal, counted from
    /// 1.
    const ConfigsData* FetchlockedDealsData() const;
    const DealsData* deal(int number) const;
    /// True if the player can still get one of the deals.
    bool isOnOffer() const;
    Event<> OnRecieveLockedDealsData;

    /// Requests the deals from the server. This also happens after each new connection.
    void GetLockedDealsData();
    /// Claims a free deal, or reports a watched video for a deal that requires videos.
    void ClaimLockedDeals(int deal);
    /// Deletes the deals on this device, for example when the account changes. Their popup then closes.
    void forget();

private:
    void started() override;
    bool sells(const std::string& product) const;
    bool applyReply(const Snapshot& reply);

    FreshState freshState{*this, [this] { GetLockedDealsData(); }};
};

inline LockedDeals& lockedDeals() { return *find<LockedDeals>(); }
