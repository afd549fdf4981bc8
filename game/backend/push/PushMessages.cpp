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

void tell(const char* term, const PushMessage& about) { showAnswer(term, {{"X_Name", about.sName}}); }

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

void PushMessages::showFcmMessages(const PushMessage& message, Reply<bool> stays) {
    if (!Path::isPiece(message.sId) || isBlocked(message.sId)) return stays(true);
    lookForFriend(message.sId);
    bool isAccepted = message.type == PushMessage::RequestAccepted;
    if (!message.opened && message.type == PushMessage::ChallengeDeclined) tellDeclined(message);
    if (!message.opened && isAccepted) tell("X_has_accepted_your_friend_request_FirebaseHelper", message);
    if (SceneManager::isAtOnlineMatch() && userPrefs().IsGameRunning) return stays(true);

    if (message.opened && (isAccepted || message.type == PushMessage::CameOnline)) showFriendsPage(message);
    if (message.isChallenge() && Invitation::isRoomId(message.roomId)) {
        if (message.opened) return follow(message, stays);
        slideIn(message);
    }
    stays(true);
}

/// Loads the list of friends again if the sender isn't in it. The sender may have just joined the social
/// network.
void PushMessages::lookForFriend(const std::string& uid) {
    constexpr double Pause = 5; // a limit, because strangers may send any number of messages
    auto* lists = find<FriendLists>();
    if (!lists || lists->isSocialFriend(uid) || lists->isBuddy(uid) || !facebook().isFbLoggedIn()) return;
    if (!isPending("GetFriendsPlayingGame"))
        later("GetFriendsPlayingGame", Pause, [] { facebook().GetFriendsPlayingGame(); });
}

void PushMessages::slideIn(const PushMessage& challenge) {
    auto* match = find<GameManager>();
    if (match && match->isCelebrated())
        return later("slideIn", 0.5, [this, challenge] { slideIn(challenge); });
    if (auto* popup = find<ChallengeSlideIn>()) popup->ShowChallengePopup(challenge);
}

void PushMessages::tellDeclined(const PushMessage& message) {
    // Compares only the beginning of `message.roomId`, because a letter for the friend's team may follow the
    // room's id.
    auto& roomId = chosenMatch().RoomId;
    if (!SceneManager::isAtOnlineMatch() || roomId.empty() || !message.roomId.starts_with(roomId)) return;
    InviteFriendList_Toast.erase(message.sId);
    if (InviteFriendList.erase(message.sId)) tell("X_has_rejected_the_challenge_FirebaseHelper", message);
}

void PushMessages::showFriendsPage(const PushMessage& message) {
    auto* lists = find<FriendLists>();
    if (auto* page = find<FriendsPage>()) {
        bool isNewBuddy = message.type == PushMessage::RequestAccepted;
        if (!isNewBuddy && lists && lists->isSocialFriend(message.sId))
            page->OnlyFBList();
        else if (isNewBuddy || (lists && lists->isBuddy(message.sId)))
            page->OnlyBuddyList();
    }
    later("LoadFriendList", 0.01, [] {
        if (auto* pager = find<HomePager>()) pager->LerpToPage(TabNumber::Friends);
    });
}

/// Asks the player whether to accept a challenge. Reads the room first, to check that it has a free seat and
/// to get its entry fee.
void PushMessages::follow(const PushMessage& challenge, Reply<bool> stays) {
    roomOf(challenge).get(
        ask<Snapshot>(this, {Constants::LOGIN_TIMEOUT_DURATION}, [=, this](const Snapshot& value) {
            auto room = value.as<Room>();
            hasPlace(challenge, room) ? showCoomPopup(challenge, room->betId, stays) : stays(true);
        }));
}

void PushMessages::showCoomPopup(const PushMessage& challenge, int betId, Reply<bool> stays) {
    auto* scene = app().scenes().root();
    auto fee = CommonUtill::getCoinFromBetId(betId).value_or(0);
    auto& popup = (scene ? *scene : *this).make<ChallengePopup>(challenge.sName, fee);
    popup.ShowPopup({this, [=](int yes) {
                         stays(!yes);
                         if (yes)
                             joinRoom(challenge.roomId, challenge.privateRoomType(), betId);
                         else
                             SendChallengeCancelFCM(challenge.sId, challenge.roomId);
                     }});
}
