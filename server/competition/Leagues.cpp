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
constexpr int64_t ClocksDiffer = 5'000;
constexpr size_t GroupSize = LeaguesData::GroupSize;

struct GroupId {
    int week = 0, tier = 0, number = 0;

    std::string text() const {
        return std::to_string(week) + "_" + std::to_string(tier) + "_" + std::to_string(number);
    }
    Path place() const { return {"system", "leagueGroups", text()}; }
};

struct Group {
    struct Standing {
        std::string uid;
        int64_t coins = 0;

        template <class Me> static inline const Field<Me> fields[] = {{"u", &Me::uid}, {"e", &Me::coins}};
    };
    using Standings = std::vector<Standing>;

    int64_t opened = 0;
    std::vector<std::string> members; ///< in the order in which they joined
    std::optional<Standings> result;  ///< empty until the week is over and a player has requested the result

    template <class Me>
    static inline const Field<Me> fields[] = {{"o", &Me::opened}, {"m", &Me::members}, {"r", &Me::result}};
};

/// The newest group in one tier of the leagues.
struct Newest {
    int week = 0, number = 0;

    template <class Me> static inline const Field<Me> fields[] = {{"w", &Me::week}, {"c", &Me::number}};
};

/// The result of the last week in which a player took part in the leagues.
struct Past : GroupId {
    int rank = 0;
    int gems = 0;
    bool isBadgeEarned = false;

    template <class Me>
    static inline const Field<Me> fields[] = {{"w", &Me::week}, {"t", &Me::tier}, {"c", &Me::number},
                                              {"r", &Me::rank}, {"g", &Me::gems}, {"k", &Me::isBadgeEarned}};
};

Path ownOf(const std::string& uid) { return Accounts::statsOf({uid}) / "Z"; }
Path pastOf(const std::string& uid) { return {"system", "leaguePast", uid}; }

bool isOff(Change& change) {
    return change.read<LegaueStatus>({"configuration", "league_status"}).state == LeagueState::OFF;
}

/// Returns the coins that a member has won in this group, or 0 if they are in another group now.
int64_t coinsIn(Change& change, const GroupId& id, const std::string& uid) {
    auto own = change.read<CurrentLeagueData>(ownOf(uid));
    return own.week == id.week && own.tier == id.tier && own.group == id.number ? own.coins : 0;
}

/// Returns all members who have won coins, the best first. If two have the same coins, the one who joined
/// first is ahead.
Group::Standings standings(Change& change, const GroupId& id, const Group& group) {
    if (group.result) return *group.result;
    Group::Standings all;
    for (auto& uid : group.members) change.prefetch(Accounts::statsOf({uid}));
    for (auto& uid : group.members) all.push_back({uid, coinsIn(change, id, uid)});
    if (Rival::count(change.data)) {
        auto week = Week::of(change, id.week);
        auto ahead = change.data.leagues->tiers[size_t(id.tier - 1)].ahead * Hour;
        auto from = std::max(week.start, group.opened - ahead), to = std::min(change.now, week.end);
        for (int place = 0; all.size() < GroupSize; ++place) {
            auto rival = Rival::inGroup(change.data, id.week, id.tier, place);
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
bool pay(Change& change, const std::string& uid, CurrentLeagueData& own) {
    auto past = change.read<Past>(pastOf(uid));
    if (!past.gems || own.settledWeek == past.week) return false;
    change.add(Accounts::statsOf({uid}) / "m" / Accounts::Gems, past.gems);
    own.settledWeek = past.week;
    own.badges += past.isBadgeEarned;
    return true;
}

/// Ends the player's last league week: computes its result, and moves the player to their new tier.
void takeResult(Change& change, const std::string& uid, CurrentLeagueData& own) {
    if (pay(change, uid, own)) // pays a reward that the player never claimed
        noteArrival(change, uid, "g", change.read<Past>(pastOf(uid)).gems);
    GroupId id{own.week, own.tier, own.group};
    Past past;
    if (own.week && !change.get(id.place()).is_null()) {
        auto group = change.read<Group>(id.place());
        if (!group.result) {
            group.result = standings(change, id, group);
            change.set(id.place() / "r", recordJson(*group.result));
        }
        int rank = rankIn(*group.result, uid), ranked = int(group.result->size());
        auto& config = change.data.configured->League_config_data;
        own.tier = config.nextTier(id.tier, rank, ranked);
        past = {id, rank};
        if (ranked >= config.MinRankedPlayers) past.gems = config.gemsFor(id.tier, rank);
        past.isBadgeEarned = past.gems && id.tier == config.Tiers && rank <= config.lowestRankWithBadge;
    }
    change.set(pastOf(uid), past.week ? recordJson(past) : Json());
}

/// Assigns the player to the newest group of their tier, or to a new group if that one is full.
///
/// `winner` is the player's id if they have won a match, otherwise empty. Only winners are added to the
/// group's members, so scripts can't fill the groups with idle guests.
void findGroup(Change& change, CurrentLeagueData& own, const Week& week, const std::string& winner = {}) {
    Path newestPlace{"system", "leagues", std::to_string(own.tier)};
    auto newest = change.read<Newest>(newestPlace);
    if (newest.week != week.id) newest = {week.id, 1};
    GroupId id{week.id, own.tier, newest.number};
    auto group = change.read<Group>(id.place());
    if (group.members.size() >= GroupSize) {
        group = {};
        id.number = ++newest.number;
    }
    bool isNew = !group.opened, joins = !winner.empty() && !std::ranges::count(group.members, winner);
    if (isNew) {
        group.opened = change.now;
        change.set(newestPlace, recordJson(newest));
        change.setDue(id.place(), week.next + change.data.leagues->keptWeeks * 7 * Day);
    }
    if (joins) group.members.push_back(winner);
    if (isNew || joins) change.set(id.place(), recordJson(group));
    own.week = id.week;
    own.group = id.number;
    own.coins = 0;
}

JoinResponse refused(int why) { return {.code = LeagueCode::FAIL, .subCode = why}; }

/// Returns the caller's league group in the week that the request names. The group comes from the caller's
/// account, not from the request.
std::optional<std::pair<GroupId, Group>> groupAsked(Change& change, const Caller& caller,
                                                    const PlainRequest& request) {
    auto asked = readOrRefuse<LeagueRequest>(request.json()).data;
    auto own = change.read<CurrentLeagueData>(ownOf(caller.uid));
    GroupId id{own.week, own.tier, own.group};
    if (asked.week != id.week) id = change.read<Past>(pastOf(caller.uid));
    auto group = change.read<Group>(id.place());
    if (asked.week != id.week || !group.opened) return {};
    return std::pair(id, std::move(group));
}

} // namespace

Week Week::of(const Change& change, int id) {
    auto preparing = change.data.leagues->preparingMinutes * Minute;
    auto monday = Period::week(0).start + id * 7 * Day;
    return {id, monday + preparing, monday + 7 * Day, monday + 7 * Day + preparing};
}

Week Week::now(const Change& change) {
    auto preparing = change.data.leagues->preparingMinutes * Minute;
    return of(change, int(Period::week(change.now - preparing).number));
}

JoinResponse Leagues::enter(Change& change, const std::string& uid) {
    if (change.get(Accounts::statsOf({uid})).is_null()) return refused(LeagueSubCode::NO_RECORD_OF_USER);
    if (isOff(change)) return refused(LeagueSubCode::OFF);
    auto week = Week::now(change);
    auto own = change.read<CurrentLeagueData>(ownOf(uid));
    if (own.week != week.id) {
        if (change.now >= week.end) return refused(LeagueSubCode::PREARING_RESULT);
        takeResult(change, uid, own);
        findGroup(change, own, week);
        change.set(ownOf(uid), recordJson(own));
    }
    auto past = change.read<Past>(pastOf(uid));
    return {.code = LeagueCode::SUCCESS,
            .isSuccess = true,
            .uid = uid,
            .week = own.week,
            .tier = own.tier,
            .group = own.group,
            .lastGroup = past.week ? past.text() : "",
            .lastRank = past.rank,
            .lastGems = past.gems,
            .currentTime = change.now,
            .weekEnd = week.end,
            .nextWeekStart = week.next};
}

void Leagues::win(Change& change, const std::string& uid, int64_t coins, int64_t since) {
    auto week = Week::now(change);
    bool isOver = change.now >= week.end;
    bool isTooLate = isOver && (since >= week.end || change.now >= week.next - ClocksDiffer);
    if (isOff(change) || isTooLate) return;
    // Enters the player into this week's leagues, if their client hasn't done so yet.
    if (!isOver && enter(change, uid).code != LeagueCode::SUCCESS) return;
    auto own = change.read<CurrentLeagueData>(ownOf(uid));
    if (own.week != week.id) return;
    if (!own.coins) findGroup(change, own, week, uid);
    own.coins += coins;
    change.set(ownOf(uid), recordJson(own));
}

int64_t Leagues::coinsOf(Change& change, const std::string& uid) {
    return change.read<int64_t>(ownOf(uid) / "e");
}

// --- Functions and requests of clients

Json leagueJoin(Change& change, const Caller& caller, const Json&) {
    return recordJson(Leagues::enter(change, caller.uid));
}

/// Pays the caller's reward for their last league week. The client also sends a rank and a tier, but the
/// server uses its own result.
Json leagueRewardClaim(Change& change, const Caller& caller, const Json& arguments) {
    auto own = change.read<CurrentLeagueData>(ownOf(caller.uid));
    auto week = readOrRefuse<int>(Tree::member(arguments, "week"));
    bool isDue = week == change.read<Past>(pastOf(caller.uid)).week && pay(change, caller.uid, own);
    if (isDue) change.set(ownOf(caller.uid), recordJson(own));
    return {{"s", true}, {"m", isDue ? LeagueCode::SUCCESS : LeagueCode::NO_RECORD_OF_USER}};
}

Json syncLeagueCoins(Change& change, const Caller& caller, const Json&) {
    auto own = change.read<CurrentLeagueData>(ownOf(caller.uid));
    if (own.week != Week::now(change).id) return {{"s", false}, {"m", LeagueCode::MUST_JOIN}};
    return {{"s", true}, {"m", LeagueCode::SUCCESS}, {"e", own.coins}};
}

PlainReply Leagues::list(Change& change, const Caller& caller, const PlainRequest& request) {
    LeaderboardResponse reply{.status = true, .currentAt = change.now, .code = LeagueCode::SUCCESS};
    auto asked = groupAsked(change, caller, request);
    if (isOff(change)) {
        reply.code = LeagueCode::FAIL;
        reply.subCode = LeagueSubCode::OFF;
    } else if (!asked) {
        reply.code = LeagueCode::NO_RECORD_OF_USER;
    } else {
        auto& [id, group] = *asked;
        auto week = Week::of(change, id.week);
        reply.startAt = week.start;
        reply.endAt = week.end;
        auto all = standings(change, id, group);
        for (auto& one : all) Face::prefetch(change, one.uid);
        for (auto& [uid, coins] : all) {
            auto face = Face::of(change, uid);
            reply.list.push_back({.coins = std::to_string(coins),
                                  .name = face.name,
                                  .avtaar = face.collected.empty() ? face.avatar : face.collected,
                                  .uid = uid,
                                  .country = face.country,
                                  .rank = int(reply.list.size()) + 1});
        }
    }
    return {.body = recordText(reply)};
}

PlainReply Leagues::rank(Change& change, const Caller& caller, const PlainRequest& request) {
    LeaderboardRankResponse reply;
    if (auto asked = groupAsked(change, caller, request))
        reply = {true, rankIn(standings(change, asked->first, asked->second), caller.uid)};
    return {.body = recordText(reply)};
}
