#pragma once

#include "platform/Record.h"

/// What narrows a task.
struct TaskSubActions {
    int a = 0;     ///< one of the kinds within its kind
    int b = 0;     ///< of matches: a bet; 0 for any
    int m = 0;     ///< of matches: a GameTypeEnum
    int p = 0;     ///< of matches: the number of players; 0 for any
    std::string s; ///< a product
    std::string g; ///< a gift or an emoji: a letter, and its number from 1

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

/// A task of the day.
struct TaskEntity {
    enum Kind { Matches = 1, Collect, Talk, PowerAims, Buddies, Tokens, Coins, Purchase };
    enum OfMatches { Play = 1, Win, Complete };
    enum OfCollect { DailySpin = 1, LuckySpin, BumperSpin, CoinsForVideos };
    enum OfTalk { Gifts = 1, Chat, Emoji };
    enum OfPurchase { AnyPack, CoinPack, GemPack };

    int a = 0; ///< its `Kind`
    int c = 0; ///< what is to be reached
    int p = 0; ///< the points that it is worth
    int e = 0; ///< what has been reached
    int y = 0; ///< 1 once it is done
    int z = 0; ///< 1 once its points are collected
    std::optional<TaskSubActions> s;

    int subKind() const { return s ? s->a : 0; }

    template <class Me>
    static inline const Field<Me> fields[] = {{"a", &Me::a}, {"c", &Me::c}, {"p", &Me::p}, {"e", &Me::e},
                                              {"y", &Me::y}, {"z", &Me::z}, {"s", &Me::s}};
};

/// The tasks of one day, "t1" and so on, beside its times.
struct TaskDay {
    int n = 0;
    int64_t s = 0, e = 0; ///< its first second and its last, Unix seconds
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

/// A chest that the points of a period open.
struct RewardEntity {
    int64_t p = 0; ///< points that it takes
    int64_t r = 0; ///< what it holds
    std::string t; ///< "c" coins, "g" gems, "b" bumper spins
    int s = 0;     ///< 1 once it is reached
    int c = 0;     ///< 1 once it is collected

    template <class Me>
    static inline const Field<Me> fields[] = {
        {"p", &Me::p}, {"r", &Me::r}, {"t", &Me::t}, {"s", &Me::s}, {"c", &Me::c}};
};

struct RewardGroup {
    static constexpr int Chests = 3;

    int64_t p = 0; ///< points so far
    std::array<RewardEntity, Chests> chests;

    template <class Me>
    static inline const Field<Me> fields[] = {
        {"p", &Me::p}, {"R1", &Me::chests, 0}, {"R2", &Me::chests, 1}, {"R3", &Me::chests, 2}};
};

/// A player's tasks of the day, and the chests of the period that it lies in. The server alone writes it.
struct TasksPojo {
    int64_t e = 0, s = 0; ///< the period's last second and its first, Unix seconds
    RewardGroup R;
    TaskDay T;

    template <class Me>
    static inline const Field<Me> fields[] = {{"e", &Me::e}, {"s", &Me::s}, {"R", &Me::R}, {"T", &Me::T}};
};
