#include "server/account/Booster.h"

#include "records/PurchaseableItems.h"
#include "server/account/Accounts.h"

void Booster::add(Change& change, const Caller& caller, int64_t days) {
    auto stats = Accounts::statsPath(caller);
    change.set(stats / "P" / "b" / "pu", 1);
    change.setDeadline(stats, Accounts::extend(change, stats / "P" / "b" / "put", days));
}

bool Booster::isOn(Change& change, const std::string& uid) {
    return change.read<booster>(Accounts::statsPath({uid}) / "P" / "b").activeUntil > change.now;
}

void Booster::end(Change& change, const Path& stats) { change.set(stats / "P" / "b" / "pu", 0); }
