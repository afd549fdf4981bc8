#pragma once

class GameManager;
class MatchmakingHandler;
class Object;
class Screen;
struct WinnerNode;

/// Shows how an online match has ended.
class OnlineResults {
public:
    virtual ~OnlineResults() = default;
    /// Opens the result in the match's scene. `winnerSeat` is 0 to 3, or -1; `privateType` 1 after a match of
    /// a private room.
    virtual Screen& gameOver(Object& scene, GameManager& match, int winnerSeat, const WinnerNode& winner,
                             int privateType) = 0;
};

/// Lets partners talk with each other.
class MatchVoice {
public:
    virtual ~MatchVoice() = default;
    /// Opens its panel in the match's scene, where calls can be carried.
    virtual void open(Object& scene) = 0;
};

/// Where the members of a private room wait for each other.
class RoomLobby {
public:
    virtual ~RoomLobby() = default;
    /// Opens the lobby of the room that `chosenMatch()` names, in the scene of the room's match. The lobby
    /// reports its progress to `match`.
    virtual void open(MatchmakingHandler& match) = 0;
};
