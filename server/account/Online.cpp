#include "server/account/Online.h"

#include "time/Spans.h"

namespace {

/// A server's last report of its number of connected players. If the report is too old, the server is down.
struct Report {
    int64_t players = 0, at = 0;

    bool counts(const Change& change) const { return at + 3 * Span::Minute > change.now; }
    template <class Me> static inline const Field<Me> fields[] = {{"c", &Me::players}, {"t", &Me::at}};
};
using Reports = TextMap<Report>;

Path reports() { return {"system", "online", "servers"}; }

} // namespace

void Online::tell(Change& change, size_t here) {
    Reports all;
    for (auto& [server, report] : change.read<Reports>(reports()))
        if (report.counts(change)) all[server] = report;
    all[std::to_string(change.server)] = {int64_t(here), change.now};
    change.set(reports(), recordJson(all));
}

int64_t Online::elsewhere(Change& change) {
    if (!change.isShared()) return 0;
    int64_t players = 0;
    for (auto& [server, report] : change.read<Reports>(reports()))
        if (server != std::to_string(change.server) && report.counts(change)) players += report.players;
    return players;
}
