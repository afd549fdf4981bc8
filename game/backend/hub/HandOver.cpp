#include "backend/hub/HandOver.h"

#include "backend/hub/StatsSync.h"
#include "backend/hub/UserRecords.h"
#include "records/UserStats_Node.h"

// Reads the account's statistics from the server. The server processes requests in order, so its answer also
// confirms all earlier writes.
//
// If the device hadn't loaded the statistics before, it sends its own results only after this answer. A
// second request must then confirm them.
void handOver(Reply<bool> done, int triesLeft) {
    statsSync().checkIfStatsLoaded();
    auto take = [=](std::optional<UserStats_Node> held) {
        bool isAllThere = held && statsSync().isAllSent();
        held && !isAllThere && triesLeft > 0 ? handOver(done, triesLeft - 1) : done(isAllThere);
    };
    getOwnStats({&statsSync(), take});
}
