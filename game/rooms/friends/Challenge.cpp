#include "rooms/friends/Challenge.h"

#include "backend/hub/RoomRecords.h"
#include "backend/push/FriendMessages.h"
#include "backend/push/PushMessages.h"
#include "records/Room.h"
#include "rooms/friends/PrivateModeManager.h"
#include "shared/services/Answers.h"

namespace {

/// Seconds until the player is told that an invited friend hasn't come. Two such messages are at least
/// `ReadingSeconds` apart.
constexpr double ReminderSeconds = 45, ReadingSeconds = 3;

struct Reminders {
    double latest = 0; ///< time of the latest scheduled reminder
};

/// Tells the player that the invited friend hasn't come. Does nothing if the friend has come or declined, or
/// if the player has left the room.
void remindIfMissing(const ChallengedFriend& buddy, const std::string& roomId) {
    if (!PrivateModeManager::isInRoom(roomId)) return;
    bool wasInvited = pushMessages().InviteFriendList_Toast.erase(buddy.id) > 0;
    if (!wasInvited) return; // the friend has come or declined
    auto onReply = [buddy](const Snapshot& answer) {
        auto room = answer.as<Room>();
        if (room && room->state == Room::Open)
            queueToast("X_has_not_accepted_the_challenge_as_yet_FirebaseHelper", {{"X_Name", buddy.name}});
    };
    roomNode(chosenMatch().PrivateRoomType, roomId).get({&privateModeManager(), onReply});
}

} // namespace

void sendChallenge(const ChallengedFriend& buddy, const ChosenMatch& match) {
    auto& rooms = privateModeManager(); // `rooms` outlives the scene from which the challenge is sent
    rooms.CreateBtn_OnClick(match, {&rooms, [buddy](bool isCreated) {
                                        // `inviteToRoom` reads the new room's number from `chosenMatch()`.
                                        if (isCreated) inviteToRoom(buddy);
                                    }});
}

void inviteToRoom(const ChallengedFriend& buddy, const std::string& roomId) {
    auto& rooms = privateModeManager();
    // `InviteFriendList_Toast` has only the friends who haven't answered yet.
    pushMessages().InviteFriendList.insert(buddy.id);
    pushMessages().InviteFriendList_Toast.insert(buddy.id);
    // `roomId` may end with the letter of the friend's team. The reminder needs the number without a letter.
    auto onSent = [&rooms, buddy, roomNumber = chosenMatch().RoomId](bool isSent) {
        if (!isSent) {
            pushMessages().InviteFriendList_Toast.erase(buddy.id);
            return showToast("Challenge_Failed");
        }
        if (!isInvited(buddy.id)) return; // the friend has already declined
        queueToast("Challenge_Sent_Waiting_for_X_to_accept_it_SelectBid", {{"X_Name", buddy.name}});
        // The reminders of several friends must not appear at once.
        double now = app().time();
        double& lastReminder = app().singleton<Reminders>().latest;
        lastReminder = std::max(now + ReminderSeconds, lastReminder + ReadingSeconds);
        auto timerName = "ChallengeAgainToast " + buddy.id;
        rooms.cancel(timerName);
        rooms.later(timerName, lastReminder - now,
                    [buddy, roomNumber] { remindIfMissing(buddy, roomNumber); });
    };
    ChallengedTo(buddy.id, {&rooms, onSent}, roomId);
}

bool isInvited(const std::string& friendsId) {
    return pushMessages().InviteFriendList_Toast.contains(friendsId);
}

void RemovAll_ChallengeAgainToast() {
    if (auto* answers = find<Answers>())
        answers->RemoveToast("Challenge_Sent_Waiting_for_X_to_accept_it_SelectBid");
    pushMessages().InviteFriendList.clear();
    pushMessages().InviteFriendList_Toast.clear();
}

void removeInvitation(const std::string& friendsId) {
    pushMessages().InviteFriendList_Toast.erase(friendsId);
}
