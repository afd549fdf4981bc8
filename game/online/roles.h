#pragma once

class GameManager;
class MatchmakingHandler;
class Object;
class Screen;
struct WinnerNode;

/// Interface that shows the result of an online match.
class OnlineResults {
public:
    virtual ~OnlineResults() = default;
    /// Opens the result in the match's scene. `winnerSeat` is 0 to 3, or -1 if there is no winner.
    /// `privateType` is 1 if the player came from a private room.
    virtual Screen& gameOver(Object& scene, GameManager& match, int winnerSeat, const WinnerNode& winner,
                             int privateType) = 0;
};

/// Interface for voice calls during a match, with the opponent or with the player's team partner.
class MatchVoice {
public:
    virtual ~MatchVoice() = default;
    /// Opens the panel for voice calls in the match's scene. Does nothing if this device has no voice calls,
    /// or if they are disabled in the configuration.
    virtual void open(Object& scene) = 0;
};

/// Interface that opens the lobby, in which the members of a private room wait for each other.
class RoomLobby {
public:
    virtual ~RoomLobby() = default;
    /// Opens the lobby of the room in `chosenMatch()`. The lobby uses `match` to start the match.
    virtual void open(MatchmakingHandler& match) = 0;
};
