#pragma once

#include "matchui/hud/PlayerUI.h"
#include "matchui/result/ResultScreen.h"
#include "rooms/result/OnlineOutcome.h"

/// The result of an online match: who gets the coins, how the player stands now, and the way to the next
/// match.
///
/// All of it is decided and paid before it opens. The player's balance and level are those of the account;
/// they only hold back what he has won until it has flown there. Every way out is open from the first moment.
class GameOverMultiplayer : public ResultScreen {
public:
    GameOverMultiplayer(const GameManager& match, OnlineOutcome outcome);

    /// What each winner gets.
    Text WinAmount{*this, "WinAmount"};
    /// It flies to the player's own coins.
    Prop<bool> coinsFly{*this, "coinsFly", false};
    /// What the player has.
    Text coins{*this, "coins"}, gems{*this, "gems"};
    struct Level : Node {
        using Node::Node;
        Prop<int> level{*this, "level"};
        /// On the way to the next one: in numbers, and the part that is done, 0 to 1.
        Text xp{*this, "xp"};
        Prop<double> xpProgress{*this, "xpProgress"};
        /// The experience that this match has brought.
        Text Win_XP{*this, "Win_XP"};
    } level{*this, "level"};
    /// The opponent would like to play once more.
    PlayerUI::Bubble replayCallout{*this, "replayCallout"};

private:
    void started() override { run("Show", Show()); }
    void showSide(Side& side, const OnlineOutcome::Side& with, const GameManager& match);
    void announce();
    Routine Show();
    void setStatsInfo();
    void ShowReplayCall();

    void goHome() override;
    void ReplayBtn_OnClick();
    void ReplayContinue();

    const OnlineOutcome outcome;
    /// The part of the win that has flown to the player's own, 0 to 1.
    double received = 0;
};
