#include "competition/leagues/LeagueRankUpPopup.h"

#include "shared/GameTerms.h"
#include "shared/services/Backend.h"
#include "shared/services/Clips.h"

#include <cmath>

LeagueRankUpPopup::LeagueRankUpPopup(int which, int from, const std::vector<Ranked>& group)
    : PopupAnimation("LeagueRankUpPopup") {
    constexpr size_t MostPassed = 3;
    auto* account = find<Account>();
    auto uid = account ? account->getCurrentUserId() : "";
    tier = which;
    leagueTitleTxt.term(leagueTerm(which));
    rank = finalRank = from;
    for (auto& one : group)
        if (one.uid == uid) {
            own.add().tell(one);
            finalRank = one.rank;
        } else if (!own.empty() && one.rank <= from && passed.size() < MostPassed) {
            passed.add().tell(one);
        }
    closeBtn.onClick = [this] { ClosePopup(); };
}

void LeagueRankUpPopup::enabled() {
    PopupAnimation::enabled();
    run("rise", rise());
}

Routine LeagueRankUpPopup::rise() {
    constexpr double Counting = 0.8, Rising = 1, Seen = 1;
    co_await seconds(0.4);
    const double begun = app().time();
    for (int from = rank; rank != finalRank;) {
        co_await seconds(0);
        double part = std::min(1.0, (app().time() - begun) / Counting);
        rank = from + int(std::lround((finalRank - from) * part));
    }
    hasRisen = true;
    playClip(Clip::LeagueUp);
    co_await seconds(Rising + Seen);
    HideAnim();
}
