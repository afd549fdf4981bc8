#pragma once

#include "records/PublicRecord.h"
#include "server/numbers/LeaguesData.h"
#include "server/numbers/ServerData.h"

/// An automatic player of the leagues and boards, for a server on which a player would be alone there. He
/// plays no matches: what he has won by any moment follows from his number and the time, so that he also wins
/// while the server is off.
class Rival {
public:
    /// They are numbered from 0. A server for many has none.
    static int count(const ServerData& data);
    /// Who has that place in the groups of a tier. Whoever meets him in one week doesn't meet him in the
    /// next.
    static Rival inGroup(const ServerData& data, int week, int tier, int place);
    static std::optional<Rival> find(const ServerData& data, std::string_view uid);

    Rival(const ServerData& data, int number);

    const ServerData& data;
    const int number, tier;
    const LeaguesData::Person& person;

    std::string uid() const;
    /// Coins between two moments.
    int64_t wonBetween(int64_t from, int64_t to) const;
    /// Since he began to play.
    int64_t wonBy(int64_t moment) const { return wonBetween(began(moment), moment); }
    int levelAt(int64_t now) const;
    PublicRecord card(int64_t now) const;

private:
    /// What he has won in one of the two cities where he plays.
    struct Purse {
        int64_t prize = 0;
        double wins = 0; ///< a day
    };
    std::array<Purse, 2> purses() const;
    int winsBy(int64_t now) const;
    double daysPlayedBy(int64_t moment) const;
    int64_t began(int64_t now) const;
    /// Always the same one for him and that subject, from 0 up to, not including, 1.
    double chance(uint64_t subject) const;
};
