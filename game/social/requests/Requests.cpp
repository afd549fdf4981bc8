#include "social/requests/Requests.h"

#include "backend/cloud/Cloud.h"
#include "backend/hub/Addresses.h"
#include "backend/hub/CloudFunctions.h"
#include "backend/hub/FirebaseHelper.h"
#include "backend/push/FriendMessages.h"
#include "platform/Json.h"
#include "shared/services/Toasts.h"
#include "shared/session/PlayerIdentity.h"
#include "social/requests/FriendCalls.h"

void Requests::open() {
    auto uid = hub().getCurrentUserId();
    if (listening && uid == whose) return;
    whose = uid;
    take({}); // removes the friend requests of the previous account
    isFirstLook = true;
    listening = hub().own(addresses().BuddyUrl, "N").listen(this, [this](const Snapshot& value) {
        value.ok() ? take(value.as<TextMap<BuddyRequest>>().value_or(TextMap<BuddyRequest>()))
                   : listening.stop();
    });
}

void Requests::take(const TextMap<BuddyRequest>& now) {
    auto before = std::exchange(all, now);
    bool areKnown = std::exchange(isFirstLook, false);
    for (auto& [uid, request] : before)
        if (!all.contains(uid)) friendCalls().drop(FriendCall::Kind::BuddyRequest, uid);
    for (auto& [uid, request] : now) {
        auto* old = before.find(uid);
        bool isNew = request.type == BuddyRequest::Received && (!old || old->type != request.type);
        if (!isNew || areKnown) continue;
        friendCalls().show({.kind = FriendCall::Kind::BuddyRequest,
                            .uid = uid,
                            .name = request.name,
                            .avatarId = request.avatarId,
                            .answer = [this, uid](bool yes) {
                                auto* lists = find<FriendLists>();
                                bool isFull = yes && lists && !lists->CanAdd_MoreBuddy();
                                Buddy_Request_Accept_Reject(uid, yes, {});
                                return !isFull;
                            }});
    }
}

bool Requests::isAsked(const std::string& uid) const {
    auto* request = all.find(uid);
    return request && request->type == BuddyRequest::Sent;
}

void Requests::Send_Buddy_Request(const std::string& uid, const std::string& name,
                                  const std::string& avatarId, Reply<bool> sent) {
    auto take = [uid, name, sent](Snapshot reply) {
        bool isSent = isDone(reply, name);
        if (isSent && outcomeOf(reply).m == BuddyRequest::AreBuddies) tellOfNewBuddy(uid, name);
        sent(isSent);
    };
    cloud().call("addNotications",
                 {{"sName", PlayerIdentity::MyName()},
                  {"sAv", PlayerIdentity::PlayerAvatarId()},
                  {"rUid", uid},
                  {"rName", name},
                  {"rAv", avatarId}},
                 {this, take});
}

void Requests::Buddy_Request_Accept_Reject(const std::string& uid, bool accept, Reply<bool> done) {
    auto* lists = find<FriendLists>();
    if (accept && lists && !lists->CanAdd_MoreBuddy()) {
        showToast("purchase_buddy_limit_reached");
        return done(false);
    }
    auto* request = all.find(uid);
    auto take = [uid, accept, name = request ? request->name : "", done](Snapshot reply) {
        bool isAnswered = isDone(reply, name);
        if (isAnswered && accept) tellOfNewBuddy(uid, name);
        done(isAnswered);
    };
    cloud().call("friendRequestAcceptedAndRejected", {{"sUid", uid}, {"s", accept ? 1 : 0}}, {this, take});
}

bool Requests::isDone(const Snapshot& reply, const std::string& name) {
    if (!reply.ok())
        showToast(reply.error() == Session::Offline ? "check_your_internet_and_try_again"
                                                    : "Try_After_sometime");
    auto outcome = outcomeOf(reply);
    if (outcome.m == BuddyRequest::ListIsFull) showToast("purchase_buddy_limit_reached");
    if (outcome.m == BuddyRequest::OtherListIsFull)
        showToast("X_has_no_place_for_another_buddy", {{"X_Name", name}});
    if (outcome.m == BuddyRequest::TooMany) showToast("Too_many_requests_wait");
    return outcome.s;
}

void Requests::tellOfNewBuddy(const std::string& uid, const std::string& name) {
    showToast("You_and_X_are_friends_now_FirebaseHelper", {{"X_Id", name}});
    SendFriendRequestFCM(uid);
}
