#pragma once

#include "platform/Controls.h"
#include "platform/List.h"
#include "records/BuddyInfo.h"
#include "shared/Portrait.h"

/// One player on the friends' page. It shows one after another as the list moves.
class FriendRow : public Row {
public:
    enum class Kind { Social, Request, Buddy, Recent };
    enum class Presence { Away, There, Busy };

    FriendRow();

    /// Takes another player over; or none.
    void setPlayer(const std::string& uid);
    void tell(Kind kind, const BuddyInfo& info, const Portrait& portrait, int presence);

    std::string uid;
    BuddyInfo info;

    /// Its place in the list, in design pixels; it glides to another one.
    Prop<double> top{*this, "top"};
    Prop<bool> glides{*this, "glides"};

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
