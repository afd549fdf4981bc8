// Parts that the boards of all designs share: lines, pockets, and the rounded profile of the rails. All
// lengths are board units.
#pragma once

#include "BoardPlan.h"
#include "Relief.h"
#include "Shapes.h"

constexpr float boardPixels = 250; // pixels for each board unit

// Returns four copies of a shape, rotated to the four sides of the board.
Path onFourSides(const Path& side);
Path baseLines();
Path baseCircles(float radius);
Path baseRings(float radius, float width);
// Returns the four diagonal arrows that point at the pockets. Each arrow begins with an arc.
Path cornerArrows();

struct Pockets {
    Vec3 litEdge = colour(0xffe2ac); // colour of a pocket's edge in the light
    Vec3 netColour = colour(0xd8c09a);
    float ringWidth = 0; // width of a metal ring round each pocket; 0 for no ring
};

// Adds light to the image of the field, and draws the pockets. They are too deep to be drawn with a `Relief`.
void drawLightAndPockets(QImage& field, const Pockets& pockets = {});

struct RailPoint {
    float x, y;
    float along, across; // `across` is 0 at the field, and 1 at the outer edge
    int railNumber;      // 1 to 4
    float brightness;    // less than 1 at the joint of two rails
};

// Draws the four rails, and their shadow on the field. `groove` is the position of a groove across the rail,
// from 0 to 1, or -1 for no groove.
QImage renderRails(const std::function<Material(const RailPoint&)>& material,
                   const std::vector<Layer>& ornaments = {}, float groove = 0.60f);

// Colours of the cloth of the table that a board lies on.
struct TableCloth {
    uint32_t shaded, lit, embroidery;
};
QImage renderTableCloth(const TableCloth& cloth);
