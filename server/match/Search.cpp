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
constexpr int64_t AloneTime = 1'000;

/// How long the server remembers that other players have spoilt a player's match, by not joining or by
/// leaving early.
constexpr int64_t Memory = 600'000;
/// How long players avoid the IP addresses of those who have spoilt their match. At least `joinSeconds`,
/// because the spoiler's next victim searches again after this time. The two victims can then play together.
constexpr int64_t Wariness = 20'000;
/// Limit for the addresses that a player avoids. The limit is low, because each search reads and writes these
/// lists for all waiting players.
constexpr size_t MostAvoided = 16;

/// Returns the player's IP address, which a whole family may share. Returns the user id if the address is
/// unknown.
const std::string& homeOf(const Match::Player& player) {
    return player.address.empty() ? player.uid : player.address;
}

/// A search of one player, or of two friends.
struct Seeker {
    MatchKind kind;
    std::vector<Match::Player> players;
    bool isAutomatic = false;
    int64_t since = 0;
    std::string rematch;   ///< id of the last match, if the player wants a rematch with its players
    int64_t keptUntil = 0; ///< until this time, only players of the last match can join
    std::vector<std::string> avoided; ///< addresses that the player avoids until `waryUntil`
    int64_t waryUntil = 0;
    bool isForAll = false; ///< is in the list of all servers

    template <class Me>
    static inline const Field<Me> fields[] = {
        {"kind", &Me::kind},       {"players", &Me::players},    {"automatic", &Me::isAutomatic},
        {"since", &Me::since},     {"rematch", &Me::rematch},    {"keptUntil", &Me::keptUntil},
        {"avoided", &Me::avoided}, {"waryUntil", &Me::waryUntil}};

    /// Returns whether this player should not play with `other` yet. Players avoid the addresses of those who
    /// have spoilt their matches.
    bool avoids(const Seeker& other) const {
        if (isAutomatic || other.isAutomatic) return false;
        bool wasLetDown = !other.avoided.empty() || other.isPutBack();
        // After many spoilt matches, the player is matched only with other victims of spoilt matches.
        if (!wasLetDown && avoided.size() >= size_t(kind.seats) && isPutBack()) return true;
        // Avoids all players at an avoided address, except other victims at this player's own address. At
        // other addresses, scripts could pose as victims by spoiling each other's matches.
        return std::ranges::any_of(other.players, [&](auto& one) {
            auto& home = homeOf(one);
            return std::ranges::count(avoided, home) && !(wasLetDown && home == homeOf(players.front()));
        });
    }
    bool includes(const std::string& uid) const {
        return std::ranges::count(players, uid, &Match::Player::uid) > 0;
    }
    int64_t place() const { return players.front().since; }
    bool isPutBack() const { return place() < since; }
    int64_t aloneUntil() const { return std::max(keptUntil, since + AloneTime); }
};
/// The players who have waited longest come first.
using Seekers = std::vector<Seeker>;

/// What the server remembers about a player's last searches.
struct Past {
    int64_t since = 0; ///< when the player began the search that was spoilt; otherwise 0
    /// Addresses of the players who have spoilt this player's matches.
    std::vector<std::string> avoided;

    template <class Me>
    static inline const Field<Me> fields[] = {{"since", &Me::since}, {"avoided", &Me::avoided}};
};

Path listOfAll() { return {"system", "search", "seekers"}; }
/// Returns the path of the list of players who search on one server. Each server has its own list, so that
/// servers rarely write to the same record.
Path listOf(int server) { return {"system", "search", std::to_string(server)}; }
Path ownList(const Change& change) { return change.isShared() ? listOf(change.server) : listOfAll(); }
/// Returns the path that stores the number of the server on which the player began to search.
Path markOfList(const std::string& uid) { return {"system", "seeking", uid}; }

Path pastOf(const std::string& uid) { return {"system", "searches", uid}; }
Path wishOf(const std::string& uid) { return {"system", "rematches", uid}; }

/// Returns the players in `list`, and those in the list that all servers share.
Seekers seekers(Change& change, const Path& list) {
    auto all = change.read<Seekers>(list);
    if (list != listOfAll()) {
        auto others = change.read<Seekers>(listOfAll());
        for (auto& one : others) one.isForAll = true;
        std::ranges::move(others, std::back_inserter(all));
        std::ranges::stable_sort(all, {}, &Seeker::place);
    }
    std::erase_if(all, [&](auto& one) {
        return one.since + change.data.configured->serach_time * 1000 + Grace < change.now;
    });
    for (auto& one : all)
        if (one.waryUntil <= change.now) {
            one.waryUntil = 0;
            one.avoided.clear();
        }
    return all;
}

void keep(Change& change, const Path& list, const Seekers& all) {
    auto put = [&](const Path& place, auto belongs, auto dueOf) {
        Seekers part;
        int64_t next = 0;
        for (auto& one : all) {
            if (!belongs(one)) continue;
            part.push_back(one);
            if (int64_t due = dueOf(one); due && (!next || due < next)) next = due;
        }
        change.set(place, part.empty() ? Json() : recordJson(part));
        change.setDue(place, next);
    };
    auto whenFree = [&](auto& one) { return one.keptUntil > change.now ? one.keptUntil : one.waryUntil; };
    if (list == listOfAll())
        return put(
            list, [](auto&) { return true; }, whenFree);
    put(
        list, [](auto& one) { return !one.isForAll; }, [](auto& one) { return one.aloneUntil(); });
    put(
        listOfAll(), [](auto& one) { return one.isForAll; }, whenFree);
}

/// Removes the player's search. Returns false if there was none.
bool forget(Change& change, Seekers& all, const std::string& uid) {
    auto it = std::ranges::find_if(all, [&](auto& one) { return one.includes(uid); });
    if (it == all.end()) return false;
    for (auto& player : it->players)
        if (player.uid != uid) Matches::tellOfNone(change, player.uid);
    all.erase(it);
    return true;
}

// --- Matching players

bool fit(const Seeker& one, const Seeker& other) { return !one.avoids(other) && !other.avoids(one); }

/// Adds players from `waiting` to `table` until `seats` more seats are filled. Returns false if no
/// combination of players fits, or after too many `tries`.
bool complete(Seekers& table, std::span<const Seeker> waiting, int seats, int& tries) {
    if (seats == 0) return true;
    for (; !waiting.empty() && --tries > 0; waiting = waiting.subspan(1)) {
        auto& next = waiting.front();
        int taken = int(next.players.size());
        auto isFine = [&](auto& one) { return fit(one, next); };
        if (taken > seats || !std::ranges::all_of(table, isFine)) continue;
        table.push_back(next);
        if (complete(table, waiting.subspan(1), seats - taken, tries)) return true;
        table.pop_back();
    }
    return false;
}

/// Returns the players for a new match, or an empty list if there aren't enough. Considers only players who
/// can play with `wanting`.
Seekers tableFor(const Seeker& wanting, const Seekers& all, int64_t now) {
    Seekers waiting, table;
    int tries = 1000;
    auto gather = [&](auto isSuitable) {
        waiting.clear();
        for (auto& one : all)
            if (one.kind == wanting.kind && isSuitable(one) && fit(one, wanting)) waiting.push_back(one);
        std::ranges::stable_sort(waiting, {}, &Seeker::isAutomatic);
        return !waiting.empty() && !waiting.front().isAutomatic &&
               complete(table, waiting, wanting.kind.seats, tries);
    };
    auto playsOn = [&](auto& one) { return one.rematch == wanting.rematch; };
    auto isFree = [&](auto& one) { return one.keptUntil <= now; };
    if (!wanting.rematch.empty() && gather(playsOn)) return table;
    return gather(isFree) ? table : Seekers();
}

/// Returns the players in the order of their seats. The order is random, but friends become partners.
std::vector<Match::Player> seated(Random& random, Seekers table) {
    for (int left = int(table.size()); left > 1; --left)
        std::swap(table[size_t(left - 1)], table[size_t(random.range(0, left))]);
    std::ranges::stable_partition(table, [](auto& one) { return one.players.size() > 1; });
    std::vector<Match::Player> players;
    for (auto& one : table) players.insert(players.end(), one.players.begin(), one.players.end());
    // Friends are partners, so they must sit across from each other.
    if (players.size() > table.size()) {
        if (random.range(0, 2)) std::ranges::rotate(players, players.begin() + 2);
        std::swap(players[1], players[2]);
    }
    return players;
}

/// Starts the match that `wanting` searches for, if there are enough players.
void match(Change& change, Seekers& all, const Seeker& wanting) {
    auto table = tableFor(wanting, all, change.now);
    if (table.empty()) return;
    for (auto& one : table)
        std::erase_if(all, [&](auto& other) { return other.includes(one.players.front().uid); });
    Matches::open(change, wanting.kind, seated(change.random, std::move(table)));
}

/// Returns whether another player of `match` still looks at its result. They may want a rematch, too.
bool canBeFollowed(Change& change, const Match& match, const Seekers& all, const std::string& uid) {
    return std::ranges::any_of(match.books.players, [&](auto& other) {
        bool searches = std::ranges::any_of(all, [&](auto& one) { return one.includes(other.uid); });
        return other.uid != uid && !searches &&
               change.get({"presence", "P", other.uid}) == ConstantsMp::PRESENCE_IN_A_MATCH &&
               change.get(Matches::statusOf(other.uid) / "gst") != 0;
    });
}

/// After a request for a rematch, only the players of the last match can meet this player for a few seconds.
void playOn(Change& change, Seeker& seeker, const Seekers& all) {
    auto& uid = seeker.players.front().uid;
    auto wish = change.read<std::string>(wishOf(uid));
    if (wish.empty()) return;
    change.set(wishOf(uid), nullptr);
    auto node = Match::nodeOf(wish);
    if (!Match::exists(change, node)) return;
    Match before(change, node);
    if (before.state() != Match::Over || before.books.kind != seeker.kind) return;
    seeker.rematch = wish;
    if (canBeFollowed(change, before, all, uid)) seeker.keptUntil = change.now + RematchTime;
}

} // namespace

void Search::begin(Change& change, const MatchKind& kind, std::vector<Match::Player> together) {
    for (auto& player : together) leave(change, player.uid);
    // Stores for both friends that they are searching together. If one of them goes offline, the search ends,
    // and `followPresence` later notifies the other friend.
    if (together.size() > 1)
        for (size_t one : {0, 1})
            change.set(Matches::statusOf(together[one].uid),
                       recordJson(PlayerStatus{.tt = 1,
                                               .c = kind.seats,
                                               .m = true,
                                               .gm = int(kind.variant),
                                               .o = Cards::cardOf(change, together[1 - one].uid),
                                               .b = kind.bet,
                                               .st = 2}));
    auto list = ownList(change);
    auto all = seekers(change, list);
    bool automatic = Accounts::isAutomatic(change, together.front().uid);
    Seeker seeker{kind, std::move(together), automatic, change.now};
    auto past = change.read<Past>(pastOf(seeker.players.front().uid));
    for (auto& player : seeker.players) player.since = past.since ? past.since : change.now;
    seeker.avoided = std::move(past.avoided);
    playOn(change, seeker, all);
    all.insert(std::ranges::upper_bound(all, seeker.place(), {}, &Seeker::place), seeker);
    // When a new victim of a spoilt match arrives, all waiting victims avoid the spoilers for longer. So they
    // wait for each other, until there are enough for a match.
    if (!seeker.avoided.empty())
        for (auto& one : all)
            if (one.kind == kind && !one.avoided.empty()) one.waryUntil = change.now + Wariness;
    match(change, all, seeker);
    keep(change, list, all);
    if (!change.isShared()) return;
    for (auto& player : seeker.players)
        if (std::ranges::any_of(all, [&](auto& one) { return one.includes(player.uid); }))
            change.set(markOfList(player.uid), change.server);
}

void Search::leave(Change& change, const std::string& uid) {
    auto list = ownList(change);
    if (change.isShared()) {
        auto server = change.read<int>(markOfList(uid));
        if (!server) return;
        change.set(markOfList(uid), nullptr);
        list = listOf(server);
    }
    auto all = seekers(change, list);
    if (forget(change, all, uid)) keep(change, list, all);
}

bool Search::includes(Change& change, const std::string& uid) {
    auto list = change.isShared() ? listOf(change.read<int>(markOfList(uid))) : listOfAll();
    return std::ranges::any_of(seekers(change, list), [&](auto& one) { return one.includes(uid); });
}

void Search::followPresence(Change& change, const Caller& caller) {
    auto& uid = caller.uid;
    if (change.get({"presence", "P", uid}) != ConstantsMp::PRESENCE_IN_A_MATCH) return leave(change, uid);
    auto status = change.read<PlayerStatus>(Matches::statusOf(uid));
    if (status.m && status.id.empty() && !includes(change, uid)) Matches::tellOfNone(change, uid);
}

void Search::wasSpoilt(const Match& match, const std::function<bool(int player)>& isSpoiler) {
    if (match.books.kind.isPrivate) return;
    auto& change = match.change;
    auto& all = match.books.players;
    bool isRunning = match.state() == Match::Running;
    for (int player = 0; player < int(all.size()); ++player) {
        auto place = pastOf(all[size_t(player)].uid);
        Past past;
        if (!isSpoiler(player)) {
            past = {isRunning ? 0 : all[size_t(player)].since, change.read<Past>(place).avoided};
            for (int other = 0; other < int(all.size()); ++other)
                if (auto& home = homeOf(all[size_t(other)]);
                    isSpoiler(other) && !std::ranges::count(past.avoided, home))
                    past.avoided.push_back(home);
            while (past.avoided.size() > MostAvoided) past.avoided.erase(past.avoided.begin());
        }
        change.set(place, recordJson(past));
        change.setDue(place, change.now + Memory);
    }
    if (isRunning) return;
    auto isThere = [&](int player) {
        return !isSpoiler(player) &&
               change.get({"presence", "P", all[size_t(player)].uid}) == ConstantsMp::PRESENCE_IN_A_MATCH;
    };
    for (int player = 0; player < int(all.size()); ++player) {
        std::vector<Match::Player> together{all[size_t(player)]};
        bool isPair = together[0].hasPartner;
        int partner = (player + 2) % 4;
        if (!isThere(player) || (isPair && !isThere(partner))) {
            // If one of two friends is gone, neither of them searches again. Both are notified that there is
            // no match.
            if (isPair) Matches::tellOfNone(change, together[0].uid);
            continue;
        }
        if (isPair && partner < player) continue; // the search of both partners was restarted already
        if (isPair) together.push_back(all[size_t(partner)]);
        begin(change, match.books.kind, std::move(together));
    }
}

void Search::hasBegun(const Match& match) {
    for (auto& player : match.books.players)
        if (auto place = pastOf(player.uid) / "since"; !match.change.get(place).is_null())
            match.change.set(place, nullptr);
}

void Search::wishRematch(Change& change, const std::string& uid, const Path& match) {
    change.set(wishOf(uid), match[2]);
}

void Search::meetDeadline(Change& change, const Path& list) {
    auto all = seekers(change, list);
    for (auto& one : Seekers(all)) match(change, all, one);
    for (auto& one : all) one.isForAll |= one.aloneUntil() <= change.now;
    keep(change, list, all);
}

std::vector<Search::Lonely> Search::lonely(Change& change) {
    auto all = seekers(change, ownList(change));
    std::vector<Lonely> kinds;
    std::erase_if(all, [&](auto& one) { return one.keptUntil > change.now; });
    for (auto& one : all)
        if (!one.isAutomatic && !std::ranges::count(kinds, one.kind, &Lonely::kind))
            kinds.push_back({one.kind, double(change.now - one.place()) / 1000, one.kind.seats});
    for (auto& kind : kinds)
        for (auto& one : all)
            if (one.kind == kind.kind && !one.isAutomatic) kind.missing -= int(one.players.size());
    return kinds;
}
