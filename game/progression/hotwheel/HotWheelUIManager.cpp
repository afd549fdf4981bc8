#include "progression/hotwheel/HotWheelUIManager.h"

#include "platform/App.h"
#include "platform/Scenes.h"
#include "progression/hotwheel/HotWheelPopups.h"
#include "progression/hotwheel/HotWheelTutorial.h"
#include "shared/Formatter.h"
#include "shared/Portrait.h"
#include "shared/services/Analytics.h"
#include "shared/services/Clips.h"
#include "shared/session/UserPrefs.h"
#include "shared/time/Countdown.h"
#include "shell/SceneManager.h"
#include "shell/home/HomePage.h"

#include <algorithm>

HotWheelUIManager::HotWheelUIManager() : Screen("HotWheelUIManager", Layer::Scene) {
    for (int i = 0; i < HotWheelSegments::Colors; ++i)
        colorCards.add().joinBtn.onClick = [this, i] { OnClick_JoinBettingCard(i); };
    callout.hide();
    amountTxt.hide();
    auto portrait = ownPortrait();
    profileImg = portrait.avatar;
    profileFrame = portrait.frame;

    wheel.onRest = [this] {
        winnerCardIndex = int(hotWheel().cycle().winner()) - 1; // the first colour has the number 1
        // The list of results was held back while the wheel turned.
        TrendListner();
        hotWheel().wheelStopped();
    };
    backBtn.onClick = [this] { GoBack(); };
    infoBtn.onClick = [this] { Show_InfoPopup(); };
    trendBtn.onClick = [this] { app().scenes().root()->make<HotWheelTrendPopup>(TrendRecords); };
    hotWheel().HotWheelBid_Callback.connect(this, [this] { HotWheelBidListner(); });
    hotWheel().TrendListner_Callback.connect(this, [this] { TrendListner(); });
}

void HotWheelUIManager::started() {
    if (auto* sound = find<Sound>()) sound->PlayDailyBonusMusic();
    hotWheel().AddCurrentLobbyListner();
    HotWheelBidListner();
    TrendListner();
}

void HotWheelUIManager::destroyed() { hotWheel().ClearHotWheelData(); }

// --- The current phase

/// Updates the screen after each change of the wheel's state.
void HotWheelUIManager::HotWheelBidListner() {
    auto& cycle = hotWheel().cycle();
    Init_BetCard();
    BetTimerTxt.term(cycle.label());
    SetBetTime();
    if (localBidStatus != cycle.phase()) enterPhase(cycle.phase());
    showStakes();
}

void HotWheelUIManager::enterPhase(Phase phase) {
    auto& cycle = hotWheel().cycle();
    // In the phase `Coins`, the balance changes only at the end of `StartCoinsAnimation`.
    if (phase != Phase::Coins) coins.setFrozen(cycle.freezesBalance());
    // `live` shows the coins of a simulated crowd.
    bool canBet = phase == Phase::Bets;
    bool hasMissedBets = phase == Phase::Draw && localBidStatus == Phase::Wait;
    if (canBet || hasMissedBets)
        live.SchedulePlayerJoinAnim(cycle.lobbyId(), canBet);
    else
        live.stopJoining();
    localBidStatus = phase;
    // The music stops during the draw, so that only the wheel and a heartbeat are heard.
    if (auto* sound = find<Sound>()) sound->PauseBgMusic(phase == Phase::Draw || phase == Phase::Land);
    if (phase != Phase::Callout) callout.hide();

    switch (phase) {
    case Phase::Wait:
    case Phase::Bets:
        stop("StartCoinsAnimation");
        wheel.ResetWheel();
        callout.isWinner = false;
        winnerCardIndex = -1; // no winning colour yet
        for (auto& card : colorCards) card.bets = 0;
        break;
    case Phase::Draw:
        playClip(Clip::BetsClosed);
        wheel.StartRotation();
        break;
    case Phase::Land:
        wheel.StopRotation(cycle.winner());
        break;
    case Phase::Callout:
        run("ShowCallout", ShowCallout());
        break;
    case Phase::Coins:
        run("StartCoinsAnimation", StartCoinsAnimation());
        break;
    }
}

/// Updates the countdown. Each second, it plays a tick while the last bets are placed, and a heartbeat during
/// the draw.
void HotWheelUIManager::SetBetTime() {
    constexpr int HurrySeconds = 5;
    int left = hotWheel().cycle().secondsLeft(serverNow());
    if (left == secondsLeft) return;
    secondsLeft = left;
    TimerTxt = left < 0 ? "--" : std::to_string(left);
    isHurried = localBidStatus == Phase::Bets && left >= 0 && left <= HurrySeconds;
    if (isHurried && left > 0) playClip(Clip::TurnTimer);
    if (isHurried && left == 0) live.stopJoining();
    if (localBidStatus == Phase::Draw) playClip(Clip::Heartbeat);
}

void HotWheelUIManager::frame() { SetBetTime(); }

/// Updates the list of results, but not while the wheel turns, because the server's newer list would reveal
/// the result. The first list is shown in any case.
void HotWheelUIManager::TrendListner() {
    bool isFirst = TrendRecords->empty();
    if (wheel.isTouchon && !isFirst) return;
    constexpr size_t MaxShown = 50;
    auto& records = hotWheel().TrendRecords;
    auto shownCount = std::ptrdiff_t(std::min(MaxShown, records.size()));
    TrendRecords = {records.end() - shownCount, records.end()};
    // When the screen opens, the wheel stands on the last result, unless a draw is in progress.
    if (isFirst && !records.empty() && hotWheel().cycle().canSwitchLobby())
        wheel.SetWheelAngle(ColorCodeEnum(records.back()));
}

// --- Bets

void HotWheelUIManager::Init_BetCard() {
    auto& config = hotWheel()._HotWheelConfig;
    if (!config || config->BetCards == stakes) return;
    stakes = config->BetCards; // the server's stakes may have changed since the last connection
    BetCards.clear();
    LastSelected_BetId = 0;
    for (int stake : stakes) {
        auto& card = BetCards.add();
        card.BetCardAmounts = Formatter::AbbreviateNumberInit(stake);
        card.betBtn.onClick = [this, &card] {
            LastSelected_BetId = BetCards.indexOf(card);
            showStakes();
        };
    }
    // Each colour shows the factor by which a winning bet is multiplied.
    for (size_t i = 0; i < std::min(colorCards.size(), config->BettingCategory.size()); ++i)
        colorCards[i].Xvalue = "X" + std::to_string(config->BettingCategory[i]);
}

void HotWheelUIManager::showStakes() {
    auto* ownBet = hotWheel().cycle().ownBid();
    bool isOpen = localBidStatus == Phase::Bets, isSettled = localBidStatus == Phase::Coins;
    for (size_t i = 0; i < colorCards.size(); ++i) {
        auto& card = colorCards[i];
        bool isOwn = ownBet && ownBet->ColorCode == ColorCodeEnum(i + 1) && !isSettled;
        card.isOwn = isOwn;
        card.value.show(isOwn || !ownBet || isSettled); // during a bet, only its colour shows an amount
        card.value = Formatter::AbbreviateNumber(isOwn ? ownBet->TotalBidAmount : 0);
        card.ClickPlay.show(isOpen && !ownBet && !BetCards.empty());
        if (card.ClickPlay.shown())
            card.ClickPlay.term("HotWheel_Bet_X",
                                {{"X", BetCards[size_t(LastSelected_BetId)].BetCardAmounts.text()}});
    }
    for (auto& card : BetCards) card.betBtn.interactable = isOpen;
}

void HotWheelUIManager::OnClick_JoinBettingCard(int index) {
    int betId = LastSelected_BetId;
    // Enables or disables the colour cards. They are disabled until the server answers, so that a second tap
    // doesn't place an unwanted bet.
    auto enableCards = [this](bool isEnabled) {
        for (auto& card : colorCards) card.joinBtn.interactable = isEnabled;
    };
    enableCards(false);
    auto onReply = [this, index, betId, enableCards](bool isAccepted) {
        enableCards(true);
        if (!isAccepted) return;
        colorCards[size_t(index)].bets += 1; // QML then lets the player's coins fly to the colour
        playClip(Clip::CoinCollect);
        if (auto* analytics = find<Analytics>())
            analytics->logSpendVirtualCurrencyEvent(
                "coins", hotWheel()._HotWheelConfig->BetCards[size_t(betId)], "coins");
    };
    hotWheel().JoinHotWheel_Cloud(ColorCodeEnum(index + 1), betId, {this, onReply});
}

// --- The result

/// Shows the player's result as soon as no popup covers the wheel.
Routine HotWheelUIManager::ShowCallout() {
    constexpr double CalloutSeconds = 1.1;
    co_await until([this] { return infoBtn.canTouch(); });
    auto& cycle = hotWheel().cycle();
    bool hasWon = cycle.isWinner();
    callout.isWinner = hasWon;
    callout.title.term(hasWon ? "You_Win" : "HotWheel_Missed");
    callout.amount.show(hasWon);
    callout.amount = "+" + Formatter::FullNumber(cycle.ownBid()->Paid);
    callout.show();
    if (!hasWon) playClip(Clip::ShotMissed);
    later("told", CalloutSeconds, [] { hotWheel().resultShown(); });
}

/// Plays the animation of the coins after a draw. The real coins are moved by the server.
Routine HotWheelUIManager::StartCoinsAnimation() {
    auto moveCoins = [this](HotWheelCoins::Place place) {
        live.place = place;
        playClip(Clip::CoinCollect);
    };
    moveCoins(HotWheelCoins::Place::Center);
    co_await seconds(1.5);
    moveCoins(HotWheelCoins::Place::Winner);
    co_await seconds(1.5);
    moveCoins(HotWheelCoins::Place::Out);
    co_await seconds(1);
    if (auto& cycle = hotWheel().cycle(); cycle.isWinner()) {
        amountTxt = "+" + Formatter::FullNumber(cycle.ownBid()->Paid);
        amountTxt.show();
        later("hideAmount", 1.6, [this] { amountTxt.hide(); });
    }
    coins.setFrozen(false);
    hotWheel().coinsMoved();
}

// --- Leaving the screen

void HotWheelUIManager::Show_InfoPopup() {
    auto& scene = *app().scenes().root();
    auto& info = scene.make<HotWheelInfoPopup>();
    info.tutorialBtn.onClick = [&info, &scene] {
        info.HideAnim([&scene] { scene.make<HotWheelTutorial>(); });
    };
}

bool HotWheelUIManager::back() {
    GoBack();
    return true;
}

void HotWheelUIManager::GoBack() {
    // If the result is visible when the player leaves, they have seen it. Otherwise, the home screen shows
    // it.
    if (callout.shown()) hotWheel().resultShown();
    userPrefs().TabNumber = TabNumber::Home;
    sceneManager().GoToMainMenu();
}
