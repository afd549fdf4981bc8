#pragma once

#include "platform/App.h"
#include "shared/services/PrivateRooms.h"
#include "shared/session/ChosenMatch.h"

#include <optional>

class Snapshot;
struct Room;

/// The player's way into private rooms: he makes one, or takes a slot in a friend's. Either leads to its
/// lobby in the scene of online matches. Whatever goes wrong, he is
/// told.
class PrivateModeManager : public Object, public PrivateRooms {
public:
    PrivateModeManager();

    /// Makes a room for a match, or opens one of the player's own anew. What counts of the match are its
    /// variant, its bet, and the kind and id of the room. Answers whether it is there.
    void CreateBtn_OnClick(const ChosenMatch& match, Reply<bool> done);
    void Join(const std::string& roomId, Loading* loading, Reply<int> tooPoor, int privateRoomType,
              std::optional<int> betId = {}) override;

    /// A match of friends, by the kind of its room.
    static ChosenMatch matchIn(int privateRoomType);
    /// He is in that room, or on his way there.
    static bool isIn(const std::string& roomId);
    /// He is about to enter another one.
    bool isOnHisWay() const { return !underWay.empty(); }
    /// Meanwhile somebody has come to his own room: the friend whose room he looks for, which is gone then.
    bool isVisited = false;

private:
    /// A room's kind and its eight digits; in a room of two teams perhaps the side that he was asked to.
    struct Way {
        int kind;
        std::string digits;
        char team = 0;
        std::optional<int> betId = {}; ///< that he was told of
    };
    static std::optional<Way> wayTo(const std::string& roomId, int privateRoomType);
    /// Where it isn't there, it may be a room of another kind.
    void join(const Way& way, Reply<int> tooPoor, int otherKinds);

    /// Changes a room, or makes or removes it; says false to leave all as it is.
    using Edit = std::function<bool(std::optional<Room>& room)>;
    using Then = std::function<void(const Snapshot& room)>;
    void change(const Way& way, Edit edit, Then then);
    /// The same behind the overlay. What has no answer within the time limit has failed, and a slot that the
    /// player gets later is given back.
    void takeSlot(const Way& way, Edit edit, Then then);
    void leave(const Way& way);
    /// Into the lobby of a room in which he has a slot.
    bool enterLobby(const Way& way, const Room& room);

    std::string underWay; ///< the room that he is about to enter: one at a time
};

/// That of the running game.
inline PrivateModeManager& privateModeManager() { return *find<PrivateModeManager>(); }
