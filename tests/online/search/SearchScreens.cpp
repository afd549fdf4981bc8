#include "app/ScreenRows.h"
#include "drive/MatchByHand.h"
#include "online/LongestPlayer.h"
#include "online/search/PreGameUI.h"
#include "online/search/TimeoutPopup.h"
#include "shared/prefs/OnlinePrefs.h"

namespace {

/// Opens the screen that searches for opponents, at the step `beat` of its animation.
PreGameUI& open(GameVSTypeEnum seats, PreGameUI::Phase beat) {
    matchByHand().GameType = GameTypeEnum::MULTIPLAYER;
    matchByHand().GameVsType = seats;
    matchByHand().Fee = 5'000'000;
    auto& screen = app().scenes().root()->make<PreGameUI>();
    if (beat > PreGameUI::Search)
        for (auto* card : {&screen.partnerUI, &screen.opponentUI, &screen.secondOpponentUI})
            card->SetPlayer(LongestPlayer);
    else
        screen.startTimer();
    screen.beat = beat;
    return screen;
}

using enum GameVSTypeEnum;

const ScreenRows searchScreens{
    {"PreGameUI",
     [] {
         auto& screen = open(VS1, PreGameUI::Search);
         screen.BackBtn.show();
         screen.LoginBtn.show();
     }},
    {"PreGameUI/Versus", [] { open(VS1, PreGameUI::Versus); }},
    {"PreGameUI/FourSearch", [] { open(VS2, PreGameUI::Search).BackBtn.show(); }},
    {"PreGameUI/FourVersus", [] { open(VS2, PreGameUI::Versus); }},
    {"TimeoutPopup", [] { app().make<TimeoutPopup>().LoginBtn.show(); }},
};

} // namespace
