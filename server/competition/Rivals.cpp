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
/// What chance decides of him.
enum Subject : uint64_t { Morning, Mix, Began, Skill, Savings, Solo, Campaign, FirstDay };

} // namespace

int Rival::count(const ServerData& data) {
    return data.hasRivals ? int(data.leagues->tiers.size() * data.leagues->rivals.size()) : 0;
}

Rival Rival::inGroup(const ServerData& data, int week, int tier, int place) {
    auto persons = int(data.leagues->rivals.size());
    constexpr int Places = LeaguesData::GroupSize - 1;
    return {data, (tier - 1) * persons + int((int64_t(week) * Places + place) % persons)};
}

std::optional<Rival> Rival::find(const ServerData& data, std::string_view uid) {
    if (!uid.starts_with(UidBegin)) return {};
    auto number = numberOf<int>(uid.substr(UidBegin.size()));
    if (!number || *number < 0 || *number >= count(data)) return {};
    return Rival(data, *number);
}

Rival::Rival(const ServerData& data, int number)
    : data(data), number(number), tier(number / int(data.leagues->rivals.size()) + 1),
      person(data.leagues->rivals[size_t(number) % data.leagues->rivals.size()]) {}

std::string Rival::uid() const { return std::string(UidBegin) + std::to_string(number); }

double Rival::chance(uint64_t subject) const {
    return Random(Random(uint64_t(number)).next() + subject).uniform();
}

std::array<Rival::Purse, 2> Rival::purses() const {
    // Those who stand side by side in the list are spread over the whole range of strength, so that each
    // group has its share of the strong.
    constexpr double Golden = 0.6180339887498949;
    auto& own = data.leagues->tiers[size_t(tier - 1)];
    double strength = std::fmod(Golden * (number + 1), 1);
    double wins = own.wins[0] * std::pow(own.wins[1] / own.wins[0], strength);
    double elsewhere = 0.5 * chance(Mix);
    auto prize = [&](size_t city) {
        return findBet(data.bets, data.findCity(own.cities[city])->bet)->prize();
    };
    auto home = prize(0), away = prize(1);
    return {{{home, wins * (1 - elsewhere)}, {away, wins * elsewhere * double(home) / double(away)}}};
}

/// On some days he plays more than on others, and at night he sleeps.
double Rival::daysPlayedBy(int64_t moment) const {
    constexpr int64_t Awake = 15 * Hour;
    constexpr double Moods = 0.7;
    moment += int64_t(chance(Morning) * Day);
    auto day = moment / Day;
    auto by = [&](int64_t morning) { return double(morning) + Moods * chance(FirstDay + uint64_t(morning)); };
    auto part = std::min(1.0, double(moment % Day) / Awake);
    return by(day) + (by(day + 1) - by(day)) * part;
}

int64_t Rival::wonBetween(int64_t from, int64_t to) const {
    if (from >= to) return 0;
    double before = daysPlayedBy(from), after = daysPlayedBy(to);
    int64_t won = 0;
    for (auto& [prize, wins] : purses())
        won += prize * int64_t(std::floor(wins * after) - std::floor(wins * before));
    return won;
}

/// Players of the lower tiers are newer, and sooner gone: another one has the number then. Those of the upper
/// ones hold the board of all time, on which nobody loses what he has won. Each has played for longer than
/// any other board looks back.
int64_t Rival::began(int64_t now) const {
    constexpr int LastToLeave = 4;                 // tier
    constexpr int64_t Founded = 1'735'689'600'000; // 2025
    int months = tier * tier, turn = int(chance(Began) * months);
    if (tier > LastToLeave) return Period::month(Founded, 1 + turn).start;
    return Period::month(now, 1 + int((Period::month(now).number + turn) % months)).start;
}

int Rival::winsBy(int64_t now) const {
    double days = daysPlayedBy(now) - daysPlayedBy(began(now)), wins = 0;
    for (auto& purse : purses()) wins += purse.wins * days;
    return int(wins);
}

/// About what the experience of so many matches comes to.
int Rival::levelAt(int64_t now) const { return 1 + int(2 * std::sqrt(winsBy(now))); }

PublicRecord Rival::card(int64_t now) const {
    int won = winsBy(now), days = int((now - began(now)) / Day);
    MultiplayerStats_Node online{.level = levelAt(now),
                                 .totalWinAmount = wonBy(now),
                                 .totalCoins =
                                     int64_t((5 + 20 * chance(Savings)) * double(purses()[0].prize)),
                                 .totalPlayed = int(won / (0.4 + 0.25 * chance(Skill))),
                                 .totalWon = won,
                                 .streak = std::min(won, int(4 * chance(FirstDay + uint64_t(now / Day)))),
                                 .bestStreak = std::min(won, 4 + int(6 * chance(Skill))),
                                 .totalGems = int(100 * chance(Savings))};
    int solo = int(days * chance(Solo));
    // Each level takes him longer than the one before, and nobody comes past the last.
    constexpr double LastLevel = 159;
    int campaign = 1 + int((LastLevel - 1) * (1 - std::exp(-days * chance(Campaign) / LastLevel)));
    int tokens = 6 * campaign;
    return {.name = person.name,
            .avatarId = person.avatar,
            .countryId = person.country,
            .isAutomatic = true,
            .stats = {.multiplayerStats = std::move(online),
                      .soloStats = {.total_Pot = 6 * solo, .playedCount = solo, .total_win = solo / 2},
                      .challengeStats = {.totalPottedToken = tokens,
                                         .totalStrikeHit = int(tokens / (0.5 + 0.3 * chance(Skill))),
                                         .level = campaign,
                                         .starCollected = 2 * campaign},
                      .Z = CurrentLeagueData{.t = tier}}};
}
