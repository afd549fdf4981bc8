#pragma once

#include "match/board/Board.h"

#include <map>

/// The path of the striker or a token during a shot, as positions and times. It has a point for each
/// collision, and some points in between.
struct path_tracker {
    std::vector<Vec2> collisions_position_list;
    std::vector<float> collision_time_list; ///< seconds since the shot
    bool isMoving = false;

    void addPoint(Vec2 position, float time);
    void clearStoredData() { *this = {}; }
    /// Returns the path as "x,0,z,t:x,0,z,t", with the time t in seconds. The last point is the current
    /// position `currentPosition`. Empty if there was no movement.
    std::string path(Vec2 currentPosition) const;
};

/// Records how the striker and the tokens move during a shot, so that `SimulatorScript` can replay it. Also
/// stores where the tokens were before the shot.
class RecorderScript : public Object {
public:
    RecorderScript(Object& parent, Board& board) : Object(parent), board(board) { clearPositionData(); }

    Board& board;
    /// Index of the striker that was shot.
    int currentStriker = 0;
    std::vector<path_tracker> strikers{size_t(board.strikerCount())};
    std::array<path_tracker, Tokens::Count> coins;
    /// The recorded paths, with the keys "striker" and "coin_0" to "coin_18".
    std::map<std::string, std::string> shotFired_data;

    /// Records the shot of this striker until nothing moves any more.
    void startRecording(int striker);
    void addPositionsData();
    /// Deletes the recorded shot, and stores the current positions of the tokens.
    void clearPositionData();
    /// Puts the tokens back to where they were before the shot.
    void restoreLastCoinsPositons();

private:
    void physicsStep() override;
    void recordBody(path_tracker& tracker, const PhysicsBody& body);

    struct TokenPosition {
        Vec2 position;
        bool isOnBoard;
    };
    std::array<TokenPosition, Tokens::Count> lastPosList;
    /// Physics steps since the shot, or -1 if nothing is being recorded.
    int steps = -1;
};
