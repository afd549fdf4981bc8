#pragma once

#include "platform/Controls.h"
#include "rooms/result/OnlineOutcome.h"

/// Shows what an online match brings besides its prize: a chest, and coins in the money box. The player owns
/// both before the result opens.
class ResultGifts : public Node {
public:
    /// `isInCity` is true for a match in a city. Only winners there get chests.
    ResultGifts(Node& result, const OnlineOutcome& outcome, bool isInCity);

    /// True if the gifts are shown on the winner's card, and false if they are on the loser's card.
    Prop<bool> isForWinner{*this, "isForWinner", false};
    /// The kind of the won chest. It is shown large in the middle of the screen first, and then beside the
    /// other gifts.
    Prop<std::string> chest{*this, "chest"};
    Prop<bool> isChestLarge{*this, "isChestLarge", false};
    Text chestName{*this, "chestName"};
    /// Tells the player that there is no chest because all places for chests are taken.
    Text noChest{*this, "noChest", "chest_no_slot"};

    /// The coins that the match has added to the player's money box, and a picture of the box.
    Text saved{*this, "saved"};
    Picture box{*this, "box"};

    /// Shows the player's league and rank. A press opens the league.
    Button leagueBtn{*this, "leagueBtn"};
    /// True until the server has sent the new rank.
    Prop<bool> isRankComing{*this, "isRankComing", false};
    Picture badge{*this, "badge"};
    Text rank{*this, "rank"}; ///< "-" before the first win
    /// How many players the local player has just overtaken. Negative if others have overtaken them.
    Prop<int> passed{*this, "passed"};

    void showChest();
    /// Shows the coins in the money box as soon as their number is known.
    void showSavings();

private:
    void showLeague();

    const OnlineOutcome& outcome;
    const std::string matchId;
};
