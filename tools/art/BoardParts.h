// What the boards of all looks share: their lines, pockets and the turned shape of their rails. Lengths are
// board units.
#pragma once

#include "BoardPlan.h"
#include "Relief.h"
#include "Shapes.h"

constexpr float boardPixels = 250; // a board unit in the pictures

// A shape turned to each of the four sides.
QPainterPath fourfold(const QPainterPath& side);
QPainterPath baseLines();
QPainterPath baseCircles(float r);
QPainterPath baseRings(float r, float width);
// From each pocket a line runs between two base circles to an open arc, whose ends are arrow heads.
QPainterPath arrows();

struct Pockets {
    Vec3 dark = colour(0x3a1d0e), bright = colour(0xffe2ac); // their edge, away from the lamp and towards it
    Vec3 net = colour(0xd8c09a);
    float lining = 0; // width of a metal ring round each
};

// Light over the whole field, and the pockets, which are too deep for a relief.
void lightField(QImage& field, const Pockets& pockets = {});

struct RailSpot {
    float x, y;
    float along, across; // across: 0 at the field, 1 at the outer edge
    int rail;            // 1 to 4
    float mitre;         // 1, and less where two rails are glued together
};

// The four rails with the shadow that they throw on the field. `string`: where a groove for an inlay runs.
QImage joinRails(const std::function<Material(const RailSpot&)>& stuff,
                 const std::vector<Carving>& ornaments = {}, float string = 0.60f);

// The cloth of the table that a board lies on: its colours in the dark and under the lamp, and what is
// embroidered on it.
QImage makeFelt(uint32_t shade, uint32_t ground, uint32_t pattern);
