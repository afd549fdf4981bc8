#include "home/whatsnew/WhatsNewPopup.h"

#include "shell/SceneManager.h"
#include "shell/home/HomeScreen.h"

namespace {

/// Opens the page of chests. Does nothing if the page of strikers isn't available, because the player buys
/// the items from chests there.
void showChests(HomeScreen& home) {
    if (home.hasPage(TabNumber::Chests) && home.hasPage(TabNumber::Strikers))
        home.ShowPage(TabNumber::Chests);
}

void chooseTeamMatch(HomeScreen& home) { home.ShowGameTypePopup({.GameType = GameTypeEnum::TEAM_UP}); }

/// Opens the settings, where the player can sign in.
void openSettings(HomeScreen&) { sceneManager().GoToSetting(); }

/// The pages of the popup: a picture in assets/art, the keys of two texts, and the function of the button
/// "Explore". If a release changes these pages, increase `IncreaseValueWhenChange`, so that players see them.
constexpr struct {
    const char *photo, *heading, *message;
    void (*explore)(HomeScreen&);
} Pages[] = {
    {"home/chests.jpg", "Chests", "Play_live_matches_to_win_chests", showChests},
    {"home/pairs.jpg", "whats_new_teams", "whats_new_teams_message", chooseTeamMatch},
    {"chooser/carrom.jpg", "whats_new_account", "login_benefit", openSettings},
};

} // namespace

WhatsNewPopup::WhatsNewPopup() : PagedPopup("WhatsNewPopup") {
    for (auto& row : Pages) pages.add(row.photo, row.heading, row.message);
    ExploreBtn.onClick = [this] { ExploreBtnClick(); };
    CloseBtn.onClick = [this] { ClosePopup(); };
    ArrowBtnClick(0); // opens the first page
}

void WhatsNewPopup::ExploreBtnClick() {
    if (auto* home = find<HomeScreen>()) Pages[page].explore(*home);
    HideAnim();
}
