#include "competition/leagues/LeagueInfoPages.h"

#include "competition/leagues/LeagueManager.h"
#include "shared/GameTerms.h"

LeagueInfoPages::LeagueInfoPages() : PagedPopup("LeagueInfoPages") {
    constexpr int TiersPerPage = 2;
    auto config = LeagueManager::gemConfig();
    auto showPercent = [](Text& text, const char* term, int value) {
        text.term(term, {{"param1", std::to_string(value) + "%"}});
    };
    int stayPercent = 100 - config.promotedPercent - config.relegatedPercent;
    showPercent(TopText, "TOP_percent", config.promotedPercent);
    showPercent(RestText, "REST_percent", stayPercent);
    showPercent(BottomText, "BOTTOM_percent", config.relegatedPercent);
    // The same shares, from 0 to 1. QML draws the parts of a group in these proportions.
    top = config.promotedPercent / 100.0;
    bottom = config.relegatedPercent / 100.0;

    pages.add(); // the first page explains the leagues, and so has no tiers
    auto* race = leagues().currentRace();
    for (int tier = config.Tiers; tier >= 1; --tier) {
        if ((config.Tiers - tier) % TiersPerPage == 0) pages.add();
        auto& row = pages[pages.size() - 1].tiers.add();
        row.tier = tier;
        row.isOwn = race && race->tier == tier;
        row.name.term(leagueTerm(tier));
        // The gems are equal for the ranks 2 to 5, and for the ranks 6 to 10.
        row.Rank1Gem = std::to_string(config.gemsFor(tier, 1));
        row.Rank2Gem = std::to_string(config.gemsFor(tier, 2));
        row.Rank6Gem = std::to_string(config.gemsFor(tier, 6));
        row.StayInTopText.show(tier == config.Tiers);
        // Players can't be promoted from the highest tier, so the best ones stay, too.
        showPercent(row.StayInTopText, "STAY_IN_TOP", config.promotedPercent + stayPercent);
    }
    closeBtn.onClick = [this] { ClosePopup(); };
    ArrowBtnClick(0); // opens the first page
}
