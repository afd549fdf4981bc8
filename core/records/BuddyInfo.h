#pragma once

#include "platform/Record.h"

/// Data that a device stores about another player, such as a friend.
struct BuddyInfo {
    std::optional<std::string> fb_Id = {};
    std::string coins = "0", name = {};
    std::string avatarId = {}; ///< an avatar's id, or the player's id at the social network
    // Set only for a buddy request. `status` is the time of the request.
    std::optional<std::string> status = {}, requestType = {};
    std::string isBuddy = {}; ///< for a player met in a match: how they are signed in

    bool operator==(const BuddyInfo&) const = default;

    template <class Me>
    static inline const Field<Me> fields[] = {
        {"fbId", &Me::fb_Id, WhenEmpty::Null},
        {"c", &Me::coins},
        {"n", &Me::name},
        {"a", &Me::avatarId},
        {"s", &Me::status, WhenEmpty::Null},
        {"t", &Me::requestType, WhenEmpty::Null},
        {"f", &Me::isBuddy},
    };
};

/// Other players by user id, in the order in which they were added.
using BuddyInfo_Dic = TextMap<BuddyInfo>;

struct FriendsCollect {
    std::string userId;
    BuddyInfo buddyInfo;

    template <class Me>
    static inline const Field<Me> fields[] = {{"userId", &Me::userId}, {"buddyInfo", &Me::buddyInfo}};
};

/// Stores a `BuddyInfo_Dic` as a JSON list.
struct FriendsInfoCollector {
    std::vector<FriendsCollect> FriensList;

    template <class Me> static inline const Field<Me> fields[] = {{"FriensList", &Me::FriensList}};

    static BuddyInfo_Dic read(const std::string& text) {
        BuddyInfo_Dic list;
        if (auto stored = readRecordText<FriendsInfoCollector>(text))
            for (auto& entry : stored->FriensList) list[entry.userId] = std::move(entry.buddyInfo);
        return list;
    }
    static std::string text(const BuddyInfo_Dic& list) {
        FriendsInfoCollector stored;
        for (auto& [uid, info] : list) stored.FriensList.push_back({uid, info});
        return recordText(stored);
    }
};
