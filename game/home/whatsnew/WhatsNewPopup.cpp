#include "home/whatsnew/WhatsNewPopup.h"

#include "shell/home/HomeScreen.h"

namespace {

/// A picture of assets/art and two terms. Raise `IncreaseValueWhenChange` with a release that changes them.
constexpr struct {
    const char *photo, *heading, *message;
} Tour[] = {
    {"home/chests.jpg", "Chests", "Play_live_matches_to_win_chests"},
    {"home/pairs.jpg", "whats_new_teams", "whats_new_teams_message"},
    {"chooser/carrom.jpg", "whats_new_account", "login_benefit"},
};

} // namespace

WhatsNewPopup::WhatsNewPopup() : PagedPopup("WhatsNewPopup") {
    for (auto& [photo, heading, message] : Tour) pages.add(photo, heading, message);
    ExploreBtn.onClick = [this] { ExploreBtnClick(); };
    CloseBtn.onClick = [this] { ClosePopup(); };
    ArrowBtnClick(0);
}

void WhatsNewPopup::ExploreBtnClick() {
    // The strikers' page is there while the store is open, without which the chests have nothing to give.
    auto* home = find<HomeScreen>();
    if (home && home->hasPage(TabNumber::Chests) && home->hasPage(TabNumber::Strikers))
        home->ShowPage(TabNumber::Chests);
    HideAnim();
}
