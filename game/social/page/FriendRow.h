#pragma once

#include "records/BuddyInfo.h"
#include "shared/LongList.h"
#include "shared/Portrait.h"

/// One player on the friends' page.
class FriendRow : public LongListRow {
public:
    enum class Kind { Social, Request, Buddy, Recent };
    enum class Presence { Away, There, Busy };

    FriendRow();

    void tell(const std::string& uid, Kind kind, const BuddyInfo& info, const Portrait& portrait,
              int presence);

    std::string uid;
    BuddyInfo info;

    Prop<Kind> what{*this, "what"};
    Prop<Presence> presence{*this, "presence"};
    Picture ProfilePic{*this, "ProfilePic"}, frameImg{*this, "frameImg"};
    Text Name{*this, "Name"}, presenceText{*this, "presenceText"}, coins{*this, "coins"};
    /// All of it: shows who he is.
    Button card{*this, "card"};
    /// Of a request.
    Button AcceptBtn{*this, "AcceptBtn"}, RejectBtn{*this, "RejectBtn"};
    /// Challenges him, or `asks` him to become a friend.
    Button actionBtn{*this, "actionBtn"};
    Text actionText{*this, "actionText"};
    Prop<bool> asks{*this, "asks"};

private:
    void ShowPresence(Presence now);
    bool canBeAsked() const;
    void OnClickAction();
    void Accept_Reject(bool accept);
    void SendRequest();
};
