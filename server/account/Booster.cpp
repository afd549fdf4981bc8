#include "server/account/Booster.h"

#include "records/PurchaseableItems.h"
#include "server/account/Accounts.h"

namespace {

/// Keys of `booster::count` and `booster::activeUntil`.
constexpr const char *BoosterCountKey = "pu", *BoosterEndKey = "put";

/// Returns the path of the booster in a player's statistics. "P" is the key of `UserStats_Node::extras`.
Path boosterIn(const Path& stats) { return stats / "P" / "b"; }

} // namespace

void Booster::add(Change& change, const Caller& caller, int64_t days) {
    auto stats = Accounts::statsPath(caller);
    change.set(boosterIn(stats) / BoosterCountKey, 1); // for clients, the booster is on while this isn't 0
    auto newEnd = Accounts::extend(change, boosterIn(stats) / BoosterEndKey, days);
    change.setDeadline(stats, newEnd); // then, `Booster::end` runs
}

bool Booster::isOn(Change& change, const std::string& uid) {
    return change.read<booster>(boosterIn(Accounts::statsPath({uid}))).activeUntil > change.now;
}

void Booster::end(Change& change, const Path& stats) { change.set(boosterIn(stats) / BoosterCountKey, 0); }
