#include "backend/links/DeepLinks.h"

#include "backend/cloud/Cloud.h"
#include "backend/hub/Addresses.h"
#include "backend/hub/FirebaseHelper.h"
#include "backend/hub/Linking.h"
#include "backend/links/InviteLinks.h"
#include "backend/push/ChallengePopup.h"
#include "backend/push/FriendMessages.h"
#include "backend/push/PushMessages.h"
#include "backend/push/roles.h"
#include "platform/Device.h"
#include "records/Room.h"
#include "shared/Url.h"
#include "shared/services/Answers.h"
#include "shared/services/PrivateRooms.h"
#include "shared/session/UserPrefs.h"
#include "shell/SceneManager.h"

namespace {

/// Seconds until the game tries again to read a room.
constexpr double RetrySeconds = 5;

bool isPlayingOnline() { return SceneManager::isAtOnlineMatch() && userPrefs().IsGameRunning; }

/// Returns whether the current scene is one of the start, or the lesson of a new player.
bool isBeforeFirstChoice() {
    auto& scene = SceneManager::GetCurrentSceneName();
    return scene == SceneManager::splashSceneName || scene == SceneManager::loginSceneName ||
           scene == SceneManager::TutorialSceneName;
}

/// Returns whether a message or question waits for the player's answer, such as the result of the last match.
bool isQuestionOpen() {
    return std::ranges::any_of(app().screens(),
                               [](auto* screen) { return dynamic_cast<PopupUi*>(screen) != nullptr; });
}

} // namespace

// --- Opening links and messages

void DeepLinks::open(const std::string& link) {
    App::Enter in(app()); // needed because links are also opened between two frames
    isOfflineToastDue = true;
    connectionListener.stop();
    pendingShortPath.clear();
    auto prefix = addresses().dynamicLinkUrl + "/";
    if (!link.starts_with(prefix)) return OnDynamicLink(link);
    // Removes everything after "?" or "#", because other apps append parameters to the links that they pass
    // on.
    pendingShortPath = link.substr(prefix.size(), link.find_first_of("?#", prefix.size()) - prefix.size());
    if (pendingShortPath.empty()) return;
    connectionListener = cloud().session.whenConnected(this, [this] { requestLongLink(); });
}

void DeepLinks::requestLongLink() {
    auto onReply = [this, requestedPath = pendingShortPath](HttpResponse reply) {
        bool isAnswered = reply.status != 0; // otherwise the next connection tries again
        if (requestedPath != pendingShortPath || !isAnswered) return;
        connectionListener.stop();
        pendingShortPath.clear();
        reply.ok() ? OnDynamicLink(reply.body)
                   : queueToast("Either_creator_has_left_the_room_or_the_Room_ID_is_wrong_FirebaseHelper");
    };
    cloud().send({.url = addresses().shortLinkService + "/" + urlComponent(pendingShortPath)},
                 {this, onReply});
}

void DeepLinks::OnDynamicLink(const std::string& link) {
    auto opened = Invitation::read(link);
    if (!opened) return;
    invitation = opened;
    sceneToLeave.reset();
}

void DeepLinks::open(const PushMessage& message) {
    if (message.type == PushMessage::RequestAccepted || message.type == PushMessage::CameOnline)
        friendsNews = message;
    else if (message.isChallenge() && Invitation::isRoomId(message.roomId))
        challenges.push_back(message);
}

void DeepLinks::removeMessages() {
    friendsNews.reset();
    while (!challenges.empty()) removeFirstChallenge();
}

// --- Leading the player there

void DeepLinks::frame() {
    if (!hasPendingLink()) {
        if (!sceneManager().isLeaving()) onHandled();
        return;
    }
    int scene = app().scenes().count();
    if (isPlayingOnline()) sceneToLeave = scene; // when the match ends, the same scene shows its result
    auto* rooms = find<PrivateRooms>();
    bool canLeave = rooms && !rooms->isJoining() && scene != sceneToLeave && !sceneManager().isLeaving() &&
                    !isBeforeFirstChoice() && !isQuestionOpen();
    if (!canLeave) return;
    if (cloud().session.isOffline() && std::exchange(isOfflineToastDue, false))
        queueToast("check_your_internet_and_try_again");
    // While a sign-in is under way, the player may have to choose between two accounts.
    bool isSignedIn =
        cloud().session.isConnected() && !hub().getCurrentUserId().empty() && !linking().isUnderWay();
    if (!isSignedIn) return;
    if (invitation)
        joinLinkedRoom();
    else if (!challenges.empty())
        openChallenge(challenges.front());
    else if (friendsNews && find<HomePager>())
        pushMessages().showFriendsPage(*std::exchange(friendsNews, {}));
}

void DeepLinks::joinLinkedRoom() {
    // If the player returns to a running match instead, there is no answer. The link then waits until they
    // have left the match.
    sceneToLeave = app().scenes().count();
    onHandled = {}; // home shows no popups in this visit, because the player is about to leave
    auto onAnswered = [this, joined = *invitation](bool isAnswered) {
        sceneToLeave.reset();
        // Without an answer, the next frame tries again. The player then keeps a seat that the server has
        // given them after the time limit.
        if (isAnswered && invitation == joined) invitation.reset();
    };
    onDynamicLinkProcessing(*invitation, {this, onAnswered});
}

void DeepLinks::openChallenge(const PushMessage& challenge) {
    // Reads the room first, to check that it has a free seat and to get its entry fee.
    if (!roomListener)
        roomListener = challengeRoom(challenge).listen(this, [this](auto& value) { challengedRoom = value; });
    if (!challengedRoom) return;
    if (!challengedRoom->ok()) { // the server has refused the request, but the friend may still be waiting
        challengedRoom.reset();
        return later("readRoomAgain", RetrySeconds, [this] { roomListener.stop(); });
    }
    auto room = challengedRoom->as<Room>();
    hasFreeSeat(challenge, room) ? offerChallenge(challenge, room->betId) : removeFirstChallenge();
}

/// Asks the player whether to accept a challenge. If the scene changes before the answer, asks again.
void DeepLinks::offerChallenge(const PushMessage& challenge, int betId) {
    auto onAnswer = [this, challenge](int isAccepted) {
        if (!isAccepted) SendChallengeCancelFCM(challenge.sId, challenge.roomId);
        if (!challenges.empty()) removeFirstChallenge(); // empty if another account has signed in
    };
    auto* scene = app().scenes().root(); // automatic players have none
    (scene ? *scene : *this).make<ChallengePopup>(challenge, betId).ShowPopup({this, onAnswer});
}

void DeepLinks::removeFirstChallenge() {
    challenges.pop_front();
    roomListener.stop();
    challengedRoom.reset();
}
