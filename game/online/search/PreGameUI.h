#pragma once

#include "backend/profile/Balance.h"
#include "online/search/MatchMakerPlayerUI.h"
#include "platform/Screen.h"
#include "shared/BetRooms.h"
#include "shared/CityProp.h"
#include "shared/prefs/OnlinePrefs.h"
#include "shared/services/Cosmetics.h"

/// The versus screen: who is looked for, who was found, and what is at stake, until the board lies on the
/// table. Others say what happens; it has the clock of the search.
///
/// It lies over the board, so that the cards can go to their places beside it.
class PreGameUI : public Screen {
public:
    PreGameUI();

    // --- Who plays. The partner and a second opponent are there in a match of four.

    MatchMakerPlayerUI thisPlayerUI{*this, "thisPlayerUI"}, partnerUI{*this, "partnerUI"};
    MatchMakerPlayerUI opponentUI{*this, "opponentUI"}, secondOpponentUI{*this, "secondOpponentUI"};
    MatchMakerPlayerUI& cardOf(int seat);

    /// So many sides sat at the table already, the own one first; the others come now.
    Prop<int> sidesThere{*this, "sidesThere", 0};

    // --- The search

    /// Faces roll by, those of opponents only when a partner is known, and the time runs.
    void startTimer();
    /// Nothing runs out any more, and nobody turns back.
    void StopTimer();
    /// The faces go without anybody found.
    void StopFindAnim();
    /// Faces roll by on a card that had none.
    void roll(MatchMakerPlayerUI& card);
    void rollOpponents();
    /// They come to rest at this player's; with the last ones their sound.
    void land(MatchMakerPlayerUI& card, const UserInPs& player, double seconds);
    /// 20 more seconds for an opponent who was found and hasn't come.
    void WaitingForOpponent();
    /// Nobody was found in time. Tells for how long the game was put away, if it ran out then.
    Signal<int> onTimeOver;
    /// The longest time that the game was put away since the search began.
    int secondsAway = 0;
    /// Offers the way back, should it take long.
    void enableBackButton();
    Button BackBtn{*this, "BackBtn"};
    /// What the player has, and the shop, which closes as soon as there is a match.
    Balance coins{*this, "coins", ShopRedirection::Currency::Coins};
    Button ShopBtn{*this, "ShopBtn"};
    /// Offers to sign in, and is there as long as the shop.
    Button LoginBtn{*this, "LoginBtn"};

    /// Counts down the seconds that are left, `timeLeft` of them as a part of all.
    Text timer{*this, "timer"};
    Prop<double> timeLeft{*this, "timeLeft", 1};
    Text searchingForPlayerTxt{*this, "searchingForPlayerTxt", "Looking_for_players"};
    Text foundText{*this, "foundText", "Match_found"};

    // --- The match

    enum Beat : int {
        Search,
        Found,  ///< there is a match; its players are shown one by one
        Versus, ///< the two sides clash
        Drop,   ///< the board falls on the table, and the cards go to their places
    };
    Prop<Beat> beat{*this, "beat", Search};

    Text GameTypeText{*this, "GameTypeText"}, vsmode{*this, "vsmode"}, GameModeText{*this, "GameModeText"};
    Prop<bool> fourSeats{*this, "fourSeats", false};
    /// Where it is played, as the board has it.
    CityProp city{*this, "city", BetRooms::cityOf(chosenMatch().Selected_BetID)};
    /// The own board, or the one chosen in a match that goes on.
    Prop<std::string> board{*this, "board", Cosmetics::boardInUse()};
    /// What each pays.
    Text betAmountTxt{*this, "betAmountTxt"};

private:
    bool back() override;
    /// It is modal while the board comes to lie below it.
    bool takesTouches() const override { return !modal; }
    void paused(bool on) override;
    void disabled() override;
    void SetThisPlayer();
    void runTimer(int from);
    Routine Timer(int from);
    void timeIsOver(int secondsAway = 0);
    Routine slowDown(double length);

    int secondsLeft = 0;
    int64_t pausedAt = 0;
};
