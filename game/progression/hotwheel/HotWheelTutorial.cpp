#include "progression/hotwheel/HotWheelTutorial.h"

#include "platform/App.h"
#include "shared/Formatter.h"
#include "shared/services/Clips.h"

namespace {

// The example bet in the tutorial: the stake, the multiplier, the player's coins and the colour.
constexpr int Stake = 5000, Pays = 4, Owned = 40000;
constexpr auto Color = ColorCodeEnum::GOLDEN;

} // namespace

HotWheelTutorial::HotWheelTutorial() : PopupAnimation("HotWheelTutorial") {
    skipBtn.onClick = [this] { ClosePopup(); };
    coinsTxt = Formatter::AbbreviateNumber(Owned);
    plusCoinsTxt = "+" + Formatter::AbbreviateNumber(2 * Stake * Pays);
    for (auto* text : {&stakeTxt, &youWinCallout, &plusCoinsTxt}) text->hide();
}

void HotWheelTutorial::started() { run("RunTutorialAnimation", RunTutorialAnimation()); }

void HotWheelTutorial::tell(Beat next, const char* term) {
    beat = next;
    if (term) hint.term(term);
}

Routine HotWheelTutorial::RunTutorialAnimation() {
    constexpr double Reading = 2.4, Going = 1.6, DrawTime = 3.2, CalloutTime = 0.9, PlusTime = 1.3;
    auto bet = [this](Beat next, int staked) {
        tell(next);
        playClip(Clip::CoinCollect);
        stakeTxt.show();
        stakeTxt = Formatter::AbbreviateNumber(staked);
        coinsTxt = Formatter::AbbreviateNumber(Owned - staked);
    };
    countDown(15);
    tell(Beat::Time, "HotWheel_Tip_Time");
    co_await seconds(Reading + 1);
    tell(Beat::Stake, "HotWheel_Tip_Stake");
    co_await seconds(Going);
    tell(Beat::Chosen);
    playClip(Clip::Button);
    co_await seconds(1);
    tell(Beat::Color, "HotWheel_Tip_Color");
    co_await seconds(Going);
    bet(Beat::Bet, Stake);
    co_await seconds(1.4);
    bet(Beat::BetMore, 2 * Stake);
    co_await seconds(1.6);

    tell(Beat::Draw, "HotWheel_Tip_Draw");
    playClip(Clip::BetsClosed);
    countDown(int(DrawTime + HotWheel::LandTime));
    wheel.StartRotation();
    co_await seconds(DrawTime);
    wheel.StopRotation(Color);
    co_await until([this] { return !wheel.isTouchon; });
    tell(Beat::Won, "HotWheel_Tip_Pay");
    youWinCallout.show();
    co_await seconds(CalloutTime);
    youWinCallout.hide();
    co_await seconds(Reading);
    tell(Beat::Paid);
    playClip(Clip::CoinCollect);
    co_await seconds(0.8);
    plusCoinsTxt.show();
    co_await seconds(PlusTime);
    plusCoinsTxt.hide();
    run("UpdateCoins", UpdateCoins(Owned - 2 * Stake, Owned + 2 * Stake * (Pays - 1)));
    co_await seconds(Reading);
    stakeTxt.hide();
    tell(Beat::Next, "HotWheel_Tip_Next");
    skipTxt.term("PLAY");
    countDown(15);
}

void HotWheelTutorial::countDown(int from) {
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
    constexpr double Length = 0.8;
    for (double begun = app().time(), part = 0; part < 1;) {
        part = std::min(1.0, (app().time() - begun) / Length);
        coinsTxt = Formatter::AbbreviateNumber(from + int((to - from) * part));
        playClip(Clip::ScoreCounter);
        co_await nextFrame();
    }
}
