#include "server/competition/Rivals.h"

#include "platform/Numbers.h"
#include "platform/Random.h"
#include "server/competition/Periods.h"
#include "server/numbers/CitiesData.h"
#include "server/numbers/LeaguesData.h"
#include "time/Spans.h"

#include <cmath>

using Span::Day, Span::Hour;

namespace {

constexpr std::string_view UidBegin = "rival";
/// The properties of an automatic player that depend on random numbers. `FirstDay` must be the last one: each
/// day has its own random number, for the subject `FirstDay` plus the number of the day.
enum Subject : uint64_t { Morning, Mix, Began, Skill, Savings, Solo, Campaign, FirstDay };

} // namespace

int Rival::count(const ServerData& data) {
    return data.hasRivals ? int(data.leagues->tiers.size() * data.leagues->rivals.size()) : 0;
}

Rival Rival::inGroup(const ServerData& data, int week, int tier, int index) {
    auto persons = int(data.leagues->rivals.size());
    constexpr int Places = LeaguesData::GroupSize - 1;
    // Each week continues in the list of persons where the last week has ended.
    int person = int((int64_t(week) * Places + index) % persons);
    return {data, (tier - 1) * persons + person};
}

std::optional<Rival> Rival::find(const ServerData& data, std::string_view uid) {
    if (!uid.starts_with(UidBegin)) return {};
    auto number = numberOf<int>(uid.substr(UidBegin.size()));
    if (!number || *number < 0 || *number >= count(data)) return {};
    return Rival(data, *number);
}

/// Each tier has one automatic player for each person in `leagues->rivals`. So `number` determines both the
/// tier and the person.
Rival::Rival(const ServerData& data, int number)
    : data(data), number(number), tier(number / int(data.leagues->rivals.size()) + 1),
      person(data.leagues->rivals[size_t(number) % data.leagues->rivals.size()]) {}

std::string Rival::uid() const { return std::string(UidBegin) + std::to_string(number); }

double Rival::random(uint64_t subject) const {
    // The seed is always the same for this player and subject, and so is the result.
    return Random(Random(uint64_t(number)).next() + subject).uniform();
}

/// Returns how many matches a day the automatic player wins in each of their two cities, and the prizes
/// there.
std::array<Rival::CityIncome, 2> Rival::incomes() const {
    // A player's strength is a multiple of the golden ratio, modulo 1. So players with successive numbers get
    // very different strengths, and each league group has strong and weak players.
    constexpr double Golden = 0.6180339887498949;
    auto& tierSettings = data.leagues->tiers[size_t(tier - 1)];
    double strength = std::fmod(Golden * (number + 1), 1);
    double weakestWins = tierSettings.winsPerDay[0], strongestWins = tierSettings.winsPerDay[1];
    double wins = weakestWins * std::pow(strongestWins / weakestWins, strength);
    double awayShare = 0.5 * random(Mix); // share of the coins that the player wins in the second city
    auto prize = [&](size_t city) {
        return findBet(data.bets, data.findCity(tierSettings.cities[city])->betId)->prize();
    };
    auto homePrize = prize(0), awayPrize = prize(1);
    // The prizes in the second city differ. So the player needs another number of wins there for the same
    // coins.
    return {{{homePrize, wins * (1 - awayShare)},
             {awayPrize, wins * awayShare * double(homePrize) / double(awayPrize)}}};
}

/// Returns how many days the automatic player has played by `moment`. They play more on some days than on
/// others, and sleep at night.
double Rival::daysPlayedUntil(int64_t moment) const {
    constexpr int64_t PlayingHours = 15 * Hour;
    constexpr double Moods = 0.7;             // how much the days differ
    moment += int64_t(random(Morning) * Day); // each automatic player gets up at another time
    auto day = moment / Day;
    // Returns the days played before a morning. A random part of a day is added, so some days count more than
    // others.
    auto daysAtStart = [&](int64_t morning) {
        return double(morning) + Moods * random(FirstDay + uint64_t(morning));
    };
    // The part of today's matches that the player has already played.
    auto part = std::min(1.0, double(moment % Day) / PlayingHours);
    return daysAtStart(day) + (daysAtStart(day + 1) - daysAtStart(day)) * part;
}

int64_t Rival::wonBetween(int64_t from, int64_t to) const {
    if (from >= to) return 0;
    double daysBefore = daysPlayedUntil(from), daysAfter = daysPlayedUntil(to);
    int64_t won = 0;
    for (auto& [prize, wins] : incomes())
        won += prize * int64_t(std::floor(wins * daysAfter) - std::floor(wins * daysBefore));
    return won;
}

/// Returns when the automatic player last started from 0 coins, which is always before the current month. In
/// the lower tiers, players start again after some months. In the upper tiers they don't, so their coins on
/// the leaderboard of all time never drop.
int64_t Rival::startedAt(int64_t now) const {
    constexpr int HighestRestartingTier = 4;       // highest tier whose players leave
    constexpr int64_t Founded = 1'735'689'600'000; // January 1, 2025
    int cycleMonths = tier * tier;                 // players of higher tiers start again less often
    int offset = int(random(Began) * cycleMonths); // so that not all players start again in the same month
    if (tier > HighestRestartingTier) return Period::month(Founded, /*monthsBack=*/1 + offset).start;
    int monthInCycle = int((Period::month(now).number + offset) % cycleMonths);
    return Period::month(now, /*monthsBack=*/1 + monthInCycle).start;
}

int Rival::winsUntil(int64_t now) const {
    double days = daysPlayedUntil(now) - daysPlayedUntil(startedAt(now)), wins = 0;
    for (auto& income : incomes()) wins += income.winsPerDay * days;
    return int(wins);
}

/// Returns the level that players usually have after as many wins as this automatic player.
int Rival::levelAt(int64_t now) const { return 1 + int(2 * std::sqrt(winsUntil(now))); }

/// Returns a profile with plausible statistics. They depend on the automatic player's wins, and on random
/// numbers that are always the same for this player.
PublicRecord Rival::profile(int64_t now) const {
    int won = winsUntil(now), days = int((now - startedAt(now)) / Day);
    double savedPrizes = 5 + 20 * random(Savings), winRate = 0.4 + 0.25 * random(Skill);
    auto usualPrize = incomes()[0].prize; // in the main one of the two cities
    auto today = uint64_t(now / Day);
    int streakToday = int(4 * random(FirstDay + today)); // another number each day
    MultiplayerStats_Node online{.level = levelAt(now),
                                 .totalWinAmount = wonUntil(now),
                                 .totalCoins = int64_t(savedPrizes * double(usualPrize)),
                                 .totalPlayed = int(won / winRate),
                                 .totalWon = won,
                                 .streak = std::min(won, streakToday),
                                 .bestStreak = std::min(won, 4 + int(6 * random(Skill))),
                                 .totalGems = int(100 * random(Savings))};
    int solo = int(days * random(Solo));
    // The last level of the campaign. Players approach it more and more slowly, because each level takes
    // longer than the one before.
    constexpr double LastLevel = 159;
    int campaign = 1 + int((LastLevel - 1) * (1 - std::exp(-days * random(Campaign) / LastLevel)));
    int tokens = 6 * campaign;
    return {.name = person.name,
            .avatarId = person.avatar,
            .countryId = person.country,
            .isAutomatic = true,
            .stats = {.multiplayerStats = std::move(online),
                      .soloStats = {.total_Pot = 6 * solo, .playedCount = solo, .total_win = solo / 2},
                      .challengeStats = {.totalPottedToken = tokens,
                                         .totalStrikeHit = int(tokens / (0.5 + 0.3 * random(Skill))),
                                         .level = campaign,
                                         .starCollected = 2 * campaign},
                      .league = CurrentLeagueData{.tier = tier}}};
}
