#include "server/match/Rooms.h"

#include "records/AssetConfig.h"
#include "records/Invitation.h"
#include "records/Room.h"
#include "rules/ConstantsMp.h"
#include "server/account/Accounts.h"
#include "server/account/Cards.h"
#include "server/match/Matches.h"
#include "server/match/Search.h"
#include "server/numbers/ConfiguredData.h"
#include "server/numbers/ServerData.h"
#include "server/rewards/Rewards.h"
#include "time/Spans.h"

#include <algorithm>
#include <span>

namespace {

// In milliseconds. A room expires after `RoomLifetime` without changes, and an invitation after
// `InvitationTime`. Absent members must come back within `AwayTime`.
constexpr int64_t RoomLifetime = Span::Day, AwayTime = 90 * Span::Second, InvitationTime = Span::Minute;
/// How long the room's creator can be away. They may be sending the room's number to a friend in another app.
constexpr int64_t CreatorAwayTime = 10 * Span::Minute;

/// Limit for the friends who are invited at the same time.
constexpr size_t MostInvited = 10;

/// Returns where the server stores which room the player is in.
Path roomMarkOf(const std::string& uid) { return {"system", "rooms", uid}; }
/// Returns where the server stores on which device the player is in their room.
Path deviceMarkOf(const std::string& uid) { return {"system", "roomDevices", uid}; }
Path roomOf(Change& change, const std::string& uid) {
    return Path::parse(change.read<std::string>(roomMarkOf(uid)));
}
void deleteMembership(Change& change, const std::string& uid) {
    for (auto& mark : {roomMarkOf(uid), deviceMarkOf(uid)}) change.set(mark, nullptr);
}

/// Returns the path that stores the room whose lobby is open on the caller's device.
Path lobbyMarkOf(const Caller& caller) { return {"system", "lobbies", caller.device}; }

/// Returns whether the player's presence says that they aren't in a lobby or match. This can be wrong,
/// because another device of the player may have written the presence.
bool isAway(Change& change, const std::string& uid) {
    return change.get({"presence", "P", uid}) != ConstantsMp::PRESENCE_IN_A_MATCH;
}

/// Sets the room's deadline. If members are away, the deadline is earlier, and they must be back by then.
void updateDeadline(Change& change, const Path& path, const Room& room) {
    bool isSomeoneAway = room.state == Room::Open && std::ranges::any_of(room.uids, [&](auto& uid) {
                             return !uid.empty() && isAway(change, uid);
                         });
    // If the creator is away and the room isn't full, they may be inviting friends. So they get more time to
    // come back.
    int roomKind = Room::kindOf(path[1]); // the second piece of a room's path names its kind
    bool isCreatorInviting = isAway(change, room.creator) && !room.isComplete(roomKind);
    int64_t timeLeft = RoomLifetime;
    if (isSomeoneAway) timeLeft = isCreatorInviting ? CreatorAwayTime : AwayTime;
    change.setDeadline(path, change.now + timeLeft);
}

void saveRoom(Change& change, const Path& path, const Room& room) {
    change.set(path, recordJson(room));
    updateDeadline(change, path, room);
}

void deleteRoom(Change& change, const Path& path, const Room& room) {
    for (auto& uid : room.uids)
        if (!uid.empty() && roomOf(change, uid) == path) deleteMembership(change, uid);
    change.set(path, nullptr);
    change.setDeadline(path, 0); // 0 removes the deadline
}

/// Takes a player out of a room. If the player has created the room, it is deleted.
void removeMember(Change& change, const Path& path, Room room, const std::string& uid) {
    if (room.creator == uid) return deleteRoom(change, path, room);
    if (room.state != Room::Open) return; // all except the creator left when the match began
    deleteMembership(change, uid);
    if (room.slotOf(uid) < 0) return; // the room's record is lost
    auto slot = size_t(room.slotOf(uid));
    room.uids[slot] = room.accountAvatars[slot] = room.equippedAvatars[slot] = room.names[slot] =
        room.countries[slot] = room.providers[slot] = "";
    room.versions[slot] = room.streaks[slot] = room.strikerIds[slot] = room.chatAllowed[slot] =
        room.frameIds[slot] = room.voiceStates[slot] = 0;
    saveRoom(change, path, room);
}

/// Takes the player out of their room, if they are in one.
void leaveRoom(Change& change, const std::string& uid) {
    auto path = roomOf(change, uid);
    if (path.isValid()) removeMember(change, path, change.read<Room>(path), uid);
}

/// Notes that no lobby is open on this device any more. Returns the path of the room whose lobby was open.
Path markLobbyClosed(Change& change, const Caller& caller) {
    auto mark = lobbyMarkOf(caller);
    auto room = Path::parse(change.read<std::string>(mark));
    if (room.isValid()) {
        change.set(mark, nullptr);
        change.setDeadline(mark, 0); // 0 removes the deadline
    }
    return room;
}

void requireCoins(Change& change, const std::string& uid, const Room& room) {
    auto* bet = findBet(change.data.bets, room.betId);
    if (!bet) throw Refusal("there is no such bet");
    if (change.read<int64_t>(Rewards::balancesOf({uid}) / Accounts::Coins) < bet->fee)
        throw Refusal("the player can't pay the fee");
}

/// Puts a player into a slot of the room. The name, avatar and other account data come from the server's
/// records. Only the remaining fields are copied from `sentRoom`, which the player's client has sent.
void addMember(Change& change, const Path& path, Room& room, int slot, const Caller& caller,
               const Room& sentRoom) {
    auto& uid = caller.uid;
    requireCoins(change, uid, room);
    // A player can be in only one room, search or match.
    leaveRoom(change, uid);
    Search::leave(change, uid);
    Matches::abandon(change, uid); // also deletes an old match result, so the client doesn't show it now

    auto to = size_t(slot), from = size_t(sentRoom.slotOf(uid));
    auto user = Cards::userOf(change, uid);
    auto card = Cards::profileOf(change, uid);
    bool hasAssetStore = change.data.configured->active_asset;
    auto* avatar = hasAssetStore ? card.equippedAssets.find(equippedKey(AssetType::AVATAR)) : nullptr;
    auto* frame = card.equippedAssets.find(equippedKey(AssetType::FRAME));
    room.uids[to] = uid;
    room.accountAvatars[to] = card.avatarId;
    room.equippedAvatars[to] = avatar ? std::to_string(*avatar) : card.avatarId;
    room.names[to] = card.name;
    room.countries[to] = card.countryId;
    room.providers[to] = user.provider;
    room.streaks[to] = card.streak;
    room.frameIds[to] = frame ? *frame : 0;
    room.versions[to] = sentRoom.versions[from];
    room.strikerIds[to] = sentRoom.strikerIds[from];
    room.chatAllowed[to] = sentRoom.chatAllowed[from];
    room.voiceStates[to] = sentRoom.voiceStates[from];
    change.set(roomMarkOf(uid), path.text());
    change.set(deviceMarkOf(uid), caller.device);
    saveRoom(change, path, room);
}

/// Creates the room that the player's client has sent. The player becomes its creator and first member.
void createRoom(Change& change, const Path& path, const Caller& caller, const Room& wanted) {
    auto& uid = caller.uid;
    constexpr int CreatorSlot = 0;
    auto variant = GameModeEnum(wanted.variant);
    bool isOwnRoom = wanted.creator == uid && wanted.slotOf(uid) == CreatorSlot;
    if (wanted.state != Room::Open || !isOwnRoom || nameOf(variant).empty())
        throw Refusal("the new room is invalid");
    // Pairs search for strangers, so they can only play a kind of match for which others search, too.
    MatchKind kindForPairs{.seats = 4, .variant = variant, .betId = wanted.betId};
    if (Room::kindOf(path[1]) == Room::Pair && !kindForPairs.isOffered(change.data))
        throw Refusal("pairs can't play this kind of match");
    Room room{.creator = uid, .betId = wanted.betId, .variant = wanted.variant};
    addMember(change, path, room, CreatorSlot, caller, wanted);
}

/// Starts the match of the room's members. A pair starts to search for two opponents instead. `address` is
/// the IP address of the room's creator. It stands for all members, because their own
/// addresses aren't known here.
void startMatch(Change& change, const Path& path, Room room, const std::string& address) {
    int roomKind = Room::kindOf(path[1]);
    bool isPair = roomKind == Room::Pair;
    if (!room.isComplete(roomKind)) throw Refusal("the room isn't full");
    std::span members(room.uids.begin(), size_t(Room::slotCount(roomKind)));
    MatchKind matchKind{.seats = roomKind == Room::Duel ? 2 : 4,
                        .variant = GameModeEnum(room.variant),
                        .betId = room.betId,
                        .isPrivate = !isPair};
    bool canBegin = change.attempt([&] {
        for (auto& uid : members) requireCoins(change, uid, room);
        // Only classic carrom has opening hours for pairs. Pairs can play the other variants at any time.
        bool hasOpeningHours = isPair && matchKind.variant == GameModeEnum::BW;
        if (hasOpeningHours && !matchKind.isOpen(change.data, change.now))
            throw Refusal("this kind of match is closed now");
    });
    if (!canBegin) { // their clients return to the home screen, and so leave the room
        for (auto& uid : members) Matches::notifyNoMatch(change, uid);
        return;
    }

    room.state = Room::Started;
    saveRoom(change, path, room);
    std::vector<Match::Player> players;
    for (size_t slot = 0; slot < members.size(); ++slot) {
        players.push_back({.uid = room.uids[slot],
                           .version = room.versions[slot],
                           .chat = room.chatAllowed[slot],
                           .voice = room.voiceStates[slot],
                           .hasPartner = isPair,
                           .address = address,
                           .device = change.read<std::string>(deviceMarkOf(room.uids[slot]))});
        // All members except the room's creator leave the room. The room remains, so that friends who join
        // late learn that the match has begun.
        if (slot > 0) deleteMembership(change, room.uids[slot]);
    }
    if (isPair)
        Search::begin(change, matchKind, std::move(players));
    else
        Matches::create(change, matchKind, std::move(players));
}

/// Notes that the room's lobby is open on the caller's device, because the player joins the room there.
void markLobbyOpen(Change& change, const Caller& caller, const Path& path) {
    // A device that still shows the room's lobby joins the room again automatically. This must not take the
    // player out of another room, search or match.
    auto lobby = lobbyMarkOf(caller);
    bool isAlreadyOpen = change.get(lobby) == path.text();
    if (isAlreadyOpen && Rooms::isBusy(change, caller.uid))
        throw Refusal("the player is in another room, search or match");
    change.set(lobby, path.text());
    change.setDeadline(lobby, change.now + RoomLifetime);
}

} // namespace

void Rooms::handleWrite(const WriteRequest& request) {
    auto& [change, caller, path, value, isLive] = request;
    auto& uid = caller.uid;
    // `isRoomId` also accepts a ninth character, the letter of a team. Only invitations contain this letter.
    if (!Invitation::isRoomId(path[2]) || path[2].size() != 8) throw Refusal("no room has that id");
    auto room = change.read<Room>(path), wanted = readOrRefuse<Room>(value);
    int slot = room.slotOf(uid), wantedSlot = wanted.slotOf(uid);
    bool isMember = slot >= 0, wantsToLeave = wantedSlot < 0;

    if (wantsToLeave) {
        if (isMember) return removeMember(change, path, room, uid);
        bool isAlreadyDeleted = value.is_null() && room.creator.empty();
        if (!isAlreadyDeleted) throw Refusal("the player isn't in this room");
        return;
    }
    if (!isMember) markLobbyOpen(change, caller, path);
    if (room.creator.empty()) return createRoom(change, path, caller, wanted);
    // The creator can open the room again after a match, or change the match that it is for.
    bool hasOtherSettings = room.betId != wanted.betId || room.variant != wanted.variant;
    bool isReopened = wanted.state == Room::Open && (room.state != Room::Open || hasOtherSettings);
    if (room.creator == uid && isReopened) {
        deleteRoom(change, path, room);
        return createRoom(change, path, caller, wanted);
    }
    if (isMember) { // a member can only request the start of the match
        if (room.state != Room::Open || wanted.state != Room::Started) return;
        if (room.creator != uid) throw Refusal("only the room's creator can start the match");
        return startMatch(change, path, room, caller.address);
    }
    // Slot 0 belongs to the room's creator.
    bool isSlotInRoom = wantedSlot > 0 && wantedSlot < Room::slotCount(Room::kindOf(path[1]));
    if (room.state != Room::Open || !isSlotInRoom || !room.uids[size_t(wantedSlot)].empty())
        throw Refusal("this slot of the room isn't free");
    addMember(change, path, room, wantedSlot, caller, wanted);
}

void Rooms::invite(Change& change, const Caller& member, const Path& path, const std::string& friendsUid) {
    auto room = change.read<Room>(path);
    if (room.state != Room::Open || room.slotOf(member.uid) < 0) return;
    for (auto& [invitedUid, until] : TextMap(room.invited)) // a copy, because the loop erases entries
        if (until <= change.now) room.invited.erase(invitedUid);
    if (room.invited.size() >= MostInvited) return;
    room.invited[friendsUid] = change.now + InvitationTime;
    saveRoom(change, path, room);
}

void Rooms::decline(Change& change, const Caller& invitedFriend, std::string_view id) {
    for (int kind : {Room::Duel, Room::Pair, Room::Teams}) { // the id doesn't tell the room's kind
        Path path{"lobby", Room::nodeOf(kind), id};
        auto room = change.read<Room>(path);
        if (!room.invited.contains(invitedFriend.uid)) continue;
        room.invited.erase(invitedFriend.uid);
        saveRoom(change, path, room);
    }
}

void Rooms::leave(Change& change, const Caller& caller) {
    leaveRoom(change, caller.uid);
    markLobbyClosed(change, caller);
}

bool Rooms::isBusy(Change& change, const std::string& uid) {
    return roomOf(change, uid).isValid() || Search::isSearching(change, uid) ||
           change.read<PlayerStatus>(Matches::statusOf(uid)).isRunning();
}

void Rooms::followPresence(Change& change, const Caller& caller) {
    auto path = roomOf(change, caller.uid);
    bool isAtHome = change.get({"presence", "P", caller.uid}) == ConstantsMp::PRESENCE_AT_HOME;
    if (isAtHome) {
        auto closedRoom = markLobbyClosed(change, caller);
        // The player may have joined another room on another device. They stay in that room.
        if (closedRoom == path) return leaveRoom(change, caller.uid);
    }
    if (path.isValid()) updateDeadline(change, path, change.read<Room>(path));
}

/// Handles the deadline of a room. Removes members of an open room who have been away for too long. If there
/// are no such members, the room itself has expired and is deleted.
void Rooms::handleDeadline(Change& change, const Path& path) {
    auto room = change.read<Room>(path);
    // If members of an open room are away, only they must leave. Otherwise, the room itself has expired.
    bool hasExpired = true;
    if (room.state == Room::Open)
        for (auto& uid : room.uids)
            if (!uid.empty() && isAway(change, uid)) {
                change.requireUnchanged({"presence", "P", uid}); // the player may come back meanwhile
                leaveRoom(change, uid);
                hasExpired = false;
            }
    if (hasExpired) deleteRoom(change, path, room);
}
