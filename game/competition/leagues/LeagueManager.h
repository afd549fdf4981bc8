#pragma once

#include "backend/cloud/Session.h"
#include "backend/hub/RewardCalls.h"
#include "competition/leagues/LeagueCard.h"
#include "records/GameTypes.h"
#include "shared/services/League.h"
#include "shared/time/Countdown.h"

struct CurrentLeagueData;

/// Manages the player's part in the weekly leagues. The server makes all decisions. Stored data belongs to
/// one account and one week.
///
/// The game doesn't ask for a league group before the player has opened home. So players who never open home
/// don't take part.
class LeagueManager : public Object, public League, public LeagueRank {
public:
    LeagueManager();

    LeagueCard card() const;
    /// True while the game is asking the server for a league group.
    bool isJoining() const { return joins; }
    /// Returns the player's group in this week's race; null if they have none.
    const JoinResponse* place() const;
    static LeagueGemConfig gems();
    /// Triggered when the league's state or the player's rank changes, or when a request for a group ends.
    Event<> onChange;

    Standing standing() const override;
    void Fetch_Rank() override;
    void GetLeagueLeaderboardRank(Reply<std::optional<LeaderboardRankResponse>> done) override;
    void showOver() override;

    /// Requests the ranking of the player's current or previous group. Answers an empty value if there is no
    /// group, or if the request fails.
    void GetLeagueLeaderboard(bool isLastWeek, Reply<std::optional<LeaderboardResponse>> done);

    /// The result of last week's race. It is available until the player has seen it.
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

    /// Returns the player's worst rank since the last popup about a better rank. Returns 0 if the player
    /// hasn't climbed since then.
    int climbedFrom() const;
    void seeClimb() { ranks.seen = ranks.now; }

    /// The tab on which `LeagueAndLeaderCanvas` opens next.
    LeagueEnum LeagueType = LeagueEnum::LEAGUEBOARD;

    /// Opens the player's next online match: returns to a running match, or opens the list of cities. If the
    /// player isn't signed in or there are no cities, opens home. Home then handles it like a press on its
    /// button for online matches.
    void playNext();
    bool isMatchWanted = false;

    /// Called when the player opens home or the league's page. Requests the current state.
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

    Listening status;
    SecondHand second;
    LeagueCard shown;
    bool isWanted = false, joins = false;
    double nextJoin = 0;

    /// The player's ranks in the current group. `seen` is the worst rank since the last popup about a better
    /// rank.
    struct Ranks {
        int now = 0, before = 0, seen = 0;
    } ranks;
    std::optional<Result> lastWeek;
    mutable std::optional<JoinResponse> decodedPlace;
    mutable std::optional<LegaueStatus> decodedStatus;
};

/// Returns the running game's `LeagueManager`.
inline LeagueManager& leagues() { return *find<LeagueManager>(); }
