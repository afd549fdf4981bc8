#include "server/match/Search.h"

#include "rules/ConstantsMp.h"
#include "server/account/Accounts.h"
#include "server/account/Cards.h"
#include "server/match/Matches.h"
#include "server/numbers/ConfiguredData.h"
#include "server/numbers/ServerData.h"

#include <algorithm>
#include <span>

namespace {

// All times are in milliseconds.
/// The server searches this much longer than the countdown on the player's screen runs.
constexpr int64_t Grace = 2'000;
/// How long a player who wants a rematch is reserved for the players of their last match.
constexpr int64_t RematchTime = 5'000;

/// How long only the player's own server can see a new search. After that, all servers can see it.
constexpr int64_t LocalSearchTime = 1'000;

/// How long the server remembers that other players have spoilt a player's match, by not joining or by
/// leaving early.
constexpr int64_t HistoryTime = 600'000;
/// How long players avoid the IP addresses of those who have spoilt their match. At least `joinSeconds`,
/// because the spoiler's next victim searches again after this time. The two victims can then play together.
constexpr int64_t AvoidTime = 20'000;
/// Limit for the addresses that a player avoids. The limit is low, because each search reads and writes these
/// lists for all waiting players.
constexpr size_t MostAvoided = 16;

/// Returns the player's IP address, which a whole family may share. Returns the user id if the address is
/// unknown.
const std::string& addressOf(const Match::Player& player) {
    return player.address.empty() ? player.uid : player.address;
}

/// A search of one player, or of two friends.
struct Seeker {
    MatchKind kind;
    std::vector<Match::Player> players;
    bool isAutomatic = false;
    int64_t startTime = 0;
    std::string rematch;       ///< id of the last match, if the player wants a rematch with its players
    int64_t reservedUntil = 0; ///< until this time, only players of the last match can join
    std::vector<std::string> avoidedAddresses; ///< addresses that the player avoids until `avoidsUntil`
    int64_t avoidsUntil = 0;
    bool isShared = false; ///< is in the list of all servers

    template <class Me>
    static inline const Field<Me> fields[] = {{"kind", &Me::kind},
                                              {"players", &Me::players},
                                              {"automatic", &Me::isAutomatic},
                                              {"since", &Me::startTime},
                                              {"rematch", &Me::rematch},
                                              {"keptUntil", &Me::reservedUntil},
                                              {"avoided", &Me::avoidedAddresses},
                                              {"waryUntil", &Me::avoidsUntil}};

    /// Returns whether this player should not play with `other` yet. Players avoid the addresses of those who
    /// have spoilt their matches.
    bool avoids(const Seeker& other) const {
        if (isAutomatic || other.isAutomatic) return false;
        bool isOtherVictim = !other.avoidedAddresses.empty() || other.wasRestarted();
        // After many spoilt matches, the player is matched only with other victims of spoilt matches.
        if (!isOtherVictim && avoidedAddresses.size() >= size_t(kind.seats) && wasRestarted()) return true;
        // Avoids all players at an avoided address, except other victims at this player's own address. At
        // other addresses, scripts could pose as victims by spoiling each other's matches.
        return std::ranges::any_of(other.players, [&](auto& player) {
            auto& address = addressOf(player);
            return std::ranges::count(avoidedAddresses, address) &&
                   !(isOtherVictim && address == addressOf(players.front()));
        });
    }
    bool includes(const std::string& uid) const {
        return std::ranges::count(players, uid, &Match::Player::uid) > 0;
    }
    int64_t queueTime() const { return players.front().searchStart; }
    bool wasRestarted() const { return queueTime() < startTime; }
    int64_t localUntil() const { return std::max(reservedUntil, startTime + LocalSearchTime); }
};
/// The players who have waited longest come first.
using Seekers = std::vector<Seeker>;

/// What the server remembers about a player's last searches.
struct SearchHistory {
    int64_t searchStart = 0; ///< when the player began the search that was spoilt; otherwise 0
    /// Addresses of the players who have spoilt this player's matches.
    std::vector<std::string> avoidedAddresses;

    template <class Me>
    static inline const Field<Me> fields[] = {{"since", &Me::searchStart},
                                              {"avoided", &Me::avoidedAddresses}};
};

Path sharedList() { return {"system", "search", "seekers"}; }
/// Returns the path of the list of players who search on one server. Each server has its own list, so that
/// servers rarely write to the same record.
Path serverList(int server) { return {"system", "search", std::to_string(server)}; }
Path ownList(const Change& change) { return change.isShared() ? serverList(change.server) : sharedList(); }
/// Returns the path that stores the number of the server on which the player began to search.
Path serverMarkOf(const std::string& uid) { return {"system", "seeking", uid}; }

Path historyOf(const std::string& uid) { return {"system", "searches", uid}; }
Path rematchOf(const std::string& uid) { return {"system", "rematches", uid}; }

/// Returns the players in `list`, and those in the list that all servers share.
Seekers readSeekers(Change& change, const Path& list) {
    auto all = change.read<Seekers>(list);
    if (list != sharedList()) {
        auto others = change.read<Seekers>(sharedList());
        for (auto& one : others) one.isShared = true;
        std::ranges::move(others, std::back_inserter(all));
        std::ranges::stable_sort(all, {}, &Seeker::queueTime);
    }
    std::erase_if(all, [&](auto& one) {
        return one.startTime + change.data.configured->serach_time * 1000 + Grace < change.now;
    });
    for (auto& seeker : all)
        if (seeker.avoidsUntil <= change.now) {
            seeker.avoidsUntil = 0;
            seeker.avoidedAddresses.clear();
        }
    return all;
}

void saveSeekers(Change& change, const Path& list, const Seekers& all) {
    auto saveList = [&](const Path& path, auto isInList, auto dueOf) {
        Seekers part;
        int64_t next = 0;
        for (auto& seeker : all) {
            if (!isInList(seeker)) continue;
            part.push_back(seeker);
            if (int64_t due = dueOf(seeker); due && (!next || due < next)) next = due;
        }
        change.set(path, part.empty() ? Json() : recordJson(part));
        change.setDue(path, next);
    };
    auto whenFree = [&](auto& one) {
        return one.reservedUntil > change.now ? one.reservedUntil : one.avoidsUntil;
    };
    if (list == sharedList())
        return saveList(
            list, [](auto&) { return true; }, whenFree);
    saveList(
        list, [](auto& one) { return !one.isShared; }, [](auto& one) { return one.localUntil(); });
    saveList(
        sharedList(), [](auto& one) { return one.isShared; }, whenFree);
}

/// Removes the player's search. Returns false if there was none.
bool removeSearch(Change& change, Seekers& all, const std::string& uid) {
    auto it = std::ranges::find_if(all, [&](auto& one) { return one.includes(uid); });
    if (it == all.end()) return false;
    for (auto& player : it->players)
        if (player.uid != uid) Matches::notifyNoMatch(change, player.uid);
    all.erase(it);
    return true;
}

// --- Matching players

bool canPlayTogether(const Seeker& one, const Seeker& other) {
    return !one.avoids(other) && !other.avoids(one);
}

/// Adds players from `waiting` to `chosen` until `freeSeats` more seats are filled. Returns false if no
/// combination of players fits, or after too many `triesLeft`.
bool fillSeats(Seekers& chosen, std::span<const Seeker> waiting, int freeSeats, int& triesLeft) {
    if (freeSeats == 0) return true;
    for (; !waiting.empty() && --triesLeft > 0; waiting = waiting.subspan(1)) {
        auto& next = waiting.front();
        int groupSize = int(next.players.size());
        auto isFine = [&](auto& one) { return canPlayTogether(one, next); };
        if (groupSize > freeSeats || !std::ranges::all_of(chosen, isFine)) continue;
        chosen.push_back(next);
        if (fillSeats(chosen, waiting.subspan(1), freeSeats - groupSize, triesLeft)) return true;
        chosen.pop_back();
    }
    return false;
}

/// Returns the players for a new match, or an empty list if there aren't enough. Considers only players who
/// can play with `seeker`.
Seekers findPlayers(const Seeker& seeker, const Seekers& all, int64_t now) {
    Seekers waiting, chosen;
    int tries = 1000;
    auto tryFill = [&](auto isSuitable) {
        waiting.clear();
        for (auto& other : all)
            if (other.kind == seeker.kind && isSuitable(other) && canPlayTogether(other, seeker))
                waiting.push_back(other);
        std::ranges::stable_sort(waiting, {}, &Seeker::isAutomatic);
        return !waiting.empty() && !waiting.front().isAutomatic &&
               fillSeats(chosen, waiting, seeker.kind.seats, tries);
    };
    auto wantsSameRematch = [&](auto& one) { return one.rematch == seeker.rematch; };
    auto isUnreserved = [&](auto& one) { return one.reservedUntil <= now; };
    if (!seeker.rematch.empty() && tryFill(wantsSameRematch)) return chosen;
    return tryFill(isUnreserved) ? chosen : Seekers();
}

/// Returns the players in the order of their seats. The order is random, but friends become partners.
std::vector<Match::Player> seatingOrder(Random& random, Seekers chosen) {
    for (int left = int(chosen.size()); left > 1; --left)
        std::swap(chosen[size_t(left - 1)], chosen[size_t(random.range(0, left))]);
    std::ranges::stable_partition(chosen, [](auto& one) { return one.players.size() > 1; });
    std::vector<Match::Player> players;
    for (auto& one : chosen) players.insert(players.end(), one.players.begin(), one.players.end());
    // Friends are partners, so they must sit across from each other.
    if (players.size() > chosen.size()) {
        if (random.range(0, 2)) std::ranges::rotate(players, players.begin() + 2);
        std::swap(players[1], players[2]);
    }
    return players;
}

/// Starts the match that `seeker` searches for, if there are enough players.
void tryStartMatch(Change& change, Seekers& all, const Seeker& seeker) {
    auto chosen = findPlayers(seeker, all, change.now);
    if (chosen.empty()) return;
    for (auto& one : chosen)
        std::erase_if(all, [&](auto& other) { return other.includes(one.players.front().uid); });
    Matches::create(change, seeker.kind, seatingOrder(change.random, std::move(chosen)));
}

/// Returns whether another player of `tryStartMatch` still looks at its result. They may want a rematch, too.
bool hasRematchPartner(Change& change, const Match& match, const Seekers& all, const std::string& uid) {
    return std::ranges::any_of(match.data.players, [&](auto& other) {
        bool searches = std::ranges::any_of(all, [&](auto& one) { return one.includes(other.uid); });
        return other.uid != uid && !searches &&
               change.get({"presence", "P", other.uid}) == ConstantsMp::PRESENCE_IN_A_MATCH &&
               change.get(Matches::statusOf(other.uid) / "gst") != 0;
    });
}

/// After a request for a rematch, only the players of the last match can meet this player for a few seconds.
void reserveForRematch(Change& change, Seeker& seeker, const Seekers& all) {
    auto& uid = seeker.players.front().uid;
    auto matchId = change.read<std::string>(rematchOf(uid));
    if (matchId.empty()) return;
    change.set(rematchOf(uid), nullptr);
    auto node = Match::nodeOf(matchId);
    if (!Match::exists(change, node)) return;
    Match lastMatch(change, node);
    if (lastMatch.state() != Match::Over || lastMatch.data.kind != seeker.kind) return;
    seeker.rematch = matchId;
    if (hasRematchPartner(change, lastMatch, all, uid)) seeker.reservedUntil = change.now + RematchTime;
}

} // namespace

void Search::begin(Change& change, const MatchKind& kind, std::vector<Match::Player> group) {
    for (auto& player : group) leave(change, player.uid);
    // Stores for both friends that they are searching together. If one of them goes offline, the search ends,
    // and `followPresence` later notifies the other friend.
    if (group.size() > 1)
        for (size_t one : {0, 1})
            change.set(Matches::statusOf(group[one].uid),
                       recordJson(PlayerStatus{.isPrivateMatch = 1,
                                               .seatCount = kind.seats,
                                               .isPairing = true,
                                               .variant = int(kind.variant),
                                               .opponentOrPartner = Cards::cardOf(change, group[1 - one].uid),
                                               .betId = kind.bet,
                                               .pairingState = 2}));
    auto list = ownList(change);
    auto all = readSeekers(change, list);
    bool automatic = Accounts::isAutomatic(change, group.front().uid);
    Seeker seeker{kind, std::move(group), automatic, change.now};
    auto history = change.read<SearchHistory>(historyOf(seeker.players.front().uid));
    for (auto& player : seeker.players)
        player.searchStart = history.searchStart ? history.searchStart : change.now;
    seeker.avoidedAddresses = std::move(history.avoidedAddresses);
    reserveForRematch(change, seeker, all);
    all.insert(std::ranges::upper_bound(all, seeker.queueTime(), {}, &Seeker::queueTime), seeker);
    // When a new victim of a spoilt match arrives, all waiting victims avoid the spoilers for longer. So they
    // wait for each other, until there are enough for a match.
    if (!seeker.avoidedAddresses.empty())
        for (auto& one : all)
            if (one.kind == kind && !one.avoidedAddresses.empty()) one.avoidsUntil = change.now + AvoidTime;
    tryStartMatch(change, all, seeker);
    saveSeekers(change, list, all);
    if (!change.isShared()) return;
    for (auto& player : seeker.players)
        if (std::ranges::any_of(all, [&](auto& one) { return one.includes(player.uid); }))
            change.set(serverMarkOf(player.uid), change.server);
}

void Search::leave(Change& change, const std::string& uid) {
    auto list = ownList(change);
    if (change.isShared()) {
        auto server = change.read<int>(serverMarkOf(uid));
        if (!server) return;
        change.set(serverMarkOf(uid), nullptr);
        list = serverList(server);
    }
    auto all = readSeekers(change, list);
    if (removeSearch(change, all, uid)) saveSeekers(change, list, all);
}

bool Search::isSearching(Change& change, const std::string& uid) {
    auto list = change.isShared() ? serverList(change.read<int>(serverMarkOf(uid))) : sharedList();
    return std::ranges::any_of(readSeekers(change, list), [&](auto& one) { return one.includes(uid); });
}

void Search::followPresence(Change& change, const Caller& caller) {
    auto& uid = caller.uid;
    if (change.get({"presence", "P", uid}) != ConstantsMp::PRESENCE_IN_A_MATCH) return leave(change, uid);
    auto status = change.read<PlayerStatus>(Matches::statusOf(uid));
    if (status.isPairing && status.matchId.empty() && !isSearching(change, uid))
        Matches::notifyNoMatch(change, uid);
}

void Search::onMatchSpoilt(const Match& match, const std::function<bool(int player)>& isSpoiler) {
    if (match.data.kind.isPrivate) return;
    auto& change = match.change;
    auto& players = match.data.players;
    bool isRunning = match.state() == Match::Running;
    for (int player = 0; player < int(players.size()); ++player) {
        auto path = historyOf(players[size_t(player)].uid);
        SearchHistory history;
        if (!isSpoiler(player)) {
            history = {isRunning ? 0 : players[size_t(player)].searchStart,
                       change.read<SearchHistory>(path).avoidedAddresses};
            for (int other = 0; other < int(players.size()); ++other)
                if (auto& address = addressOf(players[size_t(other)]);
                    isSpoiler(other) && !std::ranges::count(history.avoidedAddresses, address))
                    history.avoidedAddresses.push_back(address);
            while (history.avoidedAddresses.size() > MostAvoided)
                history.avoidedAddresses.erase(history.avoidedAddresses.begin());
        }
        change.set(path, recordJson(history));
        change.setDue(path, change.now + HistoryTime);
    }
    if (isRunning) return;
    auto isPresent = [&](int player) {
        return !isSpoiler(player) &&
               change.get({"presence", "P", players[size_t(player)].uid}) == ConstantsMp::PRESENCE_IN_A_MATCH;
    };
    for (int player = 0; player < int(players.size()); ++player) {
        std::vector<Match::Player> group{players[size_t(player)]};
        bool isPair = group[0].hasPartner;
        int partner = (player + 2) % 4;
        if (!isPresent(player) || (isPair && !isPresent(partner))) {
            // If one of two friends is gone, neither of them searches again. Both are notified that there is
            // no match.
            if (isPair) Matches::notifyNoMatch(change, group[0].uid);
            continue;
        }
        if (isPair && partner < player) continue; // the search of both partners was restarted already
        if (isPair) group.push_back(players[size_t(partner)]);
        begin(change, match.data.kind, std::move(group));
    }
}

void Search::onMatchStarted(const Match& match) {
    for (auto& player : match.data.players)
        if (auto path = historyOf(player.uid) / "since"; !match.change.get(path).is_null())
            match.change.set(path, nullptr);
}

void Search::requestRematch(Change& change, const std::string& uid, const Path& match) {
    change.set(rematchOf(uid), match[2]);
}

void Search::handleDeadline(Change& change, const Path& list) {
    auto all = readSeekers(change, list);
    for (auto& one : Seekers(all)) tryStartMatch(change, all, one);
    for (auto& one : all) one.isShared |= one.localUntil() <= change.now;
    saveSeekers(change, list, all);
}

std::vector<Search::IncompleteMatch> Search::incompleteMatches(Change& change) {
    auto all = readSeekers(change, ownList(change));
    std::vector<IncompleteMatch> kinds;
    std::erase_if(all, [&](auto& one) { return one.reservedUntil > change.now; });
    for (auto& one : all)
        if (!one.isAutomatic && !std::ranges::count(kinds, one.kind, &IncompleteMatch::kind))
            kinds.push_back({one.kind, double(change.now - one.queueTime()) / 1000, one.kind.seats});
    for (auto& kind : kinds)
        for (auto& one : all)
            if (one.kind == kind.kind && !one.isAutomatic) kind.missingPlayers -= int(one.players.size());
    return kinds;
}
