#include "server/requests/Relay.h"

#include "records/AuthUser.h"
#include "records/Invitation.h"
#include "records/PushMessage.h"
#include "records/Relay.h"
#include "records/Room.h"
#include "records/UserStats_Node.h"
#include "server/account/Accounts.h"
#include "server/match/Rooms.h"
#include "time/Spans.h"

namespace {

constexpr size_t MostMessages = 20;

/// Maps a request's path and `callName` to the type of the push message. An empty `callName` matches any.
constexpr struct Kind {
    std::string_view path, callName;
    const char* type;
} kinds[] = {
    {"/CarromNotification/Online", "", PushMessage::CameOnline},
    {"/CarromNotification/FriendRequest", "", PushMessage::RequestAccepted},
    {"/CarromNotification/ChallengeRejected", "", PushMessage::ChallengeDeclined},
    {"/CarromNotification/Invite", "1", PushMessage::ClassicChallenge},
    {"/CarromNotification/Invite", "2", PushMessage::VariantChallenge},
    {"/CarromNotification/Invite", "3", PushMessage::FourSeatChallenge},
    {"/CarromNotification/Invite", "4", PushMessage::PairChallenge},
};

/// Creates the push message for a request. The sender's data comes from the caller's account, whatever the
/// request claims.
PushMessage messageOf(Change& change, const Caller& caller, std::string_view path,
                      const Relay::Request& request) {
    auto* kind = std::ranges::find_if(kinds, [&](auto& candidate) {
        return candidate.path == path &&
               (candidate.callName.empty() || candidate.callName == request.callName);
    });
    if (kind == std::end(kinds)) throw Refusal("the relay has no such message");

    auto sender = change.read<AuthUser>({"default", "E", caller.uid});
    bool hasSocialPortrait = sender.avatarId == "0";
    PushMessage message{kind->type, caller.uid, sender.name,
                        hasSocialPortrait ? sender.fbId : sender.avatarId};
    if (message.isChallenge() || message.type == PushMessage::ChallengeDeclined) {
        message.roomId = request.roomId.value_or("");
        if (!Invitation::isRoomId(message.roomId)) throw Refusal("a message names no room");
    }
    if (message.isChallenge()) {
        auto bet = Invitation::betIdOf(request.matchFee.value_or(""));
        if (!bet) throw Refusal("a challenge names no bet");
        message.entryFee = std::to_string(*bet);
    }
    return message;
}

/// Puts a message into a player's inbox. It replaces the sender's previous message of the same type.
///
/// If the inbox is full, the message of the least experienced sender is deleted. So a player can't fill the
/// inbox with messages of many guest accounts.
void deliver(Change& change, const Path& inbox, const PushMessage& message) {
    std::vector<std::string> others;
    for (auto& [id, old] : change.read<TextMap<PushMessage>>(inbox))
        if (old.sId == message.sId && old.type == message.type)
            change.set(inbox / id, nullptr);
        else
            others.push_back(id);
    if (others.size() >= MostMessages) {
        auto experienceOfSender = [&](auto& id) {
            return Accounts::experienceOf(change, change.read<PushMessage>(inbox / id).sId);
        };
        auto leastImportant = std::ranges::min_element(others, {}, experienceOfSender);
        change.set(inbox / *leastImportant, nullptr);
    }
    // Devices use the id to recognise messages that they already have, so each id must be unique.
    change.set(inbox / (std::to_string(change.now) + "-" + std::to_string(change.random.next() >> 32)),
               recordJson(message));
}

constexpr int Delivered = 200, TooManyMessages = 429;
PlainReply reply(int code) { return {code, recordText(Relay::Response{code == Delivered, code})}; }

} // namespace

PlainReply relayMessage(Change& change, const Caller& caller, const PlainRequest& plainRequest) {
    if (caller.uid.empty()) throw Refusal("nobody is signed in");
    auto request = readOrRefuse<Relay::Request>(plainRequest.json());
    auto message = messageOf(change, caller, plainRequest.path, request);
    auto receiver = request.freindUid.value_or("");
    if (!Path::isPiece(receiver)) throw Refusal("a message names no friend");
    auto buddiesSince = change.read<int64_t>({"buddy", "B", receiver, caller.uid});
    if (message.type == PushMessage::RequestAccepted && buddiesSince + Span::Minute < change.now)
        throw Refusal("the players aren't new buddies");

    // The sender's client has read the receiver's push token earlier, and the receiver may have a new one
    // now.
    auto token = change.read<std::string>({"documents", "T", receiver, "t"});
    bool isTokenCurrent = !token.empty() && token == request.token;
    if (!isTokenCurrent) return reply(Relay::Response::StaleToken);
    // Accounts that have never played share one rate limit, because a script can create any number of them.
    // Buddies of the receiver always have their own limit.
    bool isWithinLimit = buddiesSince ? change.takeFromRateLimit(receiver + " " + caller.uid)
                                      : Accounts::takeFromRateLimit(change, caller.uid, receiver);
    if (!isWithinLimit) return reply(TooManyMessages);
    deliver(change, {"push", "I", receiver}, message);
    auto room = std::string_view(message.roomId).substr(0, 8); // without the team's letter
    if (message.isChallenge())
        Rooms::invite(change, caller, {"lobby", Room::nodeOf(message.privateRoomType()), room}, receiver);
    if (message.type == PushMessage::ChallengeDeclined) Rooms::decline(change, caller, room);
    return reply(Delivered);
}
