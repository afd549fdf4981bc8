#include "social/page/FriendRow.h"

#include "backend/cloud/Cloud.h"
#include "backend/hub/FirebaseHelper.h"
#include "platform/Numbers.h"
#include "records/AuthUser.h"
#include "rooms/friends/FriendMatches.h"
#include "rules/ConstantsMp.h"
#include "shared/Formatter.h"
#include "shared/services/Friends.h"
#include "shared/services/PlayerCards.h"
#include "shared/services/Toasts.h"

FriendRow::FriendRow() {
    card.onClick = [this] {
        if (auto* cards = find<PlayerCards>())
            cards->ShowCard({.uid = uid, .name = info.name, .avatarId = info.avatarId});
    };
    AcceptBtn.onClick = [this] { Accept_Reject(true); };
    RejectBtn.onClick = [this] { Accept_Reject(false); };
    actionBtn.onClick = [this] { OnClickAction(); };
    hide();
}

void FriendRow::setPlayer(const std::string& newUid, Kind kind, const BuddyInfo& newInfo,
                          const Portrait& portrait, int newPresence) {
    if (uid != newUid) // the buttons may still be disabled by a request to the previous player
        for (auto* button : {&AcceptBtn, &RejectBtn, &actionBtn}) button->interactable = true;
    uid = newUid;
    what = kind;
    info = newInfo;
    ProfilePic.source = portrait.avatar;
    frameImg.source = portrait.frame;
    Name = shortName(info.name);
    auto coinCount = numberOf<int64_t>(info.coins).value_or(0);
    // While the device is offline, 0 can mean that the amount is unknown, so no amount is shown.
    coins = !coinCount && cloud().session.isOffline() ? ""
            : kind == Kind::Buddy                     ? Formatter::FullNumber(coinCount)
                                                      : Formatter::AbbreviateNumber(coinCount);
    ShowPresence(newPresence == ConstantsMp::PRESENCE_AT_HOME      ? Presence::There
                 : newPresence == ConstantsMp::PRESENCE_IN_A_MATCH ? Presence::Busy
                                                                   : Presence::Away);
    bool isRequest = kind == Kind::Request;
    AcceptBtn.show(isRequest);
    RejectBtn.show(isRequest);
    actionBtn.show(!isRequest && presence != Presence::Busy);
    asks = canSendRequest(); // true if `actionBtn` sends a friend request instead of a challenge
    actionText.term(asks ? "BUDDY" : "Challenge_now");
}

void FriendRow::ShowPresence(Presence newPresence) {
    presence = newPresence;
    presenceText.term(newPresence == Presence::There  ? "Online"
                      : newPresence == Presence::Busy ? "Busy"
                                                      : "Offline");
}

/// Returns whether the row offers to send a friend request instead of a challenge. Neither player may be a
/// guest, because a guest's account is lost with the device.
bool FriendRow::canSendRequest() const {
    using enum FriendList;
    auto* lists = find<FriendLists>();
    if (what != Kind::Recent || !find<BuddyRequests>() || !lists || !lists->CanAdd_MoreBuddy()) return false;
    bool isGuest = !hub().isUserFbLoggedIn() && !hub().isUserAppleLoggedIn();
    // Despite its name, `isBuddy` tells how the other player is signed in.
    bool isOtherGuest = info.isBuddy == AuthUser::Guest;
    bool isFriend = lists->isBuddy(uid) || lists->isSocialFriend(uid);
    bool hasRequested = lists->infoOf(Requests, uid) != nullptr;
    return !isGuest && !isOtherGuest && !isFriend && !hasRequested;
}

void FriendRow::OnClickAction() {
    if (canSendRequest()) return SendRequest();
    if (auto* matches = find<FriendMatches>())
        matches->ChallengeTo({uid, info.name, numberOf<int64_t>(info.coins)});
}

void FriendRow::SendRequest() {
    auto& requests = *find<BuddyRequests>();
    if (requests.isRequestPending(uid))
        return showToast("You_have_already_sent_friend_request_to_this_user_OpponetStatsPopup");
    actionBtn.interactable = false;
    requests.Send_Buddy_Request(uid, info.name, info.avatarId,
                                {this, [this, requestedUid = uid](bool isSent) {
                                     showToast(isSent ? "Friend_Request_sent" : "Try_After_sometime");
                                     // The row may show another player by now.
                                     if (uid == requestedUid) actionBtn.interactable = true;
                                 }});
}

/// Accepts or declines a friend request. Its sender then disappears from the list of requests.
void FriendRow::Accept_Reject(bool accept) {
    auto* requests = find<BuddyRequests>();
    if (!requests) return;
    auto enableButtons = [this](bool isEnabled) {
        for (auto* button : {&AcceptBtn, &RejectBtn}) button->interactable = isEnabled;
    };
    enableButtons(false);
    auto onReply = [this, enableButtons, requestedUid = uid](bool) {
        bool isSameRow = uid == requestedUid; // a row is reused for another player when the list scrolls
        if (isSameRow) enableButtons(true);
    };
    requests->Buddy_Request_Accept_Reject(uid, accept, {this, onReply});
}
