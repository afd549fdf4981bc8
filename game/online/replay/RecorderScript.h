#pragma once

#include "match/board/Board.h"

#include <map>

/// The way of a piece in a shot: where it hit something, and some places between, for it slows down; and
/// when.
struct path_tracker {
    std::vector<Vec2> collisions_position_list;
    std::vector<float> collision_time_list; ///< seconds since the shot
    bool isMoving = false;

    void note(Vec2 spot, float time);
    void clearStoredData() { *this = {}; }
    /// "x,0,z,t:x,0,z,t", with where the piece is now as the last point; empty when there is nothing to tell.
    std::string path(Vec2 now) const;
};

/// Writes down the ways of all pieces in a shot, for `SimulatorScript`, and remembers where the tokens lay
/// before it.
class RecorderScript : public Object {
public:
    RecorderScript(Object& parent, Board& board) : Object(parent), board(board) { clearPositionData(); }

    Board& board;
    /// Whose shot it is.
    int currentStriker = 0;
    std::vector<path_tracker> strikers{size_t(board.sets())};
    std::array<path_tracker, Tokens::Count> coins;
    /// Paths by "striker" and "coin_0" to "coin_18".
    std::map<std::string, std::string> shotFired_data;

    /// That striker is let go: follows all pieces until they rest.
    void follow(int striker);
    void addPositionsData();
    /// A new recording, from the board as it lies.
    void clearPositionData();
    /// The tokens lie as they did then.
    void restoreLastCoinsPositons();

private:
    void physicsStep() override;
    void watch(path_tracker& tracker, const PhysicsBody& body);

    struct Lay {
        Vec2 spot;
        bool isThere;
    };
    std::array<Lay, Tokens::Count> lastPosList;
    /// Physics steps since the shot; -1 when nobody is followed.
    int steps = -1;
};
