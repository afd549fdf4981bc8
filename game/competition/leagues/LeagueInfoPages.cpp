#include "competition/leagues/LeagueInfoPages.h"

#include "competition/leagues/LeagueManager.h"
#include "shared/GameTerms.h"

LeagueInfoPages::LeagueInfoPages() : PagedPopup("LeagueInfoPages") {
    constexpr int TiersOnAPage = 2;
    auto config = LeagueManager::gems();
    auto percent = [](Text& text, const char* term, int value) {
        text.term(term, {{"param1", std::to_string(value) + "%"}});
    };
    int rest = 100 - config.promotedPercent - config.relegatedPercent;
    percent(TopText, "TOP_percent", config.promotedPercent);
    percent(RestText, "REST_percent", rest);
    percent(BottomText, "BOTTOM_percent", config.relegatedPercent);
    top = config.promotedPercent / 100.0;
    bottom = config.relegatedPercent / 100.0;

    pages.add();
    auto* place = leagues().place();
    for (int tier = config.Tiers; tier >= 1; --tier) {
        if ((config.Tiers - tier) % TiersOnAPage == 0) pages.add();
        auto& row = pages[pages.size() - 1].tiers.add();
        row.tier = tier;
        row.isOwn = place && place->tier == tier;
        row.name.term(leagueTerm(tier));
        row.Rank1Gem = std::to_string(config.gemsFor(tier, 1));
        row.Rank2Gem = std::to_string(config.gemsFor(tier, 2));
        row.Rank6Gem = std::to_string(config.gemsFor(tier, 6));
        row.StayInTopText.show(tier == config.Tiers);
        percent(row.StayInTopText, "STAY_IN_TOP", config.promotedPercent + rest);
    }
    closeBtn.onClick = [this] { ClosePopup(); };
    ArrowBtnClick(0);
}
