/*
 * Opens the choice of a match with the last mode chosen beforehand. The switch between computer
 * and friend leads through open(), which shows the popup for that opponent and restores the team
 * tab on top of it. Going back leads to the exit scene.
 */
#include "matchui/chooser/ChooserHome.h"

#include "platform/Scenes.h"
#include "shared/services/Sound.h"
#include "shared/session/UserPrefs.h"
#include "shell/SceneManager.h"

ChooserHome::ChooserHome(ChooseModePopUp& chooser)
    : Screen("ChooserHome", Layer::Scene), chooser(chooser), opponents{&chooser.panel1.opponents.ComputerBtn,
                                                                       &chooser.panel1.opponents.FriendBtn} {
    chooser.modal = false;
    chooser.panel1.opponents.show();
    opponents.onChange = [this](int) { open(); };
    // Who played together probably goes on like that.
    auto& last = userPrefs();
    auto& tabs = chooser.panel1.togglesBtn;
    bool teams = last.IsTeamUpMode();
    auto seats = last.TeamUpType;
    // A team match counts as one with a friend unless it was SOLO.
    bool withFriend = last.IsLocalType() || (teams && seats != TeamUpEnum::SOLO);
    opponents.set(withFriend ? 1 : 0);
    open();
    if (teams) tabs.chooseTeams();
    if (teams && withFriend) tabs.OnClickTeamOptions(seats);
}

void ChooserHome::open() {
    auto& tabs = chooser.panel1.togglesBtn;
    // Remembered before ShowPopup() and chosen again after it, so that a change of opponent keeps
    // the team tab.
    bool teams = !tabs.isFirstButton();
    userPrefs().CanShowInterstitial = true;
    chooser.ShowPopup(opponents.chosen() == 0 ? ChooseModePopUp::Usual : ChooseModePopUp::Local);
    if (teams) tabs.chooseTeams();
}

void ChooserHome::started() {
    if (auto* sound = find<Sound>()) sound->PlayHomeMusic();
}

bool ChooserHome::back() {
    sceneManager().Prev_Scene = SceneManager::GetCurrentSceneName();
    sceneManager().GoToExitScene();
    return true;
}
