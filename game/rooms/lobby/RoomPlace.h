#pragma once

#include "backend/cloud/DatabaseReference.h"
#include "records/PlayerStatus.h"
#include "records/Room.h"

/// The player's slot in a private room on the server. Reports changes of the room, and starts or leaves it.
class RoomPlace : public Object {
public:
    RoomPlace(Object& lobby, int kind, const std::string& roomId);

    /// Emitted with the room's current record, or with nothing if the room doesn't exist.
    Signal<const std::optional<Room>&> onRoom;
    /// Emitted when the server reports a match, or that there is no match. If two friends search as a pair,
    /// also emitted with the friend's data. The player pays no entry fee before this signal is first emitted.
    Signal<const PlayerStatus&> onStatus;
    /// Emitted with false when the connection to the server is lost, and with true when it is restored.
    Signal<bool> onConnection;

    /// Starts the match, or a pair's search for opponents. Answers whether the room has started.
    void readyMatch(Reply<bool> done);

    /// Leaves the room, and answers within 3 seconds. If the server hasn't answered by then, it removes the
    /// player from the room later, when it sees them on the home screen.
    void LeaveBeforeStart(Reply<> done);

private:
    void started() override;
    void change(const std::function<bool(std::optional<Room>&)>& edit,
                std::function<void(const Snapshot& room)> done);

    const int kind;
    const DatabaseReference node;
    const std::string me;
    bool isUp = false;
    Listening roomStatusRef, playerStatusRef, connection;
};
