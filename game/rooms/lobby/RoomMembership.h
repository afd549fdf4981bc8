#pragma once

#include "backend/cloud/DatabaseReference.h"
#include "records/PlayerStatus.h"
#include "records/Room.h"

/// The player's slot in a private room on the server. Reports changes of the room, and starts or leaves it.
class RoomMembership : public Object {
public:
    RoomMembership(Object& lobby, int kind, const std::string& roomId);

    /// Emitted with the room's current record, or with nothing if the room doesn't exist.
    Signal<const std::optional<Room>&> onRoom;
    /// Emitted with the player's status. It contains their match, or the friend with whom they search for
    /// opponents.
    Signal<const PlayerStatus&> onStatus;
    /// Emitted with false when the connection to the server is lost, and with true when it is restored.
    Signal<bool> onConnection;

    /// Starts the match, or a pair's search for opponents. `done` receives false if that fails.
    void readyMatch(Reply<bool> done);

    /// Leaves the room, and calls `done` after at most 3 seconds. A lost request does no harm, because the
    /// server also removes players who return to the home screen.
    void LeaveBeforeStart(Reply<> done);

private:
    void started() override;
    void updateRoom(const std::function<bool(std::optional<Room>&)>& edit,
                    std::function<void(const Snapshot& room)> done);

    const int kind;
    const DatabaseReference node;
    const std::string ownId;
    bool isConnected = false;
    Subscription roomStatusRef, playerStatusRef, connectionListener;
};
