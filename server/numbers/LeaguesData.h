#pragma once

#include "platform/Record.h"

/// leagues.json: the weekly leagues.
struct LeaguesData {
    static constexpr int GroupSize = 50;

    int preparingMinutes = 0; ///< after a week's end, in which matches that run still count
    int keptWeeks = 0;        ///< for so long a player who stays away is told how he did
    /// How strong automatic players are in a tier, from the lowest.
    struct Tier {
        std::vector<std::string> cities; ///< two: where they play most, and where else
        std::vector<double> wins;        ///< a day, of the weakest and the strongest
        /// They are ahead of who joins late in a week by so many hours at most.
        int ahead = 0;

        template <class Me>
        static inline const Field<Me> fields[] = {
            {"cities", &Me::cities}, {"wins", &Me::wins}, {"ahead", &Me::ahead}};
    };
    std::vector<Tier> tiers;
    struct Person {
        std::string name, country, avatar;

        template <class Me>
        static inline const Field<Me> fields[] = {
            {"name", &Me::name}, {"country", &Me::country}, {"avatar", &Me::avatar}};
    };
    std::vector<Person> rivals; ///< in each tier there is one of each

    template <class Me>
    static inline const Field<Me> fields[] = {{"preparingMinutes", &Me::preparingMinutes},
                                              {"keptWeeks", &Me::keptWeeks},
                                              {"tiers", &Me::tiers},
                                              {"rivals", &Me::rivals}};
};
