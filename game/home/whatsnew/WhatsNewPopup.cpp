#include "home/whatsnew/WhatsNewPopup.h"

#include "shell/SceneManager.h"
#include "shell/home/HomeScreen.h"

namespace {

/// Does nothing while the store is closed: chests have nothing to give then. The strikers' page is there only
/// while the store is open.
void showChests(HomeScreen& home) {
    if (home.hasPage(TabNumber::Chests) && home.hasPage(TabNumber::Strikers))
        home.ShowPage(TabNumber::Chests);
}

void chooseTeamMatch(HomeScreen& home) { home.ShowGameTypePopup({.GameType = GameTypeEnum::TEAM_UP}); }

/// The settings have the account's logins.
void openSettings(HomeScreen&) { sceneManager().GoToSetting(); }

/// A picture of assets/art, two terms, and what the button "Explore" opens. Raise `IncreaseValueWhenChange`
/// with a release that changes them.
constexpr struct {
    const char *photo, *heading, *message;
    void (*explore)(HomeScreen&);
} Tour[] = {
    {"home/chests.jpg", "Chests", "Play_live_matches_to_win_chests", showChests},
    {"home/pairs.jpg", "whats_new_teams", "whats_new_teams_message", chooseTeamMatch},
    {"chooser/carrom.jpg", "whats_new_account", "login_benefit", openSettings},
};

} // namespace

WhatsNewPopup::WhatsNewPopup() : PagedPopup("WhatsNewPopup") {
    for (auto& row : Tour) pages.add(row.photo, row.heading, row.message);
    ExploreBtn.onClick = [this] { ExploreBtnClick(); };
    CloseBtn.onClick = [this] { ClosePopup(); };
    ArrowBtnClick(0);
}

void WhatsNewPopup::ExploreBtnClick() {
    if (auto* home = find<HomeScreen>()) Tour[page].explore(*home);
    HideAnim();
}
