#pragma once

#include "platform/Physics.h"

#include <array>

/// Every measure of the board and its pieces. Lengths in board units (the playing field is 5.42 wide, its
/// middle is the origin), speeds in units/s, masses in the board's own unit. Seats and pockets as seat 0 sees
/// them, who sits at -z and looks to +z.
///
/// The values of matter were found by playing thousands of shots; core/board/README.md has what came out.
namespace BoardSheet {

// --- Pieces

constexpr int Tokens = 19;
constexpr float TokenRadius = 0.17f;
constexpr float StrikerRadius = 0.21f;

/// Hard discs on a powdered board: they hardly grip each other, and lose the same speed at any pace.
constexpr Matter TokenMatter{.mass = 2,
                             .bounciness = 0.97f,
                             .friction = 0.02f,
                             .drag = 0.1f,
                             .gliding = 1.2f,
                             .spinDrag = 1,
                             .spinGliding = 180};
/// Heavy enough to scatter a full board. It grips the board more than a token does, so that after a straight
/// hit it seldom runs after the token into the pocket.
constexpr Matter StrikerMatter = [] {
    Matter matter = TokenMatter;
    matter.mass = 3.5f;
    matter.gliding = 2;
    return matter;
}();

// --- Field

/// From the middle to the inner side of each rail.
constexpr float RailFace = 2.71f;
constexpr float RailThickness = 1;
constexpr Matter RailMatter{.bounciness = 0.6f, .friction = 0.1f};

/// A piece falls once its centre is over the hole.
constexpr float PocketRadius = 0.25f;
constexpr int Pockets = 4;
/// "PT1" to "PT4".
constexpr std::array<Vec2, Pockets> PocketSpots{{{-2.5f, 2.5f}, {2.5f, 2.5f}, {-2.5f, -2.5f}, {2.5f, -2.5f}}};
constexpr std::array<const char*, Pockets> PocketNames{"PT1", "PT2", "PT3", "PT4"};

// --- Seats

constexpr int Seats = 4;
/// The middle of each seat's base line.
constexpr std::array<Vec2, Seats> BaseSpots{{{0, -1.75f}, {1.75f, 0}, {0, 1.75f}, {-1.75f, 0}}};
constexpr float BaseLineAway = 1.75f;
/// How far the striker may go to either side of the middle.
constexpr float SliderRange = 1.35f;
/// Where a value of its slider puts the striker of a seat. Seat 3 sees its line run the other way.
constexpr Vec2 strikerSpot(int seat, float slider) {
    Vec2 base = BaseSpots[size_t(seat)];
    if (base.z != 0) return {slider, base.z};
    return {base.x, seat == 3 ? -slider : slider};
}
/// The yaw at which a seat looks at the middle of the board.
constexpr float seatYaw(int seat) { return -90.f * float(seat); }
/// Each seat's pockets (0 is PT1): far left, far right, near right, near left.
constexpr std::array<std::array<int, Pockets>, Seats> SeatPockets{
    {{0, 1, 3, 2}, {2, 0, 1, 3}, {3, 2, 0, 1}, {1, 3, 2, 0}}};
/// A striker that leaves slides to its base spot times this.
constexpr float VanishFactor = 1.7f;
/// The strip over a base line that tells a search that a striker could come from there.
constexpr float StrikingAreaHalfLength = SliderRange, StrikingAreaHalfWidth = 0.02f;

// --- Start

/// Home spots of the tokens: 0 to 8 black, 9 to 17 white, 18 the queen in the middle. Six lie around her and
/// twelve around these, colours in turn, with a hair of room between them.
constexpr float TokensApart = 0.35f;
constexpr std::array<Vec2, Tokens> HomeSpots = [] {
    // Steps along two axes of a honeycomb, 60 degrees apart.
    constexpr int Steps[Tokens][2] = {{1, 0},  {-1, 1},  {0, -1}, {2, 0},  {0, 2},  {-2, 2}, {-2, 0},
                                      {0, -2}, {2, -2},  {0, 1},  {-1, 0}, {1, -1}, {1, 1},  {-1, 2},
                                      {-2, 1}, {-1, -1}, {1, -2}, {2, -1}, {0, 0}};
    std::array<Vec2, Tokens> spots{};
    for (int i = 0; i < Tokens; ++i)
        spots[i] = {(Steps[i][0] + Steps[i][1] * 0.5f) * TokensApart, Steps[i][1] * 0.8660254f * TokensApart};
    return spots;
}();

// --- Shot

/// Force for each unit of mass and of pull.
constexpr float ForceFactor = 275;
/// A pull of 1.5 or more counts as this.
constexpr float MaxPull = 1.499f;
/// The smallest thrust that is a shot.
constexpr float LeastThrust = 500;
/// The force of a pull back by `pull` board units.
constexpr float thrust(float pull, float mass = StrikerMatter.mass, float forceFactor = ForceFactor) {
    return mass * forceFactor * 2 * (pull < MaxPull ? pull : MaxPull);
}

} // namespace BoardSheet
