/*
 * Plays many computer-against-computer matches in parallel and turns the results into a win rate.
 * The worker threads share only a counter that hands out match numbers and a sum of results. The
 * match number alone determines seat, variant and seed, whichever thread plays it.
 */
#include "duel/StrikerTrial.h"

#include "drive/SelfPlay.h"
#include "match/GameManager.h"
#include "match/striker/StrikerDragger.h"

#include <atomic>
#include <thread>
#include <vector>

double StrikerTrial::winRate(const StrikerAttributes& striker, AITier tier, int matches, int seed) {
    constexpr GameModeEnum Variants[] = {GameModeEnum::BW, GameModeEnum::FREESTYLE, GameModeEnum::DISCPOOL};
    constexpr double LongestMatch = 3600; // seconds of game time
    // Counts in halves so that a draw fits an integer: a win adds 2, a draw 1.
    std::atomic<int> next = 0, halfWins = 0;
    auto playMatches = [&] {
        for (int i; (i = next++) < matches;) {
            // The striker plays each variant from both seats.
            int side = i % 2, seat = side ? 2 : 0;
            // Six consecutive numbers cover every pair of seat and variant. For example, `i` = 3
            // gives seat 2 and `FREESTYLE`.
            auto variant = Variants[i / 2 % 3];
            auto match = SelfPlay::duel("assets", variant, tier, tier, uint64_t(seed + i));
            match.playSecond();        // now the computer also plays for the person
            App::Enter in(match.game); // `find` now searches this app
            auto& manager = *find<GameManager>();
            manager.dragger(seat)->applyAttributes(striker);
            while (!manager.isGameOver && match.game.time() < LongestMatch) match.game.tick(0.05, /*utc=*/0);
            int winner = manager.outcome().winner;
            if (winner == Outcome::Draw)
                halfWins += 1;
            else if (winner == side)
                halfWins += 2;
        }
    };
    std::vector<std::thread> threads;
    for (unsigned core = 0; core < std::thread::hardware_concurrency(); ++core)
        threads.emplace_back(playMatches);
    // The threads use local variables by reference, and `halfWins` is complete only after all have
    // ended.
    for (auto& thread : threads) thread.join();
    // Three wins and a draw in 4 matches give 7 / 2. / 4 = 0.875.
    return halfWins / 2. / matches;
}
