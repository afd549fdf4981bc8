#include "rooms/lobby/RoomMembership.h"

#include "backend/cloud/Cloud.h"
#include "backend/hub/FirebaseHelper.h"
#include "backend/hub/MatchRecord.h"
#include "backend/hub/RoomRecords.h"
#include "platform/Json.h"
#include "shell/waiting/Ask.h"

namespace {

constexpr double FeeSeconds = 3;

} // namespace

RoomMembership::RoomMembership(Object& lobby, int kind, const std::string& roomId)
    : Object(lobby), kind(kind), node(roomNode(kind, roomId)), ownId(hub().getCurrentUserId()) {}

void RoomMembership::started() {
    roomStatusRef = node.listen(this, [this](const Snapshot& value) {
        if (!value.ok()) return logFailure("can't read the private room: " + value.error());
        onRoom(value.as<Room>());
    });
    // Doesn't report the first `false`, because it only means that the app hasn't connected yet.
    connectionListener = cloud().session.listenToInfo("connected", this, [this](const Snapshot& value) {
        bool wasConnected = isConnected;
        isConnected = value.as<bool>().value_or(false);
        if (wasConnected != isConnected) onConnection(isConnected);
    });
    // A player who has just joined gets some seconds to read the entry fee, before a match can begin.
    later("playerStatusRef", FeeSeconds, [this] {
        playerStatusRef = psNode().listen(this, [this](const Snapshot& value) {
            // The status of a match that is over is ignored.
            if (auto status = value.as<PlayerStatus>(); status && status->matchState == 0) onStatus(*status);
        });
    });
}

void RoomMembership::updateRoom(const std::function<bool(std::optional<Room>&)>& edit,
                                std::function<void(const Snapshot& room)> done) {
    // `edit` returns false to leave the record unchanged.
    auto editTree = [edit](Json& value) {
        std::optional<Room> room = readRecord<Room>(value);
        bool exists = !value.is_null() && room;
        if (!exists || !edit(room)) return false;
        value = room ? recordJson(*room) : Json(); // an empty value deletes the record
        return true;
    };
    node.transaction(this, editTree, [done](bool /*isWritten*/, const Snapshot& room) { done(room); });
}

void RoomMembership::readyMatch(Reply<bool> done) {
    // `finish` passes the answer to `done`. Without an answer, `done` gets false after 10 seconds. The
    // loading overlay covers the screen during the wait.
    auto finish =
        ask<bool>(this, {.seconds = 10, .overlay = true}, [done](bool isStarted) { done(isStarted); });
    updateRoom(
        [this](std::optional<Room>& room) {
            if (room->state != Room::Open || room->creator != ownId || !room->isComplete(kind)) return false;
            room->state = Room::Started;
            return true;
        },
        [finish](const Snapshot& value) {
            auto room = value.as<Room>();
            finish(room && room->state == Room::Started);
        });
}

void RoomMembership::LeaveBeforeStart(Reply<> done) {
    // `done` is called after the server's answer, or after 3 seconds. The loading overlay covers the screen
    // until then.
    auto finish = ask<>(this, {.seconds = 3, .overlay = true}, [done] { done(); });
    updateRoom(
        [this](std::optional<Room>& room) {
            int slot = room->state == Room::Open ? room->slotOf(ownId) : -1;
            if (slot < 0) return false; // leaves the record unchanged
            room->uids[size_t(slot)].clear();
            // A room is deleted when its creator leaves.
            if (room->creator == ownId) room.reset();
            return true;
        },
        [finish](const Snapshot&) { finish(); });
}
