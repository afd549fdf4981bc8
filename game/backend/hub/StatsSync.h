#pragma once

#include "backend/cloud/Session.h"
#include "backend/hub/SharedStats.h"
#include "platform/Signal.h"
#include "shared/services/Backend.h"

struct ChallengeStats_Node;
struct SoloStats_Node;

/// Keeps the account's stats record and the one on this device together. Other devices may write there too:
/// it is read at each start and with each line, and only what has changed here goes there.
class StatsSync : public Object, public StatsRecord {
public:
    StatsSync();

    /// Those of the account that is signed in have reached this device, in this run or an earlier one.
    bool areStatsLoaded() const;
    void checkIfStatsLoaded();
    /// All that was played here is known to be kept there.
    bool isAllSent() const;
    void getAllStatsOnce() { loadStats(true); }
    /// Merges the server's record into the device's, and hands the server what the device has more of. False
    /// for what is no such record.
    bool takeStats(const Snapshot& record);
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
    void sendWorn();

    Listening statsRef, passRef, connection;
    SharedStats<SoloStats_Node> solo;
    SharedStats<ChallengeStats_Node> campaign;
    std::string loadingFor; ///< whose record is on its way
    bool isWornUnderWay = false;
};

/// That of the running game.
inline StatsSync& statsSync() { return *find<StatsSync>(); }
