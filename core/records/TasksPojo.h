#pragma once

#include "platform/Record.h"

/// Details of a daily task, such as the number of players in its matches.
struct TaskSubActions {
    int a = 0;     ///< subtype within the task's `Kind`, such as `Win`
    int b = 0;     ///< for tasks about matches: a bet id; 0: any bet
    int m = 0;     ///< for tasks about matches: a GameTypeEnum
    int p = 0;     ///< for tasks about matches: the number of players; 0: any number
    std::string s; ///< a product of the shop
    std::string g; ///< a gift or an emoji: a letter, followed by its number from 1

    int numberOfG() const { return g.empty() ? 0 : std::atoi(g.c_str() + 1); }

    bool operator==(const TaskSubActions&) const = default;

    template <class Me>
    static inline const Field<Me> fields[] = {{"a", &Me::a},
                                              {"b", &Me::b},
                                              {"m", &Me::m},
                                              {"p", &Me::p},
                                              {"s", &Me::s, WhenEmpty::LeftOut},
                                              {"g", &Me::g, WhenEmpty::LeftOut}};
};

/// A daily task.
struct TaskEntity {
    enum Kind { Matches = 1, Collect, Talk, PowerAims, Buddies, Tokens, Coins, Purchase };
    enum OfMatches { Play = 1, Win, Complete };
    enum OfCollect { DailySpin = 1, LuckySpin, BumperSpin, CoinsForVideos };
    enum OfTalk { Gifts = 1, Chat, Emoji };
    enum OfPurchase { AnyPack, CoinPack, GemPack };

    int a = 0; ///< type of the task, a `Kind`
    int c = 0; ///< number that completes the task
    int p = 0; ///< points for completing the task
    int e = 0; ///< number reached so far
    int y = 0; ///< 1 if the task is completed
    int z = 0; ///< 1 if the points are collected
    std::optional<TaskSubActions> s;

    int subKind() const { return s ? s->a : 0; }

    template <class Me>
    static inline const Field<Me> fields[] = {{"a", &Me::a}, {"c", &Me::c}, {"p", &Me::p}, {"e", &Me::e},
                                              {"y", &Me::y}, {"z", &Me::z}, {"s", &Me::s}};
};

/// The tasks of one day, under the keys "t1", "t2" and so on, and the start and end of that day.
struct TaskDay {
    int n = 0;
    int64_t s = 0, e = 0; ///< first and last second of the day, in Unix seconds
    OtherMembers others;

    std::vector<TaskEntity> tasks() const {
        std::vector<TaskEntity> all;
        auto read = readRecordText<TextMap<TaskEntity>>(others.json);
        for (int number = 1; read && number <= n; ++number) {
            auto* task = read->find("t" + std::to_string(number));
            if (!task) return {};
            all.push_back(*task);
        }
        return all;
    }
    void setTasks(const std::vector<TaskEntity>& all) {
        TextMap<TaskEntity> map;
        for (auto& task : all) map["t" + std::to_string(map.size() + 1)] = task;
        n = int(all.size());
        others.json = recordText(map);
    }

    template <class Me>
    static inline const Field<Me> fields[] = {{"n", &Me::n}, {"s", &Me::s}, {"e", &Me::e}, {&Me::others}};
};

/// A chest that the player opens with points from daily tasks.
struct RewardEntity {
    int64_t p = 0; ///< points needed to open the chest
    int64_t r = 0; ///< amount of the reward
    std::string t; ///< type of the reward: "c" coins, "g" gems, "b" bumper spins
    int s = 0;     ///< 1 if the player has enough points
    int c = 0;     ///< 1 if the reward is collected

    template <class Me>
    static inline const Field<Me> fields[] = {
        {"p", &Me::p}, {"r", &Me::r}, {"t", &Me::t}, {"s", &Me::s}, {"c", &Me::c}};
};

struct RewardGroup {
    static constexpr int Chests = 3;

    int64_t p = 0; ///< points collected so far
    std::array<RewardEntity, Chests> chests;

    template <class Me>
    static inline const Field<Me> fields[] = {
        {"p", &Me::p}, {"R1", &Me::chests, 0}, {"R2", &Me::chests, 1}, {"R3", &Me::chests, 2}};
};

/// A player's daily tasks, and the chests that the player opens with points from these tasks. Only the server
/// writes this record.
struct TasksPojo {
    int64_t e = 0, s = 0; ///< last and first second for opening these chests, in Unix seconds
    RewardGroup R;
    TaskDay T;

    template <class Me>
    static inline const Field<Me> fields[] = {{"e", &Me::e}, {"s", &Me::s}, {"R", &Me::R}, {"T", &Me::T}};
};
