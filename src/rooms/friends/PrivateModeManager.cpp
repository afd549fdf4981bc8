/*
 * Makes, joins and leaves private rooms, each a record that is changed here by transactions.
 * Making and joining both check the room id, then give takeSlot an edit that may refuse and a
 * reply that judges the record as it stands afterwards. If the player has his place, enterLobby
 * writes the match's settings and opens the scene. isBusy keeps out a second attempt while the
 * first awaits its answer.
 */
#include "rooms/friends/PrivateModeManager.h"

#include "backend/hub/FirebaseHelper.h"
#include "backend/push/FriendTokens.h"
#include "match/aim/AimPrefs.h"
#include "platform/Json.h"
#include "shared/CommonUtill.h"
#include "shared/Invitation.h"
#include "shared/prefs/OnlinePrefs.h"
#include "shared/prefs/RoomPrefs.h"
#include "shared/records/Room.h"
#include "shared/services/ShopRedirection.h"
#include "shared/services/Toasts.h"
#include "shared/session/LocalStorage.h"
#include "shared/session/UserPrefs.h"
#include "shell/SceneManager.h"
#include "shell/waiting/Ask.h"

namespace {

/// Before the account's balances have reached this device, the server alone can tell.
bool canPayFor(int betId) {
    // A bet id without a known price counts as 0 coins.
    return !hub().areStatsLoaded() ||
           canPay(ShopRedirection::Currency::Coins, CommonUtill::getCoinFromBetId(betId).value_or(0));
}

} // namespace

PrivateModeManager::PrivateModeManager() {
    // Registered under both types, so that callers who know only PrivateRooms find the same
    // object.
    provide<PrivateModeManager>(*this);
    provide<PrivateRooms>(*this);
}

// Splits an id into its first eight characters, which name the record, and an optional team at the
// end. If isRoomId accepts "12345678A", the digits are "12345678" and the team is 'A'; without a
// ninth character the team is '\0'. A team with any kind but Room::Teams gives nothing.
std::optional<PrivateModeManager::Way> PrivateModeManager::wayTo(const std::string& roomId, int kind) {
    if (!Invitation::isRoomId(roomId)) return {};
    Way way{kind, roomId.substr(0, 8), roomId.size() > 8 ? roomId.back() : '\0'};
    return way.team && kind != Room::Teams ? std::nullopt : std::optional(way);
}

// --- Making one

void PrivateModeManager::CreateBtn_OnClick(const std::string& roomId, int betId,
                                           const std::string& challenged, Reply<bool> done,
                                           int privateRoomType) {
    if (isBusy || !canPayFor(betId)) return done(false);
    auto fail = [done] {
        Prefs::OldRoom = "";
        showToast("Unable_to_Create_Room_FirebaseHelper");
        done(false);
    };
    auto way = wayTo(roomId, privateRoomType);
    auto me = hub().getCurrentUserId();
    if (!way || me.empty()) return fail();

    Room fresh{.c = me, .b = betId, .gm = int(userPrefs().GameMode), .p = {me}};
    // The player's own room under this id may be replaced, but not somebody else's. The reply
    // therefore looks at who created the room it gets, and not at whether the edit went through.
    auto edit = [fresh](std::optional<Room>& room) {
        if (room && room->c != fresh.c) return false;
        room = fresh;
        return true;
    };
    takeSlot(*way, edit, [=, this](const Snapshot& answer) {
        auto room = answer.as<Room>();
        if (!room || room->c != me || !enterLobby(*way, *room)) return fail();
        // Kept as "12345678,5" for bet 5; a failed attempt empties it.
        if (way->kind == Room::Duel) Prefs::OldRoom = way->digits + "," + std::to_string(betId);
        challenged.empty() ? done(true) : call(challenged, done);
    });
}

// Fetches the friend's token first if none is held. When sending fails and the token has vanished
// meanwhile, all of it is done once more; isSecondTry keeps that from repeating without end.
void PrivateModeManager::call(const std::string& friendsId, Reply<bool> done, bool isSecondTry) {
    auto fail = [done] {
        showToast("Challenge_Failed");
        done(false);
    };
    auto send = [=, this](bool isTokenKnown) {
        if (!isTokenKnown) return fail();
        hub().ChallengedTo(friendsId, {this, [=, this](bool sent) {
                                           // He may have a new token by now.
                                           bool isStale = FriendTokens::of(friendsId).empty();
                                           if (sent) return done(true);
                                           isStale && !isSecondTry ? call(friendsId, done, true) : fail();
                                       }});
    };
    FriendTokens::of(friendsId).empty() ? hub().FetchFriendsFcmToken(friendsId, {this, send}) : send(true);
}

// --- Joining one

void PrivateModeManager::Join(const std::string& roomId, Loading*, Reply<int> tooPoor, int privateRoomType) {
    if (isBusy) return;
    auto way = wayTo(roomId, privateRoomType);
    if (!way) return showToast("Please_enter_a_valid_8_digit_Room_ID_JoinRoom");
    auto me = hub().getCurrentUserId();
    if (me.empty()) return showToast("check_your_internet_and_try_again");

    // The checks are made inside the transaction, against the record as it is at that moment:
    // another player may have taken the slot since the id was typed.
    auto edit = [way, me](std::optional<Room>& room) {
        int slot = room && room->s == Room::Open ? room->freeSlot(way->kind, way->team) : -1;
        if (slot < 0 || room->slotOf(me) >= 0) return false;
        auto fee = CommonUtill::getCoinFromBetId(room->b).value_or(0);
        if (hub().areStatsLoaded() && userPrefs().PlayerStats().multiplayerStats.totalCoins < fee)
            return false;
        room->p[size_t(slot)] = me;
        return true;
    };
    // A refused edit gives no reason, so the reason is worked out from the record. The order
    // matters: the player's own slot is looked for before a free one, or whoever has just taken
    // the last slot would be told that the room is full. With a free slot left, the fee is what
    // remains to check.
    takeSlot(*way, edit, [=, this](const Snapshot& answer) {
        if (!answer.ok()) return showToast("check_your_internet_and_try_again");
        auto room = answer.as<Room>();
        if (!room)
            return showToast("Either_creator_has_left_the_room_or_the_Room_ID_is_wrong_FirebaseHelper");
        if (room->s != Room::Open) return showToast("Oops!_This_game_has_already_started_FirebaseHelper");
        if (room->slotOf(me) >= 0) {
            if (!enterLobby(*way, *room)) showToast("Try_After_sometime");
            return;
        }
        if (room->freeSlot(way->kind, way->team) < 0)
            return showToast("There_are_already_2_players_in_the_room_FirebaseHelper");
        if (!canPayFor(room->b)) tooPoor(room->b);
    });
}

// --- A room's record

void PrivateModeManager::change(const Way& way, Edit edit, Then then) {
    // The edit gets an empty optional where there is no record, and may empty it to remove one. A
    // record that is there but can't be read ends the change, so that it isn't overwritten.
    auto editTree = [edit](Json& value) {
        std::optional<Room> room;
        if (!value.is_null() && !(room = readRecord<Room>(value))) return false;
        if (!edit(room)) return false;
        value = room ? recordJson(*room) : Json();
        return true;
    };
    hub().roomNode(way.kind, way.digits).transaction(this, editTree, [then](bool, const Snapshot& room) {
        then(room);
    });
}

// isBusy is cleared before the reply runs, so the reply may start another attempt. Running out of
// time reaches it as an Offline failure.
void PrivateModeManager::takeSlot(const Way& way, Edit edit, Then then) {
    isBusy = true;
    auto answer = ask<Snapshot>(
        this, {.seconds = Constants::LOGIN_TIMEOUT_DURATION, .overlay = true},
        [this, then](const Snapshot& room) {
            isBusy = false;
            then(room);
        },
        [this, then] {
            isBusy = false;
            then(Snapshot::failure(Session::Offline));
        });
    // The transaction goes on after the wait has ended. A slot won too late is given back, or the
    // room would hold a place for a player who isn't coming.
    change(way, edit,
           [this, way, answer](const Snapshot& room) { answer.isWanted() ? answer(room) : leave(way); });
}

// Works only while the room is open; after that the slots stay as they are. When the creator
// leaves, the whole record goes, and with it the places of the others.
void PrivateModeManager::leave(const Way& way) {
    auto edit = [me = hub().getCurrentUserId()](std::optional<Room>& room) {
        int slot = room && room->s == Room::Open ? room->slotOf(me) : -1;
        if (slot < 0) return false;
        room->p[size_t(slot)].clear();
        if (room->c == me) room.reset();
        return true;
    };
    change(way, edit, [](const Snapshot&) {});
}

// The settings come before the change of scene, because the lobby reads them while it is
// constructed. If the scene can't be opened, PrivateRoom is taken back and the slot given up; the
// bet, the chat and the presence are touched only after success.
bool PrivateModeManager::enterLobby(const Way& way, const Room& room) {
    auto& chosen = userPrefs();
    chosen.GameType = GameTypeEnum::PRIVATE;
    chosen.GameMode = GameModeEnum(room.gm);
    chosen.GameVsType = way.kind == Room::Duel ? GameVSTypeEnum::VS1 : GameVSTypeEnum::VS2;
    chosen.PrivateRoomType = way.kind;
    chosen.RoomId = way.digits;
    chosen.Creator = room.c == hub().getCurrentUserId();
    chosen.PrivateRoom = true;
    if (!sceneManager().GoToOnlineMatch()) {
        chosen.PrivateRoom = false;
        leave(way);
        return false;
    }
    Prefs::Selected_BetID = room.b;
    Prefs::IsPrivateModeJoined = !chosen.Creator;
    Prefs::Last_Used_Gem_Index = 0;
    Prefs::Chat_LogStatus = false;
    Prefs::LastChatData = "";
    localStorage().setPsNodeData();
    hub().Current_Presence(2);
    return true;
}
