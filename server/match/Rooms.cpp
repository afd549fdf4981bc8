#include "server/match/Rooms.h"

#include "records/Invitation.h"
#include "records/Room.h"
#include "rules/ConstantsMp.h"
#include "server/account/Accounts.h"
#include "server/account/Cards.h"
#include "server/match/Matches.h"
#include "server/match/Search.h"
#include "server/numbers/ConfiguredData.h"
#include "server/numbers/ServerData.h"
#include "time/Spans.h"

#include <algorithm>
#include <span>

namespace {

// In milliseconds. A room expires after `KeptTime` without changes, and an invitation after `CallTime`.
// Absent members must come back within `ComeBackTime`.
constexpr int64_t KeptTime = Span::Day, ComeBackTime = 90 * Span::Second, CallTime = Span::Minute;
/// How long the room's creator can be away. They may be sending the room's number to a friend in another app.
constexpr int64_t TellingTime = 10 * Span::Minute;

/// Limit for the friends who are invited at the same time.
constexpr size_t MostCalled = 10;

/// Returns where the server stores which room the player is in.
Path roomMarkOf(const std::string& uid) { return {"system", "rooms", uid}; }
Path roomOf(Change& change, const std::string& uid) {
    return Path::parse(change.read<std::string>(roomMarkOf(uid)));
}

/// Returns the path that stores the room whose lobby is open on the caller's device.
Path lobbyMarkOf(const Caller& caller) { return {"system", "lobbies", caller.device}; }

/// Returns whether the player's presence says that they aren't in a lobby or match. This can be wrong,
/// because another device of the player may have written the presence.
bool isAway(Change& change, const std::string& uid) {
    return change.get({"presence", "P", uid}) != ConstantsMp::PRESENCE_IN_A_MATCH;
}

/// Sets the room's deadline. If members are away, the deadline is earlier, and they must be back by then.
void await(Change& change, const Path& place, const Room& room) {
    bool someIsAway = room.s == Room::Open && std::ranges::any_of(room.p, [&](auto& uid) {
                          return !uid.empty() && isAway(change, uid);
                      });
    // If the creator is away and the room isn't full, they may be inviting friends. So they get more time to
    // come back.
    bool isTelling = isAway(change, room.c) && !room.isComplete(Room::kindOf(place[1]));
    change.setDue(place, change.now + (!someIsAway ? KeptTime : isTelling ? TellingTime : ComeBackTime));
}

void keep(Change& change, const Path& place, const Room& room) {
    change.set(place, recordJson(room));
    await(change, place, room);
}

void remove(Change& change, const Path& place, const Room& room) {
    for (auto& uid : room.p)
        if (!uid.empty() && roomOf(change, uid) == place) change.set(roomMarkOf(uid), nullptr);
    change.set(place, nullptr);
    change.setDue(place, 0);
}

void takeOut(Change& change, const Path& place, Room room, const std::string& uid) {
    if (room.c == uid) return remove(change, place, room);
    if (room.s != Room::Open) return; // the player's match has begun
    auto slot = size_t(room.slotOf(uid));
    change.set(roomMarkOf(uid), nullptr);
    room.p[slot] = room.a[slot] = room.na[slot] = room.n[slot] = room.cu[slot] = room.f[slot] = "";
    room.v[slot] = room.w[slot] = room.st[slot] = room.ch[slot] = room.nfr[slot] = room.vc[slot] = 0;
    keep(change, place, room);
}

/// Takes the player out of their room, if they are in one. If the player has created the room, it is deleted.
void leaveRoom(Change& change, const std::string& uid) {
    auto place = roomOf(change, uid);
    if (place.isValid()) takeOut(change, place, change.read<Room>(place), uid);
}

/// Notes that no lobby is open on this device any more. Returns the path of the room whose lobby was open.
Path closeLobby(Change& change, const Caller& caller) {
    auto mark = lobbyMarkOf(caller);
    auto place = Path::parse(change.read<std::string>(mark));
    if (place.isValid()) {
        change.set(mark, nullptr);
        change.setDue(mark, 0);
    }
    return place;
}

void requireCoins(Change& change, const std::string& uid, const Room& room) {
    auto* bet = findBet(change.data.bets, room.b);
    if (!bet) throw Refusal("there is no such bet");
    if (change.read<int64_t>(Accounts::statsOf({uid}) / "m" / Accounts::Coins) < bet->a)
        throw Refusal("the player can't pay the fee");
}

/// Puts a player into a slot of the room. The name, avatar and other account data come from the server's
/// records. Only the remaining fields are copied from `told`, which the player's client has sent.
void seat(Change& change, const Path& place, Room& room, int slot, const std::string& uid, const Room& told) {
    requireCoins(change, uid, room);
    // A player can be in only one room, search or match.
    leaveRoom(change, uid);
    Search::leave(change, uid);
    Matches::abandon(change, uid); // also deletes an old match result, so the client doesn't show it now

    auto to = size_t(slot), from = size_t(told.slotOf(uid));
    auto user = Cards::userOf(change, uid);
    auto card = Cards::cardOf(change, uid);
    auto* worn = change.data.configured->active_asset ? card.z.find("a3") : nullptr;
    auto* frame = card.z.find("a4");
    room.p[to] = uid;
    room.a[to] = card.a;
    room.na[to] = worn ? std::to_string(*worn) : card.a;
    room.n[to] = card.n;
    room.cu[to] = card.c;
    room.f[to] = user.provider;
    room.w[to] = card.s;
    room.nfr[to] = frame ? *frame : 0;
    room.v[to] = told.v[from];
    room.st[to] = told.st[from];
    room.ch[to] = told.ch[from];
    room.vc[to] = told.vc[from];
    change.set(roomMarkOf(uid), place.text());
    keep(change, place, room);
}

void open(Change& change, const Path& place, const std::string& uid, const Room& asked) {
    auto variant = GameModeEnum(asked.gm);
    if (asked.s != Room::Open || asked.c != uid || asked.slotOf(uid) != 0 || nameOf(variant).empty())
        throw Refusal("the new room is invalid");
    if (Room::kindOf(place[1]) == Room::Pair && !MatchKind{4, variant, asked.b}.isOffered(change.data))
        throw Refusal("pairs can't play this kind of match");
    Room room{.c = uid, .b = asked.b, .gm = asked.gm};
    seat(change, place, room, 0, uid, asked);
}

void start(Change& change, const Path& place, Room room, const std::string& address) {
    int kind = Room::kindOf(place[1]);
    if (!room.isComplete(kind)) throw Refusal("the room isn't full");
    std::span members(room.p.begin(), size_t(Room::slotsOf(kind)));
    MatchKind wanted{.seats = kind == Room::Duel ? 2 : 4,
                     .variant = GameModeEnum(room.gm),
                     .bet = room.b,
                     .isPrivate = kind != Room::Pair};
    bool canBegin = change.attempt([&] {
        for (auto& uid : members) requireCoins(change, uid, room);
        // Only classic carrom has opening hours for pairs. Pairs can play the other variants at any time.
        if (kind == Room::Pair && wanted.variant == GameModeEnum::BW &&
            !wanted.isOpen(change.data, change.now))
            throw Refusal("this kind of match is closed now");
    });
    if (!canBegin) { // their clients return to the home screen, and so leave the room
        for (auto& uid : members) Matches::tellOfNone(change, uid);
        return;
    }

    room.s = Room::Started;
    keep(change, place, room);
    std::vector<Match::Player> players;
    for (size_t slot = 0; slot < members.size(); ++slot) {
        players.push_back({.uid = room.p[slot],
                           .version = room.v[slot],
                           .chat = room.ch[slot],
                           .voice = room.vc[slot],
                           .hasPartner = kind == Room::Pair,
                           .address = address});
        // All members except the room's creator leave the room. The room remains, so that friends who join
        // late learn that the match has begun.
        if (slot > 0) change.set(roomMarkOf(room.p[slot]), nullptr);
    }
    if (kind != Room::Pair) return Matches::open(change, wanted, std::move(players));
    Search::begin(change, wanted, std::move(players));
}

} // namespace

void Rooms::take(const WriteRequest& request) {
    auto& [change, caller, place, value, isLive] = request;
    auto& uid = caller.uid;
    // `isRoomId` also accepts a ninth character, the letter of a team. Only invitations contain this letter.
    if (!Invitation::isRoomId(place[2]) || place[2].size() != 8) throw Refusal("no room has that id");
    auto room = change.read<Room>(place), wanted = readOrRefuse<Room>(value);
    int slot = room.slotOf(uid), wantedSlot = wanted.slotOf(uid);

    if (wantedSlot < 0) {
        if (slot >= 0) return takeOut(change, place, room, uid);
        if (!value.is_null() || !room.c.empty()) throw Refusal("the player isn't in this room");
        return;
    }
    if (slot < 0) {
        // A device that still shows the room's lobby joins the room again automatically. This must not take
        // the player out of another room, search or match.
        auto lobby = lobbyMarkOf(caller);
        if (change.get(lobby) == place.text() &&
            (roomOf(change, uid).isValid() || Search::includes(change, uid) ||
             change.read<PlayerStatus>(Matches::statusOf(uid)).isRunning()))
            throw Refusal("the player is in another room, search or match");
        change.set(lobby, place.text());
        change.setDue(lobby, change.now + KeptTime);
    }
    if (room.c.empty()) return open(change, place, uid, wanted);
    if (room.c == uid && wanted.s == Room::Open &&
        (room.s != Room::Open || room.b != wanted.b || room.gm != wanted.gm)) {
        remove(change, place, room);
        return open(change, place, uid, wanted);
    }
    if (slot >= 0) { // a member can only request the start of the match
        if (room.s != Room::Open || wanted.s != Room::Started) return;
        if (room.c != uid) throw Refusal("only the room's creator can start the match");
        return start(change, place, room, caller.address);
    }
    if (room.s != Room::Open || wantedSlot == 0 || wantedSlot >= Room::slotsOf(Room::kindOf(place[1])) ||
        !room.p[size_t(wantedSlot)].empty())
        throw Refusal("this slot of the room isn't free");
    seat(change, place, room, wantedSlot, uid, wanted);
}

void Rooms::call(Change& change, const Caller& member, const Path& place, const std::string& friendsUid) {
    auto room = change.read<Room>(place);
    if (room.s != Room::Open || room.slotOf(member.uid) < 0) return;
    for (auto& [called, until] : TextMap(room.called))
        if (until <= change.now) room.called.erase(called);
    if (room.called.size() >= MostCalled) return;
    room.called[friendsUid] = change.now + CallTime;
    keep(change, place, room);
}

void Rooms::decline(Change& change, const Caller& friendCalled, std::string_view id) {
    for (int kind : {Room::Duel, Room::Pair, Room::Teams}) {
        Path place{"lobby", Room::nodeOf(kind), id};
        auto room = change.read<Room>(place);
        if (!room.called.contains(friendCalled.uid)) continue;
        room.called.erase(friendCalled.uid);
        keep(change, place, room);
    }
}

void Rooms::leave(Change& change, const Caller& caller) {
    leaveRoom(change, caller.uid);
    closeLobby(change, caller);
}

void Rooms::followPresence(Change& change, const Caller& caller) {
    auto place = roomOf(change, caller.uid);
    if (change.get({"presence", "P", caller.uid}) == ConstantsMp::PRESENCE_AT_HOME &&
        closeLobby(change, caller) == place)
        return leaveRoom(change, caller.uid);
    if (place.isValid()) await(change, place, change.read<Room>(place));
}

void Rooms::meetDeadline(Change& change, const Path& place) {
    auto room = change.read<Room>(place);
    bool isOver = true;
    if (room.s == Room::Open)
        for (auto& uid : room.p)
            if (!uid.empty() && isAway(change, uid)) {
                change.requireUnchanged({"presence", "P", uid}); // the player may come back meanwhile
                leaveRoom(change, uid);
                isOver = false;
            }
    if (isOver) remove(change, place, room);
}
