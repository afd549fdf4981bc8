#include "platform/Numbers.h"
#include "records/BuddyRequest.h"
#include "records/PurchaseableItems.h"
#include "server/account/Accounts.h"
#include "server/account/Cards.h"
#include "server/match/Search.h"
#include "server/numbers/ConfiguredData.h"
#include "server/numbers/ServerData.h"
#include "server/records/Function.h"
#include "server/rewards/Tasks.h"
#include "time/Spans.h"

#include <algorithm>

// Functions for buddy requests. A request is stored with both players. The receiver has it until they answer.
// The sender keeps it for a week, even after a refusal, unless the players become buddies. So senders don't
// learn of a refusal, and can't repeat the request at once.

namespace {

constexpr int64_t SentTime = 7 * Span::Day;
/// Limits for the buddy requests that wait for one player, and for those that one player has sent.
constexpr size_t MostReceived = 50, MostSent = 50;

Path buddiesOf(const std::string& uid) { return {"buddy", "B", uid}; }
Path requestsOf(const std::string& uid) { return {"buddy", "N", uid}; }

bool areBuddies(Change& change, const std::string& one, const std::string& other) {
    return !change.get(buddiesOf(one) / other).is_null();
}

bool hasAsked(Change& change, const std::string& asker, const std::string& asked) {
    return change.read<BuddyRequest>(requestsOf(asked) / asker).type == BuddyRequest::Received;
}

bool isFull(Change& change, const std::string& uid) {
    auto slots = change.read<SocialBuddies>(Accounts::statsOf({uid}) / "P" / "sf");
    int places = slots.freeBuddies + slots.extraBuddies; // old accounts may have no slots of their own yet
    return int(change.get(buddiesOf(uid)).size()) >=
           (places > 0 ? places : change.data.configured->max_buddy_count);
}

void keep(Change& change, const std::string& holder, const std::string& other, const char* type) {
    auto user = Cards::userOf(change, other);
    change.set(requestsOf(holder) / other, recordJson(BuddyRequest{.name = user.name,
                                                                   .avatarId = user.avatarId,
                                                                   .requestTime = std::to_string(change.now),
                                                                   .type = type}));
}

/// Deletes the buddy requests that the player has sent and that have expired. Returns how many sent requests
/// are left.
size_t countSent(Change& change, const std::string& uid) {
    size_t count = 0;
    for (auto& [other, request] : change.read<TextMap<BuddyRequest>>(requestsOf(uid))) {
        if (request.type != BuddyRequest::Sent) continue;
        bool isForgotten = numberOf<int64_t>(request.requestTime).value_or(0) + SentTime < change.now;
        isForgotten ? change.set(requestsOf(uid) / other, nullptr) : void(++count);
    }
    return count;
}

/// Makes room for another buddy request if too many wait for the player. Deletes the one whose sender has
/// played least, because a script can create any number of guests.
void makeRoom(Change& change, const std::string& uid) {
    std::vector<std::string> askers;
    for (auto& [other, request] : change.read<TextMap<BuddyRequest>>(requestsOf(uid)))
        if (request.type == BuddyRequest::Received) askers.push_back(other);
    if (askers.size() >= MostReceived)
        change.set(requestsOf(uid) /
                       *std::ranges::min_element(
                           askers, {}, [&](auto& asker) { return Accounts::experienceOf(change, asker); }),
                   nullptr);
}

Json outcome(BuddyRequest::Outcome what) { return {{"s", what < BuddyRequest::ListIsFull}, {"m", what}}; }

/// Makes two players buddies and returns `done`. Returns an error if one of them has no free slot.
Json befriend(Change& change, const std::string& uid, const std::string& other, BuddyRequest::Outcome done) {
    if (isFull(change, uid)) return outcome(BuddyRequest::ListIsFull);
    if (isFull(change, other)) return outcome(BuddyRequest::OtherListIsFull);
    for (auto& [one, another] : {std::pair(uid, other), std::pair(other, uid)}) {
        change.set(buddiesOf(one) / another, change.now);
        change.set(requestsOf(one) / another, nullptr);
        Tasks::count(change, one, TaskEntity::Buddies);
    }
    return outcome(done);
}

} // namespace

/// Sends a buddy request to another player. The client also sends the caller's name and avatar, but the
/// server uses those of the account.
Json addNotications(Change& change, const Caller& caller, const Json& arguments) {
    auto other = readOrRefuse<std::string>(Tree::member(arguments, "rUid"));
    if (!Path::isPiece(other) || other == caller.uid || change.get({"default", "E", other}).is_null())
        throw Refusal("there is no such player");
    if (Accounts::isAutomatic(change, other)) throw Refusal("automatic players have no buddies");
    if (areBuddies(change, caller.uid, other)) return outcome(BuddyRequest::AreBuddies);
    if (hasAsked(change, other, caller.uid))
        return befriend(change, caller.uid, other, BuddyRequest::AreBuddies);
    if (isFull(change, caller.uid)) return outcome(BuddyRequest::ListIsFull);

    size_t sent = countSent(change, caller.uid);
    if (!change.get(requestsOf(caller.uid) / other).is_null()) return outcome(BuddyRequest::Done);
    if (sent >= MostSent) return outcome(BuddyRequest::TooMany);
    // A rate limit, because each buddy request causes work for the other player's client.
    if (!Accounts::takeFromRateLimit(change, caller.uid, "asks " + other))
        throw Refusal("too many buddy requests for this player");
    makeRoom(change, other);
    keep(change, other, caller.uid, BuddyRequest::Received);
    keep(change, caller.uid, other, BuddyRequest::Sent);
    return outcome(BuddyRequest::Done);
}

Json friendRequestAcceptedAndRejected(Change& change, const Caller& caller, const Json& arguments) {
    auto asker = readOrRefuse<std::string>(Tree::member(arguments, "sUid"));
    bool accepts = readOrRefuse<int>(Tree::member(arguments, "s")) != 0;
    if (!Path::isPiece(asker)) throw Refusal("the id is invalid");
    // The player may have accepted the request on another device already.
    if (accepts && areBuddies(change, caller.uid, asker)) return outcome(BuddyRequest::Done);
    if (!hasAsked(change, asker, caller.uid)) {
        if (accepts) throw Refusal("there is no buddy request from this player");
        return outcome(BuddyRequest::Done);
    }
    if (accepts) return befriend(change, caller.uid, asker, BuddyRequest::Done);
    change.set(requestsOf(caller.uid) / asker, nullptr);
    return outcome(BuddyRequest::Done);
}
