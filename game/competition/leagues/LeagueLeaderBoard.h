#pragma once

#include "competition/leagues/LeagueCard.h"
#include "competition/ranking/RankList.h"
#include "shared/time/Countdown.h"
#include "shell/waiting/Loading.h"

/// Returns the entries of a league group. Each has the gems and the promotion zone for its rank in `tier`.
std::vector<Ranked> rankedIn(const LeaderboardResponse& group, int tier);

/// The page of the weekly league race. It shows the ranking of the player's group, the reward for each rank,
/// and the time left. The player can also open last week's result.
class LeagueLeaderBoard : public Group {
public:
    explicit LeagueLeaderBoard(Node& screen);

    Prop<int> tier{*this, "tier"};
    Text currentLeagueName{*this, "currentLeagueName"};
    /// Time until the race ends. If there is no race, the time until that changes.
    Text EndTimeText{*this, "EndTimeText"};
    /// The player's rank last week.
    Text LastRankText{*this, "LastRankText"};
    RankList list{*this, "list"};

    /// True if the page shows last week's result.
    Prop<bool> isLastWeek{*this, "isLastWeek"};
    Button lastWeekBtn{*this, "lastWeekBtn"}, infoBtn{*this, "infoBtn"};
    Text lastWeekText{*this, "lastWeekText"};

    /// If there is no list: the reason, and the label of `ErrorBtn`.
    Text ErrorMsgs{*this, "ErrorMsgs"}, ErrorMsgsText{*this, "ErrorMsgsText", "Retry_level"};
    Button ErrorBtn{*this, "ErrorBtn"};
    Loading loading{*this, "loading"};

    /// Called when the player opens the page. Requests the newest list.
    void open();
    /// Returns from last week's result to this week's race. False if the page already shows this week.
    bool back();

private:
    void frame() override;
    void follow();
    void load(const JoinResponse& place);
    void say(const std::string& term, const std::string& action = "");
    void showTime();

    SecondHand second;
    LeagueCard card;
    bool isJoining = false;
    int asked = 0; ///< number of requests; only the answer to the last one is used
};
