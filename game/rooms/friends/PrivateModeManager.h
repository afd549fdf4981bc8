#pragma once

#include "platform/App.h"
#include "shared/services/PrivateRooms.h"
#include "shared/session/ChosenMatch.h"

#include <optional>

class Snapshot;
struct Room;

/// Creates private rooms, and joins those of friends. In both cases, the room's lobby opens in the scene of
/// online matches. The player gets a message if something fails.
class PrivateModeManager : public Object, public PrivateRooms {
public:
    PrivateModeManager();

    /// Creates a room for a match, or opens an earlier room of the player again. Uses only the variant, the
    /// bet, and the kind and number of the room from `match`. Answers whether the room is open.
    void CreateBtn_OnClick(const ChosenMatch& match, Reply<bool> done);
    void Join(const std::string& roomId, Loading* loading, Reply<int> tooPoor, int privateRoomType,
              std::optional<int> betId = {}) override;

    /// Returns the match settings for a private room of this kind.
    static ChosenMatch matchIn(int privateRoomType);
    /// Returns whether the current scene is the lobby or the match of this private room.
    static bool isIn(const std::string& roomId);
    /// Returns whether the player is about to enter a private room, and waits for the server's answer.
    bool isOnHisWay() const { return !underWay.empty(); }
    /// True if a friend has joined the player's own room while the player was trying to join the friend's
    /// room. The friend's room no longer exists then.
    bool isVisited = false;

private:
    /// A room's kind and its number of eight digits. In a room of two teams, `team` is the side to which the
    /// player was invited, if any.
    struct Way {
        int kind;
        std::string digits;
        char team = 0;
        std::optional<int> betId = {}; ///< the bet that the player was shown
    };
    static std::optional<Way> wayTo(const std::string& roomId, int privateRoomType);
    /// Joins a room. If there is none with this number and kind, tries `otherKinds` further kinds.
    void join(const Way& way, Reply<int> tooPoor, int otherKinds);

    /// A function that changes, creates or removes a room. It returns false to leave the room as it is.
    using Edit = std::function<bool(std::optional<Room>& room)>;
    using Then = std::function<void(const Snapshot& room)>;
    void change(const Way& way, Edit edit, Then then);
    /// Gives the player a slot in a room, with the function `change`. An overlay blocks the screen meanwhile.
    /// Fails if there is no answer within the time limit. If the player gets a slot after that, the slot is
    /// given back.
    void takeSlot(const Way& way, Edit edit, Then then);
    void leave(const Way& way);
    /// Opens the lobby of a room in which the player has a slot.
    bool enterLobby(const Way& way, const Room& room);

    std::string underWay; ///< number of the room that the player is about to enter; only one at a time
};

/// Returns the app's only `PrivateModeManager`.
inline PrivateModeManager& privateModeManager() { return *find<PrivateModeManager>(); }
