#include "backend/hub/HandOver.h"

#include "backend/hub/StatsSync.h"
#include "backend/hub/UserRecords.h"
#include "records/UserStats_Node.h"

// The server answers in order: with the answer to a read, all that was written before it is kept. A device
// that has yet to load the account's statistics sends its own only then, which takes a second read.
void handOver(Reply<bool> done, int triesLeft) {
    statsSync().checkIfStatsLoaded();
    auto take = [=](std::optional<UserStats_Node> held) {
        bool isAllThere = held && statsSync().isAllSent();
        held && !isAllThere && triesLeft > 0 ? handOver(done, triesLeft - 1) : done(isAllThere);
    };
    getOwnStats({&statsSync(), take});
}
