#include "social/requests/Requests.h"

#include "backend/cloud/Cloud.h"
#include "backend/hub/Addresses.h"
#include "backend/hub/CloudFunctions.h"
#include "backend/hub/FirebaseHelper.h"
#include "backend/push/FriendMessages.h"
#include "platform/Json.h"
#include "shared/services/Toasts.h"
#include "shared/session/PlayerIdentity.h"
#include "shared/time/Countdown.h"
#include "social/requests/FriendNotifications.h"

void Requests::listen() {
    auto uid = hub().getCurrentUserId();
    if (requestsListener && uid == accountId) return;
    accountId = uid;
    receiveRequests({}); // removes the friend requests of the previous account
    isFirstUpdate = true;
    // The node "N" contains the requests that the player has received or sent.
    requestsListener = hub().ownRecord(addresses().BuddyUrl, "N").listen(this, [this](const Snapshot& value) {
        // After an error, the server sends no further values. `listen` can then start a new listener.
        if (!value.ok()) return requestsListener.stop();
        receiveRequests(value.as<TextMap<BuddyRequest>>().value_or(TextMap<BuddyRequest>()));
    });
}

void Requests::receiveRequests(const TextMap<BuddyRequest>& newRequests) {
    auto oldRequests = std::exchange(requests, newRequests);
    bool isInitial = isFirstUpdate; // the first update has only old requests, for which no card is shown
    isFirstUpdate = false;
    for (auto& [uid, request] : oldRequests)
        if (!requests.contains(uid))
            friendNotifications().remove(FriendNotification::Kind::BuddyRequest, uid);
    for (auto& [uid, request] : newRequests) {
        auto* old = oldRequests.find(uid);
        bool isNew = request.type == BuddyRequest::Received && (!old || old->type != request.type);
        if (!isNew || isInitial) continue;
        friendNotifications().show({.kind = FriendNotification::Kind::BuddyRequest,
                                    .uid = uid,
                                    .name = request.name,
                                    .avatarId = request.avatarId,
                                    .answer = [this, uid](bool isAccepted) {
                                        auto* lists = find<FriendLists>();
                                        bool isFull = isAccepted && lists && !lists->CanAdd_MoreBuddy();
                                        Buddy_Request_Accept_Reject(uid, isAccepted, {});
                                        return !isFull; // else the card stays open
                                    }});
    }
}

bool Requests::isRequestPending(const std::string& uid) const {
    auto* request = requests.find(uid);
    return request && request->type == BuddyRequest::Sent && !request->isExpired(serverNow());
}

void Requests::Send_Buddy_Request(const std::string& uid, const std::string& name,
                                  const std::string& avatarId, Reply<bool> done) {
    auto onReply = [uid, name, done](Snapshot reply) {
        bool isSent = checkReply(reply, name);
        // If the other player had sent a request, too, both are buddies now.
        if (isSent && outcomeOf(reply).statusCode == BuddyRequest::AreBuddies) announceNewBuddy(uid, name);
        done(isSent);
    };
    // The fields are the names, avatars and ids of the sender ("s") and the receiver ("r").
    cloud().call("addNotications",
                 {{"sName", PlayerIdentity::MyName()},
                  {"sAv", PlayerIdentity::PlayerAvatarId()},
                  {"rUid", uid},
                  {"rName", name},
                  {"rAv", avatarId}},
                 {this, onReply});
}

void Requests::Buddy_Request_Accept_Reject(const std::string& uid, bool accept, Reply<bool> done) {
    auto* lists = find<FriendLists>();
    if (accept && lists && !lists->CanAdd_MoreBuddy()) {
        showToast("purchase_buddy_limit_reached");
        return done(false);
    }
    auto* request = requests.find(uid);
    auto onReply = [uid, accept, name = request ? request->name : "", done](Snapshot reply) {
        bool isAnswered = checkReply(reply, name);
        if (isAnswered && accept) announceNewBuddy(uid, name);
        done(isAnswered);
    };
    // "sUid" is the player who sent the request, and "s" the answer.
    cloud().call("friendRequestAcceptedAndRejected", {{"sUid", uid}, {"s", accept ? 1 : 0}}, {this, onReply});
}

bool Requests::checkReply(const Snapshot& reply, const std::string& name) {
    if (!reply.ok())
        showToast(reply.error() == Session::Offline ? "check_your_internet_and_try_again"
                                                    : "Try_After_sometime");
    auto outcome = outcomeOf(reply);
    if (outcome.statusCode == BuddyRequest::ListIsFull) showToast("purchase_buddy_limit_reached");
    if (outcome.statusCode == BuddyRequest::OtherListIsFull)
        showToast("X_has_no_place_for_another_buddy", {{"X_Name", name}});
    if (outcome.statusCode == BuddyRequest::TooMany) showToast("Too_many_requests_wait");
    return outcome.isSuccess;
}

void Requests::announceNewBuddy(const std::string& uid, const std::string& name) {
    showToast("You_and_X_are_friends_now_FirebaseHelper", {{"X_Id", name}});
    SendFriendRequestFCM(uid);
}
