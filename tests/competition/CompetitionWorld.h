#pragma once

#include "competition/boards/LeaderBoardManager.h"
#include "competition/leagues/LeagueManager.h"
#include "competition/screen/LeagueAndLeaderCanvas.h"
#include "home/HomeWorld.h"
#include "server/competition/Leagues.h"
#include "time/Spans.h"

/// Fixture with a player on the home screen. The server fills the leagues with automatic players. The clock
/// begins on a Thursday.
struct CompetitionWorld : HomeWorld {
    static constexpr int64_t Monday = 1767225600000 + 4 * Span::Day; // at midnight

    CompetitionWorld() { data->hasRivals = true; }

    /// Adds `coins` to the coins that the player has won in this league week.
    void race(int64_t coins) {
        server->change(
            [&](Change& change) { Leagues::addWin(change, hub().getCurrentUserId(), coins, change.now); });
    }
    void goTo(int64_t moment) {
        utc = moment;
        wait(2);
    }
    LeagueAndLeaderCanvas& look() {
        app().scenes().load(SceneManager::LeagueAndLeaderBoardSceneName);
        wait(2);
        return openScreen<LeagueAndLeaderCanvas>();
    }
    static const RankRow* own(const RankList& list) {
        for (auto& row : list.rows)
            if (row.isOwn) return &row;
        return nullptr;
    }
    static HomeEntry& icon() {
        auto* icons = home().tabViewScroll.page(TabNumber::Home)->node("icons");
        return dynamic_cast<HomeEntry&>(*icons->node("leagueBtn"));
    }
};
