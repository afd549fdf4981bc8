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
    /// The end of the first league week: midnight before the first Monday. The next week starts ten minutes
    /// later, when its results are ready.
    static constexpr int64_t Monday = 1767225600000 + 4 * Span::Day;

    CompetitionWorld() { data->hasRivals = true; }

    /// More coins than any automatic player has.
    static constexpr int64_t EnoughForFirstRank = 900'000'000'000;
    /// Adds coins to those that the player has won in this league week, as after a match. The ranks of a
    /// league depend only on these coins.
    void winCoins(int64_t coins) {
        server->change(
            [&](Change& change) { Leagues::addWin(change, hub().getCurrentUserId(), coins, change.now); });
    }
    /// Moves the clock in one step, as if the app had been paused.
    void setTime(int64_t time) {
        utc = time;
        wait(2);
    }
    /// Moves the clock to a minute after the start of the next league week.
    void startNextLeagueWeek() {
        auto start = Monday + 10 * Span::Minute;
        while (start <= utc) start += 7 * Span::Day;
        setTime(start + Span::Minute);
    }
    /// Opens the screen with the leagues and the leaderboards.
    LeagueAndLeaderCanvas& openCompetition() {
        app().scenes().load(SceneManager::LeagueAndLeaderBoardSceneName);
        wait(2);
        return openScreen<LeagueAndLeaderCanvas>();
    }
    static const RankRow* ownRow(const RankList& list) {
        for (auto& row : list.rows)
            if (row.isOwn) return &row;
        return nullptr;
    }
    static HomeEntry& leagueIcon() { return homeIcon("leagueBtn"); }
};
