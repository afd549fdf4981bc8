#pragma once

#include "competition/leagues/LeagueCard.h"
#include "competition/ranking/RankList.h"
#include "shared/time/Countdown.h"
#include "shell/waiting/Loading.h"

/// What a group's list says, with what each place of that tier brings.
std::vector<Ranked> rankedIn(const LeaderboardResponse& group, int tier);

/// The race: who leads the player's group, where he stands, what each place brings, and how long it lasts. Or
/// how the one of the week before has ended.
class LeagueLeaderBoard : public Group {
public:
    explicit LeagueLeaderBoard(Node& screen);

    Prop<int> tier{*this, "tier"};
    Text currentLeagueName{*this, "currentLeagueName"};
    /// Until the week's end, or until there is something to see.
    Text EndTimeText{*this, "EndTimeText"};
    /// Where he was last week.
    Text LastRankText{*this, "LastRankText"};
    RankList list{*this, "list"};

    /// To last week and back.
    Prop<bool> isLastWeek{*this, "isLastWeek"};
    Button lastWeekBtn{*this, "lastWeekBtn"}, infoBtn{*this, "infoBtn"};
    Text lastWeekText{*this, "lastWeekText"};

    /// Where there is no list: why.
    Text ErrorMsgs{*this, "ErrorMsgs"}, ErrorMsgsText{*this, "ErrorMsgsText", "Retry_level"};
    Button ErrorBtn{*this, "ErrorBtn"};
    Loading loading{*this, "loading"};

    /// Whoever looks at it sees the newest.
    void open();
    /// True when it has left last week.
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
    int asked = 0; ///< lists so far: only the last one counts
};
