#pragma once

#include "shared/Portrait.h"
#include "shared/services/Friends.h"
#include "social/lists/OthersPresence.h"

#include <array>
#include <set>

struct SocialProfile;

/// Owns the player's lists of friends, friend requests and recent players. They come from the server and the
/// social network. The device stores a copy for a start without a connection. Listeners are notified of
/// changes at most once a frame.
class SocialLists : public Object, public FriendLists, public RecentPlayers {
public:
    SocialLists();

    const BuddyInfo_Dic& list(FriendList which) const override { return editableList(which); }
    bool CanAdd_MoreBuddy() const override;
    /// Without a connection, all players count as offline.
    int presenceOf(const std::string& uid) const override {
        return isConnected ? presence.presenceOf(uid) : 0;
    }
    void Manage_RecentPlayer(const std::string& uid, const BuddyInfo& opponent) override;

    /// Returns the account's limit for buddies or recent players.
    static int limitOf(FriendList which);
    /// Requests a player's name, appearance and coins, unless they were already requested since the device
    /// connected.
    void refreshPlayer(const std::string& uid);
    /// Returns whether one of the recent players is a person, not an automatic player. Players whose data
    /// isn't loaded yet are requested, and count as automatic until then.
    bool hasMetPeople();
    BuddyInfo knownInfo(const std::string& uid) const;
    /// Returns a player's portrait. It includes the avatar and frame that the player has equipped, once these
    /// are loaded.
    Portrait portraitOf(const std::string& uid, const std::string& avatarId) const;

    // Both functions follow the lists of the account that is signed in now.

    void listenToBuddies();
    void listenToRecentPlayers();
    /// Deletes all lists from this device.
    void ClearData();

private:
    void started() override;
    void frame() override;

    BuddyInfo_Dic& editableList(FriendList which) const;
    void setList(FriendList which, BuddyInfo_Dic newList);
    void storeList(FriendList which);

    void replaceList(FriendList which, const BuddyInfo_Dic& serverList);
    void receiveRecentPlayers(const Snapshot& value);
    void UpdateFriendsOnServer();
    void UpdateFriendsAndBuddyCount();

    void receiveSocialFriends(const std::vector<SocialProfile>& friends);
    void addSocialFriend(const SocialProfile& profile, const std::string& uid);
    void ClearFbFriendsData();

    mutable std::array<std::optional<BuddyInfo_Dic>, 4> lists;
    std::set<FriendList> changedLists;
    OthersPresence presence{*this};
    std::set<std::string> requestedPlayers;
    std::map<std::string, TextMap<int>> playerAssets;
    std::set<std::string> realPlayers; ///< ids of all loaded players except automatic ones
    Subscription buddiesListener, requestsListener, recentListener, connectionListener;
    bool isConnected = false;
    bool areBuddiesKnown = false; ///< true if the server has sent them in this run
    int pendingUploads = 0;
};
