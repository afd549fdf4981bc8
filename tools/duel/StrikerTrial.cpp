#include "duel/StrikerTrial.h"

#include "drive/SelfPlay.h"
#include "match/GameManager.h"
#include "match/striker/StrikerDragger.h"

#include <atomic>
#include <thread>
#include <vector>

double StrikerTrial::wins(const StrikerAttributes& striker, AITier tier, int matches, int seed) {
    constexpr GameModeEnum Variants[] = {GameModeEnum::BW, GameModeEnum::FREESTYLE, GameModeEnum::DISCPOOL};
    constexpr double Longest = 3600;
    std::atomic<int> next = 0, halves = 0;
    auto work = [&] {
        for (int i; (i = next++) < matches;) {
            int seat = i % 2 ? 2 : 0;
            auto match = SelfPlay::duel("assets", Variants[i / 2 % 3], tier, tier, uint64_t(seed + i));
            match.second(); // now the computer also plays for the person
            App::Enter in(match.game);
            auto& played = *find<GameManager>();
            played.dragger(seat)->playAs(striker);
            while (!played.isGameOver && match.game.time() < Longest) match.game.tick(0.05, 0);
            int winner = played.outcome().winner;
            halves += winner == Outcome::Draw ? 1 : winner == seat / 2 ? 2 : 0;
        }
    };
    std::vector<std::thread> threads;
    for (unsigned core = 0; core < std::thread::hardware_concurrency(); ++core) threads.emplace_back(work);
    for (auto& thread : threads) thread.join();
    return halves / 2. / matches;
}
