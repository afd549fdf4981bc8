#include "drive/WayHome.h"

#include "drive/Driver.h"
#include "platform/Controls.h"
#include "platform/Scenes.h"
#include "shared/prefs/FirstGamesPrefs.h"
#include "shared/session/Tutorials.h"

bool isHome() {
    if (app().scenes().active() != "MainMenu_NewUI") return false;
    auto canStartMatch = [](Button& button) {
        bool hasOnlyLevels = tutorials().isNewPlayer() && Prefs::TutorialAB == "A";
        std::string_view name = button.name();
        return (name == "PracticeBtn" || (hasOnlyLevels && name == "LevelMatchBtn")) && button.canTouch();
    };
    auto& appRoot = *app().scenes().root()->parent();
    return !findObjects<Button>(appRoot, canStartMatch).empty();
}

void goTowardsHome(Driver& driver) {
    // The back key doesn't close these screens.
    for (auto* button : {"ExitPopup.YesBtn", "TutorialPopup.ContinueBtn", "GameUI_Tutorial.skipBtn",
                         "Login.LoginPanel.GuestButton", "Login.LanguageSelector.En_Button",
                         "StatsComparisonPopup.ContinueBtn"})
        if (driver.run(std::string("press ") + button)["ok"] == true) return;
    driver.run("back");
}
