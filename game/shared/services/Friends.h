#pragma once

#include "platform/Reply.h"
#include "platform/Signal.h"
#include "records/BuddyInfo.h"

/// The app's lists of other players: friends from the social network, buddies, received buddy requests, and
/// recently met players.
enum class FriendList { Social, Buddies, Requests, Recent };

/// Provides the player's friend lists, which are stored on the device.
class FriendLists {
public:
    virtual ~FriendLists() = default;
    /// Returns a list of players in display order. The keys are user ids, and the values have the data that
    /// screens show for each player.
    virtual const BuddyInfo_Dic& list(FriendList kind) const = 0;
    /// Returns the data of a player in a list, or null if the list doesn't contain the player.
    const BuddyInfo* infoOf(FriendList kind, const std::string& uid) const { return list(kind).find(uid); }
    bool isSocialFriend(const std::string& uid) const { return infoOf(FriendList::Social, uid); }
    bool isBuddy(const std::string& uid) const { return infoOf(FriendList::Buddies, uid); }
    /// Returns whether the player has a free slot for another buddy.
    virtual bool CanAdd_MoreBuddy() const = 0;
    /// Returns a player's status: 0 for offline, 1 for online, 2 for in a match.
    virtual int presenceOf(const std::string& uid) const = 0;
    /// Returns the number of friends who are online and not in a match. Recent players don't count as
    /// friends.
    int friendsOnline() const {
        int count = 0;
        for (auto& [uid, info] : list(FriendList::Social)) count += presenceOf(uid) == 1;
        for (auto& [uid, info] : list(FriendList::Buddies))
            count += presenceOf(uid) == 1 && !isSocialFriend(uid);
        return count;
    }
    /// Sent when a list changes, or the data of a player in it.
    Event<FriendList> onChange;
};

/// Manages the list of other players whom the player has met in online matches.
class RecentPlayers {
public:
    virtual ~RecentPlayers() = default;
    /// Adds another player to the end of the list. A player who is already in the list is moved to its end.
    /// If the list is full, its first player is removed.
    virtual void Manage_RecentPlayer(const std::string& uid, const BuddyInfo& player) = 0;
};

/// Sends and answers requests to become buddies.
class BuddyRequests {
public:
    virtual ~BuddyRequests() = default;
    /// Returns whether the player on this device has sent a request to this user, and the user hasn't
    /// answered yet.
    virtual bool isRequestPending(const std::string& uid) const = 0;
    virtual void Send_Buddy_Request(const std::string& uid, const std::string& name,
                                    const std::string& avatarId, Reply<bool> sent) = 0;
    virtual void Buddy_Request_Accept_Reject(const std::string& uid, bool accept, Reply<bool> done) = 0;
};
