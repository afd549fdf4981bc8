#include "server/match/Search.h"

#include "server/ServerData.h"
#include "server/match/Matches.h"

#include <algorithm>

namespace {

/// How much longer than the game's own countdown somebody is looked for.
constexpr int64_t Grace = 2'000;

struct Seeker {
    MatchKind kind;
    Match::Player player;
    bool isAutomatic = false;
    int64_t since = 0;

    template <class Me>
    static inline const Field<Me> fields[] = {
        {"kind", &Me::kind}, {"player", &Me::player}, {"automatic", &Me::isAutomatic}, {"since", &Me::since}};
};
/// Who has waited longest comes first.
using Seekers = std::vector<Seeker>;

Path place() { return {"system", "search", "seekers"}; }
Path markOf(const std::string& uid) { return {"system", "accounts", uid, "automatic"}; }

Seekers seekers(Change& change) {
    auto all = change.read<Seekers>(place());
    std::erase_if(all, [&](auto& one) {
        return one.since + change.data.configured.serach_time * 1000 + Grace < change.now;
    });
    return all;
}

void keep(Change& change, const Seekers& all) { change.set(place(), all.empty() ? Json() : recordJson(all)); }

/// Says whether he was among them.
bool forget(Seekers& all, const std::string& uid) {
    return std::erase_if(all, [&](auto& one) { return one.player.uid == uid; }) > 0;
}

/// Takes out a full table for what the last one wants; empty when there is none.
std::vector<Match::Player> takeTable(Seekers& all) {
    auto kind = all.back().kind;
    std::vector<Match::Player> table;
    for (bool automatic : {false, true}) {
        for (auto& one : all)
            if (one.kind == kind && one.isAutomatic == automatic && int(table.size()) < kind.seats)
                table.push_back(one.player);
        if (table.empty()) return {};
    }
    if (int(table.size()) < kind.seats) return {};
    for (auto& player : table) forget(all, player.uid);
    return table;
}

} // namespace

void Search::begin(Change& change, const MatchKind& kind, Match::Player player) {
    auto all = seekers(change);
    forget(all, player.uid);
    all.push_back({kind, player, isAutomatic(change, player.uid), change.now});
    auto table = takeTable(all);
    keep(change, all);
    if (table.empty()) return;
    // Who sits where is chance: it decides who begins, and who plays with whom.
    for (int left = int(table.size()); left > 1; --left)
        std::swap(table[size_t(left - 1)], table[size_t(change.chance.range(0, left))]);
    Matches::open(change, kind, std::move(table));
}

void Search::followPresence(Change& change, const Caller& caller) {
    constexpr int InAMatch = 2;
    if (change.get({"presence", "P", caller.uid}) == InAMatch) return;
    auto all = seekers(change);
    if (forget(all, caller.uid)) keep(change, all);
}

void Search::makeAutomatic(Change& change, const std::string& uid) { change.set(markOf(uid), true); }

bool Search::isAutomatic(Change& change, const std::string& uid) { return change.get(markOf(uid)) == true; }

std::vector<Search::Lonely> Search::lonely(Change& change) {
    auto all = seekers(change);
    std::vector<Lonely> kinds;
    for (auto& one : all)
        if (!one.isAutomatic && !std::ranges::count(kinds, one.kind, &Lonely::kind))
            kinds.push_back({one.kind, double(change.now - one.since) / 1000,
                             one.kind.seats - int(std::ranges::count(all, one.kind, &Seeker::kind))});
    return kinds;
}
