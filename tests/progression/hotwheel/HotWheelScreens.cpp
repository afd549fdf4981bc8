#include "app/ScreenRows.h"
#include "progression/hotwheel/HotWheelPopups.h"
#include "progression/hotwheel/HotWheelTutorial.h"
#include "progression/hotwheel/HotWheelUIManager.h"
#include "shared/Formatter.h"

namespace {

using Phase = HotWheelUIManager::Phase;

/// Opens the wheel with the data that a server would send.
HotWheelUIManager& openWheel(Phase phase) {
    hotWheel()._HotWheelConfig = {.BetCards = {500, 5000, 50000}, .BettingCategory = {2, 4, 2}};
    for (int i = 0; i < 60; ++i) hotWheel().TrendRecords.push_back(1 + i * i % 7 % 3);
    auto& screen = app().make<HotWheelUIManager>();
    app().tick(0.1, 0);
    screen.localBidStatus = phase;
    screen.BetTimerTxt.term(phase == Phase::Bets    ? "Bet_Time"
                            : phase == Phase::Coins ? "Next_Bet"
                                                    : "Draw_Time");
    screen.live.TotalJoiner = "64321";
    screen.live.joins = 12;
    for (auto& card : screen.colorCards) {
        card.value = "0";
        card.ClickPlay.show(phase == Phase::Bets);
        card.ClickPlay.term("HotWheel_Bet_X", {{"X", "50K"}});
    }
    return screen;
}

/// Shows three bets of the player on the second colour.
void showOwnBet(HotWheelUIManager& screen) {
    auto& card = screen.colorCards[1];
    card.isOwn = true;
    card.value = Formatter::AbbreviateNumber(1250000);
    card.bets = 3;
    for (auto& other : screen.colorCards) {
        other.ClickPlay.hide();
        other.value.show(&other == &card);
    }
}

void openResult(bool hasWon) {
    auto& screen = openWheel(Phase::Callout);
    showOwnBet(screen);
    screen.winnerCardIndex = hasWon ? 1 : 0;
    screen.callout.isWinner = hasWon;
    screen.callout.title.term(hasWon ? "You_Win" : "HotWheel_Missed");
    screen.callout.amount = "+5,000,000";
    screen.callout.amount.show(hasWon);
    screen.callout.show();
}

/// Opens the tutorial and runs it for `seconds`.
void openTutorial(double seconds) {
    app().make<HotWheelTutorial>();
    for (double t = 0; t < seconds; t += 0.1) app().tick(0.1, 0);
}

const ScreenRows hotWheelScreens{
    {"HotWheelUIManager", [] { openWheel(Phase::Bets); }},
    {"HotWheelUIManager/Draw", [] { showOwnBet(openWheel(Phase::Draw)); }},
    {"HotWheelUIManager/Won", [] { openResult(true); }},
    {"HotWheelUIManager/Lost", [] { openResult(false); }},
    {"HotWheelInfoPopup", [] { app().make<HotWheelInfoPopup>(); }},
    {"HotWheelTrendPopup",
     [] {
         app().make<HotWheelTrendPopup>(std::vector<double>{1, 2, 3, 3});
     }},
    {"HotWheelTutorial", [] { openTutorial(0); }},
    {"HotWheelTutorial/Color", [] { openTutorial(7); }},
    {"HotWheelTutorial/Draw", [] { openTutorial(14); }},
    {"HotWheelTutorial/Won", [] { openTutorial(19.5); }},
    {"HotWheelTutorial/Next", [] { openTutorial(30); }},
};

} // namespace
