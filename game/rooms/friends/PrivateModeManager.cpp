#include "rooms/friends/PrivateModeManager.h"

#include "backend/cloud/DatabaseReference.h"
#include "backend/cloud/Session.h"
#include "backend/cloud/Snapshot.h"
#include "backend/hub/FirebaseHelper.h"
#include "backend/hub/MatchRecord.h"
#include "backend/hub/OwnPresence.h"
#include "backend/hub/RoomRecords.h"
#include "backend/hub/StatsSync.h"
#include "match/aim/AimPrefs.h"
#include "platform/Json.h"
#include "records/Invitation.h"
#include "records/PlayerStatus.h"
#include "rules/ConstantsMp.h"
#include "shared/CommonUtill.h"
#include "shared/Constants.h"
#include "shared/prefs/OnlinePrefs.h"
#include "shared/prefs/RoomPrefs.h"
#include "shared/prefs/SettingsPrefs.h"
#include "shared/services/Answers.h"
#include "shared/services/ShopRedirection.h"
#include "shared/services/VoiceController.h"
#include "shared/session/LocalStorage.h"
#include "shared/session/PlayerStats.h"
#include "shell/SceneManager.h"
#include "shell/waiting/Ask.h"

namespace {

int64_t feeOf(int betId) { return CommonUtill::getCoinFromBetId(betId).value_or(0); }

/// Returns true if the player's coins are loaded and don't cover the entry fee.
bool isFeeTooHigh(int betId) {
    return statsSync().areStatsLoaded() && onlineStats().totalCoins < feeOf(betId);
}

/// Tells the player that they have too few coins for this bet, and offers them a pack with the missing coins.
void offerMissingCoins(int betId) { requireFee(feeOf(betId)); }

/// Writes the player into a slot of the room, with the data that only this device knows. The server adds the
/// rest.
void fillSlot(Room& room, int slot) {
    auto index = size_t(slot);
    room.uids[index] = hub().getCurrentUserId();
    room.versions[index] = CommonUtill::GetVersionCode();
    room.strikerIds[index] = localStorage().get_Me_StrikerID();
    room.chatAllowed[index] = Prefs::IsChatOn;
    room.voiceStates[index] = VoiceController::getVoiceStatus();
}

} // namespace

PrivateModeManager::PrivateModeManager() {
    provide<PrivateModeManager>(*this);
    provide<PrivateRooms>(*this);
}

std::optional<PrivateModeManager::RoomAddress> PrivateModeManager::parseRoomId(const std::string& roomId,
                                                                               int kind) {
    constexpr size_t DigitCount = 8;
    if (!Invitation::isRoomId(roomId)) return {};
    bool hasTeam = roomId.size() > DigitCount; // a letter follows the digits
    if (hasTeam && kind != Room::Teams) return {};
    return RoomAddress{kind, roomId.substr(0, DigitCount), hasTeam ? roomId.back() : '\0'};
}

// --- Creating a room

void PrivateModeManager::CreateBtn_OnClick(const ChosenMatch& match, Reply<bool> done) {
    int betId = match.Selected_BetID;
    if (isJoining()) return done(false);
    if (isFeeTooHigh(betId)) {
        offerMissingCoins(betId);
        return done(false);
    }
    auto fail = [done] {
        // The player has no room of their own that a later challenge could use again.
        Prefs::OldRoom = "";
        queueToast("Unable_to_Create_Room_FirebaseHelper");
        done(false);
    };
    auto address = parseRoomId(match.RoomId, match.PrivateRoomType);
    auto ownId = hub().getCurrentUserId();
    if (!address || ownId.empty()) return fail();

    Room newRoom{.creator = ownId, .betId = betId, .variant = int(match.GameMode)};
    fillSlot(newRoom, 0);
    auto edit = [newRoom](std::optional<Room>& room) {
        bool isTaken = room && room->creator != newRoom.creator; // the random number belongs to another room
        if (isTaken) return false;
        room = newRoom;
        return true;
    };
    // `answer` has the room's current record. Another creator means that the number was already taken.
    reserveSlot(*address, edit, [=, this](const Snapshot& answer) {
        auto room = answer.as<Room>();
        bool isCreated = room && room->creator == ownId;
        if (!isCreated || !enterLobby(*address, *room)) return fail();
        // A later challenge can offer this room again.
        if (address->kind == Room::Duel) Prefs::OldRoom = address->roomNumber + "," + std::to_string(betId);
        done(true);
    });
}

// --- Joining a room

void PrivateModeManager::Join(const std::string& roomId, Loading*, Reply<int> onMissingCoins,
                              int privateRoomType, std::optional<int> betId, Reply<bool> onAnswered) {
    if (isJoining()) return onAnswered(false);
    auto address = parseRoomId(roomId, privateRoomType);
    if (!address) {
        showToast("Please_enter_a_valid_8_digit_Room_ID_JoinRoom");
        return onAnswered(true); // the player knows why they can't join
    }
    bool isSignedIn = !hub().getCurrentUserId().empty();
    if (!isSignedIn) {
        showToast("check_your_internet_and_try_again");
        return onAnswered(false);
    }
    // The lobby sets `hasVisitor` if a friend enters the player's own room meanwhile. Then no error message
    // appears if this room isn't found.
    hasVisitor = false;
    address->betId = betId;
    // A typed number can belong to a room of any of the three kinds, so the other two are also tried. A
    // number with a team's letter can only belong to a room of two teams.
    int otherKinds = address->team ? 0 : 2;
    join(*address, onMissingCoins, onAnswered, otherKinds);
}

void PrivateModeManager::join(const RoomAddress& address, Reply<int> onMissingCoins, Reply<bool> onAnswered,
                              int otherKinds) {
    auto ownId = hub().getCurrentUserId();
    // If the player was shown a bet, a room with another bet isn't the right one.
    auto isRightRoom = [address](const std::optional<Room>& room) {
        return room && (!address.betId || room->betId == *address.betId);
    };
    auto edit = [=](std::optional<Room>& room) {
        if (!isRightRoom(room) || room->state != Room::Open) return false;
        int slot = room->freeSlot(address.kind, address.team);
        bool isFull = slot < 0, isMember = room->slotOf(ownId) >= 0;
        if (isFull || isMember || isFeeTooHigh(room->betId)) return false;
        fillSlot(*room, slot);
        return true;
    };
    reserveSlot(address, edit, [=, this](const Snapshot& answer) {
        auto room = answer.as<Room>();
        if (!answer.ok()) {
            queueToast(answer.error() == Session::Offline ? "check_your_internet_and_try_again"
                                                          : "Try_After_sometime");
        } else if (!isRightRoom(room)) {
            // Searches for the number among the rooms of the next kind.
            if (otherKinds > 0) {
                constexpr int KindCount = 3;
                RoomAddress nextAddress{.kind = (address.kind + 1) % KindCount,
                                        .roomNumber = address.roomNumber,
                                        .betId = address.betId};
                return join(nextAddress, onMissingCoins, onAnswered, otherKinds - 1);
            }
            if (!hasVisitor) // else the friend has just come to the player's own room
                queueToast("Either_creator_has_left_the_room_or_the_Room_ID_is_wrong_FirebaseHelper");
        } else if (room->state != Room::Open) {
            queueToast("Oops!_This_game_has_already_started_FirebaseHelper");
        } else if (room->slotOf(ownId) >= 0) { // the player has got a slot, or already had one
            if (!enterLobby(address, *room)) queueToast("Try_After_sometime");
        } else if (room->freeSlot(address.kind) < 0) {
            queueToast("There_are_already_2_players_in_the_room_FirebaseHelper");
        } else if (isFeeTooHigh(room->betId)) {
            offerMissingCoins(room->betId);
            onMissingCoins(room->betId);
        }
        onAnswered(answer.error() != Session::Offline);
    });
}

// --- The record of a room

void PrivateModeManager::updateRoom(const RoomAddress& address, Edit edit, OnRoom onRoom) {
    auto editTree = [edit](Json& value) {
        std::optional<Room> room;
        if (!value.is_null()) {
            room = readRecord<Room>(value);
            if (!room) return false; // the record is invalid
        }
        if (!edit(room)) return false;             // cancels the transaction
        value = room ? recordJson(*room) : Json(); // an empty value deletes the record
        return true;
    };
    roomNode(address.kind, address.roomNumber)
        .transaction(this, editTree, [onRoom](bool /*isWritten*/, const Snapshot& room) { onRoom(room); });
}

void PrivateModeManager::reserveSlot(const RoomAddress& address, Edit edit, OnRoom onRoom) {
    // From now on, `isJoining` is true, so that the player can't enter another room at the same time.
    joiningRoom = address.roomNumber;
    // `finish` passes the room to `onRoom`. After the time limit, `onRoom` gets a failure instead. The
    // loading overlay covers the screen during the wait.
    auto finish = ask<Snapshot>(
        this, {.seconds = Constants::LOGIN_TIMEOUT_DURATION, .overlay = true},
        [this, onRoom](const Snapshot& room) {
            joiningRoom.clear();
            onRoom(room);
        },
        [this, onRoom] {
            joiningRoom.clear();
            onRoom(Snapshot::failure(Session::Offline));
        });
    auto onReply = [this, address, finish](const Snapshot& room) {
        bool isUnwanted = !finish.isWanted(); // too late, or the player has returned to a running match
        // The player may have entered the same room with another request meanwhile.
        bool hasTriedAgain = joiningRoom == address.roomNumber || isInRoom(address.roomNumber);
        if (isUnwanted && !hasTriedAgain) leave(address); // gives up the slot, if there is one
        finish(room);
    };
    // If the player is still in a match, the game returns to the match and doesn't open the room.
    getPsNodeData({finish.owner(), [=, this](const Snapshot& value) {
                       auto status = value.as<PlayerStatus>();
                       if (!status || !status->isRunning()) return;
                       joiningRoom.clear();
                       finish.owner()->destroy(); // ends the wait, so that `edit` and `onRoom` aren't called
                       ReConnectToOldGame(*status);
                   }});
    // Requests the room at the same time, because each answer can take seconds. The answers arrive in the
    // order of the requests, so `edit` runs only if the player isn't in a match.
    auto editIfWanted = [edit, finish](std::optional<Room>& room) { return finish.isWanted() && edit(room); };
    updateRoom(address, editIfWanted, onReply);
}

void PrivateModeManager::leave(const RoomAddress& address) {
    auto edit = [ownId = hub().getCurrentUserId()](std::optional<Room>& room) {
        // -1 if the player has nothing to leave: the match has started, or they aren't a member of the room.
        int slot = room && room->state == Room::Open ? room->slotOf(ownId) : -1;
        if (slot < 0) return false;
        room->uids[size_t(slot)].clear();
        if (room->creator == ownId) room.reset(); // a room is deleted when its creator leaves
        return true;
    };
    updateRoom(address, edit, [](const Snapshot&) {});
}

ChosenMatch PrivateModeManager::matchSettings(int privateRoomType) {
    return {.GameType = GameTypeEnum::PRIVATE,
            .GameVsType = privateRoomType == Room::Duel ? GameVSTypeEnum::VS1 : GameVSTypeEnum::VS2,
            .PrivateRoom = true,
            .PrivateRoomType = privateRoomType};
}

bool PrivateModeManager::isInRoom(const std::string& roomId) {
    return SceneManager::isAtOnlineMatch() && chosenMatch().PrivateRoom && chosenMatch().RoomId == roomId;
}

bool PrivateModeManager::enterLobby(const RoomAddress& address, const Room& room) {
    auto match = matchSettings(address.kind);
    match.GameMode = GameModeEnum(room.variant);
    match.Selected_BetID = room.betId;
    match.Creator = room.creator == hub().getCurrentUserId();
    match.RoomId = address.roomNumber;
    if (!sceneManager().startMatch(match)) {
        leave(address);
        return false;
    }
    enteredRoom = room;
    Prefs::IsPrivateModeJoined = !match.Creator;
    // Forget what was stored about the last match.
    Prefs::Last_Used_Gem_Index = 0; // the first power aim of a match has the lowest price
    Prefs::Chat_LogStatus = false;  // the first chat message of a match is logged
    Prefs::LastChatData = "";
    localStorage().setPsNodeData(); // deletes the stored player status
    ownPresence().Current_Presence(ConstantsMp::PRESENCE_IN_A_MATCH);
    return true;
}
