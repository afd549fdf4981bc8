#include "rooms/friends/UseOldRoom.h"

#include "backend/hub/RoomRecords.h"
#include "records/Invitation.h"
#include "shared/CommonUtill.h"
#include "shared/Formatter.h"
#include "shared/prefs/RoomPrefs.h"

UseOldRoom::UseOldRoom(const ChallengedFriend& buddy, const ChosenMatch& match)
    : PopupAnimation("UseOldRoom") {
    auto oldRoom = Prefs::OldRoom.get(); // "<room number>,<bet id>"
    auto comma = std::min(oldRoom.find(','), oldRoom.size());
    auto oldId = oldRoom.substr(0, comma);
    auto betText = oldRoom.substr(std::min(comma + 1, oldRoom.size()));
    int oldBet = Invitation::betIdOf(betText).value_or(0);
    auto fee = CommonUtill::getCoinFromBetId(oldBet).value_or(0);
    roomId.term("Room_Id_X_UseOldRoom_Prefab", {{"roomIdOldRoom_X", formatRoomId(oldId)}});
    entryFee.term("Entry_Fee_X_UseOldRoom", {{"EntryFee_X", Formatter::AbbreviateNumberInit(fee)}});

    auto oldMatch = match;
    oldMatch.RoomId = oldId;
    oldMatch.Selected_BetID = oldBet;
    reuseBtn.onClick = [=] { sendChallenge(buddy, oldMatch); };
    createBtn.onClick = [=] {
        removeRoomData();
        sendChallenge(buddy, match);
    };
    closeBtn.onClick = [this] { ClosePopup(); };
}
