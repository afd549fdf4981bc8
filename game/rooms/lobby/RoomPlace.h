#pragma once

#include "backend/cloud/DatabaseReference.h"
#include "records/PlayerStatus.h"
#include "records/Room.h"

/// The player's place in a private room, as the server keeps it: who else is there, and what becomes of
/// them all.
class RoomPlace : public Object {
public:
    RoomPlace(Object& lobby, int kind, const std::string& roomId);

    /// The room as it is now; nothing where there is none.
    Signal<const std::optional<Room>&> onRoom;
    /// What the server says to the player: a match, that there is none, or the partner of a pair. Nobody pays
    /// before he has heard of it.
    Signal<const PlayerStatus&> onStatus;
    /// The line to the server went down, or is back.
    Signal<bool> onConnection;

    /// Starts the match, or a pair's search for opponents. Answers whether that is on its way.
    void readyMatch(Reply<bool> done);

    /// Answers within 3 seconds. A server that is silent has him out of the room as soon as he is seen at
    /// home.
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
