#include "server/account/Online.h"

#include "time/Spans.h"

namespace {

/// A server's last report of its number of connected players. If the report is too old, the server is down.
struct Report {
    int64_t players = 0, time = 0;

    bool isRecent(const Change& change) const { return time + 3 * Span::Minute > change.now; }
    template <class Me> static inline const Field<Me> fields[] = {{"c", &Me::players}, {"t", &Me::time}};
};
using Reports = TextMap<Report>;

Path reportsPath() { return {"system", "online", "servers"}; }

} // namespace

void Online::report(Change& change, size_t players) {
    Reports recent;
    for (auto& [server, report] : change.read<Reports>(reportsPath()))
        if (report.isRecent(change)) recent[server] = report;
    recent[std::to_string(change.server)] = {int64_t(players), change.now};
    change.set(reportsPath(), recordJson(recent));
}

int64_t Online::playersElsewhere(Change& change) {
    if (!change.isShared()) return 0;
    int64_t players = 0;
    for (auto& [server, report] : change.read<Reports>(reportsPath()))
        if (server != std::to_string(change.server) && report.isRecent(change)) players += report.players;
    return players;
}
