/*
 * A popup with a message and one button to go on, which in the scene Game_Level brings its own
 * message and elsewhere gets its texts from setText().
 */
#include "matchui/tutorial/TutorialPopup.h"

#include "shared/session/UserPrefs.h"
#include "shell/SceneManager.h"

TutorialPopup::TutorialPopup() : PopupAnimation("TutorialPopup") {
    ContinueBtn.onClick = [this] { ClosePopup(); };
    if (SceneManager::GetCurrentSceneName() != SceneManager::Game_Level) return;
    // Only the popup in Game_Level ends the tutorial session.
    userPrefs().enableTutorial_session = false;
    message.term("You_are_ready_to_play_a_live_match_with_a_real_player_now!");
}

void TutorialPopup::setText(const std::string& says, const std::string& button, const std::string& title) {
    message.term(says);
    continuBtn.term(button);
    heading.term(title);
}
