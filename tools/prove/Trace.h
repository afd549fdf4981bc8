#pragma once

#include "board/LevelLayout.h"
#include "prove/Moves.h"
#include "rules/Rules.h"

#include <span>

/// As `carrom-drive` takes it: the place on the base line, degrees from straight ahead, the pull.
struct Shot {
    float slider = 0, yaw = 0, pull = 1;

    Vec2 from() const { return {slider, -BoardSheet::BaseLineAway}; }
    /// To the hundredths that a table can hold.
    Shot rounded() const;
};

inline float degreesBetween(Vec2 a, Vec2 b) { return std::abs(std::remainder(yawOf(a) - yawOf(b), 360.f)); }

/// The share of a window that is of use to a person. His aiming line ends at the first thing that it meets;
/// each turn after that he has to guess.
inline float usable(int turns) { return std::pow(0.55f, float(turns)); }

/// A token that meets a rail at `spot` and is bent by so many degrees comes off it; otherwise it runs along
/// it, or into a pocket's mouth.
bool isBank(Vec2 spot, float degrees);

/// What lies on the board between two shots.
struct Position {
    Tokens::Board tokens;
    std::array<Vec2, Tokens::Count> spots{};

    bool has(int token) const { return tokens.test(size_t(token)); }
    /// Where the first token in play lies, which decides where a booster comes.
    Vec2 firstSpot() const;
    /// The same for positions that are the same.
    std::string key() const;
};

/// All that happened in one shot.
struct Trace {
    /// Beside the tokens' numbers.
    enum Piece { Striker = Tokens::Count, Pieces, Rail, Peg, Nothing };
    struct Turn {
        Vec2 at;
        int met = Nothing;
    };

    Shot shot;
    /// Of each piece that moved: where it began, each thing that it met, where it ended.
    std::array<std::vector<Turn>, Pieces> ways;
    /// In the order of their falling.
    std::vector<int> fallen;
    bool foul = false;
    Position after;

    bool pockets() const { return !fallen.empty() && !foul; }
    /// Lets the rules hear what fell.
    void tell(Rules& rules) const;
    /// It does all that a solution may rely on of `other`: what fell there falls, and what was moved there
    /// ends about in the same place.
    bool isLike(const Trace& other) const;
    /// The first token that ran over a booster at `spot`, or `Tokens::None`.
    int tokenOver(Vec2 spot) const;
    /// What had to be foreseen beside one hit and one fall: each rebound on the way, each further token.
    int turns() const;
    /// The striker's way to its blow that set a token going, if need be through others; empty without one.
    std::span<const Turn> blowFor(int token) const;
    /// What brought a token from where it lay to where it fell or rests; none without a blow.
    Moves movesOf(int token, const std::vector<BodyDef>& pegs) const;
    /// `position` is the level's in the campaign.
    Moves moves(const LevelLayout& level, int position) const;
};
