#include "backend/hub/HandOver.h"

#include "backend/hub/StatsSync.h"
#include "backend/hub/UserRecords.h"
#include "records/UserStats_Node.h"

// Reads the account's statistics from the server. The answer confirms all earlier writes, because the server
// processes requests in order.
//
// The first answer may be too early: a device sends its results only after it has loaded the statistics. Then
// the second answer confirms them.
void uploadResults(Reply<bool> done, int triesLeft) {
    statsSync().checkIfStatsLoaded(); // loads the statistics, and then sends this device's results
    auto onStats = [=](std::optional<UserStats_Node> serverStats) {
        bool isAllStored = serverStats && statsSync().isAllSent();
        if (serverStats && !isAllStored && triesLeft > 0) return uploadResults(done, triesLeft - 1);
        done(isAllStored);
    };
    getOwnStats({&statsSync(), onStats});
}
