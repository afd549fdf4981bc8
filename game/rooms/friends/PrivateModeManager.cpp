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
#include "records/Room.h"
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
bool isTooPoorFor(int betId) {
    return statsSync().areStatsLoaded() && onlineStats().totalCoins < feeOf(betId);
}

/// Writes the player into a slot of the room, with the data that only this device knows. The server adds the
/// rest.
void sitDown(Room& room, int slot) {
    auto at = size_t(slot);
    room.uids[at] = hub().getCurrentUserId();
    room.versions[at] = CommonUtill::GetVersionCode();
    room.strikerIds[at] = localStorage().get_Me_StrikerID();
    room.chatAllowed[at] = Prefs::IsChatOn;
    room.voiceStates[at] = VoiceController::getVoiceStatus();
}

} // namespace

PrivateModeManager::PrivateModeManager() {
    provide<PrivateModeManager>(*this);
    provide<PrivateRooms>(*this);
}

std::optional<PrivateModeManager::Way> PrivateModeManager::wayTo(const std::string& roomId, int kind) {
    if (!Invitation::isRoomId(roomId)) return {};
    Way way{kind, roomId.substr(0, 8), roomId.size() > 8 ? roomId.back() : '\0'};
    return way.team && kind != Room::Teams ? std::nullopt : std::optional(way);
}

// --- Creating a room

void PrivateModeManager::CreateBtn_OnClick(const ChosenMatch& match, Reply<bool> done) {
    int betId = match.Selected_BetID;
    if (!underWay.empty()) return done(false);
    if (isTooPoorFor(betId)) {
        canPayFee(feeOf(betId));
        return done(false);
    }
    auto fail = [done] {
        Prefs::OldRoom = "";
        showAnswer("Unable_to_Create_Room_FirebaseHelper");
        done(false);
    };
    auto way = wayTo(match.RoomId, match.PrivateRoomType);
    auto me = hub().getCurrentUserId();
    if (!way || me.empty()) return fail();

    Room fresh{.creator = me, .betId = betId, .variant = int(match.GameMode)};
    sitDown(fresh, 0);
    auto edit = [fresh](std::optional<Room>& room) {
        if (room && room->creator != fresh.creator) return false;
        room = fresh;
        return true;
    };
    takeSlot(*way, edit, [=, this](const Snapshot& answer) {
        auto room = answer.as<Room>();
        if (!room || room->creator != me || !enterLobby(*way, *room)) return fail();
        if (way->kind == Room::Duel) Prefs::OldRoom = way->digits + "," + std::to_string(betId);
        done(true);
    });
}

// --- Joining a room

void PrivateModeManager::Join(const std::string& roomId, Loading*, Reply<int> tooPoor, int privateRoomType,
                              std::optional<int> betId) {
    if (!underWay.empty()) return;
    auto way = wayTo(roomId, privateRoomType);
    if (!way) return showToast("Please_enter_a_valid_8_digit_Room_ID_JoinRoom");
    if (hub().getCurrentUserId().empty()) return showToast("check_your_internet_and_try_again");
    isVisited = false;
    way->betId = betId;
    // A typed number can belong to a room of any of the three kinds. A number with a team's letter can only
    // belong to a room of two teams.
    join(*way, tooPoor, way->team ? 0 : 2);
}

void PrivateModeManager::join(const Way& way, Reply<int> tooPoor, int otherKinds) {
    auto me = hub().getCurrentUserId();
    auto isIt = [way](const std::optional<Room>& room) {
        return room && room->betId == way.betId.value_or(room->betId);
    };
    auto edit = [=](std::optional<Room>& room) {
        int slot = isIt(room) && room->state == Room::Open ? room->freeSlot(way.kind, way.team) : -1;
        if (slot < 0 || room->slotOf(me) >= 0 || isTooPoorFor(room->betId)) return false;
        sitDown(*room, slot);
        return true;
    };
    takeSlot(way, edit, [=, this](const Snapshot& answer) {
        auto room = answer.as<Room>();
        if (!answer.ok()) {
            showAnswer(answer.error() == Session::Offline ? "check_your_internet_and_try_again"
                                                          : "Try_After_sometime");
        } else if (!isIt(room)) {
            if (otherKinds > 0)
                return join({(way.kind + 1) % 3, way.digits, 0, way.betId}, tooPoor, otherKinds - 1);
            if (!isVisited)
                showAnswer("Either_creator_has_left_the_room_or_the_Room_ID_is_wrong_FirebaseHelper");
        } else if (room->state != Room::Open) {
            showAnswer("Oops!_This_game_has_already_started_FirebaseHelper");
        } else if (room->slotOf(me) >= 0) {
            if (!enterLobby(way, *room)) showAnswer("Try_After_sometime");
        } else if (room->freeSlot(way.kind) < 0) {
            showAnswer("There_are_already_2_players_in_the_room_FirebaseHelper");
        } else if (isTooPoorFor(room->betId)) {
            canPayFee(feeOf(room->betId));
            tooPoor(room->betId);
        }
    });
}

// --- The record of a room

void PrivateModeManager::change(const Way& way, Edit edit, Then then) {
    auto editTree = [edit](Json& value) {
        std::optional<Room> room;
        if (!value.is_null() && !(room = readRecord<Room>(value))) return false;
        if (!edit(room)) return false;
        value = room ? recordJson(*room) : Json();
        return true;
    };
    roomNode(way.kind, way.digits).transaction(this, editTree, [then](bool, const Snapshot& room) {
        then(room);
    });
}

void PrivateModeManager::takeSlot(const Way& way, Edit edit, Then then) {
    underWay = way.digits;
    auto answer = ask<Snapshot>(
        this, {.seconds = Constants::LOGIN_TIMEOUT_DURATION, .overlay = true},
        [this, then](const Snapshot& room) {
            underWay.clear();
            then(room);
        },
        [this, then] {
            underWay.clear();
            then(Snapshot::failure(Session::Offline));
        });
    auto take = [this, way, answer](const Snapshot& room) {
        bool isTooLate = !answer.isWanted();
        bool hasTriedAgain = underWay == way.digits || isIn(way.digits);
        if (isTooLate && !hasTriedAgain) leave(way);
        answer(room);
    };
    // A player who is still in a match returns to that match, and doesn't enter the room.
    getPsNodeData({answer.owner(), [=, this](const Snapshot& value) {
                       auto now = value.as<PlayerStatus>();
                       if (!now || !now->isRunning()) return change(way, edit, take);
                       underWay.clear();
                       answer.owner()->destroy();
                       ReConnectToOldGame(*now);
                   }});
}

void PrivateModeManager::leave(const Way& way) {
    auto edit = [me = hub().getCurrentUserId()](std::optional<Room>& room) {
        int slot = room && room->state == Room::Open ? room->slotOf(me) : -1;
        if (slot < 0) return false;
        room->uids[size_t(slot)].clear();
        if (room->creator == me) room.reset();
        return true;
    };
    change(way, edit, [](const Snapshot&) {});
}

ChosenMatch PrivateModeManager::matchIn(int privateRoomType) {
    return {.GameType = GameTypeEnum::PRIVATE,
            .GameVsType = privateRoomType == Room::Duel ? GameVSTypeEnum::VS1 : GameVSTypeEnum::VS2,
            .PrivateRoom = true,
            .PrivateRoomType = privateRoomType};
}

bool PrivateModeManager::isIn(const std::string& roomId) {
    return SceneManager::isAtOnlineMatch() && chosenMatch().PrivateRoom && chosenMatch().RoomId == roomId;
}

bool PrivateModeManager::enterLobby(const Way& way, const Room& room) {
    auto match = matchIn(way.kind);
    match.GameMode = GameModeEnum(room.variant);
    match.Selected_BetID = room.betId;
    match.Creator = room.creator == hub().getCurrentUserId();
    match.RoomId = way.digits;
    if (!sceneManager().begin(match)) {
        leave(way);
        return false;
    }
    Prefs::IsPrivateModeJoined = !match.Creator;
    Prefs::Last_Used_Gem_Index = 0;
    Prefs::Chat_LogStatus = false;
    Prefs::LastChatData = "";
    localStorage().setPsNodeData();
    ownPresence().Current_Presence(ConstantsMp::PRESENCE_IN_A_MATCH);
    return true;
}
