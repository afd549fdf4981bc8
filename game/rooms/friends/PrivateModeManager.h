#pragma once

#include "platform/App.h"
#include "records/Room.h"
#include "shared/services/PrivateRooms.h"
#include "shared/session/ChosenMatch.h"

#include <optional>

class Snapshot;

/// Creates private rooms, and joins those of friends. In both cases, the room's lobby opens in the scene of
/// online matches. The player gets a message if something fails.
class PrivateModeManager : public Object, public PrivateRooms {
public:
    PrivateModeManager();

    /// Creates the private room `match.RoomId`, or resets it if the player already owns it. `done` receives
    /// whether the room's lobby has opened.
    void CreateBtn_OnClick(const ChosenMatch& match, Reply<bool> done);
    void Join(const std::string& roomId, Loading* loading, Reply<int> onMissingCoins, int privateRoomType,
              std::optional<int> betId = {}, Reply<bool> onAnswered = {}) override;

    /// Returns the match settings for a private room of this kind.
    static ChosenMatch matchSettings(int privateRoomType);
    /// Returns whether the current scene is the lobby or the match of this private room.
    static bool isInRoom(const std::string& roomId);
    bool isJoining() const override { return !joiningRoom.empty(); }
    /// Two friends may try to join each other's rooms at the same time. True if the friend has entered the
    /// player's room first. Then the player sees no error message.
    bool hasVisitor = false;
    /// The room that the player has entered last, as it was then. The lobby shows it until the server sends
    /// the current record.
    std::optional<Room> enteredRoom;

private:
    /// A room's kind and its number of eight digits. In a room of two teams, `team` is the side to which the
    /// player was invited, if any.
    struct RoomAddress {
        int kind;
        std::string roomNumber;
        char team = 0;
        std::optional<int> betId = {}; ///< the bet that the player was shown
    };
    static std::optional<RoomAddress> parseRoomId(const std::string& roomId, int privateRoomType);
    /// Joins the room, or else a room of another kind with the same number. `otherKinds` is how many other
    /// kinds may be tried.
    void join(const RoomAddress& address, Reply<int> onMissingCoins, Reply<bool> onAnswered, int otherKinds);

    /// A function that changes, creates or removes a room. It returns false to leave the room as it is.
    using Edit = std::function<bool(std::optional<Room>& room)>;
    using OnRoom = std::function<void(const Snapshot& room)>;
    void updateRoom(const RoomAddress& address, Edit edit, OnRoom onRoom);
    /// Runs `edit`, which gives the player a slot in the room. If the server answers too late, the player
    /// leaves the room again.
    void reserveSlot(const RoomAddress& address, Edit edit, OnRoom onRoom);
    void leave(const RoomAddress& address);
    /// Opens the lobby of a room in which the player has a slot. If that fails, leaves the room and returns
    /// false.
    bool enterLobby(const RoomAddress& address, const Room& room);

    std::string joiningRoom; ///< number of the room that the player is about to enter; only one at a time
};

inline PrivateModeManager& privateModeManager() { return *find<PrivateModeManager>(); }
