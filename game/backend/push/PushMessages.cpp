#include "backend/push/PushMessages.h"

#include "backend/links/DeepLinks.h"
#include "backend/push/roles.h"
#include "backend/social/FacebookHandler.h"
#include "records/Invitation.h"
#include "shared/services/Answers.h"
#include "shared/services/Friends.h"
#include "shared/services/PlayerCards.h"
#include "shared/session/ChosenMatch.h"
#include "shell/SceneManager.h"
#include "shell/home/HomePage.h"

namespace {

void showSenderMessage(const char* term, const PushMessage& message) {
    queueToast(term, {{"X_Name", message.sName}});
}

} // namespace

PushMessages::PushMessages() {
    provide<PushMessages>(*this);
    inbox.onMessage.connect(this, [this](auto& message) { showFcmMessages(message); });
}

/// Shows a message from another player, or reacts to it if the player has tapped its notification (`opened`).
void PushMessages::showFcmMessages(const PushMessage& message) {
    bool isValidId = Path::isPiece(message.sId); // the sender's user id
    if (!isValidId || isBlocked(message.sId)) return;
    reloadFriendsIfUnknown(message.sId);
    if (message.opened) return deepLinks().open(message);
    if (message.type == PushMessage::ChallengeDeclined) handleDeclined(message);
    if (message.type == PushMessage::RequestAccepted)
        showSenderMessage("X_has_accepted_your_friend_request_FirebaseHelper", message);
    auto* popup = find<ChallengeSlideIn>();
    if (popup && message.isChallenge() && Invitation::isRoomId(message.roomId))
        popup->ShowChallengePopup(message);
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
