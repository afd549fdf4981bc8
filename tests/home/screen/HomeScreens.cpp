/*
 * Opens the home screen in chosen states and lists them as screenshot rows. The full variant first
 * opens the ordinary home screen and then writes long texts straight into its controls, so the
 * picture doesn't depend on an account's values.
 */
#include "app/ScreenRows.h"
#include "home/screen/DiscPoolPopup.h"
#include "home/screen/MainMenuUI.h"
#include "home/screen/PlainPage.h"
#include "shared/session/Tutorials.h"
#include "shared/session/UserPrefs.h"

namespace {

void openHome(bool isLocked = false) {
    // The second flag alone decides about the lock, because the first is cleared in both cases.
    tutorials().SetTutorial(false);
    tutorials().SetTutorial2(isLocked);
    userPrefs().TabNumber = TabNumber::Home;
    app().scenes().load("MainMenu_NewUI");
    app().tick(0.1, 0);
}

/// Opens the home screen with as many entries and as long texts as it is designed for.
void openFullHome() {
    PlainPage::addAll();
    for (auto* scene : {"Game_Multiplayer", "EditProfile"}) app().scenes().add(scene, [](Object&) {});
    openHome();
    auto& home = dynamic_cast<MainMenuUI&>(*find<HomeScreen>());
    for (auto mode : {HomeMode::Gold, HomeMode::Live}) (home.modeEntry(mode)->players = "12.35K").show();
    const std::pair<const char*, int> iconsWithCounts[] = {
        {"cup", 1}, {"chest", 1}, {"gem", 0}, {"coin", 1}, {"crown", 1}, {"star-gold", 0}, {"heart-red", 0}};
    // The counts mix 0 and 1, so the picture has icons of both kinds.
    for (auto [picture, count] : iconsWithCounts)
        home.addIcon(picture, "icons/" + std::string(picture) + ".png", "Tournament").count = count;
    auto& chests = *home.tabViewScroll.page(TabNumber::Chests)->tab;
    chests.glow = true;
    (chests.callout = "2 chests are ready to open").show();
    auto& bar = home.topBar;
    bar.player.userName = "Wonderwoman1";
    (bar.flag = "🇮🇳").show();
    bar.coins = "88,888,888";
    // The text and the bar are set independently, so 0.6 doesn't follow from 1499/1500.
    bar.xp = "1499/1500";
    bar.xpProgress = 0.6;
    bar.powerUp = true;
    bar.totalOnlineUser.term("X_friends_online", {{"X", "12"}});
    bar.totalOnlineUser.show();
}

const ScreenRows homeScreens{
    {"MainMenuUI", openFullHome},
    {"MainMenuUI/Locked",
     [] {
         PlainPage::addAll();
         openHome(/*isLocked=*/true);
     }},
    {"PlayButtons", [] { openHome(); }},
    {"DiscPoolPopup", [] { app().make<DiscPoolPopup>(); }},
};

} // namespace
