#include "competition/leagues/LeagueRankUpPopup.h"

#include "shared/GameTerms.h"
#include "shared/services/Backend.h"
#include "shared/services/Clips.h"

#include <cmath>

LeagueRankUpPopup::LeagueRankUpPopup(int leagueTier, int oldRank, const std::vector<RankEntry>& group)
    : PopupAnimation("LeagueRankUpPopup") {
    constexpr size_t MaxPassed = 3;
    auto* account = find<Account>();
    auto uid = account ? account->getCurrentUserId() : "";
    tier = leagueTier;
    leagueTitleTxt.term(leagueTerm(leagueTier));
    rank = finalRank = oldRank;
    for (auto& player : group) {
        // The group is sorted by rank. So the players between the own row and the old rank were passed.
        bool isPassed = !own.empty() && player.rank <= oldRank;
        if (player.uid == uid) {
            own.add().setEntry(player);
            finalRank = player.rank;
        } else if (isPassed && passed.size() < MaxPassed) {
            passed.add().setEntry(player);
        }
    }
    closeBtn.onClick = [this] { ClosePopup(); };
}

void LeagueRankUpPopup::enabled() {
    PopupAnimation::enabled();
    run("rise", animateRise());
}

/// Counts from the player's old rank to the new one, and then closes the popup.
Routine LeagueRankUpPopup::animateRise() {
    constexpr double CountSeconds = 0.8, RiseSeconds = 1, ShowSeconds = 1;
    co_await seconds(0.4);
    const double startTime = app().time();
    const int oldRank = rank;
    while (rank != finalRank) {
        co_await seconds(0); // until the next frame
        double progress = std::min(1.0, (app().time() - startTime) / CountSeconds);
        rank = oldRank + int(std::lround((finalRank - oldRank) * progress));
    }
    hasRisen = true; // the player's row now moves above the rows of the passed players
    playClip(Clip::LeagueUp);
    co_await seconds(RiseSeconds + ShowSeconds);
    HideAnim();
}
