#pragma once

#include "backend/cloud/Session.h"
#include "backend/hub/RewardCalls.h"
#include "competition/leagues/LeagueCard.h"
#include "records/GameTypes.h"
#include "shared/services/League.h"
#include "shared/time/Countdown.h"

struct CurrentLeagueData;

/// The player's way through the weekly leagues. The server decides all of it; what is stored of that belongs
/// to one account and one week.
///
/// A place is asked for once the player could see it: whoever never comes home races nobody.
class LeagueManager : public Object, public League, public LeagueRank {
public:
    LeagueManager();

    LeagueCard card() const;
    /// The server is being asked for a place.
    bool isJoining() const { return joins; }
    /// His place in the week that runs; null without one.
    const JoinResponse* place() const;
    static LeagueGemConfig gems();
    /// The card, his rank, or the end of such a request.
    Event<> onChange;

    Standing standing() const override;
    void Fetch_Rank() override;
    void GetLeagueLeaderboardRank(Reply<std::optional<LeaderboardRankResponse>> done) override;
    void showOver() override;

    /// This week's group, or the one that he was in before. None where it can't be had.
    void GetLeagueLeaderboard(bool isLastWeek, Reply<std::optional<LeaderboardResponse>> done);

    /// What the last week has come to, from when it is known until the player has seen it.
    struct Result {
        int week = 0, tierBefore = 0, tier = 0;
        int rank = 0;   ///< below 1 for who had won nothing
        int gems = 0;   ///< to collect
        int badges = 0; ///< his crystal badges, with the one that comes with the gems; 0 where none does
    };
    const std::optional<Result>& result() const { return lastWeek; }
    Event<> onResult;
    void collectLeagueReward(Reply<Claim> done);
    void settleResult();

    /// The rank that the player last saw himself climb to, if he has climbed since; else 0.
    int climbedFrom() const;
    void seeClimb() { ranks.seen = ranks.now; }

    /// The side on which the screen opens next.
    LeagueEnum LeagueType = LeagueEnum::LEAGUEBOARD;

    /// Leads to a match that counts: back into one that runs, or to the cities. Home knows how where he has
    /// yet to sign in, or there are no cities.
    void playNext();
    bool isMatchWanted = false;

    /// The player is where he sees it: asks for what may be new.
    void begin();
    void forget();
    /// Another one may have signed in.
    void followAccount();

private:
    void frame() override;

    KnownLeague known() const;
    void listen();
    void takeStatus(const LegaueStatus& status);
    void follow();
    void JoinLeague();
    void takePlace(JoinResponse place);
    void remind(int64_t end);
    void checkLeagueRewardClaim();
    template <class R> void post(const char* what, const LeagueGroup& group, Reply<std::optional<R>> done);

    Listening status;
    SecondHand second;
    LeagueCard shown;
    bool isWanted = false, joins = false;
    double nextJoin = 0;

    /// Of one place. `seen` is the worst one since the player last saw himself climb.
    struct Ranks {
        int now = 0, before = 0, seen = 0;
    } ranks;
    std::optional<Result> lastWeek;
    mutable std::optional<JoinResponse> decodedPlace;
    mutable std::optional<LegaueStatus> decodedStatus;
};

/// That of the running game.
inline LeagueManager& leagues() { return *find<LeagueManager>(); }
