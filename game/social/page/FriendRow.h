#pragma once

#include "records/BuddyInfo.h"
#include "shared/LongList.h"
#include "shared/Portrait.h"

/// A row for one player in a list of friends.
class FriendRow : public LongListRow {
public:
    enum class Kind { Social, Request, Buddy, Recent };
    enum class Presence { Away, There, Busy };

    FriendRow();

    void setPlayer(const std::string& uid, Kind kind, const BuddyInfo& info, const Portrait& portrait,
                   int presence);

    std::string uid;
    BuddyInfo info;

    Prop<Kind> what{*this, "what"};
    Prop<Presence> presence{*this, "presence"};
    Picture ProfilePic{*this, "ProfilePic"}, frameImg{*this, "frameImg"};
    Text Name{*this, "Name"}, presenceText{*this, "presenceText"}, coins{*this, "coins"};
    /// Covers the whole row. A press opens the player's card.
    Button card{*this, "card"};
    /// Only visible for friend requests.
    Button AcceptBtn{*this, "AcceptBtn"}, RejectBtn{*this, "RejectBtn"};
    /// Challenges the player, or sends a friend request if `asks` is true.
    Button actionBtn{*this, "actionBtn"};
    Text actionText{*this, "actionText"};
    Prop<bool> asks{*this, "asks"};

private:
    void ShowPresence(Presence newPresence);
    bool canSendRequest() const;
    void OnClickAction();
    void Accept_Reject(bool accept);
    void SendRequest();
};
