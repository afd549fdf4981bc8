// Draws the boards that players can win or buy.
//
// All boards have a medium brightness, so that black and white tokens both stand out. Printed shapes must not
// look like tokens.
//
// Lengths are board units, and the origin is the middle of the board. y points down. Each field has a round
// medallion in the middle, and a band of ornaments along each side.
#include "BoardMaker.h"
#include "Collection.h"

namespace {

constexpr uint32_t white = 0xffffff;

// `intersected` and `subtracted` replace curves by straight lines, and use too few of them for a small shape.
// So some shapes are 1000 times larger at first.
Path fromThousandths(const Path& path) { return QTransform::fromScale(0.001, 0.001).map(path); }

// A ring of petals around the middle of a board
struct PetalRing {
    // Both this ring and its copies divide the circle evenly: with 16 petals, one step is 360 / 16
    // = 22.5 degrees. `offset` counts in such steps, not in degrees.
    int count;
    float offset; // `HalfStep` for petals between those of the other rings
    // `from` and `to` are the distances of the two ends of a petal from the middle of the board.
    // The functions that use a ring also mix the two to place the inner petal, so `from` must be
    // the smaller one.
    float from, to, width;
    uint32_t rgb, innerRgb;
};

// --- Teal: stained ash wood, and a pattern that looks like waves of the sea

QImage tealField() {
    // Designated initialisers must follow the order in which the fields are declared, here and in
    // the other textures. Swapping two of these lines does not compile.
    const Wood ash{.lightColour = colour(0x9ccfc4),
                   .darkColour = colour(0x4c8f88),
                   .veinColour = colour(0x6fb3aa),
                   .veinStrength = 0.7f,
                   .fibreStrength = 0.6f,
                   .poreStrength = 0.4f,
                   .gloss = 0.75f};
    // The field starts with the wood as its ground. The calls below draw on top of each other in
    // the order of the code, so moving one of them changes what is visible.
    BoardField field(woodTexture(ash));
    const uint32_t ink = 0x073238, cream = 0xf3ead6;

    // Each wave consists of concentric circles. Each row covers the lower half of the row above it.
    struct Circles {
        // The sizes in the list get smaller, and each circle covers the middle of the one before.
        // So only rings stay visible: the cream of size 1 remains between radius 1 and 0.90 of the
        // wave.
        float size; // 1 for the largest circle of a wave
        uint32_t rgb;
    };
    // This radius is in board units, while the circles below are in thousandths. That is why it is
    // multiplied by 1000, or by 2000 and 500 for the distances.
    const float waveRadius = 0.185f;
    // The radius is 900 thousandths, so 0.9 units. It must have the same scale as the circles,
    // because both are intersected before they are made smaller.
    const Path medallion = circle(0, 0, 900);
    // Rows are painted from top to bottom, so that each one covers a part of the row above. They
    // are 500 * 0.185 = 92.5 thousandths apart. Row 11 lies at 1017.5, outside the medallion, but
    // its circles reach up to 832.5 and are still needed. A row 12 would begin at 925, beyond the
    // edge at 900.
    for (int row = -10; row <= 11; ++row)
        for (auto [size, rgb] : {Circles{1.0f, cream},
                                 {0.90f, 0x0f7f86},
                                 {0.70f, cream},
                                 {0.60f, 0x55b8b0},
                                 {0.40f, cream},
                                 {0.29f, 0xd98a58}}) {
            // This also works for rows above the middle: -9 % 2 is -1 in C++, which counts as true
            // just like 1.
            const float shift = row % 2 ? 0.5f : 0; // the waves of odd rows are between the others
            Path circles;
            circles.setFillRule(Qt::WindingFill);
            // Columns are 2 * 185 = 370 thousandths apart, which is the diameter of the largest
            // circle, so the waves of a row just touch. The columns reach far beyond the
            // medallion, and the intersection below removes the surplus.
            for (int column = -6; column <= 6; ++column)
                circles.addPath(circle((column + shift) * 2000 * waveRadius, row * 500 * waveRadius,
                                       waveRadius * size * 1000));
            // First cut, then shrink. In the other order the intersection would work on small
            // shapes and make the round edges angular.
            field.paint(fromThousandths(circles.intersected(medallion)), rgb);
        }
    // The ink ring and the copper ring have the same radius, but the copper one is narrower and
    // comes later. So the ink stays visible as a dark border of the copper.
    field.paint(ring(0, 0, 0.915f, 0.055f), ink);
    field.inlay(ring(0, 0, 0.915f, 0.020f), copper);

    // An open S-shaped curve around its own origin, in board units. It gets its thickness from
    // `stroked` below, and then `alongSides` distributes the copies.
    Path curl(QPointF(-0.17, 0.07));
    curl.cubicTo(-0.08, 0.07, -0.06, -0.10, 0.05, -0.08);
    curl.cubicTo(0.13, -0.06, 0.10, 0.03, 0.04, 0.01);
    field.paint(linesAlongSides(2.38f, 1.98f, 0.014f), ink, 0.75f);
    field.paint(alongSides(stroked(curl, 0.024f), 12, 2.27f, 1.87f), ink, 0.8f);
    // The lines of the game come after all ornaments, here and on the other boards, so that no
    // ornament hides them. `render` has to be the last call, because it returns the finished
    // picture.
    field.paintGameLines(ink, plainColour(0xe2a070), ink);
    return field.render({.litEdge = colour(0xffc79a), .ringWidth = 0.045f});
}

// A frame consists of the rail, an optional band along its middle, and a list of ornaments. The
// texture gets the position along the rail and across it; the material of a band gets the position
// across the band instead, from -1 to 1.
QImage tealFrame() {
    const Wood darkWood{.lightColour = colour(0x5a3c28),
                        .darkColour = colour(0x20130b),
                        .veinColour = colour(0x35210f),
                        .veinStrength = 0.8f,
                        .fibreStrength = 0.5f,
                        .poreStrength = 0.5f,
                        .gloss = 0.8f};
    auto turquoise = [](float along, float acrossBand) {
        // The factor for `along` is ten times larger than the one for `acrossBand`, because the
        // band is narrow but its coordinate still covers the whole range from -1 to 1.
        const float cloud = layeredNoise(along * 5, acrossBand * 0.5f, 4, 6);
        // The noise crosses 0.5 along winding lines. The distance from 0.5 is nearly 0 there and
        // grows on both sides, which turns smooth noise into thin veins.
        const float distanceToVein = std::abs(layeredNoise(along * 7, acrossBand * 0.7f + 5, 3, 9) - 0.5f);
        const Vec3 withoutVeins = mix(colour(0x0f757a), colour(0x46cabc), smoothstep(0.3f, 0.7f, cloud));
        // `smoothstep` has its limits swapped, so it falls from 1 in the middle of a vein to 0 at
        // a distance of 0.03. The factor 0.7 lets some turquoise shine through even in the middle.
        return Material{.colour =
                            mix(withoutVeins, colour(0x3a2416), 0.7f * smoothstep(0.03f, 0, distanceToVein)),
                        .gloss = 0.85f,
                        .glow = 0.04f};
    };
    // Positions across the rail go from 0 to 1, so this band takes up the part from 40 % to 68 %
    // of the width. The ornaments are laid in the order of the list: first the plate, then the
    // ring on it, and the gem last.
    return renderRails({.texture = railWoodTexture(darkWood),
                        .gloss = 0.55f,
                        .lineColour = copper,
                        .bandFrom = 0.40f,
                        .bandTo = 0.68f,
                        .bandMaterial = turquoise},
                       {metalPlate(cornerPlates(0.42f, 0.135f), copper),
                        metalOrnament(onCorners(ring(0, 0, 0.085f, 0.03f)), 0xffc79a),
                        gemOrnament(onCorners(circle(0, 0, 0.072f)), 0x1fb0a8)});
}

// --- Aina: silver, mirrors and cut glass

// Colours of cut glass that faces the lamp, or the opposite side
constexpr uint32_t brightFacet = 0xf2f7ff, darkFacet = 0x6f8dbc;

// The medallion is built from large to small: a pale disc, a dark blue disc, three stars and a
// round stone. Each shape leaves a part of the one below visible, so the order of the calls
// matters.
QImage ainaField() {
    const Wood paleWood{.lightColour = colour(0xc6cce0),
                        .darkColour = colour(0x9097b4),
                        .veinColour = colour(0xaeb5d0),
                        .veinStrength = 0.5f,
                        .fibreStrength = 0.5f,
                        .poreStrength = 0.2f,
                        .gloss = 0.9f};
    BoardField field(woodTexture(paleWood));
    const uint32_t lead = 0x2c3a66;
    // Returns the colour of cut glass, with a soft highlight that runs diagonally across the whole board.
    auto glass = [](uint32_t rgb) {
        // The colour is converted once and stored in the returned function, which therefore
        // doesn't depend on `rgb` after `glass` has returned.
        return [c = colour(rgb)](float x, float y) {
            // The value is 1 in the direction of 0.9 radians, about 52 degrees, and in the
            // opposite direction, and 0 at right angles to them. As y points down, the bright line
            // runs from the upper left to the lower right. `atan2(0, 0)` is 0, so the middle has a
            // colour too.
            const float gleam = std::abs(std::cos(std::atan2(y, x) - 0.9f));
            // The fourth power makes the highlight narrow: 45 degrees beside the bright line, 0.42
            // has already fallen to 0.42 * 0.25 = 0.105. The base colour is darkened a little, so
            // that the highlight has something to stand out from.
            return mix(c * 0.90f, {1, 1, 1}, 0.42f * gleam * gleam * gleam * gleam);
        };
    };

    // Adds a star of cut glass. Each of its eight points has a bright side and a dark side.
    struct CutStar {
        // The distances of the tips and of the dents between them from the middle.
        float outerRadius, innerRadius;
        float offset; // `HalfStep` for a star between the points of the others
        // The colours of the two halves of each point, before `glass` adds its highlight.
        uint32_t bright, dark;
    };
    auto addStar = [&](const CutStar& cut) {
        constexpr int points = 8;
        // The angle between a tip and the next dent: 180 / 8 = 22.5 degrees.
        constexpr float halfPoint = float(M_PI) / points;
        // The position of the dent beside the point that lies on the x axis. For an inner radius
        // of 0.40 it is about (0.370, 0.153).
        const float dentX = cut.innerRadius * std::cos(halfPoint),
                    dentY = cut.innerRadius * std::sin(halfPoint);
        // A triangle between the middle, the tip and one dent. The dark side below is its mirror
        // image at the x axis. The two meet along the axis, and eight such pairs fill the whole
        // star without a gap.
        const Path brightSide = polygon({{0, 0}, {cut.outerRadius, 0}, {dentX, -dentY}});
        const Path darkSide = polygon({{0, 0}, {cut.outerRadius, 0}, {dentX, dentY}});
        // The outline must be turned by the same angle as the triangles, so half a step becomes
        // 22.5 degrees. The 90 degrees are two whole steps of 45 and make no difference to a star
        // of eight points, but they would for a number of points that is not a multiple of four.
        const Path outline =
            star(points, cut.outerRadius, cut.innerRadius, {.degrees = 90 + 360 * cut.offset / points});
        field.inlay(rotatedCopies(brightSide, points, cut.offset), glass(cut.bright));
        field.inlay(rotatedCopies(darkSide, points, cut.offset), glass(cut.dark));
        // The lead comes last, because it covers the outer edges of the glass.
        field.paint(stroked(outline, 0.011f), lead);
    };
    field.inlay(circle(0, 0, 0.92f), glass(0x8fa9d0));
    // This disc is smaller than the pale one below it, so a rim remains from 0.80 to 0.92.
    // `seamsOfRim` has lines of exactly this length.
    field.inlay(circle(0, 0, 0.80f), 0x2f4f92, lead);
    // This star is turned by half a step and lies below the next one, which has the same outer
    // radius. Its points therefore show between those of the brighter star.
    addStar({.outerRadius = 0.79f,
             .innerRadius = 0.40f,
             .offset = HalfStep,
             .bright = 0x8aa6d2,
             .dark = 0x5f80ba});
    addStar({.outerRadius = 0.79f, .innerRadius = 0.30f, .offset = 0, .bright = 0xeef4ff, .dark = 0xa9bfe0});
    addStar({.outerRadius = 0.34f,
             .innerRadius = 0.17f,
             .offset = HalfStep,
             .bright = 0xffffff,
             .dark = 0x8fabd4});
    field.inlay(circle(0, 0, 0.105f), glass(0x2c62c8), lead);
    // One seam, from the inner to the outer edge of the rim, is repeated every 360 / 32 = 11.25
    // degrees. Both ends must fit the radii of the two discs above.
    const Path seamsOfRim = rotatedCopies(line({0.80, 0}, {0.92, 0}, 0.010f), 32, HalfStep);
    field.paint(seamsOfRim, lead);
    field.paint(ring(0, 0, 0.925f, 0.030f), lead);
    field.paint(ring(0, 0, 0.925f, 0.010f), 0xdfe8f6);

    // Glass diamonds between two lines along the sides
    const Path upperHalf = polygon({{-0.10, 0}, {0, -0.065}, {0.10, 0}}), lowerHalf = rotated(upperHalf, 180);
    // The whole outline is needed separately: stroking the two halves would also draw a line
    // through the middle of the diamond.
    const Path diamond = polygon({{-0.10, 0}, {0, -0.065}, {0.10, 0}, {0, 0.065}});
    for (float distance : {2.16f, 2.40f}) field.paint(linesAlongSides(distance, 1.98f, 0.014f), lead, 0.8f);
    field.inlay(alongSides(upperHalf, 15, 2.28f, 1.82f), brightFacet);
    field.inlay(alongSides(lowerHalf, 15, 2.28f, 1.82f), darkFacet);
    field.paint(alongSides(stroked(diamond, 0.011f), 15, 2.28f, 1.82f), lead);
    // The count and the last number belong together. The 15 diamonds reach from -1.82 to 1.82 and
    // are 3.64 / 14 = 0.26 apart. The 14 dots reach from -1.69 to 1.69 and are 3.38 / 13 = 0.26
    // apart too, so each dot is in the middle between two diamonds. Change both calls together.
    field.paint(alongSides(circle(0, 0, 0.016f), 14, 2.28f, 1.69f), lead, 0.8f);
    field.paintGameLines(lead, plainColour(0x9db8e0), lead);
    return field.render({.litEdge = colour(0xf2f6ff), .netColour = colour(0xc8d0e0), .ringWidth = 0.045f});
}

QImage ainaFrame() {
    auto hammeredSilver = [](float along, float across) {
        return colour(0xc4cddb) * (0.72f + 0.5f * layeredNoise(along * 16, across * 6, 2, 5));
    };
    // A row of equal small glass pyramids, whose tops are cut off
    auto pyramids = [](float along, float acrossBand) {
        // A pyramid is 1 / 4.6, or about 0.22 units, long.
        const float position = (along + 50) * 4.6f; // in pyramids; never negative
        // `x` and `y` go from -1 to 1 in each pyramid.
        const float x = (position - std::floor(position)) * 2 - 1, y = acrossBand;
        // The larger of the two distances, not the usual length, because its contour lines are
        // squares. So the gap, the facets and the flat top are all bounded by squares.
        const float fromMiddle = std::max(std::abs(x), std::abs(y));
        // From the edge to the middle: a gap beyond 0.90, then the slanting facets, and the flat
        // top within 0.34.
        const bool isGap = fromMiddle > 0.90f, isTop = fromMiddle < 0.34f;
        if (isGap) return Material{.colour = colour(0x1e3c86), .gloss = 0.9f, .glow = 0.06f};
        if (isTop) return Material{.colour = colour(0x3f78dc), .gloss = 0.95f, .metal = 0.1f, .glow = 0.14f};
        // The diagonals divide a pyramid into four facets. For example, at (0.6, -0.2) the
        // distance is 0.6, which is neither gap nor top, and |x| is larger, so this is the facet
        // on the side of positive x.
        const bool isSideFacet = std::abs(x) >= std::abs(y);
        // Each of the four facets has its own brightness. The strongest contrast is between the
        // two across the band, and those along the rail are in between, as if light came from one
        // side.
        const uint32_t facet =
            isSideFacet ? (x > 0 ? 0x93add2 : 0xb9cbe4) : (y > 0 ? brightFacet : darkFacet);
        return Material{.colour = colour(facet), .gloss = 0.95f, .metal = 0.2f, .glow = 0.10f};
    };
    // On each corner, the small white gems are 0.172 from the middle and have a radius of 0.018.
    // So they begin at 0.154, just outside the blue gem, whose points end at 0.135.
    return renderRails({.texture = hammeredSilver,
                        .gloss = 0.7f,
                        .lineColour = silver,
                        .bandFrom = 0.26f,
                        .bandTo = 0.80f,
                        .bandMaterial = pyramids},
                       {metalPlate(onCorners(star(8, 0.235f, 0.165f)), silver),
                        gemOrnament(onCorners(star(8, 0.135f, 0.125f)), 0x3f78dc),
                        gemOrnament(onCorners(rotatedCopies(circle(0.172f, 0, 0.018f), 8)), white)});
}

// --- Asena: silver-grey wood, and four she-wolves in front of a moon

QImage asenaField() {
    const Wood weatheredWood{.lightColour = colour(0xb9c2cb),
                             .darkColour = colour(0x6d7885),
                             .veinColour = colour(0x93a0ad),
                             .veinStrength = 0.8f,
                             .fibreStrength = 0.8f,
                             .poreStrength = 0.6f,
                             .gloss = 0.5f};
    BoardField field(woodTexture(weatheredWood));
    const uint32_t ink = 0x1a2434;

    field.inlay(circle(0, 0, 0.90f), [](float x, float y) { // the full moon
        // The limits leave the surface plain where the noise is below 0.45, and give full spots
        // above 0.62. Without such a narrow range, the whole moon would be cloudy.
        const float darkSpots = smoothstep(0.45f, 0.62f, layeredNoise(x * 2.2f + 3, y * 2.2f, 4, 14));
        return mix(colour(0xf3eed6), colour(0xc9c8bc), darkSpots);
    });
    field.paint(ring(0, 0, 0.905f, 0.040f), ink);
    field.paint(ring(0, 0, 0.865f, 0.010f), ink, 0.6f);

    // The right half of a wolf's head. The left half is its mirror image.
    struct Facet {
        // This is only a view of the corners and doesn't own them. The arrays behind it live as
        // long as `facets`, because that is initialised directly with braces. A `Facet` that is
        // copied to a place that outlives `facets` would point to nothing.
        std::initializer_list<QPointF> corners;
        uint32_t rgb;
    };
    // Coordinates are those of one head, before `onAllWolves` makes it smaller. Points with x = 0
    // are on the axis of the mirror, where the two halves must meet. Later facets cover earlier
    // ones, so the inner ear must follow the ear, and the pupil must follow the eye.
    const Facet facets[] = {
        // ear
        {{{0.14, -0.44}, {0.46, -0.80}, {0.57, -0.30}, {0.34, -0.26}}, 0x33425a},
        {{{0.25, -0.42}, {0.43, -0.66}, {0.48, -0.34}}, 0xb88f8c},
        // forehead
        {{{0, -0.50}, {0.14, -0.44}, {0.12, -0.10}, {0, -0.16}}, 0x7f90a8},
        {{{0.14, -0.44}, {0.34, -0.26}, {0.36, -0.08}, {0.12, -0.10}}, 0x5d6e88},
        {{{0.34, -0.26}, {0.57, -0.30}, {0.70, 0.02}, {0.36, -0.08}}, 0x46566f},
        // cheek
        {{{0.36, -0.08}, {0.70, 0.02}, {0.57, 0.10}, {0.64, 0.26}, {0.20, 0.10}}, 0x93a2b6},
        {{{0.20, 0.10}, {0.64, 0.26}, {0.47, 0.28}, {0.50, 0.46}, {0.34, 0.40}, {0.18, 0.28}}, 0xcfd8e2},
        // muzzle and chin
        {{{0, -0.16}, {0.12, -0.10}, {0.20, 0.10}, {0.18, 0.28}, {0.10, 0.38}, {0, 0.34}}, 0xa6b4c4},
        {{{0.18, 0.28}, {0.34, 0.40}, {0.30, 0.58}, {0.16, 0.54}, {0, 0.76}, {0, 0.52}, {0.10, 0.38}},
         0xf4f7fa},
        // nose
        {{{0, 0.34}, {0.10, 0.38}, {0.05, 0.49}, {0, 0.52}}, 0x141a26},
        // eye and pupil
        {{{0.13, -0.01}, {0.33, -0.09}, {0.28, 0.035}, {0.18, 0.06}}, 0xf5b32e},
        {{{0.205, -0.035}, {0.255, -0.055}, {0.245, 0.040}, {0.215, 0.045}}, 0x141a26},
    };
    // Returns a part of the head for all four wolves. Their ears point at the middle of the board.
    auto onAllWolves = [](const Path& part) {
        // Qt applies the last transform first: the part is made smaller, and then moved down. An
        // ear tip at y = -0.80 ends up at 0.535 - 0.308 = 0.227, and the chin at 0.76 ends up at
        // about 0.83, still inside the moon. Swapping the two calls would also shrink the distance
        // from the middle.
        return rotatedCopies(QTransform().translate(0, 0.535).scale(0.385, 0.385).map(part), 4);
    };
    // All facets together, for the thick outline around the head.
    Path head;
    head.setFillRule(Qt::WindingFill);
    for (const Facet& facet : facets) head.addPath(withMirrorImage(polygon(facet.corners)));
    // The outline is drawn before the facets, which then cover its inner parts. So a dark border
    // remains around the head, and only the thin lines of the facets inside it. The width is
    // scaled with the head: 0.060 * 0.385 is about 0.023 units.
    field.paint(onAllWolves(stroked(head, 0.060f)), ink);
    // Each facet is drawn for all four wolves at once, on both sides of the face. The heads keep
    // the same order of facets that way.
    for (const Facet& facet : facets)
        field.inlay(onAllWolves(withMirrorImage(polygon(facet.corners))), facet.rgb, ink, 0.004f);

    // Stars in the middle, and between the wolves
    field.paint(star(4, 0.27f, 0.055f), ink);
    // The points of the golden star are turned by 45 degrees, so that they appear between those of
    // the ink star below.
    field.paint(star(4, 0.15f, 0.045f, {.degrees = 45}), 0xb07a20);
    // The star is first moved to the right and then copied round the middle. Half of a quarter
    // turn is 45 degrees, so the copies are on the diagonals, between the wolves.
    field.paint(rotatedCopies(star(4, 0.060f, 0.018f).translated(0.76, 0), 4, HalfStep), ink, 0.7f);

    // Phases of the moon along each side: the full moon in the middle, and narrower moons beside it
    Path phases;
    for (int i = -2; i <= 2; ++i) {
        // 0 is the full moon, and 1 and 2 are the narrower moons on both sides.
        const int fromMiddle = std::abs(i);
        Path moon = circle(0, 0, 75); // in thousandths; see `fromThousandths`
        if (fromMiddle > 0) {
            // The shadow is a slightly larger circle that is moved sideways. For 1, the distance
            // is 48 * 3 - 40 = 104 and the radius 81, so the shadow ends at 23 left of the middle
            // and a wide moon remains. For 2, the distance is 56 and the radius 87, so it ends at
            // 31 right of the middle and leaves a crescent.
            const float shadowDistance = 48 * (4 - fromMiddle) - 40;
            // The shadow is on the side towards the full moon, so the left and the right moons are
            // mirror images.
            const float shadowX = i > 0 ? -shadowDistance : shadowDistance;
            // The shadow has a larger radius than the moon, so the inner edge is flatter than the
            // outer one. The subtraction is done in thousandths, to keep both curves round.
            moon = moon.subtracted(circle(shadowX, 0, 75 + 6 * fromMiddle));
        }
        // The same scale as in `fromThousandths`, together with the position: the moons are 0.52
        // apart, at 2.24 below the middle. The scale is applied first, so the position is in board
        // units.
        phases.addPath(QTransform().translate(i * 0.52, 2.24).scale(0.001, 0.001).map(moon));
    }
    Path firs;
    // The trees stand from x = -1.95 to 1.95, with their feet at y = 2.56 and their tops towards
    // the middle of the board. The random height keeps the row from looking like a saw.
    for (int i = 0; i < 40; ++i) {
        const float x = (i - 19.5f) * 0.1f, height = 0.10f + 0.10f * randomAt(i, 2);
        firs.addPath(polygon({{x - 0.055, 2.56}, {x, 2.56 - height}, {x + 0.055, 2.56}}));
    }
    // The moons are described for the lower side, and `onFourSides` turns them to the others. The
    // thin outline comes after the fill, so that it stays visible on the pale colour.
    field.paint(onFourSides(phases), 0xfaf6e0);
    field.paint(onFourSides(stroked(phases, 0.010f)), ink, 0.6f);
    field.paint(onFourSides(firs), ink, 0.55f);
    field.paintGameLines(ink, plainColour(0x8b9cb4), ink);
    return field.render({.litEdge = colour(0xc8d4e2), .netColour = colour(0xa8b4c4), .ringWidth = 0.045f});
}

QImage asenaFrame() {
    const Wood charredWood{.lightColour = colour(0x4a5262),
                           .darkColour = colour(0x12151c),
                           .veinColour = colour(0x262c38),
                           .veinStrength = 0.9f,
                           .fibreStrength = 0.9f,
                           .poreStrength = 0.8f,
                           .gloss = 0.6f};
    const uint32_t iron = 0x7c8798, steel = 0xdfe8f2;

    // The strap is centred on its origin, as `onRails` expects of its motifs. Its length of 0.33
    // covers nearly the whole width of a rail.
    const Path strap = roundedRect(-0.11f, -0.165f, 0.22f, 0.33f, 0.03f);
    Path strapRivets;
    for (float x : {-0.06f, 0.06f})
        for (float y : {-0.11f, 0.11f}) strapRivets.addPath(circle(x, y, 0.022f));

    Path paw = smoothShape(
        {{0, -0.01}, {0.055, 0.035}, {0.050, 0.085}, {0, 0.075}, {-0.050, 0.085}, {-0.055, 0.035}});
    // Each toe has a position and a slope, and the left and right toes must stay mirror images.
    // The first element names its type, because the compiler can't deduce the type of the list
    // from braces alone.
    for (auto [x, y, degrees] : {std::tuple{-0.082f, -0.010f, -24.0f},
                                 {-0.032f, -0.062f, -8.0f},
                                 {0.032f, -0.062f, 8.0f},
                                 {0.082f, -0.010f, 24.0f}}) // toes
        paw.addPath(ellipse(x, y, 0.022f, 0.034f, {.degrees = degrees}));

    Path cornerRivets;
    // The rivets form an angle: two on one rail and two on the other, at equal distances from the
    // crossing of the middle lines of both rails. `onFourSides` then repeats the angle at every
    // corner.
    for (float fromCorner : {-0.33f, -0.10f}) {
        cornerRivets.addPath(circle(fromCorner + railMiddle, railMiddle, 0.026f));
        cornerRivets.addPath(circle(railMiddle, fromCorner + railMiddle, 0.026f));
    }
    // Plates must come before the rivets that hold them. The four straps are at 0.5 and 1.5 from
    // the middle of a rail, which is 3.0 / 3 = 1 apart. The three paws are at -1, 0 and 1, so they
    // are exactly between the straps.
    return renderRails(
        {.texture = railWoodTexture(charredWood), .gloss = 0.4f, .lineColour = silver},
        {metalPlate(cornerPlates(0.46f, 0.155f), iron), metalOrnament(onFourSides(cornerRivets), steel),
         gemOrnament(onCorners(circle(0.02f, 0, 0.062f)), 0xf5b32e),
         metalPlate(onRails(strap, 4, 1.50f), iron), metalOrnament(onRails(strapRivets, 4, 1.50f), steel, 3),
         metalOrnament(onRails(rotated(paw, 180), 3, 1.0f), 0xb4c2d2, 3)});
}

// --- Colorido: a festive board with the colours of painted chests

constexpr uint32_t festiveColours[] = {0xe8407e, 0x18a8b0, 0xf58a1c, 0x5aa83a, 0xf6c628, 0x7a52c8};

QImage coloridoField() {
    const Wood creamWood{.lightColour = colour(0xf6e3b4),
                         .darkColour = colour(0xcfa868),
                         .veinColour = colour(0xecd194),
                         .veinStrength = 0.5f,
                         .fibreStrength = 0.5f,
                         .poreStrength = 0.3f,
                         .gloss = 0.7f};
    BoardField field(woodTexture(creamWood));
    const uint32_t ink = 0x3a1c44, cream = 0xfff4d8, yellow = 0xf6c628;

    // A flower with twelve outer and twelve inner petals
    field.inlay(circle(0, 0, 0.91f), cream);
    // The outer petals come first, because the inner ones partly cover them.
    for (int i = 0; i < 12; ++i) {
        // The 15 degrees put the outer petals between the inner ones, which begin at 0 and have
        // the same step of 30.
        const float degrees = 30 * i + 15;
        // With six colours for twelve petals, opposite petals have the same colour. The stripe two
        // lines below uses the colour two places further on, so it never has the colour of its own
        // petal.
        field.inlay(rotated(petal(0.30f, 0.87f, 0.17f, 0.6f), degrees), festiveColours[i % 6], ink, 0.012f);
        field.paint(rotated(petal(0.46f, 0.80f, 0.075f, 0.6f), degrees), cream);
        field.paint(rotated(petal(0.54f, 0.76f, 0.035f, 0.6f), degrees), festiveColours[(i + 2) % 6]);
    }
    for (int i = 0; i < 12; ++i) {
        const float degrees = 30 * i;
        // The colours are moved by three places, so that the inner petals don't simply repeat the
        // order of the outer ones.
        field.inlay(rotated(petal(0.16f, 0.60f, 0.15f, 0.6f), degrees), festiveColours[(i + 3) % 6], ink,
                    0.012f);
        field.paint(rotated(circle(0.43f, 0, 0.024f), degrees), cream);
    }
    // The dots are at multiples of 30 degrees, where the gaps between the outer petals are.
    field.paint(rotatedCopies(circle(0.855f, 0, 0.024f), 12), ink);
    field.inlay(star(12, 0.26f, 0.19f), yellow, ink);
    field.inlay(circle(0, 0, 0.13f), 0x18a8b0, ink);
    field.paint(rotatedCopies(circle(0.075f, 0, 0.018f), 8), cream);
    field.paint(ring(0, 0, 0.915f, 0.030f), ink);

    // Paper flags on a string along each side. The even-odd fill rule cuts the added shapes out of the paper.
    Path flag = polygon({{-0.125, -0.13},
                         {0.125, -0.13},
                         {0.125, 0.06},
                         {0.062, 0.13},
                         {0, 0.06},
                         {-0.062, 0.13},
                         {-0.125, 0.06}});
    // The holes need the default fill rule of `QPainterPath`, which is even-odd. Setting a winding
    // fill on the flag could close them.
    flag.addPath(circle(0, -0.035f, 0.042f));
    flag.addPath(circle(-0.075f, 0.01f, 0.020f));
    flag.addPath(circle(0.075f, 0.01f, 0.020f));
    // The holes must not overlap, because the even-odd rule would fill the common part again. So
    // these petals begin at 0.050, just outside the round hole with radius 0.042, and have the
    // same centre as it.
    flag.addPath(rotatedCopies(petal(0.050f, 0.085f, 0.012f), 6).translated(0, -0.035));
    // All flags of one colour are collected in one path, so that each colour needs a single call.
    for (int colourIndex = 0; colourIndex < 6; ++colourIndex) {
        Path flagsOfThisColour;
        // Colour 0 gets the flags 0, 6 and 12, colour 1 gets 1, 7 and 13, and colours 2 to 5 get
        // two flags each. So neighbouring flags have different colours.
        for (int i = colourIndex; i < 14; i += 6)
            flagsOfThisColour.addPath(rotated(flag, 180).translated((i - 6.5f) * 0.285f, 2.30f));
        field.paint(onFourSides(flagsOfThisColour), festiveColours[colourIndex], 0.78f);
    }
    // The string. The flags are turned by 180 degrees, so their straight edge is at 2.30 + 0.13 =
    // 2.43, right below this line, and their points hang towards the middle.
    field.paint(linesAlongSides(2.435f, 2.02f, 0.016f), ink);
    field.paintGameLines(ink, plainColour(0x7fd0d0), 0xe8407e);
    return field.render({.litEdge = colour(0xffe08a), .netColour = colour(0xf0d8b0), .ringWidth = 0.045f});
}

QImage coloridoFrame() {
    const Wood blueWood{.lightColour = colour(0x17a0ac),
                        .darkColour = colour(0x0a5a68),
                        .veinColour = colour(0x11808c),
                        .veinStrength = 0.7f,
                        .fibreStrength = 0.6f,
                        .poreStrength = 0.5f,
                        .gloss = 0.7f};
    const uint32_t cream = 0xfff4d8, yellow = 0xf6c628;
    // Triangles in two rows: they point up and down in turn, with a zigzag line between them.
    auto triangles = [=](float along, float acrossBand) {
        // A step of 1 is one pair of triangles, so a pair is 1 / 4.4, or about 0.23 units, wide.
        const float position = (along + 50) * 4.4f; // in triangles; never negative
        // `height` turns the range from -1 to 1 into 0 to 1, so that it can be compared with the
        // zigzag.
        const float column = std::floor(position), height = acrossBand * 0.5f + 0.5f;
        // The zigzag is 1 at every whole position and falls to 0 halfway between two of them.
        const float zigzag = std::abs(position - column - 0.5f) * 2;
        if (std::abs(height - zigzag) < 0.06f)
            return Material{.colour = colour(cream), .gloss = 0.5f, .glow = 0.08f};
        const bool isBelowZigzag = height < zigzag;
        // A triangle below the line is centred on a whole position, so the position is rounded to
        // give both halves the same number: 220.8 and 221.2 both give 221, and 442 % 6 = 4. A
        // triangle above it lies within one column: column 220 gives 443 % 6 = 5. So even colours
        // are below the line, and odd ones above it.
        const int colourIndex = isBelowZigzag ? int(std::floor(position + 0.5f)) * 2 : int(column) * 2 + 3;
        return Material{.colour = colour(festiveColours[colourIndex % 6]), .gloss = 0.5f, .glow = 0.08f};
    };
    // A flower on each corner
    std::vector<Layer> flowers{paintedOrnament(onCorners(circle(0, 0, 0.205f)), cream)};
    // The ellipses reach from 0.045 to 0.185. They stay on the cream disc, whose radius is 0.205.
    for (int i = 0; i < 6; ++i) {
        const Path onePetal = rotated(ellipse(0.115f, 0, 0.070f, 0.052f), 60 * i);
        // One layer for each petal, because each has a different colour. The loop needs all six
        // entries of `festiveColours`.
        flowers.push_back(paintedOrnament(onCorners(onePetal), festiveColours[i]));
    }
    // The gem is added last, so that it covers the inner ends of the petals: its radius is 0.058,
    // and they begin at 0.045.
    flowers.push_back(gemOrnament(onCorners(circle(0, 0, 0.058f)), yellow));
    return renderRails({.texture = railWoodTexture(blueWood),
                        .gloss = 0.5f,
                        .lineColour = yellow,
                        .bandFrom = 0.30f,
                        .bandTo = 0.74f,
                        .bandMaterial = triangles},
                       flowers);
}

// --- Arnar: eagles that circle round the sun, inside a braided ring

QImage arnarField() {
    const Wood iceWood{.lightColour = colour(0xe4dcc6),
                       .darkColour = colour(0xa8977a),
                       .veinColour = colour(0xcbbfa2),
                       .veinStrength = 0.6f,
                       .fibreStrength = 0.6f,
                       .poreStrength = 0.4f,
                       .gloss = 0.7f};
    BoardField field(woodTexture(iceWood));
    // This local `white` hides the constant of the same name at the top. The feathers and heads
    // get this warmer tone.
    const uint32_t ink = 0x22201e, brown = 0x5c3a22, white = 0xfbf6ea;

    field.inlay(circle(0, 0, 0.915f), [](float x, float y) { // the braided ring, and the sky inside
        // One function draws two areas, and the radius decides between them: the braid beyond
        // 0.76, and the sky within. The inner ink ring below is drawn over the border.
        const float radius = std::hypot(x, y);
        if (radius > 0.76f) {
            // The angle is the position along the braid. The second value is the position across
            // it, from about -1 to 1: a radius of 0.835 gives 0, and 0.907 gives 1.
            const float brightness = braidBrightness(std::atan2(y, x), (radius - 0.835f) / 0.072f, 15);
            // A brightness of 0 or less means a gap between the strands, so it must not be used as
            // a factor for the gold.
            return brightness > 0 ? colour(0xd8a048) * brightness : colour(0x2e2a28);
        }
        // The factor for y is larger than the one for x, so the clouds change faster from top to
        // bottom and look like horizontal streaks.
        const float clouds = 0.94f + 0.12f * layeredNoise(x * 2, y * 5, 3, 4);
        return mix(colour(0xd8e8ec), colour(0x7fa9c2), smoothstep(0.1f, 0.75f, radius)) * clouds;
    });
    field.paint(ring(0, 0, 0.915f, 0.024f), ink);
    field.paint(ring(0, 0, 0.757f, 0.020f), ink);

    // Adds a part of each of the four eagles. The shapes show an eagle that flies upwards.
    auto addToEagles = [&](const Path& part, uint32_t rgb) {
        const Path onAllEagles =
            rotatedCopies(QTransform().translate(0.452, 0.02).scale(0.425, 0.425).map(part), 4);
        field.inlay(onAllEagles, rgb, ink, 0.006f);
    };
    // From the outside to the middle, so that the middle feather is on top and both sides look the
    // same. The petals point to the right at first, and 90 degrees turn them down, away from the
    // head.
    for (float degrees : {-24.0f, 24.0f, -12.0f, 12.0f, 0.0f}) // feathers of the tail
        addToEagles(moved(petal(0, 0.50f, 0.08f, 0.75f), 0, 0.16f, {.degrees = 90 + degrees}), white);

    // A row of feathers on both wings, from the front of the wing to the back
    struct Feathers {
        // Must be at least 2, because the loop below divides by `count - 1`.
        int count;
        // Slopes and lengths of the first and the last feather; the others are in between. At 0
        // degrees, a feather of the right wing points straight outwards, and negative values turn
        // it forwards.
        float firstDegrees, lastDegrees, firstLength, lastLength, width;
        uint32_t rgb;
    };
    // The rows get shorter, and each one covers the roots of the row before. So the long brown
    // feathers have to come first.
    for (const Feathers& row : {Feathers{7, -34, 52, 0.74f, 0.42f, 0.105f, brown},
                                {6, -30, 48, 0.52f, 0.32f, 0.095f, 0x98632f},
                                {5, -24, 44, 0.34f, 0.24f, 0.090f, 0xdba456}})
        for (int i = 0; i < row.count; ++i) {
            // 0 for the feather at the front of the wing, 1 for the one at the back.
            const float t = float(i) / (row.count - 1);
            // The square keeps the front feathers long and shortens mainly those at the back. In
            // the middle of the first row, t is 0.5 and the length 0.74 - 0.32 * 0.25 = 0.66, not
            // 0.58 as with even steps.
            const float length = mix(row.firstLength, row.lastLength, t * t);
            // The roots also move, from (0.07, -0.10) to (0.12, -0.04), so that the feathers don't
            // all grow out of one point.
            const Path feather =
                moved(petal(0, length, row.width, 0.72f), 0.07f + 0.05f * t, -0.10f + 0.06f * t,
                      {.degrees = mix(row.firstDegrees, row.lastDegrees, t)});
            // Only the right wing is described above; the left one is its mirror image.
            addToEagles(withMirrorImage(feather), row.rgb);
        }

    const Path body =
        smoothShape({{0, -0.30}, {0.14, -0.12}, {0.13, 0.12}, {0, 0.36}, {-0.13, 0.12}, {-0.14, -0.12}});
    const Path head = ellipse(0, -0.36f, 0.115f, 0.155f);
    const Path beak = polygon({{-0.06, -0.47}, {0, -0.64}, {0.06, -0.47}});
    // The body covers the roots of the wings and of the tail, the head covers the body, and the
    // beak covers the head. The base of the beak is at -0.47, inside the head, so there is no gap
    // between them.
    addToEagles(body, brown);
    addToEagles(head, white);
    addToEagles(beak, 0xf2a820);

    // The sun
    field.inlay(star(16, 0.150f, 0.095f), metalLeafTexture(0xf2b840), ink, 0.008f);
    field.inlay(circle(0, 0, 0.062f), metalLeafTexture(0xffe08a), ink, 0.008f);

    // Two interlaced rows of diamonds along each side
    const Path diamond = stroked(polygon({{-0.10, 0}, {0, -0.10}, {0.10, 0}, {0, 0.10}}), 0.022f);
    // The 25 diamonds are 3.84 / 24 = 0.16 apart, and so are the 24 of the next call, since 3.68 /
    // 23 is 0.16 too. The second row is therefore moved by 0.08. Each diamond is 0.20 wide, so
    // that the rows cross each other.
    field.paint(alongSides(diamond, 25, 2.28f, 1.92f), ink, 0.75f);
    field.paint(alongSides(diamond, 24, 2.28f, 1.84f), 0x9a6a2c, 0.9f);
    field.paintGameLines(ink, plainColour(0xa8c6d4), ink);
    return field.render({.litEdge = colour(0xe8c078), .ringWidth = 0.045f});
}

QImage arnarFrame() {
    const Wood fumedWood{.lightColour = colour(0x57483a),
                         .darkColour = colour(0x1a130d),
                         .veinColour = colour(0x33281e),
                         .veinStrength = 0.9f,
                         .fibreStrength = 0.8f,
                         .poreStrength = 0.7f,
                         .gloss = 0.6f};
    auto carvedBraid = [](float along, float acrossBand) {
        // The factor 0.95 leaves a little space between the braid and the edges of the band.
        const float brightness = braidBrightness(along, acrossBand * 0.95f, 9);
        const bool isBetweenStrands = brightness <= 0;
        if (isBetweenStrands) return Material{.colour = colour(0x120e0b), .gloss = 0.3f};
        // The brightness of the strand darkens the gold, which makes the braid look round. The
        // 0.25 keeps the strands from becoming black at their edges.
        return Material{.colour = colour(0xc58c42) * (0.25f + 0.9f * brightness),
                        .gloss = 0.6f,
                        .metal = 0.5f,
                        .glow = 0.12f};
    };
    Path wings;
    for (int i = 0; i < 5; ++i) {
        // One wing of five feathers. From one to the next, the slope grows by 17 degrees, from 100
        // to 168, and the length shrinks from 0.32 to 0.18.
        const Path feather =
            moved(petal(0, 0.32f - 0.035f * i, 0.040f, 0.7f), -0.05f, 0.03f, {.degrees = 100.f + 17 * i});
        wings.addPath(feather);
    }
    // The second wing is the first one, upside down. Mirroring also reverses the direction of the
    // outline, and `toReversed` restores it. Otherwise overlapping feathers of the two wings could
    // cancel each other out under the winding rule below.
    wings.addPath(QTransform::fromScale(1, -1).map(wings).toReversed());
    // The feathers overlap near their common root. The default even-odd rule would leave holes
    // there.
    wings.setFillRule(Qt::WindingFill);
    return renderRails({.texture = railWoodTexture(fumedWood),
                        .gloss = 0.5f,
                        .lineColour = 0xd8a048,
                        .bandFrom = 0.25f,
                        .bandTo = 0.78f,
                        .bandMaterial = carvedBraid},
                       {metalPlate(cornerPlates(0.40f, 0.160f), 0x8a6234),
                        metalOrnament(onCorners(wings), 0xe8b862, 3),
                        gemOrnament(onCorners(ellipse(0.02f, 0, 0.075f, 0.055f)), 0xff9a1c)});
}

// --- Anish: sandalwood, and a lotus of many petals in front of the sun

QImage anishField() {
    const Wood sandalwood{.lightColour = colour(0xf0c27c),
                          .darkColour = colour(0xb87838),
                          .veinColour = colour(0xe0a65c),
                          .veinStrength = 0.6f,
                          .fibreStrength = 0.5f,
                          .poreStrength = 0.3f,
                          .gloss = 0.8f};
    BoardField field(woodTexture(sandalwood));
    const uint32_t ink = 0x4a1408;

    // The rays are painted on the gold disc below. The lotus covers their inner ends, so they show
    // between the petals and beyond them.
    const Path sunRays = rotatedCopies(petal(0.55f, 0.90f, 0.042f, 0.3f), 32);
    field.inlay(circle(0, 0, 0.92f), metalLeafTexture(0xf2c468));
    field.paint(sunRays, 0x9a4a14, 0.85f);

    // From the largest ring to the smallest, since each ring covers the inner ends of the petals
    // before it.
    for (const PetalRing& ring : {PetalRing{16, 0, 0.25f, 0.78f, 0.15f, 0xf7d9c0, 0xe88f7a},
                                  {16, HalfStep, 0.20f, 0.62f, 0.125f, 0xf0a890, 0xc8586a},
                                  {12, 0, 0.14f, 0.44f, 0.105f, 0xd9788a, 0x9c3058}}) {
        const Path outerPart = petal(ring.from, ring.to, ring.width, 0.62f);
        // The smaller petal inside the first one. For the first ring it reaches from 0.25 + 0.35 *
        // 0.53 = 0.44 to 0.74, so a border of the outer colour remains all round.
        const Path innerPart =
            petal(mix(ring.from, ring.to, 0.35f), mix(ring.from, ring.to, 0.92f), ring.width * 0.45f, 0.6f);
        // The first pass draws the petals 0, 2, 4 and so on, and the second those between them,
        // which cover both neighbours. This needs an even number of petals: with an odd one, the
        // first and the last would be neighbours in the same pass.
        for (int first : {0, 1}) { // every other petal is on top of its neighbours
            Path outerParts, innerParts;
            for (int i = first; i < ring.count; i += 2) {
                const float degrees = 360 * (i + ring.offset) / ring.count;
                outerParts.addPath(rotated(outerPart, degrees));
                innerParts.addPath(rotated(innerPart, degrees));
            }
            field.inlay(outerParts, ring.rgb, ink, 0.012f);
            field.paint(innerParts, ring.innerRgb, 0.8f);
        }
    }
    // Middle of the lotus, with its seeds
    field.inlay(circle(0, 0, 0.175f), metalLeafTexture(0xffd878), ink);
    field.paint(rotatedCopies(circle(0.115f, 0, 0.014f), 12), ink);
    field.paint(rotatedCopies(circle(0.060f, 0, 0.014f), 6), ink);
    field.paint(ring(0, 0, 0.925f, 0.034f), ink);

    // Small lotus flowers between two lines along the sides
    Path lotus;
    // The five petals overlap at their common root. The winding rule joins them to one flower,
    // while the default rule would leave holes.
    lotus.setFillRule(Qt::WindingFill);
    for (float degrees : {-58.0f, 58.0f, -28.0f, 28.0f, 0.0f})
        lotus.addPath(moved(petal(0, 0.21f, 0.048f, 0.6f), 0, 0.09f, {.degrees = -90 + degrees}));
    const Path fourDots = rotatedCopies(circle(0.035f, 0, 0.014f), 4);
    field.inlay(alongSides(lotus, 9, 2.30f, 1.80f), metalLeafTexture(0xffe09a), ink, 0.012f);
    // The groups of dots are between the flowers: 9 flowers to 1.80 are 3.6 / 8 = 0.45 apart, and
    // 8 groups to 1.575 are 3.15 / 7 = 0.45 apart.
    field.paint(alongSides(fourDots, 8, 2.30f, 1.575f), ink, 0.8f);
    for (float distance : {2.13f, 2.43f}) field.paint(linesAlongSides(distance, 1.98f, 0.014f), ink, 0.8f);
    field.paintGameLines(ink, plainColour(0xf4c8a4), 0xa8481c);
    return field.render({.litEdge = colour(0xffd070), .ringWidth = 0.05f});
}

QImage anishFrame() {
    const Wood redLacquer{.lightColour = colour(0x8a1228),
                          .darkColour = colour(0x3c040e),
                          .veinColour = colour(0x660a1c),
                          .veinStrength = 0.6f,
                          .fibreStrength = 0.4f,
                          .poreStrength = 0.1f,
                          .gloss = 0.95f};
    const uint32_t ruby = 0xe01838;
    Path lotus;
    lotus.setFillRule(Qt::WindingFill);
    for (float degrees : {-66.0f, 66.0f, -36.0f, 36.0f, 0.0f})
        lotus.addPath(moved(petal(0, 0.20f, 0.047f, 0.6f), 0, 0.085f, {.degrees = -90 + degrees}));
    // All motifs of the rails use this same distance, so that they stay in one line.
    const float distance = railMiddle - 0.01f;
    // The 9 flowers to 2.20 are 4.4 / 8 = 0.55 apart. Eight motifs to 1.925 are 3.85 / 7 = 0.55
    // apart too, which puts each one halfway between two flowers. If the number of flowers
    // changes, both values here must change.
    auto betweenFlowers = [=](const Path& motif) { return onRails(motif, 8, 1.925f, distance); };
    const Path bud = petal(-0.11f, 0.11f, 0.045f, 0.5f);
    const Path outerPetals = rotatedCopies(petal(0.05f, 0.225f, 0.075f, 0.6f), 8);
    const Path innerPetals = rotatedCopies(petal(0.05f, 0.15f, 0.04f, 0.6f), 8, HalfStep);
    // There is no band on these rails; the ornaments take its place. On each corner, the small
    // petals come after the large ones and are turned by half a step, so they cover the gaps.
    return renderRails({.texture = railWoodTexture(redLacquer),
                        .gloss = 0.85f,
                        .lineColour = gold,
                        .linePosition = 0.88f,
                        .lineWidth = 0.010f},
                       {metalOrnament(onRails(lotus, 9, 2.20f, distance), gold),
                        metalOrnament(betweenFlowers(bud), 0xffdc90, 3),
                        gemOrnament(betweenFlowers(circle(0, 0, 0.026f)), ruby),
                        metalPlate(onCorners(outerPetals), gold),
                        metalOrnament(onCorners(innerPetals), 0xffe6ac, 3),
                        gemOrnament(onCorners(circle(0, 0, 0.070f)), ruby)});
}

// --- Mandala: one large pattern, which includes the base lines and circles of the board

QImage mandalaField() {
    const Wood sycamore{.lightColour = colour(0xe6cfc4),
                        .darkColour = colour(0xa98a92),
                        .veinColour = colour(0xd2b4b0),
                        .veinStrength = 0.6f,
                        .fibreStrength = 0.5f,
                        .poreStrength = 0.3f,
                        .gloss = 0.8f};
    BoardField field(woodTexture(sycamore));
    const uint32_t ink = 0x2e1248;

    // The outer rings are pale, so that they don't distract players from the tokens.
    const Vec3 paleViolet{0.80f, 0.70f, 0.88f}, violet{0.55f, 0.42f, 0.70f};
    // The three rings overlap a little: the inner one ends at 1.56 and the middle one begins at
    // 1.55, which ends at 2.35, while the outer one begins at 2.32. So no bare ring of wood
    // separates them.
    const Path innerPetal = petal(1.00f, 1.56f, 0.19f, 0.5f), middlePetal = petal(1.55f, 2.35f, 0.24f, 0.5f),
               outerPetal = petal(2.32f, 3.1f, 0.20f, 0.5f);
    field.tint(rotatedCopies(innerPetal, 24), paleViolet);
    field.tint(rotatedCopies(stroked(innerPetal, 0.014f), 24), violet);
    field.tint(rotatedCopies(petal(1.14f, 1.46f, 0.07f, 0.5f), 24), {0.86f, 0.72f, 0.62f});
    // The middle ring has 32 petals instead of 24, and is turned by half a step. Its outline and
    // its dots must use the same count and offset, or they would leave their petals.
    field.tint(rotatedCopies(middlePetal, 32, HalfStep), paleViolet);
    field.tint(rotatedCopies(stroked(middlePetal, 0.014f), 32, HalfStep), violet);
    field.tint(rotatedCopies(circle(2.02f, 0, 0.055f), 32, HalfStep), {0.86f, 0.66f, 0.46f});
    field.tint(rotatedCopies(outerPetal, 48), paleViolet);
    field.tint(ring(0, 0, 2.42f, 0.03f), {0.6f, 0.46f, 0.74f});

    // The medallion consists of rings of petals between golden rings.
    auto addPetals = [&](const PetalRing& ring) {
        // Everything in a ring is derived from its two ends. For a ring from 0.60 to 0.90, the
        // inner petal reaches from 0.684 to 0.858, and the dot is at 0.786.
        const Path outerPart = petal(ring.from, ring.to, ring.width, 0.55f);
        const Path innerPart =
            petal(mix(ring.from, ring.to, 0.28f), mix(ring.from, ring.to, 0.86f), ring.width * 0.5f, 0.55f);
        const Path dot = circle(mix(ring.from, ring.to, 0.62f), 0, ring.width * 0.14f);
        // The outline comes between the two fills, so the inner petal lies on top of it.
        field.inlay(rotatedCopies(outerPart, ring.count, ring.offset), ring.rgb);
        field.paint(rotatedCopies(stroked(outerPart, 0.010f), ring.count, ring.offset), ink);
        field.inlay(rotatedCopies(innerPart, ring.count, ring.offset), ring.innerRgb);
        field.paint(rotatedCopies(dot, ring.count, ring.offset), 0xfff2d0);
    };
    // Built from the edge to the middle. Later rings and the golden bands cover the inner ends of
    // the petals before them.
    field.inlay(circle(0, 0, 0.935f), 0xf4e6d2);
    addPetals({24, HalfStep, 0.60f, 0.90f, 0.090f, 0x5a2a9a, 0x9c6ad8});
    addPetals({24, 0, 0.58f, 0.84f, 0.070f, 0x17857e, 0x6cc8bc});
    // This band covers the place where the outer petals begin, at 0.58 and 0.60. The next petals
    // end at 0.575, at its inner edge.
    field.inlay(ring(0, 0, 0.60f, 0.05f), metalLeafTexture(gold), ink, 0.008f);
    // 48 studs, two for each of the 24 petals outside the band.
    field.paint(rotatedCopies(circle(0.60f, 0, 0.013f), 48), ink);
    addPetals({16, 0, 0.30f, 0.575f, 0.100f, 0xb84a8a, 0xeaa0c4});
    addPetals({16, HalfStep, 0.28f, 0.50f, 0.070f, 0xe8963c, 0xffd08a});
    field.inlay(ring(0, 0, 0.285f, 0.036f), metalLeafTexture(gold), ink, 0.008f);
    addPetals({8, 0, 0.05f, 0.262f, 0.085f, 0x5a2a9a, 0xb48ae8});
    addPetals({8, HalfStep, 0.05f, 0.20f, 0.050f, 0x17857e, 0x8adccc});
    field.inlay(circle(0, 0, 0.062f), metalLeafTexture(gold), ink, 0.008f);
    // The edge is drawn after everything else in the medallion, because it covers the border of
    // the pale disc.
    field.inlay(ring(0, 0, 0.935f, 0.046f), metalLeafTexture(gold), ink, 0.010f);
    field.paint(rotatedCopies(circle(0.935f, 0, 0.011f), 72), ink);

    field.paintGameLines(ink, plainColour(0xc8a4dc), ink);
    return field.render({.litEdge = colour(0xffd070), .netColour = colour(0xd8c0e8), .ringWidth = 0.05f});
}

QImage mandalaFrame() {
    const Wood indigoLacquer{.lightColour = colour(0x3c1c78),
                             .darkColour = colour(0x12062e),
                             .veinColour = colour(0x260f54),
                             .veinStrength = 0.7f,
                             .fibreStrength = 0.4f,
                             .poreStrength = 0.1f,
                             .gloss = 0.95f};
    // Round flowers along the rails, with scrolls between them
    auto alongRails = [](const Path& motif) { return onRails(motif, 11, 2.15f); };
    // Twelve petals around an empty middle. The gem with radius 0.046 fits into it, because the
    // petals begin at 0.05.
    const Path flower = rotatedCopies(petal(0.05f, 0.155f, 0.030f, 0.55f), 12);
    Path scroll(QPointF(-0.12, 0.08));
    scroll.cubicTo(-0.05, 0.10, -0.07, -0.08, 0.03, -0.07);
    scroll.cubicTo(0.10, -0.06, 0.09, 0.04, 0.03, 0.03);
    // The scroll is made smaller before it is mirrored, so that the pair stays symmetrical around
    // its own middle.
    const Path twoScrolls = withMirrorImage(moved(stroked(scroll, 0.020f), 0, 0, {.scale = 0.62f}));
    // The 11 flowers to 2.15 are 4.3 / 10 = 0.43 apart. The 10 pairs of scrolls to 1.935 are 3.87
    // / 9 = 0.43 apart as well, so they are exactly between the flowers.
    return renderRails({.texture = railWoodTexture(indigoLacquer),
                        .gloss = 0.85f,
                        .lineColour = gold,
                        .linePosition = 0.09f,
                        .lineWidth = 0.010f},
                       {metalOrnament(alongRails(ring(0, 0, 0.158f, 0.012f)), gold, 3),
                        metalOrnament(alongRails(flower), gold, 3),
                        gemOrnament(alongRails(circle(0, 0, 0.046f)), 0xb060f0),
                        metalOrnament(onRails(twoScrolls, 10, 1.935f), 0xffdc90, 3),
                        metalPlate(onCorners(rotatedCopies(petal(0.06f, 0.235f, 0.062f, 0.6f), 12)), gold),
                        gemOrnament(onCorners(rotatedCopies(circle(0.150f, 0, 0.022f), 12)), 0x28b8a8),
                        metalOrnament(onCorners(ring(0, 0, 0.088f, 0.026f)), 0xffe6ac),
                        gemOrnament(onCorners(circle(0, 0, 0.072f)), 0x9a3cf0)});
}

// --- Sherwood: an oak from above, with ivy along the edges

// Returns a leaf along the x axis. Its length is 1, and its stalk begins at the origin.
Path oakLeaf() {
    // The first half of the points goes from the stalk to the tip at (1, 0), and the second half
    // goes back with the same x and the opposite y. Change both halves together, or the leaf
    // becomes crooked. As the length is 1, the `scale` that callers use is the length in board
    // units.
    return smoothShape({{0, 0.015},    {0.16, 0.05},  {0.22, 0.16},  {0.32, 0.17},  {0.37, 0.10},
                        {0.45, 0.20},  {0.57, 0.23},  {0.62, 0.13},  {0.72, 0.18},  {0.83, 0.16},
                        {0.86, 0.08},  {1.0, 0.0},    {0.86, -0.08}, {0.83, -0.16}, {0.72, -0.18},
                        {0.62, -0.13}, {0.57, -0.23}, {0.45, -0.20}, {0.37, -0.10}, {0.32, -0.17},
                        {0.22, -0.16}, {0.16, -0.05}, {0, -0.015}});
}

QImage sherwoodField() {
    const Wood oak{.lightColour = colour(0xe2c690),
                   .darkColour = colour(0x9c7840),
                   .veinColour = colour(0xccaa6c),
                   .veinStrength = 0.8f,
                   .fibreStrength = 0.7f,
                   .poreStrength = 0.7f,
                   .gloss = 0.7f};
    BoardField field(woodTexture(oak));
    const uint32_t ink = 0x1c2410, bark = 0x5a3a1e;
    field.inlay(circle(0, 0, 0.92f), [](float x, float y) { // pale green ground, with a fine grain
        // Pale in the middle and greener towards the edge. The noise has a high frequency, so it
        // looks like grain and not like clouds.
        return mix(colour(0xf6ecc4), colour(0xbcd0a0), smoothstep(0.1f, 0.9f, std::hypot(x, y))) *
               (0.95f + 0.1f * noise(x * 30, y * 30, 3));
    });

    struct LeafRing {
        int count;
        float offset; // `HalfStep` for leaves between those of the other rings
        // A leaf reaches from `innerRadius` to the sum of both values. The four rings below end at
        // 0.86, 0.80, 0.68 and 0.56, so each one leaves the tips of the previous leaves visible.
        float innerRadius, leafLength;
        uint32_t rgb;
    };
    for (const LeafRing& ring : {LeafRing{16, 0, 0.46f, 0.40f, 0x2c5a24},
                                 {16, HalfStep, 0.38f, 0.42f, 0x3f7f2e},
                                 {12, 0, 0.26f, 0.42f, 0x6aa63a},
                                 {12, HalfStep, 0.22f, 0.34f, 0xd0aa3c}}) {
        // The leaf is scaled around its stalk and then moved outwards, so that the stalk is at
        // `innerRadius`.
        const Path leaf = moved(oakLeaf(), ring.innerRadius, 0, {.scale = ring.leafLength});
        for (int first : {0, 1}) { // every other leaf is on top of its neighbours
            Path leaves;
            for (int i = first; i < ring.count; i += 2)
                leaves.addPath(rotated(leaf, 360 * (i + ring.offset) / ring.count));
            field.inlay(leaves, ring.rgb, ink, 0.009f);
        }
    }
    // The long axis of the acorn points away from the middle. The cup is nearer to the middle and
    // is drawn later, so it covers the end of the nut, from 0.355 to 0.415.
    const Path acorn = ellipse(0.43f, 0, 0.075f, 0.052f), acornCup = ellipse(0.375f, 0, 0.040f, 0.064f);
    for (int i = 0; i < 4; ++i) {
        field.inlay(rotated(acorn, 90 * i + 45), 0xd8984a, ink, 0.010f);
        field.inlay(rotated(acornCup, 90 * i + 45), 0x7a4a1c, ink, 0.010f);
    }
    auto trunkTexture = [](float x, float y) { // annual rings, and dark bark
        // The noise changes the radius by a small amount, which makes the annual rings slightly
        // uneven. The border of the bark uses the same radius, and gets uneven too.
        const float radius = std::hypot(x, y) + 0.02f * layeredNoise(x * 5, y * 5, 2, 6);
        // A ring is 2 * pi / 170, or about 0.037 units, wide, so there are about seven of them
        // inside the bark.
        const float annualRing = 0.5f + 0.5f * std::sin(radius * 170);
        const bool isBark = radius > 0.262f;
        // Bark is the same wood, darkened to 42 %. It is a narrow strip, because the disc ends at
        // 0.275.
        return mix(colour(0xe6bf80), colour(0xa8713a), annualRing) * (isBark ? 0.42f : 1);
    };
    field.inlay(circle(0, 0, 0.275f), trunkTexture, ink);
    field.paint(ring(0, 0, 0.925f, 0.036f), ink);
    field.inlay(ring(0, 0, 0.875f, 0.014f), 0xb88a2c);

    // Ivy along each side. The vine is a sine wave.
    constexpr float startX = -1.98f, frequency = 7.93f;
    Path vine(QPointF(-1.98, 2.28));
    // The curve is made of 99 short lines of 0.04 each and ends at -1.98 + 3.96 = 1.98. This
    // length times the frequency is about 31.4, or ten times pi, so there are five whole waves and
    // the vine ends at the height at which it began.
    for (int i = 1; i <= 99; ++i)
        vine.lineTo(-1.98 + i * 0.04, 2.28 + 0.07 * std::sin(i * 0.04f * frequency));
    Path leaves;
    // The leaves are 0.198 apart, which is a quarter of a wave. They use the same sine as the
    // vine, so that each stalk is on it.
    for (int i = 0; i < 20; ++i) {
        const float x = -1.88f + i * 0.198f, y = 2.28f + 0.07f * std::sin((x - startX) * frequency);
        // Leaves point to both sides in turn. They are drawn after the vine, which lies below
        // their stalks.
        leaves.addPath(moved(oakLeaf(), x, y, {.scale = 0.205f, .degrees = i % 2 ? 62.f : -62.f}));
    }
    field.paint(onFourSides(stroked(vine, 0.020f)), bark);
    field.inlay(onFourSides(leaves), 0x5f8f3a, ink, 0.008f);
    field.paintGameLines(ink, plainColour(0xb4c88c), 0x5f8f3a);
    return field.render({.litEdge = colour(0xe8c070), .ringWidth = 0.045f});
}

QImage sherwoodFrame() {
    const Wood darkOak{.lightColour = colour(0x7c5428),
                       .darkColour = colour(0x28160a),
                       .veinColour = colour(0x4e3216),
                       .veinStrength = 0.9f,
                       .fibreStrength = 0.8f,
                       .poreStrength = 0.8f,
                       .gloss = 0.6f};
    const uint32_t green = 0x3f7a34, cupColour = 0x7a4a1c;

    // A vine winds along each rail.
    constexpr float startX = -2.45f;
    // The height of the vine at any x. The leaves below use this function as well, so that they
    // follow the vine if its shape changes. A wave is 0.98 long, and the rail has 4.9 / 0.98 = 5
    // of them.
    auto vineY = [](float x) {
        return railMiddle + 0.075f * std::sin((x - startX) * 2 * float(M_PI) / 0.98f);
    };
    Path vine(QPointF(-2.45, railMiddle));
    // 196 steps of 0.025 are 4.9, so the vine ends at x = 2.45, opposite its beginning.
    for (int i = 1; i <= 196; ++i) vine.lineTo(-2.45 + i * 0.025, vineY(startX + i * 0.025f));

    // Each bend of the vine has a green leaf, and a golden leaf that crosses the vine.
    Path greenLeaves, goldenLeaves, acorns, acornCups;
    // The leaves are 0.245 apart, a quarter of a wave, so each wave has four of them. The 0.12
    // moves all of them a little past the crossings and the bends.
    for (int i = 0; i < 20; ++i) {
        const float x = startX + 0.245f * (i + 0.12f), y = vineY(x);
        const float vineDegrees = (vineY(x + 0.05f) - vineY(x - 0.05f)) * 300; // approximate direction
        // The side to which the vine bends here: 1 for the leaves 0 and 1 of a wave, where the
        // sine is positive, and -1 for 2 and 3.
        const float side = (i / 2) % 2 ? -1 : 1;
        if (i % 2)
            goldenLeaves.addPath(
                moved(oakLeaf(), x, y, {.scale = 0.27f, .degrees = vineDegrees - side * 42}));
        else
            greenLeaves.addPath(moved(oakLeaf(), x, y, {.scale = 0.29f, .degrees = vineDegrees + side * 4}));
        // Once in each wave, at leaf 1, which gives five acorns on a rail. The cup is 0.048 from
        // the vine and the nut 0.085, on the inner side of the bend, so the cup is between the
        // vine and the nut.
        if (i % 4 == 1) {
            acorns.addPath(ellipse(x + 0.01f, y - side * 0.085f, 0.036f, 0.046f));
            acornCups.addPath(ellipse(x + 0.01f, y - side * 0.048f, 0.044f, 0.024f));
        }
    }

    // Green and golden leaves on each corner
    Path greenCornerLeaves, goldenCornerLeaves;
    // Together with the golden leaves at 0 and 50 degrees on both sides, these five leaves go all
    // the way round the corner.
    for (float degrees : {-128.0f, 128.0f, -90.0f, 90.0f, 180.0f})
        greenCornerLeaves.addPath(moved(oakLeaf(), 0, 0, {.scale = 0.33f, .degrees = degrees}));
    goldenCornerLeaves.addPath(moved(oakLeaf(), 0, 0, {.scale = 0.20f}));
    for (float degrees : {-50.0f, 50.0f})
        goldenCornerLeaves.addPath(moved(oakLeaf(), 0, 0, {.scale = 0.22f, .degrees = degrees}));

    // Makes a painted layer, and then replaces its profile. The rest of the layer stays as
    // `paintedOrnament` has set it.
    auto greenOrnament = [=](const Path& path) {
        Layer layer = paintedOrnament(path, green);
        layer.profile = {.bevel = 7, .bevelHeight = 5}; // thicker than paint
        return layer;
    };
    // The vine is at the bottom, then green leaves, golden leaves, nuts and cups. The cups must
    // follow the nuts, because they cover their ends.
    return renderRails(
        {.texture = railWoodTexture(darkOak), .gloss = 0.5f, .lineColour = gold, .linePosition = 0.93f},
        {metalOrnament(onFourSides(stroked(vine, 0.026f)), 0x9a6a34, 3),
         greenOrnament(onFourSides(greenLeaves)), metalOrnament(onFourSides(goldenLeaves), 0xe0a83c),
         gemOrnament(onFourSides(acorns), 0xc88a3c), metalOrnament(onFourSides(acornCups), cupColour, 3),
         greenOrnament(onCorners(greenCornerLeaves)), metalOrnament(onCorners(goldenCornerLeaves), 0xe8b44a),
         gemOrnament(onCorners(circle(0, 0, 0.058f)), 0x18a050)});
}

// --- Glitz: the style of a ballroom, with black lacquer, stepped gold and fans of light

QImage glitzField() {
    auto goldenLacquer = [](float x, float y) {
        const Vec3 lacquer = mix(colour(0xecd9ae), colour(0xd2b782), layeredNoise(x * 0.8f, y * 0.8f, 3, 3));
        // One random number for each small square of 1 / 120 unit. The 4 keeps the values
        // positive: `int` cuts towards 0, so without it the squares on both sides of an axis would
        // merge.
        const float random = randomAt(int((x + 4) * 120), int((y + 4) * 120), 7);
        // Above 0.985 a grain is bright, and between 0.95 and 0.985 it is weaker. All other
        // squares keep the plain lacquer.
        const float goldDust = random > 0.985f ? 1.35f : random > 0.95f ? 1.12f : 1.0f; // its brightness
        return lacquer * goldDust;
    };
    BoardField field(goldenLacquer, 0.9f);
    const uint32_t ink = 0x16131a, cream = 0xf8efd8, paleGold = 0xffdf94;

    // Returns a ray to the right, which gets wider with the distance. The ray and its copies fill the part
    // `width` of a circle.
    auto ray = [](float from, float to, float width) {
        // Half the angle of a ray. A 24th of a circle is 15 degrees, or 7.5 on both sides, which
        // is pi / 24. So a `width` of 1 would leave no gap between the 24 copies.
        const float angle = float(M_PI) / 24 * width, cos = std::cos(angle), sin = std::sin(angle);
        return polygon({{from * cos, -from * sin},
                        {to * cos, -to * sin},
                        {to * cos, to * sin},
                        {from * cos, from * sin}});
    };
    const Path brownRays = rotatedCopies(ray(0.30f, 0.875f, 0.55f), 24);
    // The golden rays are turned by half a step and lie in the gaps. The widths 0.55 and 0.30 add
    // up to 0.85, so the two kinds of rays don't touch.
    const Path goldenRays = rotatedCopies(ray(0.32f, 0.865f, 0.30f), 24, HalfStep);
    // Twelve diamonds for 24 brown rays, so they lie on every other one.
    const Path diamonds = rotatedCopies(polygon({{0.50, 0}, {0.66, -0.055}, {0.865, 0}, {0.66, 0.055}}), 12);
    field.inlay(circle(0, 0, 0.92f), cream);
    field.paint(brownRays, 0x7a5c34, 0.8f);
    field.inlay(goldenRays, metalLeafTexture(gold));
    field.inlay(diamonds, metalLeafTexture(paleGold), ink, 0.010f);
    // Four stars on top of each other, each a little smaller. Differences of 0.025 look like thin
    // outlines, and the step from 0.445 to 0.36 leaves a golden band. The dents are at 82 % of the
    // radius, which keeps the shapes similar.
    for (auto [radius, rgb] : {std::pair{0.47f, ink}, {0.445f, gold}, {0.36f, ink}, {0.335f, cream}})
        field.paint(star(12, radius, radius * 0.82f), rgb);
    field.inlay(star(6, 0.31f, 0.13f), metalLeafTexture(gold), ink);
    // The 30 degrees are half a step for six points, so this star points into the dents of the
    // golden one.
    field.paint(star(6, 0.17f, 0.07f, {.degrees = 30}), white);
    field.paint(ring(0, 0, 0.92f, 0.050f), ink);
    field.inlay(ring(0, 0, 0.92f, 0.018f), metalLeafTexture(paleGold));

    // Fans along the sides of the board
    Path ribs, arcs;
    // Seven ribs, 24 degrees apart, spread from a common point at y = 0.13. The -90 degrees make
    // the middle one point towards the middle of the board.
    for (int i = -3; i <= 3; ++i)
        ribs.addPath(moved(petal(0.05f, 0.235f, 0.017f, 0.7f), 0, 0.13f, {.degrees = -90.f + i * 24}));
    // The arcs have the same centre as the ribs, which end at 0.235, so the arcs close the fan
    // just beyond their tips. Fans are 3.36 / 6 = 0.56 apart, and the larger arc is about 0.55
    // wide, so neighbours nearly touch.
    for (float radius : {0.245f, 0.275f}) arcs.addPath(arc(0, 0.13f, radius, {.sweepAngle = 180}, 0.011f));
    field.inlay(alongSides(ribs, 7, 2.30f, 1.68f), metalLeafTexture(0xb8862c));
    field.paint(alongSides(arcs, 7, 2.30f, 1.68f), ink, 0.85f);
    field.paint(linesAlongSides(2.445f, 1.98f, 0.022f), ink);
    field.paint(linesAlongSides(2.475f, 1.98f, 0.008f), ink);
    field.paintGameLines(ink, metalLeafTexture(0xe8c068), ink);
    return field.render({.litEdge = colour(0xffdc8a), .ringWidth = 0.055f});
}

QImage glitzFrame() {
    auto blackLacquer = [](float along, float across) {
        // The added 90 and 9 keep both values positive, for the same reason as in the field.
        // Across the rail there are only 50 squares, because that coordinate covers just the width
        // of the rail.
        const bool isGoldDust = randomAt(int((along + 90) * 140), int((across + 9) * 50), 7) > 0.985f;
        return isGoldDust ? colour(0xb08a3c) : colour(0x16141c);
    };
    Path chevrons;
    // Three angles behind each other, which all point in the direction of positive x.
    for (float x : {-0.10f, 0.0f, 0.10f})
        chevrons.addPath(polyline({{x - 0.06, -0.11}, {x + 0.03, 0}, {x - 0.06, 0.11}}, 0.022f));
    const Path diamondSetting = polygon({{-0.085, 0}, {0, -0.075}, {0.085, 0}, {0, 0.075}});
    const Path diamond = polygon({{-0.055, 0}, {0, -0.048}, {0.055, 0}, {0, 0.048}});
    Path linesAlongRail;
    for (float across : {0.10f, 0.17f, 0.86f, 0.92f}) {
        // Converts a position across the rail, from 0 to 1, to board units. The rail begins at the
        // edge of the field and is 0.35 wide. `lineColour` alone gives lines at one position, so
        // these four are added as ornaments.
        const double y = boardPlan.fieldHalfWidth + 0.35 * across;
        linesAlongRail.addPath(line({-2.58, y}, {2.58, y}, 0.011f));
    }
    const Path cornerOctagon = polygon({{0.20, -0.05},
                                        {0.20, 0.05},
                                        {0.05, 0.20},
                                        {-0.05, 0.20},
                                        {-0.20, 0.05},
                                        {-0.20, -0.05},
                                        {-0.05, -0.20},
                                        {0.05, -0.20}});
    Path cornerFan;
    // Nine ribs, 13.5 degrees apart. The middle one is the longest, with 0.40, and the outer ones
    // are 0.088 shorter, which gives the fan a pointed shape.
    for (int i = -4; i <= 4; ++i)
        cornerFan.addPath(moved(petal(0.05f, 0.40f - 0.022f * std::abs(i), 0.020f, 0.75f), 0.12f, 0,
                                {.degrees = 180 + i * 13.5f}));
    // The 9 chevrons to 2.0 are 0.5 apart, and the 8 diamonds to 1.75 are 3.5 / 7 = 0.5 apart, so
    // they alternate. The gem on the corner comes last and hides the inner ends of the fan.
    return renderRails({.texture = blackLacquer,
                        .gloss = 0.95f,
                        .lineColour = gold,
                        .linePosition = 0.135f,
                        .lineWidth = 0.002f},
                       {metalOrnament(onFourSides(linesAlongRail), gold, 2),
                        metalOrnament(onRails(chevrons, 9, 2.0f), gold, 3),
                        metalOrnament(onRails(diamondSetting, 8, 1.75f), 0xffe6ac, 3),
                        gemOrnament(onRails(diamond, 8, 1.75f), 0xf4fbff),
                        metalPlate(onCorners(cornerOctagon), 0x2a2630),
                        metalOrnament(onCorners(cornerFan), gold, 3),
                        gemOrnament(onCorners(star(8, 0.070f, 0.066f).translated(0.10, 0)), white)});
}

// --- Aiman: stars inlaid in mother-of-pearl, ebony and turquoise

QImage aimanField() {
    const Wood honeyWood{.lightColour = colour(0xe0b682),
                         .darkColour = colour(0x9c6a3a),
                         .veinColour = colour(0xc8965c),
                         .veinStrength = 0.7f,
                         .fibreStrength = 0.5f,
                         .poreStrength = 0.4f,
                         .gloss = 0.85f};
    const Wood redWood{.lightColour = colour(0x9a5c34),
                       .darkColour = colour(0x5a2c14),
                       .veinColour = colour(0x7c4424),
                       .veinStrength = 0.7f,
                       .fibreStrength = 0.5f,
                       .poreStrength = 0.4f,
                       .gloss = 0.8f};
    const Wood paleWood{.lightColour = colour(0xf0d0a0),
                        .darkColour = colour(0xc09058),
                        .veinColour = colour(0xe0b880),
                        .veinStrength = 0.5f,
                        .fibreStrength = 0.5f,
                        .poreStrength = 0.2f,
                        .gloss = 0.8f};
    BoardField field(woodTexture(honeyWood));
    const uint32_t ink = 0x2a1408, turquoise = 0x1a7f96;

    // Adds eight copies of a tile round the middle.
    auto addTiles = [&](const Path& tile, float offset, const Texture& texture) {
        // The fill comes first, then the ink. Both calls need the same count and offset, or the
        // outlines would not fit their tiles.
        field.inlay(rotatedCopies(tile, 8, offset), texture);
        field.paint(rotatedCopies(stroked(tile, 0.012f), 8, offset), ink);
    };
    const Path outerHexagon =
        polygon({{0.44, 0}, {0.60, -0.105}, {0.80, -0.155}, {0.88, 0}, {0.80, 0.155}, {0.60, 0.105}});
    // Moved into the middle part of the hexagon. Like it, this star is added with half a step, so
    // that it ends up inside.
    const Path starInHexagon = moved(star(8, 0.115f, 0.062f), 0.715f, 0);
    // The diamonds are at 0 and the hexagons at 22.5 degrees. Seen from the middle, a hexagon
    // takes up about 11 degrees on each side of its axis, and a diamond about 7, so the two don't
    // overlap.
    const Path outerDiamond = polygon({{0.50, 0}, {0.66, -0.085}, {0.86, 0}, {0.66, 0.085}});
    const Path smallOuterDiamond = polygon({{0.60, 0}, {0.67, -0.042}, {0.77, 0}, {0.67, 0.042}});
    const Path innerDiamond = polygon({{0.15, 0}, {0.27, -0.085}, {0.425, 0}, {0.27, 0.085}});
    const Path smallInnerDiamond = polygon({{0.17, 0}, {0.23, -0.04}, {0.31, 0}, {0.23, 0.04}});
    field.inlay(circle(0, 0, 0.925f), woodTexture(redWood, 0.78f));
    addTiles(outerHexagon, HalfStep, woodTexture(paleWood));
    addTiles(starInHexagon, HalfStep, pearlTexture());
    addTiles(outerDiamond, 0, plainColour(turquoise));
    addTiles(smallOuterDiamond, 0, pearlTexture());
    // A turquoise star lies on a slightly larger one of pearl. What remains visible is a border,
    // 0.07 wide at the tips and 0.055 in the dents.
    field.inlay(star(8, 0.56f, 0.40f), pearlTexture(), ink);
    field.inlay(star(8, 0.49f, 0.345f), plainColour(turquoise), ink);
    addTiles(innerDiamond, 0, pearlTexture(0xfdf2e0));
    // Half a step puts these golden diamonds between the pearl ones of the previous call.
    addTiles(smallInnerDiamond, HalfStep, metalLeafTexture(gold));
    field.inlay(star(8, 0.165f, 0.09f), metalLeafTexture(gold), ink);

    const Path seamsOfRim = rotatedCopies(line({0.906, 0}, {0.944, 0}, 0.012f), 72);
    // The rim comes after the red wood disc, because it covers the edge of that at 0.925. The
    // seams have to follow it.
    field.inlay(ring(0, 0, 0.925f, 0.040f), pearlTexture(), ink, 0.010f);
    field.paint(seamsOfRim, ink);

    // Stars and diamonds between two lines along the sides
    const Path smallStar = star(8, 0.098f, 0.056f);
    const Path smallDiamond = polygon({{-0.042, 0}, {0, -0.042}, {0.042, 0}, {0, 0.042}});
    field.inlay(alongSides(smallStar, 15, 2.29f, 1.88f), pearlTexture(), ink, 0.010f);
    // 14 diamonds to 1.746 and 15 stars to 1.88 are both about 0.2686 apart, so the diamonds are
    // between the stars.
    field.inlay(alongSides(smallDiamond, 14, 2.29f, 1.746f), plainColour(turquoise), ink, 0.010f);
    for (float distance : {2.155f, 2.425f}) field.paint(linesAlongSides(distance, 1.98f, 0.016f), ink);
    field.paintGameLines(ink, plainColour(0xb98a5c), turquoise);
    return field.render({.litEdge = colour(0xffd898), .ringWidth = 0.045f});
}

QImage aimanFrame() {
    const Wood walnutRoot{.lightColour = colour(0x6a3c20),
                          .darkColour = colour(0x1e0d06),
                          .veinColour = colour(0x3c1e0e),
                          .veinStrength = 1,
                          .fibreStrength = 0.6f,
                          .poreStrength = 0.4f,
                          .gloss = 0.85f};
    // A row of stars of mother-of-pearl on ebony. Each star has eight points, and a turquoise middle.
    auto mosaic = [](float along, float acrossBand) {
        // A star takes up 1 / 5.4, or about 0.19 units, of the rail.
        const float position = (along + 50) * 5.4f; // in stars; never negative
        // `x` and `y` go from -1 to 1 round each star.
        const float x = (position - std::floor(position)) * 2 - 1, y = acrossBand;
        // `eighths` is the angle in steps of 45 degrees, from -4 to 4.
        const float radius = std::hypot(x, y), eighths = std::atan2(y, x) * 4 / float(M_PI);
        // 1 at every whole step, where the dents are, and 0 halfway between two steps, where the
        // points are.
        const float fromPointToDent = 2 * std::abs(eighths - std::floor(eighths) - 0.5f);
        // The radius of the star in this direction: 0.86 at a point, and 0.86 * 0.66 = 0.57 in a
        // dent.
        const float starRadius = 0.86f * (0.66f + 0.34f * (1 - fromPointToDent));
        // The middle uses the radius of the star too, so it is a smaller star of the same shape,
        // and not a disc. This test has to come before the one for the pearl, because it is also
        // true there.
        if (radius < starRadius * 0.42f)
            return Material{.colour = colour(0x1a7f96), .gloss = 0.9f, .glow = 0.08f};
        if (radius < starRadius) {
            // Smooth noise, stretched to many radians. The three sines below use it with different
            // phases, so red, green and blue rise and fall at different places, which gives the
            // shimmer of pearl.
            const float band = layeredNoise(along * 9, acrossBand * 1.5f, 2, 9) * 14;
            const Vec3 pearl{0.84f + 0.10f * std::sin(band), 0.82f + 0.08f * std::sin(band + 2),
                             0.80f + 0.12f * std::sin(band + 4)};
            return Material{.colour = pearl, .gloss = 0.9f, .glow = 0.05f};
        }
        // Corners of the square around a star. For example, (0.9, 0.8) gives 1.7 and is golden,
        // while (0.9, 0.5) gives 1.4 and is ebony. The corners of two neighbouring squares join to
        // one golden piece.
        const bool isGoldenCorner = std::abs(x) + std::abs(y) > 1.62f; // between two stars
        return Material{.colour = isGoldenCorner ? colour(0xd8a040) : colour(0x140c0a), .gloss = 0.8f};
    };
    return renderRails({.texture = railWoodTexture(walnutRoot),
                        .gloss = 0.7f,
                        .lineColour = 0xe8d8b8,
                        .bandFrom = 0.24f,
                        .bandTo = 0.78f,
                        .bandMaterial = mosaic},
                       {metalPlate(onCorners(star(8, 0.235f, 0.170f)), brass),
                        gemOrnament(onCorners(star(8, 0.170f, 0.112f)), 0xf6eee2),
                        metalOrnament(onCorners(ring(0, 0, 0.078f, 0.022f)), gold, 3),
                        gemOrnament(onCorners(circle(0, 0, 0.066f)), 0x1690ac)});
}

// --- Marble

struct Marble {
    uint32_t light, dark, vein;
    // Pieces with different seeds have different patterns. With the same seed, two colours of
    // marble would have their veins in the same places.
    int seed = 0; // of the random clouds and veins
};
Vec3 marbleColour(const Marble& marble, float x, float y) {
    // The clouds are used twice: for the mix of light and dark, and to bend the veins.
    const float cloud = layeredNoise(x * 0.9f, y * 0.9f, 4, 31 + marble.seed);
    // Veins are where the noise is close to 0.5. The clouds move the place at which the noise is
    // read by up to 2.6 times their value, which makes the veins wind instead of running evenly.
    const float distanceToVein =
        std::abs(layeredNoise(x * 0.8f + cloud * 2.6f, y * 0.8f + 7, 4, 37 + marble.seed) - 0.5f);
    const Vec3 withoutVeins = mix(colour(marble.light), colour(marble.dark), smoothstep(0.3f, 0.8f, cloud));
    // Limits in falling order again: 1 in the middle of a vein, and 0 from a distance of 0.022.
    return mix(withoutVeins, colour(marble.vein), 0.65f * smoothstep(0.022f, 0.0f, distanceToVein));
}
// Returns the texture of a small piece of marble. Its pattern is finer than that of the whole board.
Texture smallMarble(const Marble& marble) {
    // The copy of `marble` is necessary, because the texture is used after this function has
    // returned, and callers pass temporary objects.
    return [=](float x, float y) { return marbleColour(marble, x * 3, y * 3); };
}

QImage marbleField() {
    // No seed here, so the whole board uses the default 0. The small pieces have 5, 9 and 13.
    const Marble beige{.light = 0xdccdb0, .dark = 0xbba98a, .vein = 0x9c8868};
    BoardField field([=](float x, float y) { return marbleColour(beige, x, y); }, 0.9f);
    const uint32_t ink = 0x1c2420;
    const Texture green = smallMarble({.light = 0x2f7a5c, .dark = 0x1a5240, .vein = 0x8cc0a0, .seed = 5});
    const Texture yellow = smallMarble({.light = 0xe0b260, .dark = 0xc48c3c, .vein = 0x8a5424, .seed = 9});
    const Texture grey = smallMarble({.light = 0x9aa4a8, .dark = 0x78848a, .vein = 0xd8dee0, .seed = 13});

    // The diamonds reach from 0.20 to 0.87. The stars and the disc below cover their inner ends,
    // so those don't need to fit together.
    const Path diamond = polygon({{0.20, 0}, {0.55, -0.20}, {0.87, 0}, {0.55, 0.20}});
    field.inlay(circle(0, 0, 0.92f), grey, ink);
    field.inlay(rotatedCopies(diamond, 8), yellow);
    field.paint(rotatedCopies(stroked(diamond, 0.012f), 8), ink);
    // Half a step for eight points is 22.5 degrees, which puts the points of this star between the
    // yellow diamonds.
    field.inlay(star(8, 0.60f, 0.27f, {.degrees = 22.5f}), green, ink);
    field.inlay(star(8, 0.32f, 0.20f), yellow, ink);
    field.inlay(circle(0, 0, 0.10f), green, ink);

    // The band is from 2.22 to 2.38, so its middle is at 2.30, where the diamonds are placed. They
    // are 3.68 / 16 = 0.23 apart and 0.18 wide.
    const Path bandAlongSide = roundedRect(-1.98f, 2.22f, 3.96f, 0.16f, 0);
    const Path smallDiamond = polygon({{-0.09, 0}, {0, -0.055}, {0.09, 0}, {0, 0.055}});
    field.inlay(onFourSides(bandAlongSide), green, ink);
    field.inlay(alongSides(smallDiamond, 17, 2.30f, 1.84f), yellow, ink, 0.008f);
    field.paintGameLines(ink, plainColour(0x8fb49c), ink);
    return field.render({.litEdge = colour(0xd8dee0), .netColour = colour(0xb8c0b8)});
}

QImage marbleFrame() {
    const Marble black{.light = 0x2c3432, .dark = 0x151a1a, .vein = 0xa0aca4, .seed = 3};
    auto texture = [=](float along, float across) {
        // The two factors differ because the coordinates do: `across` goes from 0 to 1 on a rail
        // that is 0.35 wide. 0.9 / 0.35 is about 2.6, the same as along the rail, so the pattern
        // isn't stretched.
        return marbleColour(black, along * 2.6f, across * 0.9f);
    };
    return renderRails({.texture = texture, .gloss = 0.9f, .lineColour = silver},
                       {paintedOrnament(onCorners(star(4, 0.17f, 0.075f)), 0x2f7a5c)});
}

// --- Bamboo: split bamboo, and poles that are tied with cord

QImage bambooField() {
    // Vertical strips of bamboo. The knots of neighbouring strips have different heights.
    auto bambooStrips = [](float x, float y) {
        constexpr float stripWidth = 0.155f, knotDistance = 1.7f;
        // The whole part is the number of the strip, and the rest is the position in it. For
        // example, x = 0.2 gives 1.29: strip 1, at 0.29 of its width. `floor` also gives the right
        // strip left of the middle.
        const float strip = std::floor(x / stripWidth), inStrip = x / stripWidth - strip; // 0 to 1
        // The height in units of the distance between knots. The random part depends on the strip
        // alone, so that a knot runs straight across its strip.
        const float knot = (y + 9) / knotDistance + randomAt(int(strip), 3) * 0.9f;
        // The distance to the nearest knot, above or below, converted back to board units.
        const float distanceToKnot = std::abs(knot - std::round(knot)) * knotDistance;

        const float fibres = 0.92f + 0.16f * layeredNoise(x * 60, y * 1.5f, 2, 6);
        // 0 at both edges of a strip and 0.5 in its middle. So the colour falls to 72 % at the
        // edges, and is unchanged from a tenth of the width on.
        const float gapBetweenStrips = mix(0.72f, 1.0f, smoothstep(0, 0.10f, std::min(inStrip, 1 - inStrip)));
        const float darkKnot = 0.28f * smoothstep(0.022f, 0.008f, distanceToKnot);
        // A bright line on both sides of the knot, at a distance of 0.035, beside the dark line
        // that ends at 0.022.
        const float brightKnotEdge = 0.08f * smoothstep(0.03f, 0.0f, std::abs(distanceToKnot - 0.035f));
        return mix(colour(0xdcc684), colour(0xbfa660), randomAt(int(strip), 5)) * fibres * gapBetweenStrips *
               (1 - darkKnot + brightKnotEdge);
    };
    BoardField field(bambooStrips, 0.6f);
    const uint32_t ink = 0x1c2c18, darkGreen = 0x3f7a3a;
    field.inlay(circle(0, 0, 0.92f), 0xe8ddb4);
    field.paint(ring(0, 0, 0.915f, 0.045f), ink);

    // Four interlaced bamboo stalks. Only the upper, horizontal stalk is described here; the others are
    // rotated copies.
    const float stalkDistance = 0.235f; // from the middle
    Path sideLeaves, middleLeaves;
    // The two ends of the stalk. The leaves grow a little inside them, because the last segments
    // end at 0.582.
    for (float endX : {-0.57f, 0.57f}) {
        // As y points down, -16 degrees is to the right and slightly up, and 196 is to the left
        // and slightly up. So the leaves at both ends are mirror images.
        const float direction = endX < 0 ? 196 : -16; // outwards, in degrees
        const Path leaf = petal(0, 0.27f, 0.055f, 0.4f);
        for (float spread : {-34.0f, 34.0f})
            sideLeaves.addPath(moved(leaf, endX, -stalkDistance, {.degrees = spread * 0.9f + direction}));
        middleLeaves.addPath(moved(leaf, endX, -stalkDistance, {.degrees = direction}));
    }
    field.inlay(rotatedCopies(sideLeaves, 4), darkGreen, ink, 0.009f);
    // The middle leaves come later, so that they lie on the two beside them.
    field.inlay(rotatedCopies(middleLeaves, 4), 0x8ab04a, ink, 0.009f);

    auto addSegments = [&](int first, int last) { // of all four stalks
        Path segments;
        // Segment i is centred at i * 0.235, so 1 and -1 are exactly where the stalk crosses its
        // neighbours. A segment is 0.224 long, which leaves a gap of 0.011 to the next one.
        for (int i = first; i <= last; ++i)
            segments.addPath(
                roundedRect(i * stalkDistance - 0.112f, -stalkDistance - 0.066f, 0.224f, 0.132f, 0.022f));
        // A long, narrow strip, cut at the ends of the segments. So the highlight doesn't run
        // across the gaps between them.
        const Path highlight =
            segments.intersected(roundedRect(-1, -stalkDistance - 0.036f, 2, 0.022f, 0.01f));
        field.inlay(rotatedCopies(segments, 4), 0x74a452, ink, 0.011f);
        field.paint(rotatedCopies(highlight, 4), 0xc4dc8c);
    };
    // First all five segments of each stalk. Then segment 1 is drawn again. There are four
    // crossings, and turning segment 1 by quarter turns reaches each of them once, so every stalk
    // is on top at one crossing and below at the other.
    addSegments(-2, 2);
    // Draws one segment of each stalk again, so that the stalk runs over one neighbour and under the other.
    addSegments(1, 1);
    field.paint(rotatedCopies(petal(0.02f, 0.14f, 0.030f, 0.4f), 8), darkGreen);

    // A twig with leaves along each side
    const Path leaf = rotated(petal(0, 0.20f, 0.040f, 0.35f), -28);
    field.paint(linesAlongSides(2.30f, 1.98f, 0.020f), ink, 0.8f);
    field.paint(alongSides(leaf, 13, 2.29f, 1.86f), darkGreen);
    field.paintGameLines(ink, plainColour(0x9ab86a), ink);
    return field.render({.litEdge = colour(0xe8d8a0)});
}

QImage bambooFrame() {
    auto twoPoles = [](float along, float across) { // each rail consists of two poles
        constexpr float knotDistance = 0.74f;
        // 0 for the inner half of the rail and 1 for the outer half.
        const float pole = std::floor(across * 2);
        // The second pole is shifted by 0.4 of the distance, about 0.3 units, so that the knots of
        // both poles aren't side by side.
        const float knot = along / knotDistance + pole * 0.4f;
        const float distanceToKnot = std::abs(knot - std::round(knot)) * knotDistance;
        const float fibres = 0.9f + 0.2f * noise(along * 3, across * 40, 3);
        return mix(colour(0xb8a050), colour(0x7f8a3c), layeredNoise(along * 1.2f, across * 4, 3, 5)) *
               fibres * (1 - 0.55f * smoothstep(0.016f, 0.006f, distanceToKnot));
    };
    Path cords;
    // Five turns of cord, 0.036 apart and 0.030 wide, so a thin gap remains between them. They are
    // 0.34 long, which is nearly the width of a rail.
    for (int i = -2; i <= 2; ++i)
        cords.addPath(roundedRect(i * 0.036f - 0.015f, -0.17f, 0.030f, 0.34f, 0.012f));
    // The line at 0.5 marks the joint between the two poles, which is where `twoPoles` changes
    // from one to the other.
    return renderRails(
        {.texture = twoPoles,
         .gloss = 0.6f,
         .lineColour = 0x3a2c14,
         .linePosition = 0.5f,
         .lineWidth = 0.012f},
        {paintedOrnament(onRails(cords, 3, 1.4f), 0x5c2a18), paintedOrnament(onCorners(cords), 0x5c2a18)});
}

// --- All boards

struct Board {
    // Also the name of the folder of the pictures, so it has to be unique and suitable for a path.
    const char* name;
    // This and `drawFrame` may be null; then `collectionBoards` leaves out the picture. The cloth
    // is made for every board.
    QImage (*drawField)();
    QImage (*drawFrame)();
    TableCloth cloth;
};

// The pictures are listed in this order. A new board needs its two functions above, and one line
// here.
const Board boards[] = {
    {"teal", tealField, tealFrame, {0x03141f, 0x0e4a63, 0x3f93a0}},
    {"aina", ainaField, ainaFrame, {0x14062a, 0x4b2a86, 0x9a7cd0}},
    {"asena", asenaField, asenaFrame, {0x05080f, 0x2a3a55, 0x7a8eac}},
    {"colorido", coloridoField, coloridoFrame, {0x2a0520, 0xa01c66, 0xf08a4a}},
    {"arnar", arnarField, arnarFrame, {0x04120f, 0x1f5a4e, 0x84b09a}},
    {"anish", anishField, anishFrame, {0x240c02, 0x9c4c18, 0xeca44c}},
    {"mandala", mandalaField, mandalaFrame, {0x02181c, 0x0f6a74, 0x6cc0b8}},
    {"sherwood", sherwoodField, sherwoodFrame, {0x08120a, 0x3a5a24, 0x9ab05a}},
    {"glitz", glitzField, glitzFrame, {0x0c0408, 0x52142f, 0xc08a4a}},
    {"aiman", aimanField, aimanFrame, {0x040a24, 0x1a3a8a, 0x7a9ad8}},
    {"walnut", nullptr, nullptr, {0x040b18, 0x1d4064, 0x6c9cc0}}, // `Board.cpp` draws this board
    {"marble", marbleField, marbleFrame, {0x0a0d0c, 0x34423c, 0x84988c}},
    {"bamboo", bambooField, bambooFrame, {0x140d04, 0x6a4a20, 0xc8a460}},
};

} // namespace

// Returns file names, each with a function that draws the picture. Nothing is drawn here; that
// happens when the caller calls the functions. Each board adds a field, a frame and a table cloth,
// apart from walnut, which adds just the cloth: 12 * 3 + 1 = 37 pictures.
Pictures collectionBoards() {
    Pictures all;
    for (const Board& board : boards) {
        const QString folder = QString("board/%1/").arg(board.name);
        // The function pointer itself is stored, so a null pointer must be kept out of the list,
        // where a caller would call it.
        if (board.drawField) all.push_back({folder + "field.jpg", board.drawField});
        if (board.drawFrame) all.push_back({folder + "frame.png", board.drawFrame});
        // The cloth has no sharp details, so a low resolution is enough.
        constexpr int TableWidth = 600;
        // The function has its own copy of the cloth, so it doesn't refer to the loop variable.
        // The cloth is drawn at its full size first and then reduced, where the smooth mode
        // averages the pixels. `scaledToWidth` keeps the proportions.
        all.push_back({folder + "table.jpg", [cloth = board.cloth] {
                           return renderTableCloth(cloth).scaledToWidth(TableWidth, Qt::SmoothTransformation);
                       }});
    }
    return all;
}
