#include "backend/hub/HandOver.h"

#include "backend/hub/StatsSync.h"
#include "backend/hub/UserRecords.h"
#include "records/UserStats_Node.h"

// Reads the account's statistics to find out whether all earlier writes are committed: the server answers
// requests in order.
//
// If this device hadn't loaded the statistics yet, it sends its own values only after the first read. Then a
// second read is needed.
void handOver(Reply<bool> done, int triesLeft) {
    statsSync().checkIfStatsLoaded();
    auto take = [=](std::optional<UserStats_Node> held) {
        bool isAllThere = held && statsSync().isAllSent();
        held && !isAllThere && triesLeft > 0 ? handOver(done, triesLeft - 1) : done(isAllThere);
    };
    getOwnStats({&statsSync(), take});
}
