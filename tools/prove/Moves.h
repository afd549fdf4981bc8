#pragma once

#include <bitset>
#include <optional>
#include <string>

/// Techniques of a shot, such as a rebound from a rail. A shot can combine several.
enum class Move {
    Straight, ///< the striker hits the token directly, less than 30 degrees off its centre
    Cut,      ///< the striker hits the token directly, 30 to 55 degrees off its centre
    Thin,     ///< the striker hits the token directly, more than 55 degrees off its centre
    Back,     ///< the striker is shot backwards at the token
    Wide,     ///< the striker starts at an end of the base line
    Long,     ///< the token runs more than half the length of the board
    Rail,     ///< the token runs along a rail
    Side,     ///< the striker rebounds from a side rail
    Return,   ///< the striker rebounds from the far rail
    Heel,     ///< the striker rebounds from the rail behind it
    Round,    ///< the striker rebounds from two rails
    Bank,     ///< the token rebounds from a rail
    Order,    ///< the path was blocked until an earlier shot removed another token
    Plant,    ///< the striker hits a token that drives another token into the pocket
    Glance,   ///< the striker rebounds from another token first
    Kiss,     ///< the token rebounds from another token into the pocket
    Double,   ///< two tokens fall into pockets with one shot
    Break,    ///< the shot scatters two or more other tokens
    Gate,     ///< the striker passes between two obstacles
    Slot,     ///< the token passes between two obstacles
    Lane,     ///< the striker or the token passes between an obstacle and a rail
    Ricochet, ///< the striker rebounds from an obstacle
    Deflect,  ///< the token rebounds from an obstacle
    Glove,    ///< in the first shot, a token runs over the spot where the glove may appear
    Queen,    ///< the queen falls, and has to be covered
    Far,      ///< only trick shots: the token rebounds from the far rail
    Near,     ///< only trick shots: the token rebounds from the near rail
    Twice,    ///< only trick shots: the token rebounds from two rails or more
    Count
};

struct Moves : std::bitset<size_t(Move::Count)> {
    bool has(Move move) const { return test(size_t(move)); }
    void add(Move move, bool made = true) {
        if (made) set(size_t(move));
    }

    /// Returns the names of the moves, such as "cut gate queen".
    std::string text() const;
    /// Reads the names of moves. Returns nothing if a word isn't the name of a move.
    static std::optional<Moves> read(const std::string& text);
};
