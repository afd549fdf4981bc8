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

constexpr FriendList AllLists[] = {Social, Buddies, Requests, Recent};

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
    std::string players; ///< the list, in the format of the preferences

    template <class Me> static inline const Field<Me> fields[] = {{"r", &Me::players}};
};

/// Names of the player's nodes in the database of friends.
constexpr const char *BuddiesNode = "B", *RequestsNode = "N", *RecentPlayersNode = "R";

DatabaseReference ownNode(const char* name) { return hub().ownRecord(addresses().BuddyUrl, name); }

} // namespace

SocialLists::SocialLists() {
    // Other classes find this object by each of these three types.
    provide<FriendLists>(*this);
    provide<RecentPlayers>(*this);
    provide(*this);
    presence.onChange.connect(this, [this](const std::string& uid) {
        for (auto which : AllLists)
            if (infoOf(which, uid)) changedLists.insert(which); // `frame` notifies the listeners
    });
}

void SocialLists::started() {
    connectionListener = cloud().session.listenToInfo("connected", this, [this](const Snapshot& isUp) {
        isConnected = isUp.as<bool>().value_or(false);
        if (isConnected) requestedPlayers.clear();          // their data may have changed meanwhile
        changedLists = {Social, Buddies, Requests, Recent}; // without a connection, all players seem offline
    });
    facebook().onFriendsListed.connect(this, [this](auto& friends) { receiveSocialFriends(friends); });
    facebook().onLogout.connect(this, [this] { ClearFbFriendsData(); });
    // When the account's limit for recent players is known, `setList` shortens the list to that limit.
    statsSync().pass_Event.connect(this, [this] { setList(Recent, list(Recent)); });
}

void SocialLists::frame() {
    if (changedLists.empty()) return;
    std::vector<std::string> uids;
    // `presence` tracks only a limited number of players, so the most important lists are first.
    for (auto which : {Buddies, Recent, Requests, Social})
        for (auto& [uid, info] : list(which)) {
            uids.push_back(uid);
            if (info.name.empty()) refreshPlayer(uid);
        }
    presence.track(uids);
    auto reportedLists = std::exchange(changedLists, {}); // listeners may change lists again
    for (auto which : reportedLists) onChange(which);
}

// --- Stored lists

BuddyInfo_Dic& SocialLists::editableList(FriendList which) const {
    auto& list = lists[size_t(which)];
    if (!list) list = FriendsInfoCollector::read(prefOf(which));
    return *list;
}

void SocialLists::setList(FriendList which, BuddyInfo_Dic newList) {
    // Removes the oldest entries from the list of recent players if it exceeds the account's limit. For
    // buddies, the server enforces the limit.
    int limit = SocialClass::CanAdd_Recent_Count; // 0 if not known yet
    bool isLimited = which == Recent && limit > 0;
    while (isLimited && int(newList.size()) > limit) {
        std::string oldestUid = newList.begin()->first; // a copy, because `erase` destroys the entry
        newList.erase(oldestUid);
    }
    if (newList == editableList(which)) return;
    editableList(which) = std::move(newList);
    storeList(which);
}

void SocialLists::storeList(FriendList which) {
    auto& list = editableList(which);
    prefOf(which) = list.empty() ? "" : FriendsInfoCollector::text(list);
    changedLists.insert(which); // `frame` then notifies the listeners
    // The server stores how many friends the player has. Several changes are reported together.
    constexpr double ReportDelay = 3;
    bool isCounted = which == Social || which == Buddies;
    if (areBuddiesKnown && isCounted && !isPending("UpdateFriendsAndBuddyCount"))
        later("UpdateFriendsAndBuddyCount", ReportDelay, [this] { UpdateFriendsAndBuddyCount(); });
}

BuddyInfo SocialLists::knownInfo(const std::string& uid) const {
    for (auto which : AllLists)
        if (auto* info = infoOf(which, uid))
            return {.coins = info->coins, .name = info->name, .avatarId = info->avatarId};
    return {};
}

int SocialLists::limitOf(FriendList which) {
    bool isRecent = which == Recent;
    int accountLimit = isRecent ? SocialClass::CanAdd_Recent_Count : SocialClass::CanAdd_Buddy_Count;
    int defaultLimit = isRecent ? SocialClass::Max_Recent_Count : SocialClass::Max_Buddy_Count;
    return accountLimit > 0 ? accountLimit : defaultLimit;
}

bool SocialLists::CanAdd_MoreBuddy() const { return int(list(Buddies).size()) < limitOf(Buddies); }

void SocialLists::refreshPlayer(const std::string& uid) {
    if (hub().getCurrentUserId().empty()) return;
    bool isFirstRequest = requestedPlayers.insert(uid).second;
    if (!isFirstRequest) return;
    auto onReply = [this, uid](std::optional<PublicRecord> record) {
        if (!record) return;
        playerAssets[uid] = record->stats.UserAssets; // the equipped items, for the portrait
        // An automatic player is played by the server.
        if (!record->isAutomatic) realPlayers.insert(uid);
        for (auto which : AllLists) {
            auto* info = editableList(which).find(uid);
            if (!info) continue;
            auto before = *info;
            info->name = record->name;
            info->avatarId = record->avatarId;
            info->coins = std::to_string(std::max(0ll, record->stats.multiplayerStats.totalCoins));
            if (*info != before)
                storeList(which);
            else
                changedLists.insert(which); // the portrait may have changed
        }
    };
    getPublicRecord(uid, {this, onReply});
}

bool SocialLists::hasMetPeople() {
    bool hasMet = false;
    for (auto& [uid, info] : list(Recent)) {
        // Only the public record shows whether this opponent is a real person. Until the record is loaded,
        // the opponent counts as an automatic player.
        refreshPlayer(uid);
        hasMet |= realPlayers.contains(uid);
    }
    return hasMet;
}

Portrait SocialLists::portraitOf(const std::string& uid, const std::string& avatarId) const {
    auto found = playerAssets.find(uid);
    return ::portraitOf({.avatarId = avatarId,
                         .equippedAssets = found == playerAssets.end() ? TextMap<int>() : found->second});
}

void SocialLists::ClearData() {
    for (auto* listener : {&buddiesListener, &requestsListener, &recentListener}) listener->stop();
    for (auto which : AllLists) setList(which, {});
    for (auto* row : {&Prefs::FB_IDs.row, &Prefs::RequestSentList.row, &SocialClass::CanAdd_Buddy_Count.row,
                      &SocialClass::CanAdd_Recent_Count.row})
        removePref(*row);
    requestedPlayers.clear();
    areBuddiesKnown = false;
}

// --- Updates from the server

void SocialLists::listenToBuddies() {
    lists = {}; // another account may have signed in, so the preferences are read again
    changedLists = {Social, Buddies, Requests, Recent};
    buddiesListener = ownNode(BuddiesNode).listen(this, [this](const Snapshot& value) {
        // After an error, the server sends no further values.
        if (!value.ok()) return buddiesListener.stop();
        areBuddiesKnown = true;
        BuddyInfo_Dic serverList;
        if (auto ids = value.as<TextMap<Json>>())
            for (auto& [uid, since] : *ids) serverList[uid] = knownInfo(uid);
        replaceList(Buddies, serverList);
    });
    requestsListener = ownNode(RequestsNode).listen(this, [this](const Snapshot& value) {
        constexpr const char* SentByPlayer = "2";
        if (!value.ok()) return requestsListener.stop();
        BuddyInfo_Dic serverList;
        if (auto all = value.as<BuddyInfo_Dic>())
            for (auto& [uid, info] : *all)
                if (info.requestType != SentByPlayer) serverList[uid] = info;
        replaceList(Requests, serverList);
    });
}

/// Replaces a list by the server's version. Players who were already in the list keep their position.
void SocialLists::replaceList(FriendList which, const BuddyInfo_Dic& serverList) {
    BuddyInfo_Dic newList;
    for (auto& [uid, info] : list(which))
        if (serverList.contains(uid)) newList[uid] = info;
    for (auto& [uid, info] : serverList) {
        if (newList.contains(uid)) continue;
        newList[uid] = info;
        requestedPlayers.erase(uid); // data that was requested earlier may be outdated
        refreshPlayer(uid);
    }
    setList(which, std::move(newList));
}

void SocialLists::UpdateFriendsAndBuddyCount() {
    if (hub().getCurrentUserId().empty()) return;
    int buddyCount = int(list(Buddies).size()), friendCount = int(list(Social).size());
    // "bc" is the number of buddies, and "fc" the number of friends at the social network. The server's
    // current numbers are `Buddy_LastFriendCount` and `Fb_LastFriendCount`.
    Json counts;
    if (buddyCount != SocialClass::Buddy_LastFriendCount) counts["bc"] = buddyCount;
    if (hub().isUserFbLoggedIn() && friendCount != SocialClass::Fb_LastFriendCount)
        counts["fc"] = friendCount;
    // In the account's statistics ("Y"), the record "P/sf" has the sizes and limits of the friend lists.
    auto friendSlots = hub().ownRecord(addresses().DEFAULT_DB_URL, "Y") / "P" / "sf";
    if (!counts.empty()) friendSlots.update(counts);
}

// --- Recent players, which the server stores for the account's other devices

void SocialLists::listenToRecentPlayers() {
    recentListener = ownNode(RecentPlayersNode).listen(this, [this](const Snapshot& value) {
        receiveRecentPlayers(value);
    });
}

void SocialLists::receiveRecentPlayers(const Snapshot& value) {
    if (!value.ok()) return recentListener.stop();
    if (pendingUploads > 0) return; // this device is sending a newer list
    if (auto node = value.as<RecentNode>())
        setList(Recent, FriendsInfoCollector::read(node->players));
    else if (!list(Recent).empty())
        UpdateFriendsOnServer();
}

void SocialLists::Manage_RecentPlayer(const std::string& uid, const BuddyInfo& opponent) {
    auto info = opponent; // has no coins, so the last known amount is used
    if (auto* known = infoOf(Recent, uid)) info.coins = known->coins;
    auto newList = list(Recent);
    newList.erase(uid); // else the player would keep their old position, instead of moving to the end
    newList[uid] = std::move(info);
    setList(Recent, std::move(newList));
    requestedPlayers.erase(uid); // the match has changed the opponent's coins
    UpdateFriendsOnServer();     // sends the list of recent players
}

void SocialLists::UpdateFriendsOnServer() {
    if (hub().getCurrentUserId().empty()) return;
    ++pendingUploads;
    ownNode(RecentPlayersNode)
        .set(recordJson(RecentNode{FriendsInfoCollector::text(list(Recent))}),
             {this, [this](bool) { --pendingUploads; }});
}

// --- Friends at the social network who play the game

void SocialLists::receiveSocialFriends(const std::vector<SocialProfile>& friends) {
    auto accounts = MyFB_ID::stored(); // the game accounts of friends at the social network
    auto newList = list(Social);
    // Removes players who are no longer friends at the social network.
    std::erase_if(accounts.fbidList, [&](auto& entry) {
        bool isGone = std::ranges::find(friends, entry.fbId, &SocialProfile::id) == friends.end();
        if (isGone) newList.erase(entry.userId);
        return isGone;
    });
    Prefs::FB_IDs = recordText(accounts);
    setList(Social, std::move(newList));
    for (auto& profile : friends) {
        auto found = std::ranges::find(accounts.fbidList, profile.id, &MyFB_ID::FbidList::fbId);
        bool isListed = found != accounts.fbidList.end() && infoOf(Social, found->userId);
        if (isListed) continue;
        auto onUserId = [this, profile, ownId = hub().getCurrentUserId()](std::string uid) {
            // The player may have changed to another account meanwhile.
            bool isSameAccount = ownId == hub().getCurrentUserId();
            if (!uid.empty() && uid != ownId && isSameAccount) addSocialFriend(profile, uid);
        };
        // Finds the game account of this friend.
        getUserIdFromMapping(profile.id, {this, onUserId});
    }
}

void SocialLists::addSocialFriend(const SocialProfile& profile, const std::string& uid) {
    auto accounts = MyFB_ID::stored(); // the game accounts of friends at the social network
    std::erase_if(accounts.fbidList, [&](auto& entry) { return entry.fbId == profile.id; });
    accounts.fbidList.push_back({profile.id, uid});
    Prefs::FB_IDs = recordText(accounts);

    auto newList = list(Social);
    auto info = knownInfo(uid);
    // A player who is in no other list gets the name and the picture of the social network.
    if (info.name.empty()) info = {.name = profile.name, .avatarId = profile.id};
    newList[uid] = std::move(info);
    setList(Social, std::move(newList));
}

void SocialLists::ClearFbFriendsData() {
    Prefs::FB_IDs.remove();
    setList(Social, {});
}
