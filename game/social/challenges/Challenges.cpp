#include "social/challenges/Challenges.h"

#include "backend/cloud/DatabaseReference.h"
#include "backend/cloud/Snapshot.h"
#include "backend/links/InviteLinks.h"
#include "backend/push/FriendMessages.h"
#include "records/Room.h"
#include "shared/CommonUtill.h"
#include "shared/services/ShopRedirection.h"
#include "shared/session/PlayerStats.h"
#include "social/requests/FriendCalls.h"

void Challenges::ShowChallengePopup(const PushMessage& challenge) {
    if (!friendCalls().mayCall(challenge.sId)) return;
    open[challenge.sId] = {roomOf(challenge).listen(
        this, [this, challenge](const Snapshot& value) { look(challenge, value.as<Room>()); })};
}

void Challenges::look(const PushMessage& challenge, const std::optional<Room>& room) {
    // Another stranger's message may have been shown while the room was loading. `mayCall` then no longer
    // allows this challenge.
    bool isHeard = open[challenge.sId].isShown || friendCalls().mayCall(challenge.sId);
    if (!isHeard || !hasPlace(challenge, room)) {
        open.erase(challenge.sId);
        friendCalls().drop(FriendCall::Kind::Challenge, challenge.sId);
    } else if (!std::exchange(open[challenge.sId].isShown, true)) {
        call(challenge, *room);
    }
}

void Challenges::call(const PushMessage& challenge, const Room& room) {
    auto coins = CommonUtill::getCoinFromBetId(room.betId).value_or(0);
    auto answer = [challenge, coins, betId = room.betId](bool yes) {
        // The challenge stays open, so that the player can accept it after buying coins.
        if (yes && decodedStats() && !canPayFee(coins)) return false;
        yes ? joinRoom(challenge.roomId, challenge.privateRoomType(), betId)
            : SendChallengeCancelFCM(challenge.sId, challenge.roomId);
        return true;
    };
    friendCalls().show({.kind = FriendCall::Kind::Challenge,
                        .uid = challenge.sId,
                        .name = challenge.sName,
                        .avatarId = challenge.sAvatar,
                        .answer = answer,
                        .coins = coins});
}
