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
#include "match/roles.h"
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
bool isAtStartOrLesson() {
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
    App::Enter in(app());     // needed because links are also opened between two frames
    isOfflineToastDue = true; // each link may show the toast once
    connectionListener.stop();
    pendingShortPath.clear();
    auto shortLinkPrefix = addresses().dynamicLinkUrl + "/";
    bool isShortLink = link.starts_with(shortLinkPrefix);
    if (!isShortLink) return OnDynamicLink(link);
    // The server exchanges the short link's path for the long link. Other apps may have appended parameters.
    auto pathStart = shortLinkPrefix.size(), pathEnd = link.find_first_of("?#", pathStart);
    pendingShortPath = link.substr(pathStart, pathEnd - pathStart);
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
    busyScene.reset();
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
        if (!sceneManager().isLeaving()) onHandled(); // only the first call has an effect
        return;
    }
    int scene = app().scenes().count(); // identifies the current scene
    if (isPlayingOnline()) {
        busyScene = scene; // links also wait during the match's result, in the same scene
        // An open question would cover the board. It is asked again after the match.
        if (question) question->destroy();
    }
    auto* rooms = find<PrivateRooms>();
    bool canLeave = rooms && !rooms->isJoining() && scene != busyScene && !sceneManager().isLeaving() &&
                    !isAtStartOrLesson() && !isQuestionOpen();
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
    // The link isn't opened again in this scene before the server's answer. If the player returns to a
    // running match instead, there is no answer, and the link waits until they have left the match.
    busyScene = app().scenes().count();
    onHandled = {}; // home shows no popups in this visit, because the player is about to leave
    auto onAnswered = [this, joined = *invitation](bool isAnswered) {
        busyScene.reset();
        // Without an answer, the next frame joins again. If the server has given the player a seat meanwhile,
        // they keep it.
        if (isAnswered && invitation == joined) invitation.reset();
    };
    onDynamicLinkProcessing(*invitation, {this, onAnswered});
}

/// Called in each frame until the player is asked about the challenge, or the challenge is removed.
void DeepLinks::openChallenge(const PushMessage& challenge) {
    // Reads the room first, to check that it has a free seat and to get its entry fee.
    if (!roomListener)
        roomListener = challengeRoom(challenge).listen(this, [this](auto& value) { challengedRoom = value; });
    if (!challengedRoom) return;
    if (!challengedRoom->ok()) { // the server has refused the request, but the friend may still be waiting
        challengedRoom.reset();
        auto readAgain = [this] { roomListener.stop(); }; // the next frame then starts a new listener
        return later("readRoomAgain", RetrySeconds, readAgain);
    }
    auto room = challengedRoom->as<Room>();
    hasFreeSeat(challenge, room) ? offerChallenge(challenge, room->betId) : removeFirstChallenge();
}

/// Asks the player whether to accept a challenge. The question closes together with the scene. Without an
/// answer, the challenge stays in `challenges`, so `frame` asks again in the next scene.
void DeepLinks::offerChallenge(const PushMessage& challenge, int betId) {
    auto onAnswer = [this, challenge](int isAccepted) {
        if (!isAccepted) SendChallengeCancelFCM(challenge.sId, challenge.roomId);
        if (!challenges.empty()) removeFirstChallenge(); // empty if another account has signed in
    };
    auto* scene = app().scenes().root(); // automatic players have none
    question = &(scene ? *scene : *this).make<ChallengePopup>(challenge, betId);
    question->ShowPopup({this, onAnswer});
    if (auto* match = find<MatchHud>()) match->handlePopup(*question); // pauses a match against the computer
}

void DeepLinks::removeFirstChallenge() {
    challenges.pop_front();
    roomListener.stop();
    challengedRoom.reset();
}
