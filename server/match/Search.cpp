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

/// Value of `PlayerStatus::pairingState` once two friends have found each other.
constexpr int PairIsComplete = 2;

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
        // A victim is a player whose last match was spoilt by others.
        bool isOtherVictim = !other.avoidedAddresses.empty() || other.wasRestarted();
        // After many spoilt matches, the player is matched only with other victims of spoilt matches.
        bool hasManySpoilers = avoidedAddresses.size() >= size_t(kind.seats);
        if (hasManySpoilers && wasRestarted() && !isOtherVictim) return true;
        // Avoids all players at an avoided address, except other victims at this player's own address. At
        // other addresses, scripts could pose as victims by spoiling each other's matches.
        return std::ranges::any_of(other.players, [&](auto& player) {
            auto& address = addressOf(player);
            bool isVictimAtOwnAddress = isOtherVictim && address == addressOf(players.front());
            return std::ranges::count(avoidedAddresses, address) && !isVictimAtOwnAddress;
        });
    }
    bool includes(const std::string& uid) const {
        return std::ranges::count(players, uid, &Match::Player::uid) > 0;
    }
    /// Returns whether the player searches here, but not on this device.
    bool isOnOtherDevice(const std::string& uid, const std::string& device) const {
        return std::ranges::any_of(players, [&](auto& player) {
            return player.uid == uid && !player.device.empty() && player.device != device;
        });
    }
    /// Returns when the player began to search. This is earlier than `startTime` if their match was spoilt,
    /// so they keep their place in the queue.
    int64_t queueTime() const { return players.front().searchStart; }
    bool wasRestarted() const { return queueTime() < startTime; }
    /// Returns until when only the player's own server can see this search.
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

/// Returns when the server gives up this search.
int64_t endOf(const Seeker& seeker, const Change& change) {
    // `serach_time` is the countdown on the player's screen, in seconds. The server searches a little longer.
    return seeker.startTime + change.data.configured->serach_time * 1000 + Grace;
}

/// Returns the players in `list`, and those in the list that all servers share. Leaves out searches that have
/// taken too long.
Seekers readSeekers(Change& change, const Path& list) {
    auto all = change.read<Seekers>(list);
    if (list != sharedList()) {
        auto shared = change.read<Seekers>(sharedList());
        for (auto& seeker : shared) seeker.isShared = true;
        std::ranges::move(shared, std::back_inserter(all));
        std::ranges::stable_sort(all, {}, &Seeker::queueTime);
    }
    std::erase_if(all, [&](auto& seeker) { return endOf(seeker, change) < change.now; });
    for (auto& seeker : all)
        // The player avoids opponents who have left an earlier match too soon, or never joined it. This time
        // is over, so the player can meet them again.
        if (seeker.avoidsUntil <= change.now) {
            seeker.avoidsUntil = 0;
            seeker.avoidedAddresses.clear();
        }
    return all;
}

/// Stores a list of seekers. `nextCheckOf` returns when the server must check a seeker again, or 0 for never.
/// The earliest of these times becomes the deadline of the list.
void saveList(Change& change, const Path& list, const Seekers& seekers,
              const std::function<int64_t(const Seeker&)>& nextCheckOf) {
    int64_t deadline = 0;
    for (auto& seeker : seekers) {
        int64_t nextCheck = nextCheckOf(seeker);
        if (nextCheck && (!deadline || nextCheck < deadline)) deadline = nextCheck;
    }
    change.set(list, seekers.empty() ? Json() : recordJson(seekers));
    change.setDeadline(list, deadline);
}

/// Stores the players that `readSeekers` has returned for `list`, after a change.
void saveSeekers(Change& change, const Path& list, const Seekers& all) {
    // For a few seconds, a player who wants a rematch can only meet the opponents of the last match. New
    // matches become possible when this time ends, or when a player no longer avoids others.
    auto whenFree = [&](const Seeker& seeker) {
        bool isReserved = seeker.reservedUntil > change.now;
        return isReserved ? seeker.reservedUntil : seeker.avoidsUntil;
    };
    if (list == sharedList()) return saveList(change, list, all, whenFree);
    Seekers local, shared;
    for (auto& seeker : all) (seeker.isShared ? shared : local).push_back(seeker);
    auto whenShared = &Seeker::localUntil; // then the search moves to the list of all servers
    saveList(change, list, local, whenShared);
    saveList(change, sharedList(), shared, whenFree);
}

/// Removes the player's search, and notifies the friend who searched together with them. Returns false if
/// there was no search.
bool removeSearch(Change& change, Seekers& all, const std::string& uid) {
    auto search = std::ranges::find_if(all, [&](auto& seeker) { return seeker.includes(uid); });
    if (search == all.end()) return false;
    for (auto& player : search->players)
        if (player.uid != uid) Matches::notifyNoMatch(change, player.uid);
    all.erase(search);
    return true;
}

/// Returns whether the player's presence says that they are in a match, or search for one.
bool isInMatchOrLobby(Change& change, const std::string& uid) {
    return change.get({"presence", "P", uid}) == ConstantsMp::PRESENCE_IN_A_MATCH;
}

// --- Matching players

bool canPlayTogether(const Seeker& one, const Seeker& other) {
    return !one.avoids(other) && !other.avoids(one);
}

/// Adds players from `waiting` to `chosen` until `freeSeats` more seats are filled. Returns false if no
/// combination of players fits, or if `triesLeft` reaches 0.
bool fillSeats(Seekers& chosen, std::span<const Seeker> waiting, int freeSeats, int& triesLeft) {
    if (freeSeats == 0) return true;
    while (!waiting.empty() && --triesLeft > 0) {
        auto& next = waiting.front();
        waiting = waiting.subspan(1);
        int groupSize = int(next.players.size());
        bool fitsOthers =
            std::ranges::all_of(chosen, [&](auto& other) { return canPlayTogether(other, next); });
        if (groupSize > freeSeats || !fitsOthers) continue;
        chosen.push_back(next);
        if (fillSeats(chosen, waiting, freeSeats - groupSize, triesLeft)) return true;
        chosen.pop_back(); // no match is possible with `next`, so the following players are tried
    }
    return false;
}

/// Returns the players for a new match, or an empty list if there aren't enough. Considers only players who
/// can play with `seeker`.
Seekers findPlayers(const Seeker& seeker, const Seekers& all, int64_t now) {
    Seekers waiting, chosen;
    int triesLeft = 1000; // the number of combinations grows fast with the number of waiting players
    auto tryFill = [&](auto isSuitable) {
        waiting.clear();
        for (auto& other : all)
            if (other.kind == seeker.kind && isSuitable(other) && canPlayTogether(other, seeker))
                waiting.push_back(other);
        std::ranges::stable_sort(waiting, {}, &Seeker::isAutomatic); // people come first
        // A match needs at least one person. Automatic players only fill the remaining seats.
        bool hasPeople = !waiting.empty() && !waiting.front().isAutomatic;
        return hasPeople && fillSeats(chosen, waiting, seeker.kind.seats, triesLeft);
    };
    // First tries a rematch with the players of the last match. For a few seconds, players who want a rematch
    // are reserved for each other.
    auto wantsSameRematch = [&](auto& other) { return other.rematch == seeker.rematch; };
    auto isUnreserved = [&](auto& other) { return other.reservedUntil <= now; };
    if (!seeker.rematch.empty() && tryFill(wantsSameRematch)) return chosen;
    return tryFill(isUnreserved) ? chosen : Seekers();
}

/// Returns the players in the order of their seats. The order is random, but friends become partners.
std::vector<Match::Player> seatingOrder(Random& random, Seekers chosen) {
    // Shuffles the groups, and then moves pairs of friends to the front.
    for (int left = int(chosen.size()); left > 1; --left)
        std::swap(chosen[size_t(left - 1)], chosen[size_t(random.range(0, left))]);
    std::ranges::stable_partition(chosen, [](auto& group) { return group.players.size() > 1; });
    std::vector<Match::Player> players;
    for (auto& group : chosen) players.insert(players.end(), group.players.begin(), group.players.end());
    bool hasFriends = players.size() > chosen.size();
    if (hasFriends) {
        bool changesSides = random.range(0, 2) != 0; // 0 or 1, so friends don't always get the same side
        if (changesSides) std::ranges::rotate(players, players.begin() + 2);
        std::swap(players[1], players[2]); // friends are partners, so they sit across from each other
    }
    return players;
}

/// Starts the match that `seeker` searches for, if there are enough players.
void tryStartMatch(Change& change, Seekers& all, const Seeker& seeker) {
    auto chosen = findPlayers(seeker, all, change.now);
    if (chosen.empty()) return;
    for (auto& group : chosen)
        std::erase_if(all, [&](auto& waiting) { return waiting.includes(group.players.front().uid); });
    Matches::create(change, seeker.kind, seatingOrder(change.random, std::move(chosen)));
}

/// Returns whether another player of `match` still looks at its result. They may want a rematch, too.
bool hasRematchPartner(Change& change, const Match& match, const Seekers& all, const std::string& uid) {
    return std::ranges::any_of(match.data.players, [&](auto& other) {
        bool isSearching = std::ranges::any_of(all, [&](auto& seeker) { return seeker.includes(other.uid); });
        if (other.uid == uid || isSearching || !isInMatchOrLobby(change, other.uid)) return false;
        constexpr int StillRunning = 0; // the player has already begun another match
        return change.get(Matches::statusOf(other.uid) / Matches::MatchStateKey) != StillRunning;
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

/// Stores in the player's match status that they search together with a friend.
void announcePair(Change& change, const MatchKind& kind, const std::string& uid,
                  const std::string& friendsUid) {
    change.set(Matches::statusOf(uid),
               recordJson(PlayerStatus{.isPrivateMatch = 1, // clients treat a match with a friend as private
                                       .seatCount = kind.seats,
                                       .isPairing = true,
                                       .variant = int(kind.variant),
                                       .opponentOrPartner = Cards::profileOf(change, friendsUid),
                                       .betId = kind.betId,
                                       .pairingState = PairIsComplete}));
}

/// Stores what the next search of this player must know about a match that others have spoilt, by not joining
/// or by leaving early.
void rememberSpoiltMatch(const Match& match, int player, const std::function<bool(int player)>& isSpoiler) {
    auto& change = match.change;
    auto& players = match.data.players;
    auto path = historyOf(players[size_t(player)].uid);
    SearchHistory history; // stays empty if the player has left early or never joined
    if (!isSpoiler(player)) {
        // If the match hadn't begun, the player keeps their place in the queue.
        bool hadBegun = match.state() == Match::Running;
        history.searchStart = hadBegun ? 0 : players[size_t(player)].searchStart;
        history.avoidedAddresses = change.read<SearchHistory>(path).avoidedAddresses;
        for (int other = 0; other < int(players.size()); ++other) {
            auto& address = addressOf(players[size_t(other)]); // the IP address, if known
            bool isKnown = std::ranges::count(history.avoidedAddresses, address) != 0;
            if (isSpoiler(other) && !isKnown) history.avoidedAddresses.push_back(address);
        }
        while (history.avoidedAddresses.size() > MostAvoided)
            history.avoidedAddresses.erase(history.avoidedAddresses.begin());
    }
    change.set(path, recordJson(history));
    change.setDeadline(path, change.now + HistoryTime);
}

/// Starts a new search for the players of a match that others have spoilt before it began.
void searchAgain(const Match& match, const std::function<bool(int player)>& isSpoiler) {
    auto& change = match.change;
    auto& players = match.data.players;
    auto isPresent = [&](int player) {
        return !isSpoiler(player) && isInMatchOrLobby(change, players[size_t(player)].uid);
    };
    for (int player = 0; player < int(players.size()); ++player) {
        std::vector<Match::Player> group{players[size_t(player)]};
        bool isPair = group[0].hasPartner;
        int partner = (player + 2) % 4; // used only for pairs, who always play in a match of four
        if (!isPresent(player) || (isPair && !isPresent(partner))) {
            // If one of two friends is gone, neither of them searches again. Both are notified that there is
            // no match.
            if (isPair) Matches::notifyNoMatch(change, group[0].uid);
            continue;
        }
        if (isPair && partner < player) continue; // the search of both partners was restarted already
        if (isPair) group.push_back(players[size_t(partner)]);
        Search::begin(change, match.data.kind, std::move(group));
    }
}

} // namespace

void Search::begin(Change& change, const MatchKind& kind, std::vector<Match::Player> group) {
    for (auto& player : group) leave(change, player.uid);
    // If one of two friends goes offline, the search ends, and `followPresence` later notifies the other.
    if (group.size() > 1) {
        announcePair(change, kind, group[0].uid, group[1].uid);
        announcePair(change, kind, group[1].uid, group[0].uid);
    }
    auto list = ownList(change); // the players who search on this server
    auto all = readSeekers(change, list);
    bool isAutomatic = Accounts::isAutomatic(change, group.front().uid);
    Seeker seeker{kind, std::move(group), isAutomatic, change.now};
    auto history = change.read<SearchHistory>(historyOf(seeker.players.front().uid));
    // If others have spoilt the last match before it began, the players keep their place in the queue.
    for (auto& player : seeker.players)
        player.searchStart = history.searchStart ? history.searchStart : change.now;
    seeker.avoidedAddresses = std::move(history.avoidedAddresses);
    reserveForRematch(change, seeker, all);
    all.insert(std::ranges::upper_bound(all, seeker.queueTime(), {}, &Seeker::queueTime), seeker);
    // When a new victim of a spoilt match arrives, all waiting victims avoid the spoilers for longer. So they
    // wait for each other, until there are enough for a match.
    if (!seeker.avoidedAddresses.empty())
        for (auto& other : all) {
            bool isVictim = !other.avoidedAddresses.empty();
            if (isVictim && other.kind == kind) other.avoidsUntil = change.now + AvoidTime;
        }
    tryStartMatch(change, all, seeker);
    saveSeekers(change, list, all);
    if (!change.isShared()) return;
    // Several servers share the records. Stores on which of them each player searches, so that `leave` finds
    // the search.
    for (auto& player : seeker.players) {
        bool stillSearches =
            std::ranges::any_of(all, [&](auto& other) { return other.includes(player.uid); });
        if (stillSearches) change.set(serverMarkOf(player.uid), change.server);
    }
}

void Search::leave(Change& change, const std::string& uid, const std::string& device) {
    auto list = ownList(change);
    if (change.isShared()) { // the player may have begun the search on another server
        auto server = change.read<int>(serverMarkOf(uid));
        if (!server) return; // the player isn't searching
        list = serverList(server);
    }
    auto all = readSeekers(change, list);
    auto isOnOtherDevice = [&](auto& seeker) { return seeker.isOnOtherDevice(uid, device); };
    if (!device.empty() && std::ranges::any_of(all, isOnOtherDevice)) return;
    if (change.isShared()) change.set(serverMarkOf(uid), nullptr);
    if (removeSearch(change, all, uid)) saveSeekers(change, list, all);
}

bool Search::isRunning(Change& change, const Caller& caller, const MatchKind& kind, int minSecondsLeft) {
    auto earliestEnd = change.now + 1000 * int64_t(minSecondsLeft);
    auto list = change.isShared() ? serverList(change.read<int>(serverMarkOf(caller.uid))) : sharedList();
    return std::ranges::any_of(readSeekers(change, list), [&](auto& seeker) {
        return seeker.kind == kind && seeker.includes(caller.uid) &&
               !seeker.isOnOtherDevice(caller.uid, caller.device) && endOf(seeker, change) >= earliestEnd;
    });
}

bool Search::isSearching(Change& change, const std::string& uid) {
    auto list = change.isShared() ? serverList(change.read<int>(serverMarkOf(uid))) : sharedList();
    return std::ranges::any_of(readSeekers(change, list), [&](auto& seeker) { return seeker.includes(uid); });
}

void Search::followPresence(Change& change, const Caller& caller) {
    auto& uid = caller.uid;
    if (!isInMatchOrLobby(change, uid)) return leave(change, uid, caller.device);
    auto status = change.read<PlayerStatus>(Matches::statusOf(uid));
    // The player searched together with a friend, and the search may have ended while they were offline.
    bool expectsMatch = status.isPairing && status.matchId.empty();
    if (expectsMatch && !isSearching(change, uid)) Matches::notifyNoMatch(change, uid);
}

void Search::onMatchSpoilt(const Match& match, const std::function<bool(int player)>& isSpoiler) {
    if (match.data.kind.isPrivate) return; // friends don't search for opponents
    bool hadBegun = match.state() == Match::Running;
    for (int player = 0; player < int(match.data.players.size()); ++player)
        rememberSpoiltMatch(match, player, isSpoiler);
    if (!hadBegun) searchAgain(match, isSpoiler);
}

void Search::onMatchStarted(const Match& match) {
    for (auto& player : match.data.players) {
        auto searchStart = historyOf(player.uid) / "since"; // the next search gets a new place in the queue
        if (!match.change.get(searchStart).is_null()) match.change.set(searchStart, nullptr);
    }
}

void Search::requestRematch(Change& change, const std::string& uid, const Path& match) {
    auto matchId = match[2];
    change.set(rematchOf(uid), matchId);
}

void Search::handleDeadline(Change& change, const Path& list) {
    auto all = readSeekers(change, list);
    auto before = all; // a copy, because each match removes its players from `all`
    for (auto& seeker : before) tryStartMatch(change, all, seeker);
    for (auto& seeker : all)
        if (seeker.localUntil() <= change.now) seeker.isShared = true;
    saveSeekers(change, list, all);
}

/// Returns the kinds of matches for which people are waiting, with the number of missing players.
std::vector<Search::IncompleteMatch> Search::incompleteMatches(Change& change) {
    auto all = readSeekers(change, ownList(change));
    std::vector<IncompleteMatch> matches;
    // Players who are reserved for a rematch can't play with anybody else yet.
    std::erase_if(all, [&](auto& seeker) { return seeker.isAutomatic || seeker.reservedUntil > change.now; });
    for (auto& seeker : all) {
        auto match = std::ranges::find(matches, seeker.kind, &IncompleteMatch::kind);
        if (match == matches.end()) { // this seeker has waited longest, because `all` is in that order
            double waitedSeconds = double(change.now - seeker.queueTime()) / 1000;
            match = matches.insert(match, {seeker.kind, waitedSeconds, seeker.kind.seats});
        }
        match->missingPlayers -= int(seeker.players.size());
    }
    return matches;
}
