#pragma once

#include "platform/Reply.h"
#include "platform/Signal.h"
#include "records/BuddyInfo.h"

/// The lists of players whom this one knows.
enum class FriendList { Social, Buddies, Requests, Recent };

/// Who they are, as far as the device knows.
class FriendLists {
public:
    virtual ~FriendLists() = default;
    /// In the list's order: user ids, each with what its row shows.
    virtual const BuddyInfo_Dic& list(FriendList which) const = 0;
    /// Null for who isn't in it.
    const BuddyInfo* infoOf(FriendList which, const std::string& uid) const { return list(which).find(uid); }
    bool isSocialFriend(const std::string& uid) const { return infoOf(FriendList::Social, uid); }
    bool isBuddy(const std::string& uid) const { return infoOf(FriendList::Buddies, uid); }
    /// Whether a slot is free.
    virtual bool CanAdd_MoreBuddy() const = 0;
    /// 0 away, 1 there, 2 in a match.
    virtual int presenceOf(const std::string& uid) const = 0;
    /// How many friends are there and free for a match. Whom he has only met is none.
    int friendsOnline() const {
        int count = 0;
        for (auto& [uid, info] : list(FriendList::Social)) count += presenceOf(uid) == 1;
        for (auto& [uid, info] : list(FriendList::Buddies))
            count += presenceOf(uid) == 1 && !isSocialFriend(uid);
        return count;
    }
    /// One of the lists, or what it says of somebody.
    Event<FriendList> onChange;
};

/// Remembers whom the player meets in online matches.
class RecentPlayers {
public:
    virtual ~RecentPlayers() = default;
    /// He comes to the end of the list, also when he was in it. Where there is no room the first one goes.
    virtual void Manage_RecentPlayer(const std::string& uid, const BuddyInfo& met) = 0;
};

/// Requests to become buddies.
class BuddyRequests {
public:
    virtual ~BuddyRequests() = default;
    /// This player has asked him, and he hasn't answered yet.
    virtual bool isAsked(const std::string& uid) const = 0;
    virtual void Send_Buddy_Request(const std::string& uid, const std::string& name,
                                    const std::string& avatarId, Reply<bool> sent) = 0;
    virtual void Buddy_Request_Accept_Reject(const std::string& uid, bool accept, Reply<bool> done) = 0;
};
