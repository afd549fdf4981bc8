#pragma once

#include "platform/Controls.h"
#include "rooms/result/OnlineOutcome.h"

/// What an online match brings besides its prize: a chest, and coins in the money box. Both are the player's
/// before the result opens.
class ResultGifts : public Node {
public:
    /// Only a city's winners get chests.
    ResultGifts(Node& result, const OnlineOutcome& outcome, bool isInCity);

    /// Some will come, and stand in the winner's card.
    Prop<bool> isForWinner{*this, "isForWinner", false};
    /// Its kind, once it has come; large and in the middle at first, then beside the rest.
    Prop<std::string> chest{*this, "chest"};
    Prop<bool> isChestLarge{*this, "isChestLarge", false};
    Text chestName{*this, "chestName"};
    /// Says why there is none.
    Text noChest{*this, "noChest", "chest_no_slot"};

    /// What has gone into the money box, and its picture.
    Text saved{*this, "saved"};
    Picture box{*this, "box"};

    /// Where the player stands in his league, "-" before his first win, and how many he has just passed, or
    /// below 0 who passed him. Leads there.
    Button leagueBtn{*this, "leagueBtn"};
    Prop<bool> isRankComing{*this, "isRankComing", false};
    Picture badge{*this, "badge"};
    Text rank{*this, "rank"};
    Prop<int> passed{*this, "passed"};

    void bringChest();
    /// The coins are shown as soon as they are known.
    void save();

private:
    void followLeague();

    const OnlineOutcome& outcome;
    const std::string match;
};
