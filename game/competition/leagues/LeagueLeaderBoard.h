#pragma once

#include "competition/leagues/LeagueCard.h"
#include "competition/ranking/RankList.h"
#include "shared/time/Countdown.h"
#include "shell/waiting/Loading.h"

/// Returns the ranking of a league group, with the reward for each rank. `tier` is the group's league tier.
std::vector<RankEntry> rankingOf(const LeaderboardResponse& group, int tier);

/// The page of the weekly league race. It shows the ranking of the player's group, the reward for each rank,
/// and the time left. The player can also open last week's result.
class LeagueLeaderBoard : public Group {
public:
    explicit LeagueLeaderBoard(Node& screen);

    Prop<int> tier{*this, "tier"};
    Text currentLeagueName{*this, "currentLeagueName"};
    /// Time until the league race ends. If no race is running, time until the next one can begin.
    Text EndTimeText{*this, "EndTimeText"};
    /// The player's rank last week.
    Text LastRankText{*this, "LastRankText"};
    RankList list{*this, "list"};

    /// True if the page shows last week's result.
    Prop<bool> isLastWeek{*this, "isLastWeek"};
    Button lastWeekBtn{*this, "lastWeekBtn"}, infoBtn{*this, "infoBtn"};
    Text lastWeekText{*this, "lastWeekText"};

    /// Shown if there is no ranking: the reason, and the label of `ErrorBtn`.
    Text ErrorMsgs{*this, "ErrorMsgs"}, ErrorMsgsText{*this, "ErrorMsgsText", "Retry_level"};
    Button ErrorBtn{*this, "ErrorBtn"};
    Loading loading{*this, "loading"};

    /// Called when the player opens the page. Requests the newest ranking.
    void open();
    /// Switches from last week's result back to this week's race. Returns false if the page already shows
    /// this week's race.
    bool back();

private:
    void frame() override;
    void refresh();
    void load(const JoinResponse& race);
    void showError(const std::string& term, const std::string& buttonTerm = "");
    void showTimeLeft();

    SecondHand secondHand;
    LeagueCard card;
    bool isJoining = false;
    int requestCount = 0; ///< number of requests; only the answer to the last one is used
};
