#pragma once

#include "backend/profile/PlayerPortrait.h"
#include "match/GameManager.h"
#include "matchui/result/ResultScreen.h"
#include "rooms/result/OnlineOutcome.h"
#include "rooms/result/PlayerGains.h"
#include "rooms/result/ResultGifts.h"
#include "rooms/result/ResultShow.h"
#include "rooms/result/ResultTalk.h"

/// The result of an online match: who gets the coins, how the player has grown, what the others say to it,
/// and the way to the next match.
///
/// All of it is decided and paid before it opens. Every way out is open from the first moment, and a tap
/// anywhere else ends the show.
class GameOverMultiplayer : public ResultScreen {
public:
    GameOverMultiplayer(const GameManager& match, OnlineOutcome outcome);

    const OnlineOutcome outcome;
    /// What each winner gets, and the experience for the one at this device.
    Text WinAmount{*this, "WinAmount"}, Win_XP{*this, "Win_XP"};
    /// Who has won all that he can win in a day gets none.
    Text noPrize{*this, "noPrize", "no_prize_today"};
    /// A booster has doubled that experience.
    Prop<bool> isBoosted{*this, "isBoosted", false};
    /// Beside the ways to share a win, for who is signed in with the social network.
    Text flauntText{*this, "flauntText", "Flaunt_it"};
    /// The player at this device, and what he has.
    PlayerPortrait player{*this};
    PlayerGains gains{*this, outcome};
    ResultGifts gifts;
    ResultTalk talk{*this};
    /// The shop, over the result.
    Button CoinShopBtn{*this, "CoinShopBtn"}, GemShopBtn{*this, "GemShopBtn"};
    /// The whole screen below the other buttons, while the show lasts.
    Button skipBtn{*this, "skipBtn"};

private:
    void started() override { run("Show", Show()); }
    void showSide(Side& side, const OnlineOutcome::Side& with, const GameManager& match);
    void announce();

    Routine Show();
    void play(ResultShow::Moment moment);
    void endShow();
    void ShowRatingPopup();
    Routine CheckLevelUp();

    void goHome() override;
    void ReplayBtn_OnClick();
    void ReplayContinue();

    std::array<Player*, 4> players{}; ///< by seat
    const std::vector<ResultShow::Cue> cues;
    size_t nextCue = 0;
};
