#pragma once

#include "records/PublicRecord.h"
#include "server/numbers/LeaguesData.h"
#include "server/numbers/ServerData.h"

/// An automatic player in leagues and leaderboards. They are used on a server for a single person, who would
/// have no competitors there.
///
/// Automatic players play no real matches. Their coins are computed from the current time, so they also win
/// while the server is off.
class Rival {
public:
    /// Returns the number of automatic players, which are numbered from 0. Servers for many people have none.
    static int count(const ServerData& data);
    /// Returns the automatic player with the index `index` in a league group. All groups of a tier have the
    /// same automatic players, who change every week.
    static Rival inGroup(const ServerData& data, int week, int tier, int index);
    static std::optional<Rival> find(const ServerData& data, std::string_view uid);

    Rival(const ServerData& data, int number);

    const ServerData& data;
    const int number, tier;
    const LeaguesData::Person& person;

    std::string uid() const;
    /// Returns the coins that the automatic player has won between two points in time.
    int64_t wonBetween(int64_t from, int64_t to) const;
    /// Returns the coins won since the automatic player began to play.
    int64_t wonUntil(int64_t moment) const { return wonBetween(startedAt(moment), moment); }
    int levelAt(int64_t now) const;
    PublicRecord profile(int64_t now) const;

private:
    /// An automatic player's income from matches in one city. Each automatic player plays in two cities.
    struct CityIncome {
        int64_t prize = 0;
        double winsPerDay = 0; ///< wins a day
    };
    std::array<CityIncome, 2> incomes() const;
    int winsUntil(int64_t now) const;
    double daysPlayedUntil(int64_t moment) const;
    int64_t startedAt(int64_t now) const;
    /// Returns a random number from 0 to below 1. It is always the same for this player and subject.
    double random(uint64_t subject) const;
};
