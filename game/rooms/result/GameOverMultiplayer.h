#pragma once

#include "backend/profile/PlayerPortrait.h"
#include "match/GameManager.h"
#include "matchui/result/ResultScreen.h"
#include "rooms/result/OnlineOutcome.h"
#include "rooms/result/PlayerGains.h"
#include "rooms/result/ResultGifts.h"
#include "rooms/result/ResultShow.h"
#include "rooms/result/ResultTalk.h"

/// The result screen of an online match. It shows the prize, the player's progress and the other players'
/// emoji, and leads to the next match.
///
/// Everything is decided and paid before the screen opens. The player can leave at any time, and a tap beside
/// the buttons skips the animation.
class GameOverMultiplayer : public ResultScreen {
public:
    GameOverMultiplayer(const GameManager& match, OnlineOutcome outcome);

    const OnlineOutcome outcome;
    /// The coins for each winner, and the experience for the local player.
    Text WinAmount{*this, "WinAmount"}, Win_XP{*this, "Win_XP"};
    /// Replaces the prize if the winner has reached the limit of coins that can be won in a day.
    Text noPrize{*this, "noPrize", "no_prize_today"};
    /// True if a booster has doubled the player's experience.
    Prop<bool> isBoosted{*this, "isBoosted", false};
    /// A title for the buttons that share a win, for players who are signed in with the social network.
    Text flauntText{*this, "flauntText", "Flaunt_it"};
    /// The local player's portrait, coins and level.
    PlayerPortrait player{*this};
    PlayerGains gains{*this, outcome};
    ResultGifts gifts;
    ResultTalk talk{*this};
    /// The buttons open the shop on top of the result screen.
    Button CoinShopBtn{*this, "CoinShopBtn"}, GemShopBtn{*this, "GemShopBtn"};
    /// Covers the whole screen behind the other buttons during the animation. A press skips the animation.
    Button skipBtn{*this, "skipBtn"};

private:
    void started() override { run("Show", Show()); }
    void showSide(Side& side, const OnlineOutcome::Side& sideOutcome, const GameManager& match);
    void showOutcome();

    Routine Show();
    void playStep(ResultShow::Moment moment);
    void skipAnimation();
    void ShowRatingPopup();
    Routine CheckLevelUp();

    void goHome() override;
    void ReplayBtn_OnClick();
    void ReplayContinue();

    std::array<Player*, 4> players{}; ///< by seat
    const std::vector<ResultShow::Step> steps;
    size_t nextStep = 0;
};
