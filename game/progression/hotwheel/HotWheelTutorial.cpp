/*
 * Plays a scripted demonstration round as one coroutine that starts with the popup.
 * `RunTutorialAnimation` sets `beat` for each step, changes the hint and waits, while the
 * countdown and the counting balance run beside it as routines of their own. The amounts come from
 * the constants below, so nothing here reads or changes the player's account.
 */
#include "progression/hotwheel/HotWheelTutorial.h"

#include "platform/App.h"
#include "shared/Formatter.h"
#include "shared/services/Clips.h"

namespace {

// The example bet in the tutorial: the stake, the multiplier, the player's coins and the colour.
constexpr int Stake = 5000, Multiplier = 4, OwnCoins = 40000;
constexpr auto Color = ColorCodeEnum::GOLDEN;

} // namespace

HotWheelTutorial::HotWheelTutorial() : PopupAnimation("HotWheelTutorial") {
    skipBtn.onClick = [this] { ClosePopup(); };
    coinsTxt = Formatter::AbbreviateNumber(OwnCoins);
    // The example bet is placed twice, so the win is 2 * 5000 * 4 = 40000.
    plusCoinsTxt = "+" + Formatter::AbbreviateNumber(2 * Stake * Multiplier);
    for (auto* text : {&stakeTxt, &youWinCallout, &plusCoinsTxt}) text->hide();
}

void HotWheelTutorial::started() { run("RunTutorialAnimation", RunTutorialAnimation()); }

void HotWheelTutorial::showStep(Step nextStep, const char* term) {
    beat = nextStep;
    // Without a term, the previous hint stays, so one sentence can cover several steps.
    if (term) hint.term(term);
}

Routine HotWheelTutorial::RunTutorialAnimation() {
    constexpr double ReadSeconds = 2.4, MoveSeconds = 1.6, DrawTime = 3.2, CalloutTime = 0.9, PlusTime = 1.3;
    constexpr int BetSeconds = 15;
    // `staked` is the total on the colour, not the addition: 5000 leaves a balance of 35000, then
    // 10000 leaves 30000.
    auto bet = [this](Step nextStep, int staked) {
        showStep(nextStep);
        playClip(Clip::CoinCollect);
        stakeTxt.show();
        stakeTxt = Formatter::AbbreviateNumber(staked);
        coinsTxt = Formatter::AbbreviateNumber(OwnCoins - staked);
    };
    // The steps before the draw take 10.6 seconds, so this countdown is replaced when it shows
    // about 5.
    countDown(BetSeconds);
    showStep(Step::Time, "HotWheel_Tip_Time");
    co_await seconds(ReadSeconds + 1);
    showStep(Step::Stake, "HotWheel_Tip_Stake");
    co_await seconds(MoveSeconds);
    showStep(Step::Chosen);
    playClip(Clip::Button);
    co_await seconds(1);
    showStep(Step::Color, "HotWheel_Tip_Color");
    co_await seconds(MoveSeconds);
    bet(Step::Bet, Stake);
    co_await seconds(1.4);
    bet(Step::BetMore, 2 * Stake);
    co_await seconds(1.6);

    showStep(Step::Draw, "HotWheel_Tip_Draw");
    playClip(Clip::BetsClosed);
    countDown(int(DrawTime + HotWheel::LandingSeconds));
    wheel.StartRotation();
    co_await seconds(DrawTime);
    wheel.StopRotation(Color);
    // The wheel itself reports when it rests, so the win can't be announced while it still turns.
    co_await until([this] { return !wheel.isTouchon; });
    showStep(Step::Won, "HotWheel_Tip_Pay");
    youWinCallout.show();
    co_await seconds(CalloutTime);
    youWinCallout.hide();
    co_await seconds(ReadSeconds);
    showStep(Step::Paid);
    playClip(Clip::CoinCollect);
    co_await seconds(0.8);
    plusCoinsTxt.show();
    co_await seconds(PlusTime);
    plusCoinsTxt.hide();
    // The balance counts from 30000 to 70000.
    constexpr int CoinsAfterBet = OwnCoins - 2 * Stake, WonCoins = 2 * Stake * Multiplier;
    run("UpdateCoins", UpdateCoins(CoinsAfterBet, CoinsAfterBet + WonCoins));
    co_await seconds(ReadSeconds);
    stakeTxt.hide();
    showStep(Step::Next, "HotWheel_Tip_Next");
    skipTxt.term("PLAY");
    countDown(BetSeconds);
}

void HotWheelTutorial::countDown(int from) {
    // Two countdowns at once would overwrite each other's numbers in `timerTxt`.
    stop("TimerTxtAnimation");
    run("TimerTxtAnimation", TimerTxtAnimation(from));
}

Routine HotWheelTutorial::TimerTxtAnimation(int from) {
    for (int left = from; left >= 0; --left) {
        timerTxt = std::to_string(left);
        co_await seconds(1);
    }
}

Routine HotWheelTutorial::UpdateCoins(int from, int to) {
    constexpr double CountSeconds = 0.8;
    double startTime = app().time(), progress = 0;
    while (progress < 1) {
        // Progress follows the clock, not the number of frames. The limit of 1 makes the last pass
        // write exactly `to` and ends the loop.
        progress = std::min(1.0, (app().time() - startTime) / CountSeconds);
        coinsTxt = Formatter::AbbreviateNumber(from + int((to - from) * progress));
        playClip(Clip::ScoreCounter);
        co_await nextFrame();
    }
}
