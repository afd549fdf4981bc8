#pragma once

#include "backend/cloud/Session.h"
#include "platform/App.h"
#include "platform/Signal.h"
#include "shared/services/Backend.h"

struct UserStats_Node;

/// Keeps the account's stats record and the one on this device together.
class StatsSync : public Object, public StatsRecord {
public:
    StatsSync();

    /// Those of the account that is signed in have reached this device, in this run or an earlier one.
    bool areStatsLoaded() const;
    void checkIfStatsLoaded();
    void getAllStatsOnce() { loadStats(true); }
    /// Merges the server's record into the device's, and hands the server what the device has more of.
    void takeStats(const UserStats_Node& loaded);
    void AddStatsListener();
    void AddPassListener();
    void stopListening();

    void updateSoloModeStats() override;
    void updateChallengeModeStats() override;
    void UpdateWhatsNewValue(int value);
    void UpdateAssetsData();

    /// The account's record has been merged into the stored one.
    Event<> onStatsLoaded;
    /// Its balances, and its extras, are new there.
    Event<> set_Coin_Event, pass_Event;

private:
    void started() override;
    void loadStats(bool mayUpgrade);
    void updateStatastoNewVerion();
    void sendStats(bool campaign);

    Listening statsRef, passRef, connection;
    int statsUnderWay[2] = {};
};

/// That of the running game.
inline StatsSync& statsSync() { return *find<StatsSync>(); }
