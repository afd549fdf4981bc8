#pragma once

#include <bitset>
#include <optional>
#include <string>

/// What a shot that pockets something may have to it. The idea of a level is the moves that it needs.
enum class Move {
    Straight, ///< the striker meets the token within 30 degrees of full on, and nothing else is touched
    Cut,      ///< it meets it at 30 to 55 degrees
    Thin,     ///< at more
    Back,     ///< it is shot backwards at the token
    Wide,     ///< from an end of the base line
    Long,     ///< the token runs more than half the board
    Rail,     ///< it runs along a rail
    Side,     ///< the striker comes off a side rail
    Return,   ///< off the far rail
    Heel,     ///< off the rail behind it
    Round,    ///< off two rails
    Bank,     ///< the token comes off a rail
    Order,    ///< the way is free only since another token has gone
    Plant,    ///< one token drives another in
    Glance,   ///< the striker comes off another token
    Kiss,     ///< the token goes in off another
    Double,   ///< two fall at once
    Break,    ///< two others or more are scattered
    Gate,     ///< the striker passes between two obstacles
    Slot,     ///< the token does
    Lane,     ///< one of them passes between an obstacle and a rail
    Ricochet, ///< the striker comes off an obstacle
    Deflect,  ///< the token does
    Glove,    ///< the first shot runs over the place where the glove may wait
    Queen,    ///< she falls, and has to be covered
    Far,      ///< of a trick shot: the token comes back off the far rail
    Near,     ///< off the near one
    Twice,    ///< off two rails or more
    Count
};

struct Moves : std::bitset<size_t(Move::Count)> {
    bool has(Move move) const { return test(size_t(move)); }
    void add(Move move, bool made = true) {
        if (made) set(size_t(move));
    }

    /// As "cut gate queen".
    std::string text() const;
    /// None for a word that is no move.
    static std::optional<Moves> read(const std::string& text);
};
