#include "economy/Month.h"

#include "economy/Gifts.h"
#include "economy/OwnServer.h"
#include "platform/App.h"
#include "records/ChestSlotConfig.h"
#include "records/LeagueRecords.h"
#include "records/MultiplayerStats_Node.h"
#include "server/account/Accounts.h"
#include "server/account/OwnedAssets.h"
#include "server/numbers/AssetsData.h"
#include "server/numbers/HotWheelData.h"
#include "server/numbers/ServerData.h"
#include "server/rewards/HotWheelLobbies.h"
#include "shared/prefs/RoomPrefs.h"
#include "shared/session/PlayerStats.h"
#include "time/Spans.h"

#include <numeric>

namespace {

using Span::Minute, Span::Hour, Span::Day;

struct Visit {
    int64_t time; ///< since midnight
    int matches;
};
/// Spreads this many matches over the visits of a day, from 8:00 to 20:00.
std::vector<Visit> visitsFor(int matches) {
    constexpr int64_t First = 8 * Hour, Last = 20 * Hour;
    int count = std::max(3, (matches + 1) / 2); // at most two matches in each visit
    std::vector<Visit> visits;
    for (int i = 0; i < count; ++i) {
        int playedBefore = matches * i / count, playedAfter = matches * (i + 1) / count;
        visits.push_back({First + (Last - First) * i / (count - 1), playedAfter - playedBefore});
    }
    return visits;
}
constexpr int64_t LatestDelay = Hour; ///< visits begin up to this much later, at random

/// Decides which matches a player wins. `quantile` determines how many: it is 0 for the least lucky player,
/// and 1 for the luckiest. `luck` only shuffles the order.
std::vector<char> chooseWins(const Habits& habits, double quantile, Random luck) {
    double winRate = habits.winPercent / 100.0;
    std::vector<double> chances = {1}; // the probabilities of 0, 1, 2 … wins
    // Each match changes the probabilities. A player has `wins` wins after winning with `wins - 1` earlier
    // wins, or after losing with `wins` earlier wins.
    for (int match = 0; match < habits.matches * Month::Days; ++match) {
        chances.push_back(0);
        for (size_t wins = chances.size() - 1; wins > 0; --wins)
            chances[wins] += winRate * (chances[wins - 1] - chances[wins]);
        chances[0] *= 1 - winRate;
    }
    std::vector<char> wins(chances.size() - 1);
    // The number of wins is a quantile of the binomial distribution. Random numbers of wins would require
    // many more simulated players.
    for (size_t count = 0; count < wins.size(); ++count) {
        quantile -= chances[count];
        if (quantile < 0) break;
        wins[count] = true;
    }
    // Shuffle the matches.
    for (size_t left = wins.size(); left > 1; --left)
        std::swap(wins[left - 1], wins[size_t(luck.range(0, int(left)))]);
    return wins;
}

/// Returns the random numbers for a gift of the player `number`. Each gift has its own, so that a new gift
/// changes neither the other gifts nor the matches.
Random randomFor(const Gift& gift, int number) {
    auto seed = uint64_t(number);
    for (char letter : gift.name) seed = Random(seed + uint64_t(letter)).next();
    return Random(seed);
}

/// A running app without screens, which the functions of `BetRooms` need.
struct Game {
    App app{{.log = [](auto) {}}};
    App::Enter in{app};
};

class Player {
public:
    Player(const ServerData& data, const Habits& habits, int number, int players)
        : server(data, uint64_t(number)), habits(habits), visits(visitsFor(habits.matches)),
          wins(chooseWins(habits, (number + 0.5) / players, Random(uint64_t(number)))),
          cities(Month::citiesOf(data)) {
        for (auto& gift : Gift::all(data)) gifts.emplace_back(gift, randomFor(gift, number));
        month.affordableFrom.assign(cities.size(), Month::Days + 1);
        if (habits.coins)
            server.change([&](Change& change) {
                change.set(Accounts::statsPath(server.player) / "m" / Accounts::Coins, *habits.coins);
            });
    }

    Month simulate() {
        auto midnight = server.now;
        for (int day = 1; day <= Month::Days; ++day, midnight += Day) {
            size_t playedBefore = playedMatches;
            for (auto& visit : visits) {
                server.now = midnight + visit.time + server.random.range(0, LatestDelay);
                joinLeague();
                claimGifts();
                openChest();
                for (int i = 0; i < visit.matches; ++i) play(day);
                openChest(); // a chest that the player has just won may be ready at once
                bool isLast = &visit == &visits.back();
                int64_t nextVisit = isLast ? Day + visits[0].time : (&visit + 1)->time;
                unlockNext(nextVisit - visit.time);
            }
            for (int i = 0; habits.stake && i < Habits::Bets; ++i) bet(*habits.stake);
            month.idleDays += playedMatches == playedBefore;
            constexpr const char* Level = "l";
            month.evenings[size_t(day - 1)] = {server.statistic(Accounts::Coins),
                                               server.statistic(Accounts::Gems), server.statistic(Level),
                                               unlockedAssets()};
        }
        return std::move(month);
    }

private:
    /// Joins this week's league. If a new week has begun, also claims the reward for the last one.
    void joinLeague() {
        auto league = readRecord<JoinResponse>(server.call("leagueManagerFunc-leagueJoin")).value();
        if (league.lastGroup == lastWeek) return; // no new week has begun
        lastWeek = league.lastGroup;
        month.weeks.push_back({league.lastRank, *league.lastGems, league.tier});
        server.call("leagueManagerFunc-leagueRewardClaim", {{"week", std::stoi(league.lastGroup)}});
    }

    void claimGifts() {
        for (auto& [gift, luck] : gifts) {
            if (gift.needsVideos && !habits.watchesVideos) continue;
            std::swap(server.random, luck); // each gift has its own random numbers, see `randomFor`
            gift.claim(server);
            std::swap(server.random, luck);
        }
    }

    /// Plays a match in the suggested city, if the player can pay its fee.
    void play(int day) {
        auto coins = server.statistic(Accounts::Coins);
        onlineStats().totalCoins = coins; // `suggestedCity` reads this value
        auto suggested = BetRooms::suggestedCity(cities);
        // If the player has too few coins for any suggestion, the game proposes the first city.
        auto& proposedBet = cities[suggested.value_or(0)].bet;
        if (suggested)
            for (size_t city = 0; city < cities.size(); ++city)
                if (cities[city].bet.fee <= proposedBet.fee)
                    month.affordableFrom[city] = std::min(month.affordableFrom[city], day);
        if (proposedBet.fee <= coins) server.playMatch(proposedBet.id, wins[playedMatches++]);
    }

    /// Bets on a random colour of the hot wheel.
    void bet(int stake) {
        server.now += server.data.hotWheel->turnLength(); // the next turn of the wheel
        server.call("HotWheelFunc-joinWheel",
                    {{"betId", std::to_string(stake)},
                     {"cardId", server.random.range(1, HotWheelSegments::Colors + 1)}});
        server.change([&](Change& change) {
            Path record{"event", "E", server.player.uid};
            HotWheelLobbies::settleBet(change, record);
            change.set(record / "W", nullptr); // deletes the settled bet
        });
    }

    // --- Chests

    using Chest = ChestSlotConfig;
    Json callChests(const char* function, const std::string& slot = "0") {
        return server.call(std::string("assetStoreRelateFunctions-") + function,
                           {{"slotId", std::stoi(slot)}});
    }
    TextMap<Chest> chests() {
        auto slots = callChests("getUserChestData")["data"];
        slots.erase("os"); // the list of the filled slots
        return readRecord<TextMap<Chest>>(slots).value();
    }
    void openChest() {
        for (auto& [slot, chest] : chests())
            if (chest.status == Chest::Ready) callChests("claimChest", slot);
    }
    /// Begins to unlock a chest. Chooses the slowest chest that will be ready at the player's next visit, in
    /// `timeToVisit` milliseconds. If there is none, chooses the fastest chest.
    void unlockNext(int64_t timeToVisit) {
        auto all = chests();
        auto videosFor = [this](const Chest& chest) { return habits.watchesVideos ? chest.num_video : 0; };
        auto rank = [&](auto& entry) {
            auto& chest = entry.second;
            auto unlockTime = (chest.lockTime - videosFor(chest) * chest.reduceTime) * Minute;
            // The chest with the lowest rank is unlocked. So chests that are ready in time get a negative
            // rank.
            return unlockTime <= timeToVisit ? -unlockTime : unlockTime;
        };
        auto next = std::ranges::min_element(all, {}, rank);
        if (next == all.end()) return;
        callChests("startUnlockingChest", next->first);
        for (int i = 0; i < videosFor(next->second); ++i)
            callChests("reduceTimeOfChestUnlocking", next->first);
    }

    /// Returns how many assets the player has unlocked with pieces from chests.
    int64_t unlockedAssets() {
        int64_t count = 0;
        server.change([&](Change& change) {
            for (auto& [id, asset] : server.data.assets->catalogue)
                if (asset.betRoom != "-")
                    count += OwnedAssets::progressOf(change, server.player.uid, asset.id).status !=
                             AssetConfig::Locked;
        });
        return count;
    }

    OwnServer server;
    const Habits habits;
    const std::vector<Visit> visits;
    const std::vector<char> wins;
    size_t playedMatches = 0;
    const std::vector<BetRooms::City> cities;
    std::vector<std::pair<Gift, Random>> gifts;
    std::string lastWeek;
    Month month;
};

} // namespace

Month Month::simulate(const ServerData& data, const Habits& habits, int number, int players) {
    Game game;
    return Player(data, habits, number, players).simulate();
}

std::vector<BetRooms::City> Month::citiesOf(const ServerData& data) {
    Game game;
    Prefs::Bets = data.betData;
    Prefs::BetsCityActive = *data.configuration.find("bet_city");
    return BetRooms::cities();
}
