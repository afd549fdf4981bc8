#include "backend/push/FriendMessages.h"

#include "backend/cloud/Cloud.h"
#include "backend/hub/Addresses.h"
#include "backend/hub/FirebaseHelper.h"
#include "backend/hub/RoomRecords.h"
#include "backend/push/FriendTokens.h"
#include "backend/push/TokenDocument.h"
#include "platform/Json.h"
#include "records/PushMessage.h"
#include "records/Relay.h"
#include "records/Room.h"
#include "shared/CommonUtill.h"
#include "shared/prefs/OnlinePrefs.h"
#include "shared/session/ChosenMatch.h"
#include "shared/session/PlayerIdentity.h"

namespace {

/// Returns the push relay's code for a challenge to the current kind of match.
const char* challengeCode(const ChosenMatch& match) {
    if (match.PrivateRoomType == Room::Pair) return "4";
    if (match.PrivateRoomType == Room::Teams) return "3";
    return match.IsCarrom() ? "1" : "2";
}

/// Returns a message from the player to a friend. The fields about a room are empty. The caller sets them if
/// the message concerns a room.
Relay::Request createRequest(const std::string& friendsId) {
    auto& chosen = chosenMatch();
    auto user = PlayerIdentity::UserData().value_or(AuthUser{});
    return {.callName = challengeCode(chosen), // the push relay reads this code only in invitations
            .appName = "Carrom",
            .uid = hub().getCurrentUserId(),
            .avtar = user.avatarId,
            .roomId = "",
            .matchFee = "",
            .userName = user.name,
            .freindUid = friendsId,
            .Coins = "0",
            .mode = std::string(nameOf(chosen.GameMode))};
}

/// Sends a push message to a friend. If the friend's stored push token is outdated, loads the new one and
/// tries again.
void PostChallengeRequest(const std::string& url, Relay::Request request, Reply<bool> done,
                          int triesLeft = 2) {
    auto friendsId = *request.freindUid;
    request.token = FriendTokens::tokenOf(friendsId);
    if (request.token == "") {
        auto onToken = [=](bool isKnown) {
            if (!isKnown) return done(false);
            PostChallengeRequest(url, request, done, triesLeft); // again, because the token is stored now
        };
        return FetchFriendsFcmToken(friendsId, {&hub(), onToken});
    }
    auto onReply = [=](HttpResponse reply) {
        auto response = readRecordText<Relay::Response>(reply.body).value_or(Relay::Response{});
        bool isTokenStale = !response.status && response.code == Relay::Response::StaleToken;
        if (isTokenStale) FriendTokens::set(friendsId, "");
        if (isTokenStale && triesLeft > 1) return PostChallengeRequest(url, request, done, triesLeft - 1);
        done(reply.ok() && response.status);
    };
    // The header has an effect only if the address isn't on the game's own server.
    cloud().send(
        {.url = url, .method = "POST", .headers = {{"Content-Type", "json"}}, .body = recordText(request)},
        {&hub(), onReply});
}

} // namespace

/// Loads a friend's push token from the server and stores it. Push messages to the friend need this token.
void FetchFriendsFcmToken(const std::string& uid, Reply<bool> done) {
    // `isPause` is true while the app is in the background.
    if (hub().getCurrentUserId().empty() || hub().isPause) return done(false);
    auto onDocument = [uid, done](Snapshot document) {
        auto token = document.as<TokenDocument>().value_or(TokenDocument{}).token;
        if (!token.empty()) FriendTokens::set(uid, token);
        done(!token.empty());
    };
    cloud().document(TokenDocument::Collection, uid).get({&hub(), onDocument});
}

void SendOnlinePresenceFCM(const std::string& friendsId, Reply<bool> done) {
    PostChallengeRequest(addresses().OnlineFcmNotification, createRequest(friendsId), done);
}

void SendFriendRequestFCM(const std::string& friendsId, Reply<bool> done) {
    PostChallengeRequest(addresses().FriendRequestFcmNotification, createRequest(friendsId), done);
}

void SendChallengeCancelFCM(const std::string& friendsId, const std::string& roomId, Reply<bool> done) {
    auto request = createRequest(friendsId);
    request.roomId = roomId;
    PostChallengeRequest(addresses().ChallengeCancelFcmNotification, request, done);
}

void ChallengedTo(const std::string& friendsId, Reply<bool> done, const std::string& roomId) {
    auto request = createRequest(friendsId);
    request.avtar = PlayerIdentity::getUserAvatarOld();
    request.roomId = roomId.empty() ? chosenMatch().RoomId : roomId;
    request.matchFee = std::to_string(chosenMatch().Selected_BetID);
    request.Coins = std::to_string(CommonUtill::getCoinFromBetId(chosenMatch().Selected_BetID).value_or(0));
    PostChallengeRequest(addresses().inviteFcmNotification, request, done);
}

DatabaseReference challengeRoom(const PushMessage& challenge) {
    constexpr int IdLength = 8; // a letter for the friend's team may follow
    return roomNode(challenge.privateRoomType(), challenge.roomId.substr(0, IdLength));
}

bool hasFreeSeat(const PushMessage& challenge, const std::optional<Room>& room) {
    if (!room || room->state != Room::Open) return false;
    bool isMember = room->slotOf(hub().getCurrentUserId()) >= 0;
    return !isMember && room->freeSlot(challenge.privateRoomType()) >= 0;
}
