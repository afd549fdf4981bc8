#pragma once

#include "platform/Record.h"

/// Details of a daily task, such as the number of players in its matches.
struct TaskSubActions {
    int subtype = 0;         ///< subtype within the task's `Kind`, such as `Win`
    int betId = 0;           ///< for tasks about matches: a bet id; 0: any bet
    int gameType = 0;        ///< for tasks about matches: a GameTypeEnum
    int playerCount = 0;     ///< for tasks about matches: the number of players; 0: any number
    std::string product;     ///< a product of the shop
    std::string giftOrEmoji; ///< a gift or an emoji: a letter, followed by its number from 1

    int giftOrEmojiNumber() const { return giftOrEmoji.empty() ? 0 : std::atoi(giftOrEmoji.c_str() + 1); }

    bool operator==(const TaskSubActions&) const = default;

    template <class Me>
    static inline const Field<Me> fields[] = {{"a", &Me::subtype},
                                              {"b", &Me::betId},
                                              {"m", &Me::gameType},
                                              {"p", &Me::playerCount},
                                              {"s", &Me::product, WhenEmpty::LeftOut},
                                              {"g", &Me::giftOrEmoji, WhenEmpty::LeftOut}};
};

/// A daily task.
struct TaskEntity {
    // Players' records and `tasks.json` contain the numbers of these kinds, so add new ones at the end.
    enum Kind { Matches = 1, Collect, Talk, PowerAims, Buddies, Tokens, Coins, Purchase };
    enum OfMatches { Play = 1, Win, Complete };
    enum OfCollect { DailySpin = 1, LuckySpin, BumperSpin, CoinsForVideos };
    enum OfTalk { Gifts = 1, Chat, Emoji };
    enum OfPurchase { AnyPack, CoinPack, GemPack };

    int kind = 0;        ///< type of the task, a `Kind`
    int goal = 0;        ///< number that completes the task
    int points = 0;      ///< points for completing the task
    int progress = 0;    ///< number reached so far
    int isCompleted = 0; ///< 1 if the task is completed
    int isCollected = 0; ///< 1 if the points are collected
    std::optional<TaskSubActions> details;

    int subKind() const { return details ? details->subtype : 0; }

    template <class Me>
    static inline const Field<Me> fields[] = {
        {"a", &Me::kind},        {"c", &Me::goal},        {"p", &Me::points}, {"e", &Me::progress},
        {"y", &Me::isCompleted}, {"z", &Me::isCollected}, {"s", &Me::details}};
};

/// The tasks of one day, under the keys "t1", "t2" and so on, and the start and end of that day.
struct TaskDay {
    int taskCount = 0;
    int64_t firstSecond = 0, lastSecond = 0; ///< first and last second of the day, in Unix seconds
    OtherMembers others;

    std::vector<TaskEntity> tasks() const {
        std::vector<TaskEntity> all;
        auto read = readRecordText<TextMap<TaskEntity>>(others.json);
        for (int number = 1; read && number <= taskCount; ++number) {
            auto* task = read->find("t" + std::to_string(number));
            if (!task) return {};
            all.push_back(*task);
        }
        return all;
    }
    void setTasks(const std::vector<TaskEntity>& all) {
        TextMap<TaskEntity> map;
        for (auto& task : all) map["t" + std::to_string(map.size() + 1)] = task;
        taskCount = int(all.size());
        others.json = recordText(map);
    }

    template <class Me>
    static inline const Field<Me> fields[] = {
        {"n", &Me::taskCount}, {"s", &Me::firstSecond}, {"e", &Me::lastSecond}, {&Me::others}};
};

/// A chest that the player opens with points from daily tasks.
struct RewardEntity {
    int64_t neededPoints = 0; ///< points needed to open the chest
    int64_t amount = 0;       ///< amount of the reward
    std::string type;         ///< type of the reward: "c" coins, "g" gems, "b" bumper spins
    int isUnlocked = 0;       ///< 1 if the player has enough points
    int isCollected = 0;      ///< 1 if the reward is collected

    template <class Me>
    static inline const Field<Me> fields[] = {{"p", &Me::neededPoints},
                                              {"r", &Me::amount},
                                              {"t", &Me::type},
                                              {"s", &Me::isUnlocked},
                                              {"c", &Me::isCollected}};
};

struct RewardGroup {
    static constexpr int Chests = 3;

    int64_t points = 0; ///< points collected so far
    std::array<RewardEntity, Chests> chests;

    template <class Me>
    static inline const Field<Me> fields[] = {
        {"p", &Me::points}, {"R1", &Me::chests, 0}, {"R2", &Me::chests, 1}, {"R3", &Me::chests, 2}};
};

/// A player's daily tasks, and the chests that the player opens with points from these tasks. Only the server
/// writes this record.
struct TasksPojo {
    int64_t lastSecond = 0,
            firstSecond = 0; ///< last and first second for opening these chests, in Unix seconds
    RewardGroup rewards;
    TaskDay day;

    template <class Me>
    static inline const Field<Me> fields[] = {
        {"e", &Me::lastSecond}, {"s", &Me::firstSecond}, {"R", &Me::rewards}, {"T", &Me::day}};
};
