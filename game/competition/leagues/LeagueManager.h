#pragma once

#include "backend/hub/FreshState.h"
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
    bool isJoining() const { return isJoinPending; }
    /// Returns the player's group in this week's race; null if they have none.
    const JoinResponse* currentRace() const;
    static LeagueGemConfig gemConfig();
    /// Triggered when the league's state or the player's rank changes, or when a request for a league group
    /// begins or ends.
    Event<> onChange;

    Standing standing() const override;
    void Fetch_Rank() override;
    void GetLeagueLeaderboardRank(Reply<std::optional<LeaderboardRankResponse>> done) override;
    void openOnTop() override;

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
    const std::optional<Result>& result() const { return lastResult; }
    Event<> onResult;
    void collectLeagueReward(Reply<ClaimResult> done);
    void dismissResult();

    /// Returns the player's worst rank since the last `LeagueRankUpPopup`; 0 if they haven't climbed since
    /// then.
    int rankBeforeClimb() const;
    void markClimbSeen() { ranks.worst = ranks.current; }

    /// The tab that `LeagueAndLeaderCanvas` shows when it opens.
    LeagueEnum LeagueType = LeagueEnum::LEAGUEBOARD;

    /// Returns to a running online match. If there is none, opens the list of cities, in which the player
    /// starts a new match.
    void playOnline();
    /// If this is true, the home screen clicks its own button for online matches as soon as it opens.
    bool isMatchWanted = false;

    /// Called when the player opens the home screen or the league's page. Joins this week's race, or updates
    /// the player's rank in it.
    void enterRace();
    void clearData();
    /// Deletes the stored league data if another account has signed in.
    void handleAccountChange();

private:
    void frame() override;

    LeagueInfo leagueInfo() const;
    void listenToStatus();
    void receiveStatus(const LegaueStatus& status);
    void updateState();
    void JoinLeague();
    void handleJoinResponse(JoinResponse response);
    void scheduleReminders(int64_t weekEnd);
    void checkLeagueRewardClaim();
    template <class R>
    void post(const char* endpoint, const LeagueGroup& group, Reply<std::optional<R>> done);

    Subscription statusListener;
    /// Loads the rank after a new connection if it couldn't be loaded before.
    FreshState freshState{*this, [this] {
                              if (mayJoin && !ranks.current) enterRace();
                          }};
    SecondHand secondHand;
    LeagueCard lastCard;
    bool mayJoin = false, isJoinPending = false;
    double nextJoinTime = 0;

    /// The player's latest rank, the rank before it, and the worst rank since the last `LeagueRankUpPopup`.
    struct Ranks {
        int current = 0, previous = 0, worst = 0;
    } ranks;
    std::optional<Result> lastResult;
    mutable std::optional<JoinResponse> cachedJoinResponse;
    mutable std::optional<LegaueStatus> cachedStatus;
};

inline LeagueManager& leagues() { return *find<LeagueManager>(); }
