#include "duel/Drift.h"
#include "duel/Duel.h"
#include "duel/Evenings.h"
#include "duel/RoomsTrial.h"
#include "duel/StrikerTrial.h"
#include "platform/Numbers.h"
#include "server/numbers/ConfiguredData.h"
#include "server/numbers/ServerData.h"

#include <atomic>
#include <chrono>
#include <cmath>
#include <cstdio>
#include <fstream>
#include <mutex>
#include <set>
#include <span>
#include <thread>

namespace {

constexpr GameModeEnum Variants[] = {GameModeEnum::BW, GameModeEnum::FREESTYLE, GameModeEnum::DISCPOOL};

/// Tests private rooms with many players, see `RoomsTrial`. Returns 1 if it finds a fault, and otherwise 0.
int tryRooms(int rooms, int seed, int servers) {
    auto begin = std::chrono::steady_clock::now();
    auto data = std::make_shared<ServerData>(ServerData::read("server/data"));
    auto outcome = RoomsTrial({.rooms = rooms, .seed = uint64_t(seed), .servers = servers}, data).run();
    double seconds = std::chrono::duration<double>(std::chrono::steady_clock::now() - begin).count();
    std::printf(
        "%d rooms made, joined %d times, left %d times, %d started; %d lies, %d cuts, %d games vanished, "
        "%d servers killed\n%d matches begun and %d ended, in %.0f s of %.0f s played: %s\n",
        outcome.roomsCreated, outcome.joined, outcome.left, outcome.started, outcome.falseMessages,
        outcome.cuts, outcome.endedApps, outcome.kills, outcome.matchesBegun, outcome.matchesEnded, seconds,
        outcome.seconds, outcome.fault.empty() ? "all coins are correct" : outcome.fault.c_str());
    return !outcome.fault.empty();
}

/// Lets each striker of the catalogue play against the standard striker. Returns 1 if a striker wins
/// significantly more than 52 % of its matches, and otherwise 0.
int tryStrikers(int matches, int seed) {
    constexpr double MostWins = 0.52;
    constexpr int StandardStriker = 73;
    double error = std::sqrt(0.25 / matches); // standard error of a share of about 50 %
    int unfair = 0;
    std::printf("of %d matches each against the usual one, +- %.1f %%: won by HARD, by MEDIUM\n", matches,
                100 * error);
    auto data = ServerData::read("server/data");
    for (auto& striker : data.configured->strikers) {
        if (striker.id == StandardStriker) continue;
        std::printf("%2d %-10s", striker.id, striker.name.c_str());
        for (auto tier : {AITier::HARD, AITier::MEDIUM}) {
            double wins = StrikerTrial::winRate(striker, tier, matches, seed);
            unfair += wins > MostWins + 2 * error; // not explained by chance
            std::printf(" %5.1f %%", 100 * wins);
            std::fflush(stdout);
        }
        std::printf("\n");
    }
    return unfair > 0;
}

} // namespace

// carrom-duel [MATCHES] [SEED] [bad] [killed]: plays online matches between computer players. Checks that all
// devices and the server have the same result, and that no coins are lost or created. With "bad", connections
// delay, repeat and reorder messages, and break about every 8 seconds. With "killed", each match has two
// servers, and each is killed about every 40 seconds.
//
// carrom-duel shots FILE: writes 2,000 shots to a file. If the file exists, plays the shots again and
// compares the results. Use it to compare two builds.
//
// carrom-duel rooms [ROOMS] [SEED] [SERVERS]: lets players use private rooms at random, while connections
// break and apps send false data. Checks that no coins are lost or created.
//
// carrom-duel strikers [MATCHES] [SEED]: lets each striker of the server's catalogue play against the
// standard striker.
//
// carrom-duel evenings [EVENINGS] [SEED] [PROCESSES] [story]: simulates evenings of several players with
// whole games, and checks that simple rules always hold. With "story", prints everything that the players do.
//
// All commands except "shots" read the folder server/data, so run them in the project's folder.
int main(int argc, char** argv) try {
    if (argc == 3 && std::string_view(argv[1]) == "shots") {
        std::ifstream(argv[2]) ? Drift::compare(argv[2]) : Drift::record(argv[2], 2000);
        return 0;
    }
    std::set<std::string> words;
    std::vector<int> numbers;
    for (std::string word : std::span(argv + 1, size_t(argc - 1)))
        if (auto number = numberOf<int>(word); number && *number > 0)
            numbers.push_back(*number);
        else if (std::set<std::string>{"rooms", "strikers", "evenings", "story", "bad", "killed"}.contains(
                     word))
            words.insert(word);
        else
            throw std::runtime_error("unknown argument: \"" + word + '"');
    auto numberAt = [&](size_t index, int defaultValue) {
        return index < numbers.size() ? numbers[index] : defaultValue;
    };
    if (words.contains("rooms")) return tryRooms(numberAt(0, 1000), numberAt(1, 1), numberAt(2, 1));
    if (words.contains("strikers")) return tryStrikers(numberAt(0, 1000), numberAt(1, 1));
    if (words.contains("evenings")) {
        int cores = int(std::thread::hardware_concurrency());
        return playEvenings(numberAt(0, 10), uint64_t(numberAt(1, 1)), numberAt(2, cores),
                            words.contains("story")) > 0;
    }
    int matches = numberAt(0, 1), firstSeed = numberAt(1, 1);
    bool isBad = words.contains("bad"), isKilled = words.contains("killed");
    auto data = std::make_shared<ServerData>(ServerData::read("server/data"));
    std::atomic<int> next = 0, faults = 0, cuts = 0, kills = 0, turns = 0;
    std::mutex printing;
    auto begin = std::chrono::steady_clock::now();
    auto playMatches = [&] {
        for (int i; (i = next++) < matches;) {
            int seats = i % 8 == 7 ? 4 : 2; // every eighth match is between two teams
            Duel::Options options{.wantedMatch = {.seats = seats, .variant = Variants[i % 3]},
                                  .seed = uint64_t(firstSeed + i)};
            if (isBad) {
                options.delayRate = 0.3;
                options.duplicateRate = 0.1;
                options.cutSeconds = 8;
            }
            if (isKilled) {
                options.servers = 2;
                options.killSeconds = 40;
            }
            auto outcome = Duel(options, data).play();
            cuts += outcome.cuts;
            kills += outcome.kills;
            turns += outcome.turns;
            if (outcome.fault.empty()) continue;
            ++faults;
            std::lock_guard lock(printing);
            std::printf("match %d: %s (%d turns, %.0f s)\n", firstSeed + i, outcome.fault.c_str(),
                        outcome.turns, outcome.seconds);
        }
    };
    std::vector<std::thread> threads;
    for (unsigned core = 0; core < std::thread::hardware_concurrency(); ++core)
        threads.emplace_back(playMatches);
    for (auto& thread : threads) thread.join();
    double seconds = std::chrono::duration<double>(std::chrono::steady_clock::now() - begin).count();
    std::printf("%d matches, %d turns, %d cuts, %d kills in %.1f s: %d faults\n", matches, int(turns),
                int(cuts), int(kills), seconds, int(faults));
    return faults > 0;
} catch (const std::exception& failure) {
    std::fprintf(stderr, "%s\n", failure.what());
    return 2;
}
