#pragma once

#include "backend/profile/Balance.h"
#include "online/search/MatchMakerPlayerUI.h"
#include "platform/Screen.h"
#include "shared/BetRooms.h"
#include "shared/CityProp.h"
#include "shared/prefs/OnlinePrefs.h"
#include "shared/services/Cosmetics.h"

/// The versus screen. It shows the search for opponents, the players who were found, and the entry fee. It
/// closes when the board is in place.
///
/// It is drawn over the board, so that the players' cards can move to their places beside the board.
class PreGameUI : public Screen {
public:
    PreGameUI();

    // --- The players. `partnerUI` and `secondOpponentUI` are used only in a match of four.

    MatchMakerPlayerUI thisPlayerUI{*this, "thisPlayerUI"}, partnerUI{*this, "partnerUI"};
    MatchMakerPlayerUI opponentUI{*this, "opponentUI"}, secondOpponentUI{*this, "secondOpponentUI"};
    MatchMakerPlayerUI& cardOf(int seat);

    /// The player cards that don't slide in when the screen opens. 0: none, 1: the local player's side, 2:
    /// all.
    Prop<int> sidesThere{*this, "sidesThere", 0};

    // --- The search

    /// Starts the countdown, and the random faces that roll through the players' cards during the search. In
    /// a match of four, the search for a team partner is shown first.
    void startTimer();
    bool hasTimeLeft() const { return secondsLeft > 0; }
    int wholeSecondsLeft() const { return int(secondsLeft); }
    /// Stops the countdown, and hides the back button and the shop.
    void StopTimer();
    /// Stops the rolling faces because no player was found.
    void StopFindAnim();
    /// Starts the rolling faces on an empty card.
    void startRolling(MatchMakerPlayerUI& card);
    void rollOpponents();
    /// Lets the rolling faces of a card stop at this player after `seconds`.
    void stopRollingAt(MatchMakerPlayerUI& card, const UserInPs& player, double seconds);
    /// Starts a countdown of 20 seconds for an opponent who was found, but hasn't joined.
    void WaitingForOpponent();
    /// Emitted when no opponent was found in time. If the time ran out while the player couldn't see this
    /// screen, the argument is how long that was in seconds, else 0.
    Signal<int> onTimeOver;
    /// How long the player couldn't see this screen since the search began, in seconds. Of several times, the
    /// longest counts.
    int secondsAway = 0;
    /// Shows the back button after some seconds of waiting.
    void enableBackButton();
    Button BackBtn{*this, "BackBtn"};
    /// The player's coins. A press on them opens the shop, which closes when a match is found.
    Balance coins{*this, "coins", ShopRedirection::Currency::Coins};
    Button ShopBtn{*this, "ShopBtn"};
    /// Offers to sign in. Hidden when a match is found, like the shop button.
    Button LoginBtn{*this, "LoginBtn"};

    /// The countdown in seconds. `timeLeft` is the same as a fraction, from 1 down to 0.
    Text timer{*this, "timer"};
    Prop<double> timeLeft{*this, "timeLeft", 1};
    Text searchingForPlayerTxt{*this, "searchingForPlayerTxt", "Looking_for_players"};
    Text foundText{*this, "foundText", "Match_found"};

    // --- The match

    enum Phase : int {
        Search,
        Found,  ///< a match was found; its players are shown one after another
        Versus, ///< the two sides clash
        Drop,   ///< the board falls onto the table, and the players' cards move to their places beside it
    };
    Prop<Phase> beat{*this, "beat", Search};

    Text GameTypeText{*this, "GameTypeText"}, vsmode{*this, "vsmode"}, GameModeText{*this, "GameModeText"};
    Prop<bool> fourSeats{*this, "fourSeats", false};
    /// The city in which the match is played. It determines the appearance of the table.
    CityProp city{*this, "city", BetRooms::cityOf(chosenMatch().Selected_BetID)};
    /// Image name of the board on which the match is played.
    Prop<std::string> board{*this, "board", Cosmetics::boardInUse()};
    /// The entry fee of each player.
    Text betAmountTxt{*this, "betAmountTxt"};

private:
    bool back() override;
    /// `modal` is set when all players have joined. From then on, neither this screen nor the board behind it
    /// gets touches.
    bool takesTouches() const override { return !haveAllJoined(); }
    bool haveAllJoined() const { return modal; }
    void frame() override;
    void disabled() override;
    void SetThisPlayer();
    void runTimer(int seconds);
    void showTimeLeft();
    void handleTimeout(int secondsAway);
    Routine slowDownSound(double duration);

    double secondsLeft = 0; ///< of the countdown; 0 if none is running
    int countdownLength = 0;
    int64_t lastSeenAt = app().utc(); ///< when the player has last seen this screen
};
