#include "records/BuddyRequest.h"
#include "records/PurchaseableItems.h"
#include "server/account/Accounts.h"
#include "server/account/Cards.h"
#include "server/match/Search.h"
#include "server/numbers/ConfiguredData.h"
#include "server/numbers/ServerData.h"
#include "server/records/Function.h"
#include "server/rewards/Tasks.h"

#include <algorithm>

// Functions for buddy requests. A request is stored with both players. The receiver has it until they answer.
// The sender keeps it for a week, even after a refusal, unless the players become buddies. So senders don't
// learn of a refusal, and can't repeat the request at once.

namespace {

/// Limits for the buddy requests that wait for one player, and for those that one player has sent.
constexpr size_t MostReceived = 50, MostSent = 50;

Path buddiesPath(const std::string& uid) { return {"buddy", "B", uid}; }
Path requestsPath(const std::string& uid) { return {"buddy", "N", uid}; }

bool areBuddies(Change& change, const std::string& one, const std::string& other) {
    return !change.get(buddiesPath(one) / other).is_null();
}

bool hasRequested(Change& change, const std::string& sender, const std::string& receiver) {
    return change.read<BuddyRequest>(requestsPath(receiver) / sender).type == BuddyRequest::Received;
}

bool isListFull(Change& change, const std::string& uid) {
    auto slots = change.read<SocialBuddies>(Accounts::friendSlotsOf({uid}));
    int slotCount = slots.freeBuddies + slots.extraBuddies; // old accounts may have no slots of their own yet
    return int(change.get(buddiesPath(uid)).size()) >=
           (slotCount > 0 ? slotCount : change.data.configured->max_buddy_count);
}

void storeRequest(Change& change, const std::string& owner, const std::string& other, const char* type) {
    auto user = Cards::userOf(change, other);
    change.set(requestsPath(owner) / other, recordJson(BuddyRequest{.name = user.name,
                                                                    .avatarId = user.avatarId,
                                                                    .requestTime = std::to_string(change.now),
                                                                    .type = type}));
}

/// Deletes the buddy requests that the player has sent and that have expired. Returns how many sent requests
/// are left.
size_t countSent(Change& change, const std::string& uid) {
    size_t count = 0;
    for (auto& [other, request] : change.read<TextMap<BuddyRequest>>(requestsPath(uid))) {
        if (request.type != BuddyRequest::Sent) continue;
        if (request.isExpired(change.now))
            change.set(requestsPath(uid) / other, nullptr);
        else
            ++count;
    }
    return count;
}

/// Makes room for another buddy request if too many wait for the player. Deletes the one whose sender has
/// played least, because a script can create any number of guests.
void makeRoom(Change& change, const std::string& uid) {
    std::vector<std::string> senders;
    for (auto& [other, request] : change.read<TextMap<BuddyRequest>>(requestsPath(uid)))
        if (request.type == BuddyRequest::Received) senders.push_back(other);
    if (senders.size() < MostReceived) return;
    auto experienceOf = [&](auto& sender) { return Accounts::experienceOf(change, sender); };
    auto leastExperienced = std::ranges::min_element(senders, {}, experienceOf);
    change.set(requestsPath(uid) / *leastExperienced, nullptr);
}

Json reply(BuddyRequest::Outcome outcome) {
    bool isSuccess = outcome < BuddyRequest::ListIsFull; // all later outcomes are errors
    return {{"s", isSuccess}, {"m", outcome}};
}

/// Makes two players buddies and returns `success`. Returns an error if one of them has no free slot.
Json befriend(Change& change, const std::string& uid, const std::string& other,
              BuddyRequest::Outcome success) {
    if (isListFull(change, uid)) return reply(BuddyRequest::ListIsFull);
    if (isListFull(change, other)) return reply(BuddyRequest::OtherListIsFull);
    for (auto& [one, another] : {std::pair(uid, other), std::pair(other, uid)}) {
        change.set(buddiesPath(one) / another, change.now);
        change.set(requestsPath(one) / another, nullptr);
        Tasks::count(change, one, TaskEntity::Buddies);
    }
    return reply(success);
}

} // namespace

/// Sends a buddy request to another player. The client also sends the caller's name and avatar, but the
/// server uses those of the account.
Json addNotications(Change& change, const Caller& caller, const Json& arguments) {
    auto other = readOrRefuse<std::string>(Tree::member(arguments, "rUid"));
    // "default/E" contains the profiles of all players.
    if (!Path::isPiece(other) || other == caller.uid || change.get({"default", "E", other}).is_null())
        throw Refusal("there is no such player");
    if (Accounts::isAutomatic(change, other)) throw Refusal("automatic players have no buddies");
    if (areBuddies(change, caller.uid, other)) return reply(BuddyRequest::AreBuddies);
    if (hasRequested(change, other, caller.uid))
        return befriend(change, caller.uid, other, BuddyRequest::AreBuddies);
    if (isListFull(change, caller.uid)) return reply(BuddyRequest::ListIsFull);

    size_t sent = countSent(change, caller.uid);
    if (!change.get(requestsPath(caller.uid) / other).is_null()) return reply(BuddyRequest::Done);
    if (sent >= MostSent) return reply(BuddyRequest::TooMany);
    // A rate limit for requests to this player, because each one causes work for the player's client.
    if (!Accounts::takeFromRateLimit(change, caller.uid, "asks " + other))
        throw Refusal("too many buddy requests for this player");
    makeRoom(change, other);
    storeRequest(change, other, caller.uid, BuddyRequest::Received);
    storeRequest(change, caller.uid, other, BuddyRequest::Sent);
    return reply(BuddyRequest::Done);
}

/// Accepts or declines a buddy request. "sUid" is its sender, and "s" is 0 if the caller declines.
Json friendRequestAcceptedAndRejected(Change& change, const Caller& caller, const Json& arguments) {
    auto sender = readOrRefuse<std::string>(Tree::member(arguments, "sUid"));
    bool accepts = readOrRefuse<int>(Tree::member(arguments, "s")) != 0;
    if (!Path::isPiece(sender)) throw Refusal("the id is invalid");
    // The player may have accepted the request on another device already.
    if (accepts && areBuddies(change, caller.uid, sender)) return reply(BuddyRequest::Done);
    if (!hasRequested(change, sender, caller.uid)) {
        if (accepts) throw Refusal("there is no buddy request from this player");
        return reply(BuddyRequest::Done);
    }
    if (accepts) return befriend(change, caller.uid, sender, BuddyRequest::Done);
    change.set(requestsPath(caller.uid) / sender, nullptr);
    return reply(BuddyRequest::Done);
}
