#pragma once

#include "backend/cloud/Session.h"
#include "backend/hub/RewardCalls.h"
#include "competition/leagues/LeagueCard.h"
#include "records/GameTypes.h"
#include "shared/services/League.h"
#include "shared/time/Countdown.h"

struct CurrentLeagueData;

/// Manages the player's part in the weekly league races. The server makes all decisions.
///
/// The app joins a race only after the player has opened the home screen or the league's page.
class LeagueManager : public Object, public League, public LeagueRank {
public:
    LeagueManager();

    LeagueCard card() const;
    /// True while the app waits for the server to put the player into a league group.
    bool isJoining() const { return joins; }
    /// Returns the player's group in this week's race; null if they have none.
    const JoinResponse* place() const;
    static LeagueGemConfig gems();
    /// Triggered when the league's state or the player's rank changes, or when a request for a league group
    /// begins or ends.
    Event<> onChange;

    Standing standing() const override;
    void Fetch_Rank() override;
    void GetLeagueLeaderboardRank(Reply<std::optional<LeaderboardRankResponse>> done) override;
    void showOver() override;

    /// Requests the ranking of the player's current or previous league group. Answers with nothing if the
    /// player has no such group, or if the request fails.
    void GetLeagueLeaderboard(bool isLastWeek, Reply<std::optional<LeaderboardResponse>> done);

    /// The result of last week's race. It is deleted when the player has seen it and claimed the gems.
    struct Result {
        int week = 0, tierBefore = 0, tier = 0;
        int rank = 0;   ///< below 1 if the player won no coins
        int gems = 0;   ///< not yet collected
        int badges = 0; ///< the player's crystal badges, including the new one; 0 if there is no new one
    };
    const std::optional<Result>& result() const { return lastWeek; }
    Event<> onResult;
    void collectLeagueReward(Reply<Claim> done);
    void settleResult();

    /// Returns the player's worst rank since the last `LeagueRankUpPopup`; 0 if they haven't climbed since
    /// then.
    int climbedFrom() const;
    void seeClimb() { ranks.seen = ranks.now; }

    /// The tab that `LeagueAndLeaderCanvas` shows when it opens.
    LeagueEnum LeagueType = LeagueEnum::LEAGUEBOARD;

    /// Returns to a running online match. If there is none, opens the list of cities, in which the player
    /// starts a new match.
    void playNext();
    /// If this is true, the home screen clicks its own button for online matches as soon as it opens.
    bool isMatchWanted = false;

    /// Called when the player opens the home screen or the league's page. Joins this week's race, or updates
    /// the player's rank in it.
    void begin();
    void forget();
    /// Deletes the stored league data if another account has signed in.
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

    Subscription status;
    SecondHand second;
    LeagueCard shown;
    bool isWanted = false, joins = false;
    double nextJoin = 0;

    /// The player's latest rank, the rank before it, and the worst rank since the last `LeagueRankUpPopup`.
    struct Ranks {
        int now = 0, before = 0, seen = 0;
    } ranks;
    std::optional<Result> lastWeek;
    mutable std::optional<JoinResponse> decodedPlace;
    mutable std::optional<LegaueStatus> decodedStatus;
};

inline LeagueManager& leagues() { return *find<LeagueManager>(); }
