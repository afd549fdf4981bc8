#include "social/challenges/Challenges.h"

#include "backend/cloud/DatabaseReference.h"
#include "backend/cloud/Snapshot.h"
#include "backend/hub/FirebaseHelper.h"
#include "backend/links/InviteLinks.h"
#include "backend/push/FriendMessages.h"
#include "records/Room.h"
#include "rooms/friends/PrivateModeManager.h"
#include "shared/CommonUtill.h"
#include "shared/services/ShopRedirection.h"
#include "shared/session/PlayerStats.h"
#include "social/requests/FriendNotifications.h"

void Challenges::ShowChallengePopup(const PushMessage& challenge) {
    if (!friendNotifications().mayShow(challenge.sId)) return;
    // Shows the challenge once its room has loaded, and removes the challenge when the room is full or
    // closed.
    openChallenges[challenge.sId] = {challengeRoom(challenge).listen(
        this, [this, challenge](const Snapshot& value) { checkRoom(challenge, value.as<Room>()); })};
}

void Challenges::checkRoom(const PushMessage& challenge, const std::optional<Room>& room) {
    // If the server gives the player a seat after the time limit of `joinRoom`, the game returns it.
    auto& rooms = privateModeManager();
    bool isMember = room && room->slotOf(hub().getCurrentUserId()) >= 0;
    bool isReturningSeat =
        isMember && room->state == Room::Open && !rooms.isJoining() && !rooms.isInRoom(challenge.roomId);
    if (isReturningSeat) return; // this function runs again when the room has changed

    // `mayShow` limits messages from strangers. If another stranger's message was shown while the room was
    // loading, this challenge may no longer be allowed.
    bool isShown = openChallenges[challenge.sId].isShown;
    bool mayShow = isShown || friendNotifications().mayShow(challenge.sId);
    if (!mayShow || !hasFreeSeat(challenge, room)) {
        close(challenge.sId);
    } else if (!isShown) {
        openChallenges[challenge.sId].isShown = true;
        showChallenge(challenge, *room);
    }
}

void Challenges::close(const std::string& challenger) {
    openChallenges.erase(challenger);
    friendNotifications().remove(FriendNotification::Kind::Challenge, challenger);
}

void Challenges::showChallenge(const PushMessage& challenge, const Room& room) {
    auto coins = CommonUtill::getCoinFromBetId(room.betId).value_or(0);
    auto answer = [this, challenge, coins, betId = room.betId](bool isAccepted) {
        if (!isAccepted) {
            // Notifies the friend that the player has declined.
            SendChallengeCancelFCM(challenge.sId, challenge.roomId);
            return true;
        }
        // If the player has too few coins, `requireFee` offers the missing ones. The challenge stays open, so
        // that the player can accept it after buying them. While the player's coins aren't known yet
        // (`decodedStats` is null), they aren't checked.
        if (decodedStats() && !requireFee(coins)) return false;
        // The challenge also stays open if the server doesn't answer, for another attempt.
        auto onAnswered = [this, challenger = challenge.sId](bool isAnswered) {
            if (isAnswered) close(challenger);
        };
        joinRoom(challenge.roomId, challenge.privateRoomType(), betId, {this, onAnswered});
        return false;
    };
    friendNotifications().show({.kind = FriendNotification::Kind::Challenge,
                                .uid = challenge.sId,
                                .name = challenge.sName,
                                .avatarId = challenge.sAvatar,
                                .answer = answer,
                                .coins = coins});
}
