#include "rooms/friends/Challenge.h"

#include "backend/hub/RoomRecords.h"
#include "backend/push/PushMessages.h"
#include "records/Room.h"
#include "rooms/friends/PrivateModeManager.h"
#include "shared/services/Toasts.h"

namespace {

constexpr double ReminderSeconds = 45;

/// Unless he has declined, or the player waits for him no more.
void sayIfHeIsMissing(const ChallengedFriend& buddy, const std::string& roomId) {
    if (pushMessages().InviteFriendList_Toast.erase(buddy.id) == 0 || !PrivateModeManager::isIn(roomId))
        return;
    auto look = [buddy](const Snapshot& answer) {
        auto room = answer.as<Room>();
        if (room && room->s == Room::Open && room->slotOf(buddy.id) < 0)
            showToast("X_has_not_accepted_the_challenge_as_yet_FirebaseHelper", {{"X_Name", buddy.name}});
    };
    roomNode(chosenMatch().PrivateRoomType, roomId).get({&privateModeManager(), look});
}

} // namespace

void sendChallenge(const ChallengedFriend& buddy, const ChosenMatch& match) {
    auto& rooms = privateModeManager(); // it outlives the scene that this was asked from
    auto tell = [&rooms, buddy, roomId = match.RoomId](bool sent) {
        if (!sent) return;
        showToast("Challenge_Sent_Waiting_for_X_to_accept_it_SelectBid", {{"X_Name", buddy.name}});
        pushMessages().InviteFriendList = pushMessages().InviteFriendList_Toast = {buddy.id};
        rooms.cancel("ChallengeAgainToast");
        rooms.later("ChallengeAgainToast", ReminderSeconds,
                    [buddy, roomId] { sayIfHeIsMissing(buddy, roomId); });
    };
    rooms.CreateBtn_OnClick(match, buddy.id, {&rooms, tell});
}
