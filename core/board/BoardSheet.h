#pragma once

#include "platform/Physics.h"

#include <array>

/// Sizes, materials and positions of the board and its pieces. Lengths are in board units, and speeds in
/// units/s. The middle of the board is the origin, and seat 0 is at negative z.
///
/// The material values were found by playing thousands of shots. core/board/README.md shows how pieces move
/// with these values.
namespace BoardSheet {

// --- Pieces

constexpr int TokenCount = 19;
constexpr float TokenRadius = 0.17f;
constexpr float StrikerRadius = 0.21f;

/// Tokens are hard discs on a powdered board. They hardly grip each other, and slow down by nearly the same
/// amount at any speed.
constexpr BodyMaterial TokenMaterial{.mass = 2,
                                     .bounciness = 0.97f,
                                     .friction = 0.02f,
                                     .drag = 0.1f,
                                     .deceleration = 1.2f,
                                     .spinDrag = 1,
                                     .spinDeceleration = 180};
/// The striker is heavy enough to scatter a full board. It has more friction on the board than a token has.
/// So after a straight hit, it rarely follows the token into the pocket.
constexpr BodyMaterial StrikerMaterial = [] {
    BodyMaterial material = TokenMaterial;
    material.mass = 3.5f;
    material.deceleration = 2;
    return material;
}();

// --- Field

/// Distance from the middle of the board to the inner side of each rail.
constexpr float FieldHalfWidth = 2.71f;
constexpr float RailThickness = 1;
constexpr BodyMaterial RailMaterial{.bounciness = 0.6f, .friction = 0.1f};

/// A piece falls into a pocket when the centre of the piece is over the hole.
constexpr float PocketRadius = 0.25f;
constexpr int PocketCount = 4;
constexpr std::array<Vec2, PocketCount> PocketPositions{
    {{-2.5f, 2.5f}, {2.5f, 2.5f}, {-2.5f, -2.5f}, {2.5f, -2.5f}}};
constexpr std::array<const char*, PocketCount> PocketNames{"PT1", "PT2", "PT3", "PT4"};

// --- Seats

constexpr int SeatCount = 4;
/// The middle of each seat's base line.
constexpr std::array<Vec2, SeatCount> BaseLineCentres{{{0, -1.75f}, {1.75f, 0}, {0, 1.75f}, {-1.75f, 0}}};
constexpr float BaseLineDistance = 1.75f;
/// How far the striker may move to either side from the middle of its base line.
constexpr float SliderRange = 1.35f;
/// Returns the striker's position for a value of the player's slider. Greater values move the striker to the
/// player's right, but at seat 2 to the left.
constexpr Vec2 strikerPosition(int seat, float slider) {
    Vec2 base = BaseLineCentres[size_t(seat)];
    if (base.z != 0) return {slider, base.z};
    return {base.x, seat == 3 ? -slider : slider};
}
/// Returns the yaw, in degrees, of a player at this seat who looks at the middle of the board.
constexpr float seatYaw(int seat) { return -90.f * float(seat); }
/// Indexes of the pockets, as the player at each seat sees them: far left, far right, near right, near left.
constexpr std::array<std::array<int, PocketCount>, SeatCount> SeatPockets{
    {{0, 1, 3, 2}, {2, 0, 1, 3}, {3, 2, 0, 1}, {1, 3, 2, 0}}};
/// A striker enters and leaves the board at its `BaseLineCentres` position times this factor.
constexpr float OffBoardFactor = 1.7f;
/// Half the size of the strip along each base line. The computer player uses the strip to find where a shot
/// can start.
constexpr float StrikingAreaHalfLength = SliderRange, StrikingAreaHalfWidth = 0.02f;

// --- Start

/// Distance between the centres of neighbouring tokens at the start. It leaves a tiny gap between them.
constexpr float TokenSpacing = 0.35f;
/// Positions of the tokens at the start. Six tokens lie around the queen, and twelve around those six.
constexpr std::array<Vec2, TokenCount> StartPositions = [] {
    // Steps from the middle to each token, along two axes that are 60 degrees apart.
    constexpr int Steps[TokenCount][2] = {{1, 0},  {-1, 1},  {0, -1}, {2, 0},  {0, 2},  {-2, 2}, {-2, 0},
                                          {0, -2}, {2, -2},  {0, 1},  {-1, 0}, {1, -1}, {1, 1},  {-1, 2},
                                          {-2, 1}, {-1, -1}, {1, -2}, {2, -1}, {0, 0}};
    constexpr float Cos60 = 0.5f, Sin60 = 0.8660254f;
    std::array<Vec2, TokenCount> positions{};
    for (int i = 0; i < TokenCount; ++i)
        positions[i] = {(Steps[i][0] + Steps[i][1] * Cos60) * TokenSpacing,
                        Steps[i][1] * Sin60 * TokenSpacing};
    return positions;
}();

// --- Shot

/// Converts the mass and pull of a striker to the force of a shot; see `thrust`.
constexpr float ForceFactor = 275;
/// Longest distance in board units by which a striker can be pulled back. A longer pull counts as this one.
constexpr float MaxPull = 1.499f;
/// The smallest force that counts as a shot.
constexpr float MinThrust = 500;
/// Returns the force of a shot if the striker is pulled back by `pull` board units.
constexpr float thrust(float pull, float mass = StrikerMaterial.mass, float forceFactor = ForceFactor) {
    return mass * forceFactor * 2 * (pull < MaxPull ? pull : MaxPull);
}

} // namespace BoardSheet
