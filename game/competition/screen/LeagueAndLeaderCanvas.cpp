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
        bool isLastWeek = tab == Tab::League && league.isLastWeek;
        this->layer == Layer::Scene || isLastWeek ? void(back()) : destroy();
    };
    playBtn.onClick = [] { leagues().playNext(); };
    leaderButton.show(Prefs::IsLeaderBoardActive);
    auto side = std::exchange(leagues().LeagueType, LeagueEnum::LEAGUEBOARD);
    open(side == LeagueEnum::LEADERBOARD ? Tab::Boards : Tab::League);
}

void LeagueAndLeaderCanvas::open(Tab which) {
    tab = which;
    league.show(which == Tab::League);
    boards.show(which == Tab::Boards);
    playBtn.show(which == Tab::Boards && layer == Layer::Scene);
    which == Tab::League ? league.open() : boards.open();
}

bool LeagueAndLeaderCanvas::back() {
    if (tab == Tab::League && league.back()) return true;
    userPrefs().TabNumber = TabNumber::Home;
    if (!sceneManager().isLeaving()) sceneManager().GoToMainMenu();
    return true;
}
