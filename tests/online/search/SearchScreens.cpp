#include "app/ScreenRows.h"
#include "drive/MatchByHand.h"
#include "online/LongestPlayer.h"
#include "online/search/PreGameUI.h"
#include "online/search/TimeoutPopup.h"
#include "shared/prefs/OnlinePrefs.h"

namespace {

/// Opens the screen that searches for opponents, in this phase of its animation.
PreGameUI& openSearch(GameVSTypeEnum seats, PreGameUI::Phase phase) {
    matchByHand().GameType = GameTypeEnum::MULTIPLAYER;
    matchByHand().GameVsType = seats;
    matchByHand().Fee = 5'000'000;
    auto& screen = app().scenes().root()->make<PreGameUI>();
    if (phase > PreGameUI::Search)
        for (auto* card : {&screen.partnerUI, &screen.opponentUI, &screen.secondOpponentUI})
            card->SetPlayer(LongestPlayer);
    else
        screen.startTimer();
    screen.beat = phase;
    return screen;
}

using enum GameVSTypeEnum;

const ScreenRows searchScreens{
    {"PreGameUI",
     [] {
         auto& screen = openSearch(VS1, PreGameUI::Search);
         screen.BackBtn.show();
         screen.LoginBtn.show();
     }},
    {"PreGameUI/Versus", [] { openSearch(VS1, PreGameUI::Versus); }},
    {"PreGameUI/FourSearch", [] { openSearch(VS2, PreGameUI::Search).BackBtn.show(); }},
    {"PreGameUI/FourVersus", [] { openSearch(VS2, PreGameUI::Versus); }},
    {"TimeoutPopup", [] { app().make<TimeoutPopup>().LoginBtn.show(); }},
};

} // namespace
