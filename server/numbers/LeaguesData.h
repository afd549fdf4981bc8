#pragma once

#include "platform/Record.h"

/// leagues.json: the weekly leagues.
struct LeaguesData {
    static constexpr int GroupSize = 50;

    int preparingMinutes = 0; ///< time after a week's end in which running matches still count
    int keptWeeks = 0;        ///< how long the result of a week is stored for players who stay away
    /// The strength of the automatic players in one tier of the leagues. The first `Tier` is for the lowest
    /// tier.
    struct Tier {
        std::vector<std::string> cities; ///< two cities: the main one, and another
        std::vector<double> winsPerDay;  ///< wins a day of the weakest and of the strongest player
        /// In hours. When a new group opens, its automatic players already have the coins that they would win
        /// in this time.
        int headStartHours = 0;

        template <class Me>
        static inline const Field<Me> fields[] = {
            {"cities", &Me::cities}, {"wins", &Me::winsPerDay}, {"ahead", &Me::headStartHours}};
    };
    std::vector<Tier> tiers;
    struct Person {
        std::string name, country, avatar;

        template <class Me>
        static inline const Field<Me> fields[] = {
            {"name", &Me::name}, {"country", &Me::country}, {"avatar", &Me::avatar}};
    };
    std::vector<Person> rivals; ///< each tier has one automatic player for each of these persons

    template <class Me>
    static inline const Field<Me> fields[] = {{"preparingMinutes", &Me::preparingMinutes},
                                              {"keptWeeks", &Me::keptWeeks},
                                              {"tiers", &Me::tiers},
                                              {"rivals", &Me::rivals}};
};
