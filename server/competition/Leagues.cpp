#include "server/competition/Leagues.h"

#include "records/CurrentLeagueData.h"
#include "server/account/Accounts.h"
#include "server/account/Arrivals.h"
#include "server/competition/Faces.h"
#include "server/competition/Periods.h"
#include "server/competition/Rivals.h"
#include "server/numbers/ConfiguredData.h"
#include "server/numbers/LeaguesData.h"
#include "server/records/Function.h"
#include "time/Spans.h"

#include <algorithm>

using Leagues::Week;
using Span::Day, Span::Hour, Span::Minute;

namespace {

/// In milliseconds. Wins in the last moments before a new week are ignored. A server whose clock is ahead may
/// already have computed the old week's result.
constexpr int64_t ClockTolerance = 5'000;
constexpr size_t GroupSize = LeaguesData::GroupSize;

struct GroupId {
    int week = 0, tier = 0, number = 0;

    std::string text() const {
        return std::to_string(week) + "_" + std::to_string(tier) + "_" + std::to_string(number);
    }
    Path path() const { return {"system", "leagueGroups", text()}; }
};

struct Group {
    struct Standing {
        std::string uid;
        int64_t coins = 0;

        template <class Me> static inline const Field<Me> fields[] = {{"u", &Me::uid}, {"e", &Me::coins}};
    };
    using Standings = std::vector<Standing>;

    int64_t openedAt = 0;
    std::vector<std::string> members; ///< in the order in which they joined
    std::optional<Standings> result;  ///< empty until the week is over and a player has requested the result

    template <class Me>
    static inline const Field<Me> fields[] = {{"o", &Me::openedAt}, {"m", &Me::members}, {"r", &Me::result}};
};

/// The newest group in one tier of the leagues.
struct NewestGroup {
    int week = 0, number = 0;

    template <class Me> static inline const Field<Me> fields[] = {{"w", &Me::week}, {"c", &Me::number}};
};

/// The result of the last week in which a player took part in the leagues.
struct LastResult : GroupId {
    int rank = 0;
    int gems = 0;
    bool isBadgeEarned = false;

    template <class Me>
    static inline const Field<Me> fields[] = {{"w", &Me::week}, {"t", &Me::tier}, {"c", &Me::number},
                                              {"r", &Me::rank}, {"g", &Me::gems}, {"k", &Me::isBadgeEarned}};
};

Path leaguePath(const std::string& uid) { return Accounts::statsPath({uid}) / "Z"; }
Path lastResultPath(const std::string& uid) { return {"system", "leaguePast", uid}; }

bool areLeaguesOff(Change& change) {
    return change.read<LegaueStatus>({"configuration", "league_status"}).state == LeagueState::OFF;
}

/// Returns the coins that a member has won in this group, or 0 if they are in another group now.
int64_t coinsIn(Change& change, const GroupId& id, const std::string& uid) {
    auto league = change.read<CurrentLeagueData>(leaguePath(uid));
    return league.week == id.week && league.tier == id.tier && league.group == id.number ? league.coins : 0;
}

/// Returns all members who have won coins, the best first. If two have the same coins, the one who joined
/// first is ahead.
Group::Standings standings(Change& change, const GroupId& id, const Group& group) {
    if (group.result) return *group.result; // the week is over
    Group::Standings all;
    for (auto& uid : group.members) change.prefetch(Accounts::statsPath({uid}));
    for (auto& uid : group.members) all.push_back({uid, coinsIn(change, id, uid)});
    if (Rival::count(change.data)) {
        auto week = Week::of(change, id.week);
        // Automatic players already have some coins when the group opens.
        auto headStart = change.data.leagues->tiers[size_t(id.tier - 1)].headStartHours * Hour;
        auto from = std::max(week.start, group.openedAt - headStart), to = std::min(change.now, week.end);
        for (int index = 0; all.size() < GroupSize; ++index) { // fills the group with automatic players
            auto rival = Rival::inGroup(change.data, id.week, id.tier, index);
            all.push_back({rival.uid(), rival.wonBetween(from, to)});
        }
    }
    std::erase_if(all, [](auto& one) { return !one.coins; });
    std::ranges::stable_sort(all, std::greater(), &Group::Standing::coins);
    return all;
}

/// Returns the player's rank, starting from 1, or 0 if the player has won nothing.
int rankIn(const Group::Standings& standings, const std::string& uid) {
    auto found = std::ranges::find(standings, uid, &Group::Standing::uid);
    return found == standings.end() ? 0 : int(found - standings.begin()) + 1;
}

/// Pays the gems that the player has won in their last league week. Returns false if there is nothing to pay.
bool payGems(Change& change, const std::string& uid, CurrentLeagueData& league) {
    auto lastResult = change.read<LastResult>(lastResultPath(uid));
    if (!lastResult.gems || league.settledWeek == lastResult.week) return false;
    change.add(Accounts::balancesOf({uid}) / Accounts::Gems, lastResult.gems);
    league.settledWeek = lastResult.week;
    league.badges += lastResult.isBadgeEarned;
    return true;
}

/// Ends the player's last league week: computes its result, and moves the player to their new tier.
void finishLastWeek(Change& change, const std::string& uid, CurrentLeagueData& league) {
    constexpr const char* Gems = "g";
    bool hasPaid = payGems(change, uid, league); // a reward that the player never claimed
    if (hasPaid) notifyPayment(change, uid, Gems, change.read<LastResult>(lastResultPath(uid)).gems);
    GroupId id{league.week, league.tier, league.group};
    LastResult lastResult;
    // Old groups are deleted. A player who comes back later has no result, and stays in their tier.
    if (league.week && !change.get(id.path()).is_null()) {
        auto group = change.read<Group>(id.path());
        if (!group.result) {
            group.result = standings(change, id, group);
            change.set(id.path() / "r", recordJson(*group.result)); // "r" is `Group::result`
        }
        int rank = rankIn(*group.result, uid), rankedPlayers = int(group.result->size());
        auto& config = change.data.configured->League_config_data;
        league.tier = config.nextTier(id.tier, rank, rankedPlayers);
        lastResult = {id, rank};
        if (rankedPlayers >= config.MinRankedPlayers) lastResult.gems = config.gemsFor(id.tier, rank);
        // Only the best players of the highest tier earn a badge.
        lastResult.isBadgeEarned =
            lastResult.gems && id.tier == config.Tiers && rank <= config.lowestRankWithBadge;
    }
    change.set(lastResultPath(uid), lastResult.week ? recordJson(lastResult) : Json());
}

/// Assigns the player to the newest group of their tier, or to a new group if that one is full.
///
/// `winner` is the player's id if they have won a match, otherwise empty. Only winners are added to the
/// group's members, so scripts can't fill the groups with idle guests.
void assignGroup(Change& change, CurrentLeagueData& league, const Week& week,
                 const std::string& winner = {}) {
    Path newestPath{"system", "leagues", std::to_string(league.tier)};
    auto newest = change.read<NewestGroup>(newestPath);
    if (newest.week != week.id) newest = {week.id, 1};
    GroupId id{week.id, league.tier, newest.number};
    auto group = change.read<Group>(id.path());
    if (group.members.size() >= GroupSize) {
        group = {};
        id.number = ++newest.number;
    }
    bool isNew = !group.openedAt, joins = !winner.empty() && !std::ranges::count(group.members, winner);
    if (isNew) {
        group.openedAt = change.now;
        change.set(newestPath, recordJson(newest));
        // At the deadline, the group is deleted.
        change.setDeadline(id.path(), week.nextStart + change.data.leagues->keptWeeks * 7 * Day);
    }
    if (joins) group.members.push_back(winner);
    if (isNew || joins) change.set(id.path(), recordJson(group));
    league.week = id.week;
    league.group = id.number;
    league.coins = 0;
}

JoinResponse refused(int reason) { return {.code = LeagueCode::FAIL, .subCode = reason}; }

/// Returns the caller's league group in the week that the request names. The group comes from the caller's
/// account, not from the request.
std::optional<std::pair<GroupId, Group>> requestedGroup(Change& change, const Caller& caller,
                                                        const PlainRequest& request) {
    auto requested = readOrRefuse<LeagueRequest>(request.json()).data;
    auto league = change.read<CurrentLeagueData>(leaguePath(caller.uid));
    GroupId id{league.week, league.tier, league.group};
    if (requested.week != id.week) // perhaps the player's last league week
        id = change.read<LastResult>(lastResultPath(caller.uid));
    auto group = change.read<Group>(id.path());
    if (requested.week != id.week || !group.openedAt) return {};
    return std::pair(id, std::move(group));
}

} // namespace

Week Week::of(const Change& change, int id) {
    auto preparation = change.data.leagues->preparingMinutes * Minute;
    auto monday = Period::week(0).start + id * 7 * Day, nextMonday = monday + 7 * Day;
    return {
        .id = id, .start = monday + preparation, .end = nextMonday, .nextStart = nextMonday + preparation};
}

Week Week::now(const Change& change) {
    auto preparation = change.data.leagues->preparingMinutes * Minute;
    return of(change, int(Period::week(change.now - preparation).number));
}

/// Enters the player into this week's leagues, unless they are in a group already. Returns the group and
/// their last result.
JoinResponse Leagues::join(Change& change, const std::string& uid) {
    if (change.get(Accounts::statsPath({uid})).is_null()) return refused(LeagueSubCode::NO_RECORD_OF_USER);
    if (areLeaguesOff(change)) return refused(LeagueSubCode::OFF);
    auto week = Week::now(change);
    auto league = change.read<CurrentLeagueData>(leaguePath(uid));
    if (league.week != week.id) {
        // The next week hasn't begun yet, because matches of the last week can still count.
        if (change.now >= week.end) return refused(LeagueSubCode::PREARING_RESULT);
        finishLastWeek(change, uid, league);
        assignGroup(change, league, week);
        change.set(leaguePath(uid), recordJson(league));
    }
    auto lastResult = change.read<LastResult>(lastResultPath(uid));
    return {.code = LeagueCode::SUCCESS,
            .isSuccess = true,
            .uid = uid,
            .week = league.week,
            .tier = league.tier,
            .group = league.group,
            .lastGroup = lastResult.week ? lastResult.text() : "",
            .lastRank = lastResult.rank,
            .lastGems = lastResult.gems,
            .currentTime = change.now,
            .weekEnd = week.end,
            .nextWeekStart = week.nextStart};
}

void Leagues::addWin(Change& change, const std::string& uid, int64_t coins, int64_t searchStart) {
    auto week = Week::now(change);
    bool isOver = change.now >= week.end;
    // If the search for the match began before the week's end, the win still counts until shortly before the
    // next week.
    bool isTooLate = isOver && (searchStart >= week.end || change.now >= week.nextStart - ClockTolerance);
    if (areLeaguesOff(change) || isTooLate) return;
    // Enters the player into this week's leagues, if their client hasn't done so yet.
    if (!isOver && join(change, uid).code != LeagueCode::SUCCESS) return;
    auto league = change.read<CurrentLeagueData>(leaguePath(uid));
    if (league.week != week.id) return;
    bool isFirstWin = !league.coins; // from now on, the player is listed in a group
    if (isFirstWin) assignGroup(change, league, week, uid);
    league.coins += coins;
    change.set(leaguePath(uid), recordJson(league));
}

int64_t Leagues::coinsOf(Change& change, const std::string& uid) {
    return change.read<int64_t>(leaguePath(uid) / "e");
}

// --- Functions and requests of clients

Json leagueJoin(Change& change, const Caller& caller, const Json&) {
    return recordJson(Leagues::join(change, caller.uid));
}

/// Pays the caller's reward for their last league week. The client also sends a rank and a tier, but the
/// server uses its own result.
Json leagueRewardClaim(Change& change, const Caller& caller, const Json& arguments) {
    auto league = change.read<CurrentLeagueData>(leaguePath(caller.uid));
    auto week = readOrRefuse<int>(Tree::member(arguments, "week"));
    bool isLastWeek = week == change.read<LastResult>(lastResultPath(caller.uid)).week;
    bool hasPaid = isLastWeek && payGems(change, caller.uid, league);
    if (hasPaid) change.set(leaguePath(caller.uid), recordJson(league));
    return {{"s", true}, {"m", hasPaid ? LeagueCode::SUCCESS : LeagueCode::NO_RECORD_OF_USER}};
}

Json syncLeagueCoins(Change& change, const Caller& caller, const Json&) {
    auto league = change.read<CurrentLeagueData>(leaguePath(caller.uid));
    if (league.week != Week::now(change).id) return {{"s", false}, {"m", LeagueCode::MUST_JOIN}};
    return {{"s", true}, {"m", LeagueCode::SUCCESS}, {"e", league.coins}};
}

PlainReply Leagues::list(Change& change, const Caller& caller, const PlainRequest& request) {
    LeaderboardResponse reply{.status = true, .currentAt = change.now, .code = LeagueCode::SUCCESS};
    auto requested = requestedGroup(change, caller, request);
    if (areLeaguesOff(change)) {
        reply.code = LeagueCode::FAIL;
        reply.subCode = LeagueSubCode::OFF;
    } else if (!requested) {
        reply.code = LeagueCode::NO_RECORD_OF_USER;
    } else {
        auto& [id, group] = *requested;
        auto week = Week::of(change, id.week);
        reply.startAt = week.start;
        reply.endAt = week.end;
        auto all = standings(change, id, group);
        for (auto& one : all) ListedPlayer::prefetch(change, one.uid);
        for (auto& [uid, coins] : all) {
            auto player = ListedPlayer::of(change, uid);
            reply.list.push_back(
                {.coins = std::to_string(coins),
                 .name = player.name,
                 .avtaar = player.equippedAvatar.empty() ? player.avatar : player.equippedAvatar,
                 .uid = uid,
                 .country = player.country,
                 .rank = int(reply.list.size()) + 1});
        }
    }
    return {.body = recordText(reply)};
}

PlainReply Leagues::rank(Change& change, const Caller& caller, const PlainRequest& request) {
    LeaderboardRankResponse reply;
    if (auto requested = requestedGroup(change, caller, request))
        reply = {true, rankIn(standings(change, requested->first, requested->second), caller.uid)};
    return {.body = recordText(reply)};
}
