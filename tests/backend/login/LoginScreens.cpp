/*
 * Lists the login screens and popups by name, each with a function that opens it in a fixed state.
 * Names, statistics and button states are set directly, so no entry has to sign in. Where a known
 * guest is needed, the record is stored before the screen is made.
 */
#include "Game.h"
#include "app/ScreenRows.h"
#include "backend/login/Login.h"
#include "backend/login/LoginPopup.h"
#include "backend/login/StatsComparisonPopup.h"
#include "records/AuthUser.h"
#include "records/UserStats_Node.h"
#include "shared/prefs/AccountPrefs.h"
#include "shared/session/Tutorials.h"
#include "shell/popups/PopupManager.h"

namespace {

/// Opens the login scene. At the first launch, it shows the languages instead of the sign-in buttons.
Login& openLogin(bool isFirstLaunch = false) {
    Prefs::FirstInstall = isFirstLaunch;
    tutorials().SetTutorial(isFirstLaunch);
    installServer(app(), "server/data");
    app().scenes().load("LoginScene");
    // Runs 1.5 seconds in 15 ticks, so that the scene has loaded before its screen is fetched. If
    // another screen is in front, the cast to a reference throws.
    for (int i = 0; i < 15; ++i) app().tick(0.1, 0);
    return dynamic_cast<Login&>(*app().screens().front());
}

/// Stores the record of a guest with this name on the device.
void storeGuest(const char* name) {
    Prefs::PlayerInfo = recordText(AuthUser{.avatarId = "4", .name = name, .provider = AuthUser::Guest});
}

const ScreenRows loginScreens{
    {"Login", [] { openLogin(); }},
    {"Login/Languages", [] { openLogin(/*isFirstLaunch=*/true); }},
    {"Login/KnownGuest",
     [] {
         storeGuest("Magdalenakitty");
         auto& login = openLogin();
         // No account is signed in here, so the part that shows the player is opened and filled by
         // hand.
         login.player.show();
         login.player.refresh();
     }},
    {"Login/NoNetwork", [] { openLogin().LoginPanel.FbButton.hide(); }},
    {"LoginPopup", [] { app().make<LoginPopup>().FbButton.interactable = true; }},
    {"PopupUi/SwitchAccount",
     [] {
         find<PopupManager>()->ShowTwoBtnPopup("switch_account_title", "switch_account_guest", "No", "YES",
                                               {});
     }},
    {"PopupUi/LinkedElsewhere",
     [] {
         find<PopupManager>()->ShowOneBtnPopupWithDialog(
             "unbale_to_login", "login_failed_account_linked_to_another_account", "logout_login");
     }},
    {"StatsComparisonPopup",
     [] {
         storeGuest("Woozywoman");
         auto& popup = app().make<StatsComparisonPopup>(
             StatsComparisonPopup::OtherAccount{AccountType::Facebook, "Magdalena", "3", "uid"},
             Reply<int>());
         popup.otherAccount.showStats(
             {.multiplayerStats = {.level = 48, .totalCoins = 888880, .totalPlayed = 8888, .totalGems = 8880},
              .challengeStats = {.level = 188}});
         // Selects the other account as a tap would, so the screen includes the warning that the
         // guest account will be lost.
         popup.otherAccount.ProfileBtn.onClick();
     }},
};

} // namespace
