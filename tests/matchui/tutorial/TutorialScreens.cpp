/*
 * Lists the tutorial's screens by name, with functions that open them. The match screens share one
 * path through the welcome text.
 */
#include "app/ScreenRows.h"
#include "drive/Driver.h"
#include "matchui/tutorial/TutorialPopup.h"
#include "shell/SceneManager.h"

namespace {

// Waits 5 seconds (25 × 0.2) for the button, presses it, and gives the lesson 2 more seconds.
void openLesson() {
    sceneManager().startMatch({.GameType = GameTypeEnum::TUTORIAL});
    for (int i = 0; i < 25; ++i) app().tick(0.2, 0);
    Driver(app()).run("press ContinueBtn");
    for (int i = 0; i < 10; ++i) app().tick(0.2, 0);
}

const ScreenRows tutorialScreens{
    {"GameUI_Tutorial", openLesson},
    {"GameUI_Tutorial/Shooting",
     [] {
         openLesson();
         Driver(app()).run("slide slider1 0.8");
     }},
    {"TutorialPopup",
     [] {
         auto& popup = app().make<TutorialPopup>();
         popup.fee.term("Entry_Fee_X_UseOldRoom", {{"EntryFee_X", "999.99K"}});
         popup.fee.show();
         popup.setText("You_are_ready_to_play_a_live_match_with_a_real_player_now!", "Continue",
                       "Congratulations");
     }},
};

} // namespace
