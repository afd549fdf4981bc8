#pragma once

#include "records/TasksPojo.h"

/// tasks.json: the daily tasks for players, and their rewards.
struct TasksData {
    std::string midnight; ///< when a day begins: "player" for the player's time zone, or "UTC"
    int days = 0;         ///< length of a period

    /// A chest that players open with the points of their tasks. It needs all points that a player can get in
    /// `days` days.
    struct Chest {
        int days = 0;
        int64_t amount = 0;
        std::string type; ///< "c", "g" or "b", as in `RewardEntity`

        template <class Me>
        static inline const Field<Me> fields[] = {
            {"days", &Me::days}, {"amount", &Me::amount}, {"type", &Me::type}};
    };
    std::vector<Chest> chests;

    /// A possible task. Only players with at least this many coins and gems can get it.
    struct PossibleTask {
        TaskEntity task;
        int64_t coins = 0, gems = 0;

        template <class Me>
        static inline const Field<Me> fields[] = {
            {"task", &Me::task}, {"coins", &Me::coins}, {"gems", &Me::gems}};
    };
    /// A group of possible tasks. Each day, a player gets one task of each group.
    struct Group {
        int points = 0;
        std::vector<PossibleTask> possibleTasks;

        template <class Me>
        static inline const Field<Me> fields[] = {{"points", &Me::points}, {"wishes", &Me::possibleTasks}};
    };
    std::vector<Group> groups;

    int64_t pointsPerDay() const {
        int64_t sum = 0;
        for (auto& group : groups) sum += group.points;
        return sum;
    }

    template <class Me>
    static inline const Field<Me> fields[] = {
        {"midnight", &Me::midnight}, {"days", &Me::days}, {"chests", &Me::chests}, {"groups", &Me::groups}};
};
