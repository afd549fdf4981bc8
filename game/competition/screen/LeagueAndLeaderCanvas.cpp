#include "competition/screen/LeagueAndLeaderCanvas.h"

#include "competition/leagues/LeagueManager.h"
#include "shared/prefs/CompetitionPrefs.h"
#include "shared/session/UserPrefs.h"
#include "shell/SceneManager.h"
#include "shell/home/HomePage.h"

LeagueAndLeaderCanvas::LeagueAndLeaderCanvas(Layer layer) : Screen("LeagueAndLeaderCanvas", layer) {
    modal = layer != Layer::Scene;
    leagueButton.onClick = [this] { open(Tab::League); };
    leaderButton.onClick = [this] { open(Tab::Boards); };
    backBtn.onClick = [this] {
        bool isLastWeek = tab == Tab::League && league.isLastWeek; // `back` then returns to this week
        if (this->layer == Layer::Scene || isLastWeek)
            back();
        else
            destroy();
    };
    playBtn.onClick = [] { leagues().playOnline(); };
    leaderButton.show(Prefs::IsLeaderBoardActive);
    // The home screen's leaderboard icon sets `LeagueType`. It is reset, because all other buttons open the
    // league's tab.
    auto boardType = leagues().LeagueType;
    leagues().LeagueType = LeagueEnum::LEAGUEBOARD;
    open(boardType == LeagueEnum::LEADERBOARD ? Tab::Boards : Tab::League);
}

void LeagueAndLeaderCanvas::open(Tab newTab) {
    tab = newTab;
    league.show(newTab == Tab::League);
    boards.show(newTab == Tab::Boards);
    playBtn.show(newTab == Tab::Boards && layer == Layer::Scene);
    if (newTab == Tab::League)
        league.open();
    else
        boards.open();
}

bool LeagueAndLeaderCanvas::back() {
    if (tab == Tab::League && league.back()) return true;
    userPrefs().TabNumber = TabNumber::Home;
    if (!sceneManager().isLeaving()) sceneManager().GoToMainMenu();
    return true;
}
