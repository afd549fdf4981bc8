#include "competition/leagues/LeagueInfoPages.h"

#include "competition/leagues/LeagueManager.h"
#include "shared/GameTerms.h"

LeagueInfoPages::LeagueInfoPages() : PopupAnimation("LeagueInfoPages") {
    auto config = LeagueManager::gems();
    auto* place = leagues().place();
    for (int tier = config.Tiers; tier >= 1; --tier) {
        auto& row = tiers.add();
        row.tier = tier;
        row.isOwn = place && place->t == tier;
        row.name.term(leagueTerm(tier));
        row.Rank1Gem = std::to_string(config.gemsFor(tier, 1));
        row.Rank2Gem = std::to_string(config.gemsFor(tier, 2));
        row.Rank6Gem = std::to_string(config.gemsFor(tier, 6));
    }
    TopText.term("TOP_percent", {{"param1", std::to_string(config.top) + "%"}});
    BottomText.term("BOTTOM_percent", {{"param1", std::to_string(config.bottom) + "%"}});
    closeBtn.onClick = [this] { ClosePopup(); };
}
