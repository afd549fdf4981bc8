#include "backend/push/PushMessages.h"

#include "backend/cloud/Cloud.h"
#include "backend/links/InviteLinks.h"
#include "backend/push/ChallengePopup.h"
#include "backend/push/FriendMessages.h"
#include "backend/push/roles.h"
#include "backend/social/FacebookHandler.h"
#include "match/GameManager.h"
#include "records/Invitation.h"
#include "records/Room.h"
#include "shared/CommonUtill.h"
#include "shared/Constants.h"
#include "shared/services/Answers.h"
#include "shared/services/Friends.h"
#include "shared/services/PlayerCards.h"
#include "shared/session/ChosenMatch.h"
#include "shared/session/UserPrefs.h"
#include "shell/SceneManager.h"
#include "shell/home/HomePage.h"
#include "shell/waiting/Ask.h"

namespace {

void showSenderMessage(const char* term, const PushMessage& message) {
    queueToast(term, {{"X_Name", message.sName}});
}

} // namespace

PushMessages::PushMessages() {
    provide<PushMessages>(*this);
    inbox.onMessage.connect(this, [this](auto& message) { OnMessageReceived(message); });
}

void PushMessages::OnMessageReceived(const PushMessage& message) {
    if (SceneManager::GetCurrentSceneName() == SceneManager::splashSceneName)
        fcmData = message;
    else
        showFcmMessages(message);
}

/// Shows a message from another player, or reacts to it if the player has tapped its notification (`opened`).
/// `onHandled` gets false if the player accepts a challenge, otherwise true.
void PushMessages::showFcmMessages(const PushMessage& message, Reply<bool> onHandled) {
    bool isValidId = Path::isPiece(message.sId); // the sender's user id
    if (!isValidId || isBlocked(message.sId)) return onHandled(true);
    reloadFriendsIfUnknown(message.sId);
    bool isRequestAccepted = message.type == PushMessage::RequestAccepted;
    if (!message.opened && message.type == PushMessage::ChallengeDeclined) handleDeclined(message);
    if (!message.opened && isRequestAccepted)
        showSenderMessage("X_has_accepted_your_friend_request_FirebaseHelper", message);
    bool isPlayingOnline = SceneManager::isAtOnlineMatch() && userPrefs().IsGameRunning;
    if (isPlayingOnline) return onHandled(true); // a challenge must not interrupt the match

    if (message.opened && (isRequestAccepted || message.type == PushMessage::CameOnline))
        showFriendsPage(message);
    if (message.isChallenge() && Invitation::isRoomId(message.roomId)) {
        if (message.opened) return offerChallenge(message, onHandled);
        showChallenge(message); // its popup handles the player's answer, so nothing waits for the answer here
    }
    onHandled(true);
}

/// Loads the list of friends again if the sender isn't in it. The sender may have just joined the social
/// network.
void PushMessages::reloadFriendsIfUnknown(const std::string& uid) {
    constexpr double ReloadDelay = 5; // a limit, because strangers may send any number of messages
    auto* lists = find<FriendLists>();
    if (!lists || lists->isSocialFriend(uid) || lists->isBuddy(uid) || !facebook().isFbLoggedIn()) return;
    if (!isPending("GetFriendsPlayingGame"))
        later("GetFriendsPlayingGame", ReloadDelay, [] { facebook().GetFriendsPlayingGame(); });
}

void PushMessages::showChallenge(const PushMessage& challenge) {
    auto* match = find<GameManager>();
    if (match && match->isShowingEnd())
        return later("slideIn", 0.5, [this, challenge] { showChallenge(challenge); });
    if (auto* popup = find<ChallengeSlideIn>()) popup->ShowChallengePopup(challenge);
}

/// Shows that a friend has declined the player's invitation to the current room.
void PushMessages::handleDeclined(const PushMessage& message) {
    // Compares only the beginning of `message.roomId`, because a letter for the friend's team may follow the
    // room's id.
    auto& roomId = chosenMatch().RoomId;
    if (!SceneManager::isAtOnlineMatch() || roomId.empty() || !message.roomId.starts_with(roomId)) return;
    // `InviteFriendList` has all invited friends, and `InviteFriendList_Toast` those without an answer.
    InviteFriendList_Toast.erase(message.sId);
    if (InviteFriendList.erase(message.sId))
        showSenderMessage("X_has_rejected_the_challenge_FirebaseHelper", message);
}

/// Opens the home screen's page of friends. It shows only the list that contains the sender: friends at the
/// social network, or buddies.
void PushMessages::showFriendsPage(const PushMessage& message) {
    auto* lists = find<FriendLists>();
    if (auto* page = find<FriendsPage>()) {
        bool isNewBuddy = message.type == PushMessage::RequestAccepted;
        if (!isNewBuddy && lists && lists->isSocialFriend(message.sId))
            page->OnlyFBList();
        else if (isNewBuddy || (lists && lists->isBuddy(message.sId)))
            page->OnlyBuddyList();
    }
    // Scrolls to the page in the next frame. "LoadFriendList" is only the name of this delayed call.
    later("LoadFriendList", 0.01, [] {
        if (auto* pager = find<HomePager>()) pager->LerpToPage(TabNumber::Friends);
    });
}

/// Asks the player whether to accept a challenge. Reads the room first, to check that it has a free seat and
/// to get its entry fee.
void PushMessages::offerChallenge(const PushMessage& challenge, Reply<bool> onHandled) {
    challengeRoom(challenge).get(
        ask<Snapshot>(this, {Constants::LOGIN_TIMEOUT_DURATION}, [=, this](const Snapshot& value) {
            auto room = value.as<Room>();
            hasFreeSeat(challenge, room) ? showCoomPopup(challenge, room->betId, onHandled) : onHandled(true);
        }));
}

/// Asks the player whether to accept a challenge. Then joins the room, or tells the friend about the refusal.
void PushMessages::showCoomPopup(const PushMessage& challenge, int betId, Reply<bool> onHandled) {
    auto* scene = app().scenes().root(); // the popup closes together with the scene
    auto fee = CommonUtill::getCoinFromBetId(betId).value_or(0);
    auto& popup = (scene ? *scene : *this).make<ChallengePopup>(challenge.sName, fee);
    popup.ShowPopup({this, [=](int isAccepted) {
                         onHandled(!isAccepted); // false if the player joins the room
                         if (isAccepted)
                             joinRoom(challenge.roomId, challenge.privateRoomType(), betId);
                         else
                             SendChallengeCancelFCM(challenge.sId, challenge.roomId);
                     }});
}
