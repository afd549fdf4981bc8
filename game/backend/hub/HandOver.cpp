#include "backend/hub/HandOver.h"

#include "backend/hub/StatsSync.h"
#include "backend/hub/UserRecords.h"
#include "records/UserStats_Node.h"

// The server answers requests in order. So when a read is answered, all earlier writes are committed. A
// device that hasn't loaded the account's statistics yet sends its own after the first read, and so needs a
// second one.
void handOver(Reply<bool> done, int triesLeft) {
    statsSync().checkIfStatsLoaded();
    auto take = [=](std::optional<UserStats_Node> held) {
        bool isAllThere = held && statsSync().isAllSent();
        held && !isAllThere && triesLeft > 0 ? handOver(done, triesLeft - 1) : done(isAllThere);
    };
    getOwnStats({&statsSync(), take});
}
