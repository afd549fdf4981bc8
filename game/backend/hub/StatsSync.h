#pragma once

#include "backend/cloud/Session.h"
#include "backend/hub/SharedStats.h"
#include "platform/Signal.h"
#include "shared/services/Backend.h"

/// `StatsSync` synchronizes the account's statistics with this device. Other devices may change them, too, so
/// the game writes only its own changes.
class StatsSync : public Object, public StatsUpload {
public:
    StatsSync();

    /// True if this device has loaded the statistics of the current account, now or in an earlier run of the
    /// app.
    bool areStatsLoaded() const;
    void checkIfStatsLoaded();
    /// True if the server has confirmed everything that was played on this device.
    bool isAllSent() const;
    void getAllStatsOnce() { loadStats(true); }
    /// Merges the account's statistics on the server with those on this device, and sends the server what has
    /// changed here. Returns false if `record` is invalid.
    bool mergeStats(const Snapshot& record);
    void AddStatsListener();
    void AddPassListener();
    void AddProfileListener();
    void stopListening();

    void updateSoloModeStats() override;
    void updateChallengeModeStats() override;
    void UpdateWhatsNewValue(int value);
    void UpdateAssetsData();

    /// Raised when the account's record has been merged into the one on this device.
    Event<> onStatsLoaded;
    /// Raised when the server has sent the player's balances (`set_Coin_Event`) or purchased extras
    /// (`pass_Event`).
    Event<> set_Coin_Event, pass_Event;
    /// Raised when a balance, the level or something else that the player owns has changed, on this device or
    /// another one.
    Event<> onAccountChanged;
    /// Raised when the player's name, picture or country has changed, on this or another device.
    Event<> onProfileChanged;

private:
    void started() override;
    void loadStats(bool mayUpgrade);
    void updateStatastoNewVerion();
    void mergeEquipped(const TextMap<int>& onServer);
    void sendEquipped();

    Subscription statsRef, equippedRef, passRef, profileRef, connectionListener;
    SharedStats<SoloStats_Node> solo;
    SharedStats<ChallengeStats_Node> campaign;
    std::string loadingFor;      ///< id of the account whose record is being loaded
    std::string pendingItemKind; ///< kind of the equipped item that is being sent; empty if there is none
};

inline StatsSync& statsSync() { return *find<StatsSync>(); }
