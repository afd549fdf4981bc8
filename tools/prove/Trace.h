#pragma once

#include "board/LevelLayout.h"
#include "prove/Moves.h"
#include "rules/Rules.h"

#include <span>

/// A shot, with the same numbers as in `carrom-drive`: the position on the base line, the angle from straight
/// ahead in degrees, and the pull.
struct Shot {
    float slider = 0, yaw = 0, pull = 1;

    Vec2 startPoint() const { return {slider, -BoardSheet::BaseLineDistance}; }
    /// Returns the shot rounded to hundredths, because the tables of solutions store no more digits.
    Shot rounded() const;
};

inline float degreesBetween(Vec2 a, Vec2 b) { return std::abs(std::remainder(yawOf(a) - yawOf(b), 360.f)); }

/// Returns how precisely players aim, relative to a direct shot. `deflections` counts what the aiming line
/// doesn't show: rebounds, and hits between tokens.
inline float precisionFactor(int deflections) { return std::pow(0.55f, float(deflections)); }

/// Returns whether a token that touches a rail at `spot` rebounds there. Otherwise, the token runs along the
/// rail or into a pocket. `degrees` is the change of the token's direction.
bool isRebound(Vec2 spot, float degrees);

/// The tokens on the board between two shots.
struct Position {
    Tokens::Board tokens;
    std::array<Vec2, Tokens::Count> spots{};

    bool has(int token) const { return tokens.test(size_t(token)); }
    /// Returns the position of the token with the lowest number, which decides at which pocket a booster
    /// appears.
    Vec2 firstSpot() const;
    /// Returns a key for maps. It is the same for two positions if the same tokens are at the same points.
    std::string key() const;
};

/// Everything that happens in one shot.
struct Trace {
    /// Numbers of the pieces, and of other things that they can hit. The tokens have the numbers below
    /// `Striker`.
    enum Piece { Striker = Tokens::Count, PieceCount, Rail, Peg, Nothing };
    static constexpr bool isToken(int piece) { return piece < Tokens::Count; }
    struct Contact {
        Vec2 point;
        int hit = Nothing;
    };

    Shot shot;
    /// The path of each piece that moved: its start, each point where it hit something, and its end.
    std::array<std::vector<Contact>, PieceCount> paths;
    /// The tokens that fell into pockets, in this order.
    std::vector<int> pocketed;
    bool isFoul = false;
    Position after;

    bool pocketsToken() const { return !pocketed.empty() && !isFoul; }
    /// Reports the fallen tokens to the rules, and the foul if there was one.
    void applyTo(Rules& rules) const;
    /// Returns whether this shot can replace `other` in a solution. The same tokens must fall, and those that
    /// `other` moved must end in about the same place.
    bool canReplace(const Trace& other) const;
    /// Returns the first token that ran over a booster at `spot`, or `Tokens::None`.
    int firstTokenOver(Vec2 spot) const;
    /// Returns how much a player has to foresee, beyond a single hit that pockets a token. Each rebound and
    /// each further token counts as one.
    int deflections() const;
    /// Returns the striker's path up to the hit that moved this token, directly or through other tokens.
    /// Empty if the striker didn't move the token.
    std::span<const Contact> strikerPathTo(int token) const;
    /// Returns the moves that brought a token to its pocket or its final position. Returns no moves if the
    /// striker didn't move the token.
    Moves movesOf(int token, const std::vector<BodyDef>& pegs) const;
    /// Returns the moves of the whole shot. `levelPosition` is the level's position in the campaign.
    Moves moves(const LevelLayout& level, int levelPosition) const;
};
