#pragma once

#include "records/TasksPojo.h"

/// tasks.json: what players are asked to do from day to day, and what that brings.
struct TasksData {
    std::string midnight; ///< whose: "player" or "UTC"
    int days = 0;         ///< of a period

    /// One of three. It takes all points of so many days.
    struct Chest {
        int days = 0;
        int64_t amount = 0;
        std::string type; ///< as in `RewardEntity`

        template <class Me>
        static inline const Field<Me> fields[] = {
            {"days", &Me::days}, {"amount", &Me::amount}, {"type", &Me::type}};
    };
    std::vector<Chest> chests;

    /// Something to do, for who has at least so many coins or gems.
    struct Wish {
        TaskEntity task;
        int64_t coins = 0, gems = 0;

        template <class Me>
        static inline const Field<Me> fields[] = {
            {"task", &Me::task}, {"coins", &Me::coins}, {"gems", &Me::gems}};
    };
    /// A day has one wish of each group.
    struct Group {
        int points = 0;
        std::vector<Wish> wishes;

        template <class Me>
        static inline const Field<Me> fields[] = {{"points", &Me::points}, {"wishes", &Me::wishes}};
    };
    std::vector<Group> groups;

    int64_t pointsOfADay() const {
        int64_t sum = 0;
        for (auto& group : groups) sum += group.points;
        return sum;
    }

    template <class Me>
    static inline const Field<Me> fields[] = {
        {"midnight", &Me::midnight}, {"days", &Me::days}, {"chests", &Me::chests}, {"groups", &Me::groups}};
};
