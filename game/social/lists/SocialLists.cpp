#include "social/lists/SocialLists.h"

#include "backend/cloud/Cloud.h"
#include "backend/hub/AccountMapping.h"
#include "backend/hub/Addresses.h"
#include "backend/hub/FirebaseHelper.h"
#include "backend/hub/StatsSync.h"
#include "backend/hub/UserRecords.h"
#include "backend/social/FacebookHandler.h"
#include "platform/Json.h"
#include "records/PublicRecord.h"
#include "shared/prefs/SocialPrefs.h"

using enum FriendList;

namespace {

constexpr FriendList All[] = {Social, Buddies, Requests, Recent};

const Pref<std::string>& prefOf(FriendList which) {
    static const Pref<std::string>* const prefs[] = {&Prefs::MY_FB_Friends, &Prefs::My_Buddies,
                                                     &Prefs::Buddy_Friends_Request, &Prefs::Recent_Players};
    return *prefs[size_t(which)];
}

/// Maps friends at the social network to their accounts in the game.
struct MyFB_ID {
    struct FbidList {
        std::string fbId, userId;

        template <class Me>
        static inline const Field<Me> fields[] = {{"fbId", &Me::fbId}, {"userId", &Me::userId}};
    };
    std::vector<FbidList> fbidList;

    template <class Me> static inline const Field<Me> fields[] = {{"fbidList", &Me::fbidList}};

    static MyFB_ID stored() { return readRecordText<MyFB_ID>(Prefs::FB_IDs.get()).value_or(MyFB_ID{}); }
};

struct RecentNode {
    std::string r; ///< the list, in the format of the preferences

    template <class Me> static inline const Field<Me> fields[] = {{"r", &Me::r}};
};

DatabaseReference ownNode(const char* name) { return hub().own(addresses().BuddyUrl, name); }

} // namespace

SocialLists::SocialLists() {
    provide<FriendLists>(*this);
    provide<RecentPlayers>(*this);
    provide(*this);
    presence.onChange.connect(this, [this](const std::string& uid) {
        for (auto which : All)
            if (infoOf(which, uid)) news.insert(which);
    });
}

void SocialLists::started() {
    connection = cloud().session.listenToInfo("connected", this, [this](const Snapshot& isUp) {
        isConnected = isUp.as<bool>().value_or(false);
        if (isConnected) refreshed.clear();
        news = {Social, Buddies, Requests, Recent};
    });
    facebook().onFriendsListed.connect(this, [this](auto& friends) { takeSocialFriends(friends); });
    facebook().onLogout.connect(this, [this] { ClearFbFriendsData(); });
    statsSync().pass_Event.connect(
        this, [this] { set(Recent, list(Recent)); }); // the account's limit for recent players is known now
}

void SocialLists::frame() {
    if (news.empty()) return;
    std::vector<std::string> uids;
    for (auto which : {Buddies, Recent, Requests, Social})
        for (auto& [uid, info] : list(which)) {
            uids.push_back(uid);
            if (info.name.empty()) refresh(uid);
        }
    presence.follow(uids);
    for (auto which : std::exchange(news, {})) onChange(which);
}

// --- Stored lists

BuddyInfo_Dic& SocialLists::held(FriendList which) const {
    auto& list = lists[size_t(which)];
    if (!list) list = FriendsInfoCollector::read(prefOf(which));
    return *list;
}

void SocialLists::set(FriendList which, BuddyInfo_Dic now) {
    // Removes the oldest entries from the list of recent players if it exceeds the account's limit. For
    // buddies, the server enforces the limit.
    if (int places = SocialClass::CanAdd_Recent_Count; which == Recent && places > 0)
        while (int(now.size()) > places) now.erase(std::string(now.begin()->first));
    if (now == held(which)) return;
    held(which) = std::move(now);
    store(which);
}

void SocialLists::store(FriendList which) {
    auto& list = held(which);
    prefOf(which) = list.empty() ? "" : FriendsInfoCollector::text(list);
    news.insert(which);
    if (areBuddiesKnown && which <= Buddies && !isPending("UpdateFriendsAndBuddyCount"))
        later("UpdateFriendsAndBuddyCount", 3, [this] { UpdateFriendsAndBuddyCount(); });
}

BuddyInfo SocialLists::knownOf(const std::string& uid) const {
    for (auto which : All)
        if (auto* info = infoOf(which, uid))
            return {.coins = info->coins, .name = info->name, .avatarId = info->avatarId};
    return {};
}

int SocialLists::placesIn(FriendList which) {
    bool isRecent = which == Recent;
    int own = isRecent ? SocialClass::CanAdd_Recent_Count : SocialClass::CanAdd_Buddy_Count;
    int free = isRecent ? SocialClass::Max_Recent_Count : SocialClass::Max_Buddy_Count;
    return own > 0 ? own : free;
}

bool SocialLists::CanAdd_MoreBuddy() const { return int(list(Buddies).size()) < placesIn(Buddies); }

void SocialLists::refresh(const std::string& uid) {
    if (hub().getCurrentUserId().empty() || !refreshed.insert(uid).second) return;
    auto take = [this, uid](std::optional<PublicRecord> record) {
        if (!record) return;
        worn[uid] = record->stats.UserAssets;
        if (!record->isAutomatic) people.insert(uid);
        for (auto which : All) {
            auto* info = held(which).find(uid);
            if (!info) continue;
            auto before = *info;
            info->name = record->name;
            info->avatarId = record->avatarId;
            info->coins = std::to_string(std::max(0ll, record->stats.multiplayerStats.totalCoins));
            *info != before ? store(which) : void(news.insert(which));
        }
    };
    getPublicRecord(uid, {this, take});
}

bool SocialLists::hasMetPeople() {
    bool hasMet = false;
    for (auto& [uid, info] : list(Recent)) {
        refresh(uid);
        hasMet |= people.contains(uid);
    }
    return hasMet;
}

Portrait SocialLists::portraitOf(const std::string& uid, const std::string& avatarId) const {
    auto known = worn.find(uid);
    return ::portraitOf(
        {.avatarId = avatarId, .equippedAssets = known == worn.end() ? TextMap<int>() : known->second});
}

void SocialLists::ClearData() {
    for (auto* place : {&buddies, &requests, &recent}) place->stop();
    for (auto which : All) set(which, {});
    for (auto* row : {&Prefs::FB_IDs.row, &Prefs::RequestSentList.row, &SocialClass::CanAdd_Buddy_Count.row,
                      &SocialClass::CanAdd_Recent_Count.row})
        removePref(*row);
    refreshed.clear();
    areBuddiesKnown = false;
}

// --- Updates from the server

void SocialLists::followBuddies() {
    lists = {}; // another account may have signed in, so the preferences are read again
    news = {Social, Buddies, Requests, Recent};
    buddies = ownNode("B").listen(this, [this](const Snapshot& value) {
        if (!value.ok()) return buddies.stop();
        areBuddiesKnown = true;
        BuddyInfo_Dic theirs;
        if (auto ids = value.as<TextMap<Json>>())
            for (auto& [uid, since] : *ids) theirs[uid] = knownOf(uid);
        takeNode(Buddies, theirs);
    });
    requests = ownNode("N").listen(this, [this](const Snapshot& value) {
        constexpr const char* SentByPlayer = "2";
        if (!value.ok()) return requests.stop();
        BuddyInfo_Dic theirs;
        if (auto all = value.as<BuddyInfo_Dic>())
            for (auto& [uid, info] : *all)
                if (info.requestType != SentByPlayer) theirs[uid] = info;
        takeNode(Requests, theirs);
    });
}

/// Replaces a list by the server's version. Players who were already in the list keep their position.
void SocialLists::takeNode(FriendList which, const BuddyInfo_Dic& theirs) {
    BuddyInfo_Dic now;
    for (auto& [uid, info] : list(which))
        if (theirs.contains(uid)) now[uid] = info;
    for (auto& [uid, info] : theirs) {
        if (now.contains(uid)) continue;
        now[uid] = info;
        refreshed.erase(uid); // data that was requested earlier may be outdated
        refresh(uid);
    }
    set(which, std::move(now));
}

void SocialLists::UpdateFriendsAndBuddyCount() {
    if (hub().getCurrentUserId().empty()) return;
    int buddyCount = int(list(Buddies).size()), friendCount = int(list(Social).size());
    Json counts;
    if (buddyCount != SocialClass::Buddy_LastFriendCount) counts["bc"] = buddyCount;
    if (hub().isUserFbLoggedIn() && friendCount != SocialClass::Fb_LastFriendCount)
        counts["fc"] = friendCount;
    if (!counts.empty()) (hub().own(addresses().DEFAULT_DB_URL, "Y") / "P" / "sf").update(counts);
}

// --- Recent players, which the server stores for the account's other devices

void SocialLists::followRecentPlayers() {
    recent = ownNode("R").listen(this, [this](const Snapshot& value) { takeRecentPlayers(value); });
}

void SocialLists::takeRecentPlayers(const Snapshot& value) {
    if (!value.ok()) return recent.stop();
    if (recentUnderWay > 0) return; // this device is sending a newer list
    if (auto node = value.as<RecentNode>())
        set(Recent, FriendsInfoCollector::read(node->r));
    else if (!list(Recent).empty())
        UpdateFriendsOnServer();
}

void SocialLists::Manage_RecentPlayer(const std::string& uid, const BuddyInfo& met) {
    auto info = met;
    if (auto* known = infoOf(Recent, uid)) info.coins = known->coins;
    auto now = list(Recent);
    now.erase(uid);
    now[uid] = std::move(info);
    set(Recent, std::move(now));
    refreshed.erase(uid); // the match has changed the opponent's coins
    UpdateFriendsOnServer();
}

void SocialLists::UpdateFriendsOnServer() {
    if (hub().getCurrentUserId().empty()) return;
    ++recentUnderWay;
    ownNode("R").set(recordJson(RecentNode{FriendsInfoCollector::text(list(Recent))}),
                     {this, [this](bool) { --recentUnderWay; }});
}

// --- Friends at the social network who play the game

void SocialLists::takeSocialFriends(const std::vector<SocialProfile>& friends) {
    auto known = MyFB_ID::stored();
    auto now = list(Social);
    std::erase_if(known.fbidList, [&](auto& one) {
        bool isGone = std::ranges::find(friends, one.fbId, &SocialProfile::id) == friends.end();
        if (isGone) now.erase(one.userId);
        return isGone;
    });
    Prefs::FB_IDs = recordText(known);
    set(Social, std::move(now));
    for (auto& profile : friends) {
        auto found = std::ranges::find(known.fbidList, profile.id, &MyFB_ID::FbidList::fbId);
        if (found != known.fbidList.end() && infoOf(Social, found->userId)) continue;
        getUserIdFromMapping(profile.id,
                             {this, [this, profile, me = hub().getCurrentUserId()](std::string uid) {
                                  if (!uid.empty() && uid != me && me == hub().getCurrentUserId())
                                      addSocialFriend(profile, uid);
                              }});
    }
}

void SocialLists::addSocialFriend(const SocialProfile& profile, const std::string& uid) {
    auto known = MyFB_ID::stored();
    std::erase_if(known.fbidList, [&](auto& one) { return one.fbId == profile.id; });
    known.fbidList.push_back({profile.id, uid});
    Prefs::FB_IDs = recordText(known);

    auto now = list(Social);
    auto info = knownOf(uid);
    if (info.name.empty()) info = {.name = profile.name, .avatarId = profile.id};
    now[uid] = std::move(info);
    set(Social, std::move(now));
}

void SocialLists::ClearFbFriendsData() {
    Prefs::FB_IDs.remove();
    set(Social, {});
}
