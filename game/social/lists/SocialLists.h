#pragma once

#include "shared/Portrait.h"
#include "shared/services/Friends.h"
#include "social/lists/OthersPresence.h"

#include <array>
#include <set>

struct SocialProfile;

/// Holds the lists: what the server and the social network say, and what the device remembers of that for a
/// start without them. Whoever shows them hears of a change once a frame.
class SocialLists : public Object, public FriendLists, public RecentPlayers {
public:
    SocialLists();

    const BuddyInfo_Dic& list(FriendList which) const override { return held(which); }
    bool CanAdd_MoreBuddy() const override;
    /// Without a line nobody is known to be there.
    int presenceOf(const std::string& uid) const override { return isConnected ? presence.of(uid) : 0; }
    void Manage_RecentPlayer(const std::string& uid, const BuddyInfo& met) override;

    /// How many buddies or recent players the account has places for.
    static int placesIn(FriendList which);
    /// Reads what there is to see of somebody, once for each line: his name, his looks and his coins.
    void refresh(const std::string& uid);
    BuddyInfo knownOf(const std::string& uid) const;
    /// With what he has put on, as far as that has been read.
    Portrait portraitOf(const std::string& uid, const std::string& avatarId) const;

    // Of the account that is signed in now.

    void followBuddies();
    void followRecentPlayers();
    /// Forgets them on this device.
    void ClearData();

private:
    void started() override;
    void frame() override;

    BuddyInfo_Dic& held(FriendList which) const;
    void set(FriendList which, BuddyInfo_Dic now);
    void store(FriendList which);

    void takeNode(FriendList which, const BuddyInfo_Dic& theirs);
    void takeRecentPlayers(const Snapshot& value);
    void UpdateFriendsOnServer();
    void UpdateFriendsAndBuddyCount();

    void takeSocialFriends(const std::vector<SocialProfile>& friends);
    void addSocialFriend(const SocialProfile& profile, const std::string& uid);
    void ClearFbFriendsData();

    mutable std::array<std::optional<BuddyInfo_Dic>, 4> lists;
    std::set<FriendList> news;
    OthersPresence presence{*this};
    std::set<std::string> refreshed;
    std::map<std::string, TextMap<int>> worn;
    Listening buddies, requests, recent, connection;
    bool isConnected = false;
    bool areBuddiesKnown = false; ///< by the server's word, not from the last run
    int recentUnderWay = 0;
};
