#include "online/link/RecentPlayers.h"

#include "platform/Record.h"
#include "shared/prefs/SocialPrefs.h"

namespace {

struct BuddyInfo {
    std::optional<std::string> fb_Id;
    std::string coins = "0", name, avatarId;
    std::optional<std::string> status, requestType;
    std::string isBuddy;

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

struct FriendsCollect {
    std::string userId;
    BuddyInfo buddyInfo;

    template <class Me>
    static inline const Field<Me> fields[] = {{"userId", &Me::userId}, {"buddyInfo", &Me::buddyInfo}};
};

struct FriendsInfoCollector {
    std::vector<FriendsCollect> FriensList;

    template <class Me> static inline const Field<Me> fields[] = {{"FriensList", &Me::FriensList}};
};

} // namespace

void RecentPlayers::add(const std::string& uid, const Met& player) {
    auto stored =
        readRecordText<FriendsInfoCollector>(Prefs::Recent_Players.get()).value_or(FriendsInfoCollector{});
    auto& all = stored.FriensList;
    FriendsCollect entry{uid, {}};
    if (auto known = std::ranges::find(all, uid, &FriendsCollect::userId); known != all.end()) {
        entry = *known;
        all.erase(known);
    }
    entry.buddyInfo.name = player.name;
    entry.buddyInfo.avatarId = player.avatarId;
    entry.buddyInfo.isBuddy = player.provider;
    all.push_back(std::move(entry));

    // The account's own number is 0 until its record has come.
    int room = SocialClass::CanAdd_Recent_Count;
    if (room < 1) room = SocialClass::Max_Recent_Count;
    if (int(all.size()) > room) all.erase(all.begin(), all.end() - room);
    Prefs::Recent_Players = recordText(stored);
}
