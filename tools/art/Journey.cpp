// Draws the map of the levels: a road with the levels, and ten regions along the road.
#include "Art.h"
#include "Shapes.h"
#include "Wood.h"

namespace {

// Differs from `enamel` in its metal share and in a glow that is five times as strong, so gold
// stands out beside enamel of a similar colour.
Material metal(uint32_t rgb) { return {.colour = colour(rgb), .gloss = 0.75f, .metal = 0.6f, .glow = 0.2f}; }
Material enamel(uint32_t rgb) { return {.colour = colour(rgb), .gloss = 0.75f, .glow = 0.04f}; }
const Material gold = metal(0xeebb58), ivory = enamel(0xf6e8cc);

/// Returns several shapes as one path. Unlike `joined`, this keeps the outline of each shape.
Path combined(std::initializer_list<Path> shapes) {
    // With Qt's default odd-even rule, an area covered by two shapes would become a hole, for
    // example where the ball of a spire covers its rod.
    Path all;
    all.setFillRule(Qt::WindingFill);
    for (const Path& shape : shapes) all.addPath(shape);
    return all;
}

// `height` is the distance from the middle line to a crest, so the whole wave is twice as high.
// `length` is one full period.
struct Wave {
    float fromX, toX, y;
    float height, length;
};
Path waveLine(const Wave& wave) {
    constexpr int steps = 120;
    Path path;
    // Both ends are included, so this gives 121 points. For the foam of the boat a step is 132 /
    // 120 = 1.1 units, which is 30 points for each wave of length 33.
    for (int i = 0; i <= steps; ++i) {
        const float x = mix(wave.fromX, wave.toX, float(i) / steps);
        // The phase is counted from x = 0 and not from `fromX`, so the line crosses `wave.y` at
        // each multiple of half a length. Waves with the same length therefore stay in step
        // wherever they begin.
        const QPointF point(x, wave.y + wave.height * std::sin(x / wave.length * 2 * float(M_PI)));
        // The first point has to be a move: a `QPainterPath` that begins with `lineTo` would draw
        // a line from (0, 0).
        i == 0 ? path.moveTo(point) : path.lineTo(point);
    }
    return path;
}

// Both lengths are in pixels of the image, not in the units of `EnamelImage`.
struct SoftShadow {
    float blur;
    float down; ///< distance between the image and its shadow
};
/// Draws an image on top of its own shadow.
QImage withSoftShadow(const QImage& image, const SoftShadow& shadow) {
    FloatImage opacity(image.width(), image.height());
    opacity.fill([&](int x, int y) {
        // Each pixel takes the opacity found `down` rows higher, which moves the shadow downwards.
        // With `down` = 10, row 50 reads row 40. The rows at the top would read above the image,
        // so they use row 0. The fraction of `down` is dropped.
        const int imageY = std::max(0, y - int(shadow.down));
        // Alpha runs from 0 to 255, so the shadow of an opaque pixel has an opacity of 0.6 before
        // the blur.
        return 0.6f * float(qAlpha(image.pixel(x, imageY))) / 255;
    });
    QImage result = singleColourImage(opacity.blurred(shadow.blur), 0x02040a);
    // The temporary painter ends with this statement, so nothing is painting on `result` when it
    // is returned. The image keeps its size, so shadow that would reach past the edge is cut off.
    QPainter(&result).drawImage(0, 0, image);
    return result;
}

/// Options of `EnamelImage`. A larger bevel makes a shape rounder.
struct Piece {
    // In units, not pixels; `addPiece` converts it. The same holds for `Detail`.
    float bevel = 4;
};
struct Detail {
    float bevel = 2.5f;
};
struct EnamelLighting {
    float exposure = 1;
};

/// A square image of enamel and metal, like a brooch. The image is 220 units wide, with the origin in its
/// middle.
class EnamelImage {
public:
    // In this list `size` means the int parameter, so the relief gets whole pixels while the
    // member keeps a float for the divisions below.
    explicit EnamelImage(int size) : size(float(size)), relief(size, size, samplesPerPixel) {}

    /// Adds a separate piece with a gold wire round it. The piece hides the relief of the shapes below.
    void addPiece(const Path& path, const Material& material, const Piece& piece = {}) {
        // Bevels grow with the image, so a drawing keeps its look at any size. A bevel of 4
        // becomes 8.4 pixels in an image of 460 pixels.
        const float bevel = toPixels(piece.bevel);
        relief.addLayer(
            mask(path),
            {.thickness = top, .bevel = bevel, .bevelHeight = bevel * 0.55f, .followsSurface = false},
            material);
        // Only pieces raise `top`, so the order of the calls decides what lies in front. With a
        // bevel of 6 in an image of 460 pixels, `bevel` is 12.5 and `top` grows by about 4.8.
        top += 1 + bevel * 0.3f; // the next piece lies on top of this one
        // The wire is a detail, so it follows the edge of the piece just added. It has to come
        // after that piece, and it leaves `top` unchanged.
        addDetail(stroked(path, 1.5f), gold, {.bevel = 0.7f});
    }
    /// Adds a shape that follows the relief of the shapes below.
    void addDetail(const Path& path, const Material& material, const Detail& detail = {}) {
        // The thickness below is 1.5 pixels whatever the size of the image. `top` is not raised,
        // so a later piece can cover a detail.
        const float bevel = toPixels(detail.bevel);
        relief.addLayer(mask(path), {.thickness = 1.5f, .bevel = bevel, .bevelHeight = bevel * 0.55f},
                        material);
    }
    /// Adds a large dome of enamel that is lighter towards the lamp.
    void addDome(const Path& path, uint32_t rgb) {
        relief.addLayer(mask(path), {.dome = size / 16}, [&](float x, float y) {
            // The coordinates become fractions of the image: the lamp is 40% from the left and 26%
            // from the top.
            const float lampDistance = std::hypot(x / size - 0.40f, y / size - 0.26f);
            // Brightness falls from 1.35 under the lamp to 0.35 at a distance of 0.62 or more. In
            // the middle of the image the distance is 0.26, which gives about 0.97.
            const float brightness = mix(1.35f, 0.35f, smoothstep(0, 0.62f, lampDistance));
            return Material{.colour = colour(rgb) * brightness, .gloss = 0.9f, .glow = 0.04f};
        });
    }
    QImage render(const EnamelLighting& lighting = {}) const {
        const QImage image = relief.render({.exposure = lighting.exposure,
                                            .shadow = 0.5f,
                                            .shadowLength = 12,
                                            .occlusionWidth = 4,
                                            .dithering = false});
        // The shadow scales with the image: at 460 pixels the blur is about 6.1, and `down` is
        // 8.4, of which `withSoftShadow` uses 8.
        return withSoftShadow(image, {.blur = size / 75, .down = size / 55});
    }

private:
    static constexpr float unitsPerImage = 220;
    // The ground and the road use a separate constant of the same name, with a value of 2.
    static constexpr int samplesPerPixel = 3; ///< in each direction

    float toPixels(float length) const { return length * size / unitsPerImage; }
    FloatImage mask(const Path& path) const {
        // Moves the origin to the middle of the image and scales units to pixels. At 460 pixels, x
        // = -110 lands on 230 - 110 * 460 / 220 = 0, the left edge.
        return relief.mask(moved(path, size / 2, size / 2, {.scale = size / unitsPerImage}));
    }

    float size;
    // In pixels. It starts at 0 and only grows, so pieces have to be added from back to front.
    float top = 0; ///< height of the highest piece
    Relief relief;
};

// --- Landmarks of the regions

void drawPond(EnamelImage& image, uint32_t rgb) {
    image.addPiece(ellipse(0, 58, 98, 34), enamel(rgb), {.bevel = 6});
}

void drawLotus(EnamelImage& image) {
    // The pond comes first, because each later piece lies on top of the earlier ones.
    drawPond(image, 0x1479a8);
    for (const Path& leaf : {ellipse(-56, 62, 27, 13), ellipse(54, 66, 27, 13), ellipse(0, 56, 42, 13)})
        image.addPiece(leaf, enamel(0x2f9e4c));
    struct PetalPair {
        float degrees; // angle between the petals and the vertical axis
        uint32_t rgb;
    };
    // The outer petals are drawn first, because they are behind the others.
    for (auto [degrees, rgb] : {PetalPair{76, 0xd8407c}, {50, 0xe8679a}, {25, 0xf493b8}, {0, 0xffc9dc}})
        for (float side : {-1.f, 1.f}) {
            // Petals that lean further are shorter: about 90 units at 76 degrees, and 122 at 0
            // degrees.
            const float length = 122 - degrees * 0.42f;
            // A petal points to the right before it is turned. As y points down, -90 makes it
            // upright, and `side * degrees` leans it to the left or right. At 0 degrees both sides
            // give the same upright petal.
            image.addPiece(moved(petal(0, length, 30), 0, 50, {.degrees = side * degrees - 90}), enamel(rgb),
                           {.bevel = 9});
        }
}

void drawBoat(EnamelImage& image) {
    drawPond(image, 0x1a9ec4);
    Path mainSail({5, -88});
    mainSail.quadTo(78, -40, 66, 18);
    mainSail.lineTo(5, 18);
    mainSail.closeSubpath();
    Path foreSail({-5, -70});
    foreSail.quadTo(-30, -14, -64, 18);
    foreSail.lineTo(-5, 18);
    foreSail.closeSubpath();
    Path hull({-76, 26});
    hull.lineTo(78, 26);
    hull.quadTo(66, 62, 40, 64);
    hull.lineTo(-38, 64);
    // This curve ends at the first point of the hull, so the outline is closed without
    // `closeSubpath`.
    hull.quadTo(-62, 60, -76, 26);
    const Path mast = line({0, -96}, {0, 30}, 5), flag = polygon({{-2, -97}, {-32, -89}, {-2, -80}});
    // The foam is 132 units long, so it has exactly four waves, and both of its ends lie on the
    // middle line.
    const Path foam = stroked(waveLine({.fromX = -66, .toX = 66, .y = 66, .height = 4, .length = 33}), 6);

    // The mast goes in before the hull, which covers its foot: the mast ends at y = 30 and the
    // hull begins at y = 26. The sails begin 5 units from the axis and the mast is 5 wide, so it
    // stays visible between them.
    image.addDetail(mast, gold);
    image.addPiece(mainSail, ivory, {.bevel = 12});
    image.addPiece(foreSail, enamel(0xf0683c), {.bevel = 10});
    image.addPiece(flag, enamel(0xe0203a));
    image.addPiece(hull, enamel(0x7a3414), {.bevel = 8});
    // Added last as a detail, so the foam follows the relief of both the hull and the pond where
    // they meet.
    image.addDetail(foam, enamel(0xd8f6ff));
}

void drawOasis(EnamelImage& image) {
    const Path sun = circle(42, -22, 33), sunRays = moved(star(16, 54, 38), 42, -22);
    // The rays are a whole star, and the sun covers its middle. The notches of the star are at a
    // radius of 38 and the sun ends at 33, so a gold band stays visible all round.
    image.addDetail(sunRays, gold);
    image.addPiece(sun, enamel(0xffcf3c), {.bevel = 12});

    // Each dune is made of two curves, a crest and an underside, and the second one returns to the
    // first point.
    Path farDune({-30, 60});
    farDune.quadTo(48, -14, 98, 62);
    farDune.quadTo(40, 90, -30, 60);
    Path nearDune({-98, 66});
    nearDune.quadTo(-36, 0, 66, 76);
    nearDune.quadTo(-30, 104, -98, 66);
    image.addPiece(farDune, enamel(0xd9903c), {.bevel = 10});
    image.addPiece(nearDune, enamel(0xf2c274), {.bevel = 10});

    Path trunk({-30, 56});
    trunk.quadTo(-48, 10, -34, -44);
    image.addPiece(stroked(trunk, 11), enamel(0x6a3414));
    // Angles are clockwise from the right, because y points down: 140 and 40 hang down, 222 and
    // -42 point up. The upright leaf is last and so lies in front of the others.
    for (float degrees : {140.f, 40.f, 180.f, 0.f, 222.f, -42.f, -90.f}) {
        // Comparing floats for equality works here, because `degrees` is copied unchanged from the
        // list above.
        const bool isUpright = degrees == -90;
        const Path leaf = petal(0, isUpright ? 44 : 60, 13);
        image.addPiece(moved(leaf, -34, -46, {.degrees = degrees}), enamel(0x2a9a48), {.bevel = 6});
    }
}

/// Draws three small stars, for crystals and the night sky.
void drawTwinkles(EnamelImage& image, std::initializer_list<QPointF> positions) {
    for (QPointF position : positions)
        image.addDetail(moved(star(4, 12, 3), position.x(), position.y()), ivory);
}

void drawCrystals(EnamelImage& image) {
    const Path ground = ellipse(0, 68, 84, 22);
    image.addPiece(ground, enamel(0x35205c), {.bevel = 8});
    struct Crystal {
        float x, degrees, scale;
    };
    // The order is from back to front: the two leaning crystals, the tall one in the middle, and
    // then the two small ones at its foot.
    for (auto [x, degrees, scale] :
         {Crystal{-24, -27, 0.8f}, {24, 25, 0.86f}, {0, 0, 1.08f}, {-32, -56, 0.48f}, {32, 54, 0.52f}}) {
        // Corners are given relative to the foot of the crystal, which is put at y = 70 and is
        // also the point it turns about. The tip at -150 of the middle crystal ends up at 70 - 150
        // * 1.08 = -92.
        auto facet = [=](std::initializer_list<QPointF> corners) {
            return moved(polygon(corners), x, 70, {.scale = scale, .degrees = degrees});
        };
        // The two facets share an edge and lie slightly inside the outline, so a rim of the
        // crystal's own colour remains. The right side has no facet of its own and shows that
        // darker colour as the side in shade.
        const Path crystal = facet({{-15, 0}, {-26, -116}, {0, -150}, {26, -116}, {15, 0}}),
                   leftFacet = facet({{-14, -1}, {-25, -116}, {0, -148}, {-9, -110}, {-5, -1}}),
                   middleFacet = facet({{-5, -1}, {-9, -110}, {0, -148}, {11, -110}, {6, -1}});
        image.addPiece(crystal, enamel(0x7a36d0), {.bevel = 2});
        image.addDetail(leftFacet, enamel(0xe2c4ff), {.bevel = 1});
        image.addDetail(middleFacet, enamel(0xb078f4), {.bevel = 1});
    }
    drawTwinkles(image, {{-52, -72}, {78, -8}, {40, -84}});
}

struct Pavilion {
    float x; // middle of its base
    float scale;
    Material wall, roof;
};
/// Draws a pavilion that is about 100 units wide if its scale is 1.
void drawPavilion(EnamelImage& image, const Pavilion& pavilion) {
    // Shapes are given with the base at y = 0, and `placed` puts that base at y = 80. Pavilions of
    // different scales therefore stand on the same level.
    auto placed = [&](const Path& path) { return moved(path, pavilion.x, 80, {.scale = pavilion.scale}); };
    Path dome({-36, -92});
    // The control points reach 62 units from the axis, but the dome is only 36 wide on each side
    // at its foot. This makes it bulge like an onion.
    dome.cubicTo(-62, -128, -14, -138, 0, -158);
    dome.cubicTo(14, -138, 62, -128, 36, -92);
    dome.closeSubpath();
    Path arch({-24, -12});
    arch.lineTo(-24, -46);
    arch.cubicTo(-24, -64, -8, -62, 0, -75);
    arch.cubicTo(8, -62, 24, -64, 24, -46);
    arch.lineTo(24, -12);
    arch.closeSubpath();
    const Path spire = combined({line({0, -156}, {0, -174}, 3), circle(0, -164, 4.5f)}),
               flame = moved(petal(0, 30, 10, 0.3f), 0, -18, {.degrees = -90}),
               eaves = polygon({{-40, -94}, {40, -94}, {52, -82}, {-52, -82}});

    // The order hides the joints: the dome covers the foot of the spire, the eaves cover the seam
    // between the wall and the dome, and the base covers the lower edge of the wall.
    image.addDetail(placed(spire), gold);
    image.addPiece(placed(rect(-40, -84, 80, 74)), pavilion.wall);
    image.addPiece(placed(arch), enamel(0x2a0c24));
    // The flame has to follow the dark arch, which would otherwise hide it. Its strong glow makes
    // it look lit.
    image.addDetail(placed(flame), {.colour = colour(0xffc040), .gloss = 0.3f, .glow = 0.7f});
    // The bevel shrinks with the pavilion, because `placed` scales only the path. A scale of 0.42
    // gives a bevel of about 7.6.
    image.addPiece(placed(dome), pavilion.roof, {.bevel = 18 * pavilion.scale});
    image.addPiece(placed(eaves), pavilion.wall);
    image.addPiece(placed(roundedRect(-50, -12, 100, 12, 2)), pavilion.wall);
}

void drawTown(EnamelImage& image) {
    // The side pavilions come first, so that the larger one in the middle overlaps them.
    for (float x : {-66.f, 66.f})
        drawPavilion(image, {.x = x, .scale = 0.6f, .wall = enamel(0xe88a78), .roof = ivory});
    drawPavilion(image, {.x = 0, .scale = 1, .wall = enamel(0xf6a48c), .roof = ivory});
}

void drawPalace(EnamelImage& image) {
    // From the outside inwards, the pavilions become larger and each one covers part of those
    // before it.
    for (float x : {-78.f, 78.f}) drawPavilion(image, {.x = x, .scale = 0.42f, .wall = ivory, .roof = gold});
    for (float x : {-48.f, 48.f}) drawPavilion(image, {.x = x, .scale = 0.7f, .wall = ivory, .roof = gold});
    drawPavilion(image, {.x = 0, .scale = 1, .wall = ivory, .roof = gold});
}

void drawPeacock(EnamelImage& image) {
    // Draws the tail. The outer feathers are drawn first, because they are behind the others.
    for (float degrees : {96.f, 72.f, 48.f, 24.f, 0.f})
        for (float side : {-1.f, 1.f}) {
            // The same transformation is used for a feather and its eye, so the eye stays on the
            // feather. Outer feathers are smaller: the scale is 0.97 at 96 degrees and 1.12 at 0.
            auto placed = [=](const Path& path) {
                return moved(path, 0, 30, {.scale = 1.12f - degrees / 640, .degrees = side * degrees - 90});
            };
            image.addPiece(placed(petal(0, 104, 22, 0.8f)), enamel(0x16a070), {.bevel = 6});
            image.addDetail(placed(ellipse(76, 0, 13, 9.5f)), gold);
            image.addDetail(placed(ellipse(75, 0, 8, 6)), enamel(0x1838c0));
        }
    const Path body = ellipse(0, 52, 22, 34), neck = line({0, 40}, {0, -4}, 17), head = circle(0, -8, 12),
               beak = polygon({{-4, -6}, {4, -6}, {0, 6}}),
               eyes = combined({circle(-6, -11, 2.2f), circle(6, -11, 2.2f)});
    // Body, neck and head are united into one outline, so the bevel and the gold wire run round
    // the whole bird and not across the joints.
    image.addPiece(body.united(neck).united(head), enamel(0x1c50e0), {.bevel = 12});
    image.addDetail(beak, gold, {.bevel = 1});
    image.addDetail(eyes, ivory, {.bevel = 1});
}

void drawMangoTree(EnamelImage& image) {
    const Path ground = ellipse(0, 78, 70, 15),
               trunk = polygon({{-22, 80}, {-9, 58}, {-9, 0}, {9, 0}, {9, 58}, {22, 80}});
    image.addPiece(ground, enamel(0x4c8a24), {.bevel = 8});
    image.addPiece(trunk, enamel(0x6a3414), {.bevel = 6});

    // It covers the top of the trunk and fills the gaps between the leaves added after it.
    image.addDetail(ellipse(0, -24, 62, 46), enamel(0x14521e)); // the dark inside of the crown
    struct LeafRing {
        float innerRadius;
        int leaves;
        uint32_t rgb;
    };
    // The outer ring is first. Each ring is 42 units deep, so the rings span 50 to 92, 26 to 68
    // and 0 to 42, and each inner one overlaps the ring before it.
    for (auto [innerRadius, leaves, rgb] :
         {LeafRing{50, 18, 0x238a38}, {26, 12, 0x4cb040}, {0, 7, 0x8fd050}}) {
        const Path ring = rotatedCopies(petal(innerRadius, innerRadius + 42, 14), leaves);
        // Qt applies the last call first: the ring is flattened about its own middle and then
        // moved up by 24. In the other order the move would shrink to 24 * 0.78 = 18.7.
        image.addPiece(QTransform().translate(0, -24).scale(1, 0.78).map(ring), enamel(rgb), {.bevel = 6});
    }
    for (QPointF mango : {QPointF(-56, -6), {52, 2}, {-30, -58}, {40, -54}, {-8, 18}})
        image.addPiece(ellipse(mango.x(), mango.y(), 8, 11, {.degrees = 20}), enamel(0xffa020), {.bevel = 7});
}

void drawSnowyPeaks(EnamelImage& image) {
    struct Position {
        float x, scale;
    };
    // The middle mountain is last and so stands in front of the other two.
    for (auto [x, scale] : {Position{-48, 0.68f}, {46, 0.76f}, {0, 1.1f}}) {
        auto placed = [=](std::initializer_list<QPointF> corners) {
            return moved(polygon(corners), x, 70, {.scale = scale});
        };
        // The lit side ends in a jagged line near the middle, and the right side keeps the darker
        // colour of the mountain. The snow shares the tip of the mountain.
        const Path mountain = placed({{-68, 0}, {0, -144}, {68, 0}}),
                   litSide = placed({{-66, -1}, {0, -142}, {6, -70}, {-8, -40}, {8, -1}}),
                   snow = placed({{0, -144}, {29, -84}, {15, -94}, {4, -76}, {-10, -94}, {-30, -82}});
        image.addPiece(mountain, enamel(0x3c64a8), {.bevel = 2});
        image.addDetail(litSide, enamel(0x7ca4dc), {.bevel = 1});
        image.addDetail(snow, enamel(0xffffff));
    }
    const Path snowyGround = ellipse(0, 74, 98, 14);
    // Added after the mountains to hide their straight lower edges.
    image.addPiece(snowyGround, enamel(0xe4f0ff), {.bevel = 8});
    // Draws fir trees: three triangles on top of each other.
    for (auto [x, scale] : {Position{-66, 0.9f}, {-42, 0.65f}, {60, 0.8f}})
        for (float tier : {0.f, 1.f, 2.f}) {
            const Path branches = polygon({{-19, 0}, {0, -30}, {19, 0}});
            // The tiers go from the bottom up, each smaller and in front of the last. For a scale
            // of 0.9 their bases are at y = 78, 63.6 and 49.2, and their widths are 34.2, 27.4 and
            // 20.5.
            image.addPiece(moved(branches, x, 78 - tier * 16 * scale, {.scale = scale * (1 - tier * 0.2f)}),
                           enamel(0x14684c));
        }
}

void drawMoon(EnamelImage& image) {
    // The middles of the circles are 37.7 apart, and 37.7 + 66 is more than 80. The cut therefore
    // crosses the edge of the moon and leaves a crescent, not a disc with a hole.
    const Path crescent = circle(-8, -10, 80).subtracted(circle(24, -30, 66));
    image.addPiece(crescent, enamel(0xffe9a8), {.bevel = 14});
    image.addDetail(moved(star(5, 27, 12), 38, -34, {.degrees = 12}), gold, {.bevel = 6});
    drawTwinkles(image, {{78, -70}, {18, -82}, {86, -14}});
    const Path cloud = roundedRect(-56, 0, 112, 26, 13).united(circle(-20, 2, 21)).united(circle(14, -4, 26));
    // One outline serves for both clouds. The smaller copy is added first and lies behind the
    // other.
    image.addPiece(moved(cloud, -48, 56, {.scale = 0.75f}), enamel(0x8c94e0), {.bevel = 9});
    image.addPiece(moved(cloud, 34, 62), enamel(0xc4c8fa), {.bevel = 12});
}

// --- Regions

constexpr int samplesPerPixel = 2; // in each direction, for the ground and the road

/// A round ornament that looks like a flower. Its leaves have two colours.
struct Rosette {
    uint32_t leafColour, otherLeafColour;
    int leaves;
    float widestAt; // position of a leaf's widest part, 0 to 1
};

struct Region {
    uint32_t darkGround, lightGround; // colours of the ground, at the sides and in the middle
    Rosette rosette;
    // A plain function pointer is enough: the lambdas in the table below capture nothing, so they
    // convert to one.
    void (*drawLandmark)(EnamelImage&);
    // The pattern may reach outside its cell, because `makeGround` also draws the neighbouring
    // cells. A shape round (0, 0) appears at the corners of the cells, and (60, 60) is the middle
    // of a cell.
    Path (*groundPattern)(); // in a cell of 120 x 120, which is repeated
};

// A star with two points has four corners. With equal radii all four are at the same distance from
// the middle.
Path diamond(float radius) { return star(2, radius, radius); }

Path fishScales() {
    Path arcs;
    // The second middle is half a cell across and down, so each row of scales is shifted against
    // the next.
    for (QPointF middle : {QPointF(0, 0), QPointF(60, 60)})
        for (float radius : {60.f, 44.f}) {
            const QRectF bounds(middle.x() - radius, middle.y() - radius, 2 * radius, 2 * radius);
            // Without this move, `arcTo` would draw a line from the end of the previous arc. From
            // 180 degrees, Qt sweeps anticlockwise through the bottom, so each arc is the lower
            // half of a circle.
            arcs.arcMoveTo(bounds, 180);
            arcs.arcTo(bounds, 180, 180);
        }
    return stroked(arcs, 3);
}

Path waterWaves() {
    auto wave = [](float y) {
        // One period is as long as the cell is wide, so the line continues into the next cell at
        // the same height and slope.
        return waveLine({.fromX = 0, .toX = 120, .y = y, .height = 12, .length = 120});
    };
    return combined({stroked(wave(0), 3.5f), stroked(wave(60), 3.5f), stroked(wave(16), 2)});
}

Path snowflake() {
    const Path branch =
        combined({line({0, 0}, {36, 0}, 3), line({20, 0}, {29, 10}, 2.5f), line({20, 0}, {29, -10}, 2.5f)});
    return combined({rotatedCopies(branch, 6), circle(60, 60, 5)});
}

// The position in this table is the number in the file names made by `journeyPictures`, so moving
// an entry renames its pictures.
const Region regions[] = {
    {.darkGround = 0x03241c,
     .lightGround = 0x0f7a58,
     .rosette = {.leafColour = 0x18a070, .otherLeafColour = 0xf08ab0, .leaves = 12, .widestAt = 0.45f},
     .drawLandmark = drawLotus,
     .groundPattern =
         [] {
             // The half step turns the petals to the diagonals. They reach 82 units, and the
             // middle of the cell is 84.9 away, so four petals from different corners nearly meet
             // there.
             const Path flower = stroked(rotatedCopies(petal(4, 82, 26), 4, HalfStep), 3);
             return combined({flower, circle(60, 0, 5), circle(0, 60, 5)});
         }},
    {.darkGround = 0x03202e,
     .lightGround = 0x0c7492,
     .rosette = {.leafColour = 0x20b0d0, .otherLeafColour = 0xf0784c, .leaves = 16, .widestAt = 0.8f},
     .drawLandmark = drawBoat,
     .groundPattern = waterWaves},
    {.darkGround = 0x381404,
     .lightGround = 0xa85a18,
     .rosette = {.leafColour = 0xf0a020, .otherLeafColour = 0xc03020, .leaves = 20, .widestAt = 0.2f},
     .drawLandmark = drawOasis,
     .groundPattern =
         [] {
             // The largest diamond reaches 60 units, half a cell, so it touches the diamonds of
             // the neighbouring cells.
             return combined({stroked(diamond(60), 3), stroked(diamond(36), 2), moved(diamond(12), 60, 60)});
         }},
    {.darkGround = 0x160830,
     .lightGround = 0x552c9c,
     .rosette = {.leafColour = 0x9458e8, .otherLeafColour = 0x40c8d8, .leaves = 8, .widestAt = 0.6f},
     .drawLandmark = drawCrystals,
     .groundPattern =
         [] {
             return combined({stroked(star(4, 60, 24), 3), stroked(moved(diamond(26), 60, 60), 2.5f)});
         }},
    {.darkGround = 0x340a20,
     .lightGround = 0xa03c62,
     .rosette = {.leafColour = 0xf0809c, .otherLeafColour = 0xf8c060, .leaves = 10, .widestAt = 0.7f},
     .drawLandmark = drawTown,
     .groundPattern =
         [] {
             // Two grids of rings, shifted by half a cell. Rings of one grid touch, and they cross
             // those of the other, whose middles are 84.9 away.
             return combined({ring(0, 0, 60, 3), ring(60, 60, 60, 3), circle(0, 0, 6), circle(60, 60, 6)});
         }},
    {.darkGround = 0x04143a,
     .lightGround = 0x144ca4,
     .rosette = {.leafColour = 0x2468e8, .otherLeafColour = 0x20b888, .leaves = 18, .widestAt = 0.85f},
     .drawLandmark = drawPeacock,
     .groundPattern = fishScales},
    {.darkGround = 0x141f04,
     .lightGround = 0x52761a,
     .rosette = {.leafColour = 0x7cb830, .otherLeafColour = 0xf8a028, .leaves = 14, .widestAt = 0.4f},
     .drawLandmark = drawMangoTree,
     .groundPattern =
         [] {
             const Path leaves = rotatedCopies(petal(4, 38, 11), 3);
             return combined({rotated(leaves, 30), moved(leaves, 60, 60, {.degrees = -30})});
         }},
    {.darkGround = 0x102238,
     .lightGround = 0x4a7ca4,
     .rosette = {.leafColour = 0x78b8e8, .otherLeafColour = 0xf0f8ff, .leaves = 6, .widestAt = 0.3f},
     .drawLandmark = drawSnowyPeaks,
     .groundPattern = snowflake},
    {.darkGround = 0x050620,
     .lightGround = 0x262a78,
     .rosette = {.leafColour = 0x4c50c8, .otherLeafColour = 0xf8e098, .leaves = 24, .widestAt = 0.25f},
     .drawLandmark = drawMoon,
     .groundPattern =
         [] {
             return combined(
                 {star(4, 20, 5), moved(star(5, 11, 5), 62, 52), circle(24, 78, 3), circle(84, 8, 2.5f)});
         }},
    {.darkGround = 0x24040a,
     .lightGround = 0x861626,
     .rosette = {.leafColour = 0xd0283c, .otherLeafColour = 0xf6e8cc, .leaves = 16, .widestAt = 0.5f},
     .drawLandmark = drawPalace,
     .groundPattern =
         [] {
             // The inner star has eight points 45 degrees apart, so a turn of 22.5 makes them face
             // the notches of the outer star.
             return combined(
                 {stroked(star(8, 59, 44), 3), stroked(star(8, 28, 19, {.degrees = 22.5f}), 2.2f)});
         }},
};

/// Draws a strip of the ground, with two rows of the pattern. The app repeats the strip downwards.
QImage makeGround(const Region& region) {
    // The height has to be a multiple of the cell size, or the pattern would not match where one
    // strip follows another.
    constexpr int width = 1440, cellSize = 120, height = 2 * cellSize;
    constexpr int margin = 20; // drawn above and below the strip, so that the light has no seams
    auto cloth = [&](float brightness) {
        // `brightness` is copied, because it is gone once `cloth` returns. `region` belongs to the
        // caller and can be held by reference.
        return [&region, brightness](float x, float y) {
            const float fromMiddle = (x - width / 2.f) / 560;
            // The dye depends only on x. In the middle the factor is 1 and gives `lightGround`; at
            // the sides it is exp(-2.8), about 0.06, so almost pure `darkGround`.
            const Vec3 dye = mix(colour(region.darkGround), colour(region.lightGround),
                                 std::exp(-fromMiddle * fromMiddle * 1.7f));
            const float threads = noise(x * 0.7f, y * 0.7f, 3) * 0.16f;
            return Material{.colour = dye * (brightness + threads), .gloss = 0.1f};
        };
    };
    Relief relief(width, height + 2 * margin, samplesPerPixel);
    relief.addLayer(relief.mask(rect(0, 0, width, height + 2 * margin)), {}, cloth(0.62f));
    const Path pattern = region.groundPattern();
    const FloatImage patternMask = relief.mask([&](QPainter& painter) {
        // Begins and ends a cell outside the strip, so that shapes round a corner of the edge
        // cells are drawn whole. One mask for all cells also keeps overlapping lines at a single
        // height.
        for (int y = -cellSize; y <= 3 * cellSize; y += cellSize)
            for (int x = -cellSize; x <= width + cellSize; x += cellSize)
                painter.drawPath(pattern.translated(x, y));
    });
    // The pattern is the same cloth, only brighter, so it darkens towards the sides together with
    // the ground.
    relief.addLayer(patternMask, {.bevel = 1.4f, .bevelHeight = 0.7f}, cloth(0.92f));
    return relief.render({.shadow = 0, .ambientOcclusion = 0.3f, .reflections = 0.1f})
        .copy(0, margin, width, height);
}

/// Adds the outer part of a rosette: two rings of leaves round a disc with gold beads.
void addRosetteRim(EnamelImage& image, const Rosette& rosette, uint32_t discColour) {
    const int leaves = rosette.leaves;
    // More leaves are narrower, so the ring stays equally full: 8 leaves are 31 units wide, and 20
    // are 12.5.
    const float leafWidth = 250.f / float(leaves);
    auto leafRing = [&](float fromRadius, float toRadius, float width, float offset = 0) {
        return rotatedCopies(petal(fromRadius, toRadius, width, rosette.widestAt), leaves, offset);
    };
    // These leaves are turned by half a step, so they show in the gaps of the front ring that is
    // added next.
    image.addPiece(leafRing(52, 92, leafWidth * 0.7f, HalfStep), enamel(rosette.otherLeafColour));
    image.addPiece(leafRing(44, 101, leafWidth), enamel(rosette.leafColour), {.bevel = 6});
    image.addDetail(leafRing(68, 88, leafWidth * 0.25f), gold, {.bevel = 1.5f});
    // Covers the inner ends of the leaves, which begin at 44 and 52.
    image.addPiece(circle(0, 0, 63), enamel(discColour));
    // The beads are about 7.5 units apart and 4.8 wide, so they stay separate, and they end inside
    // the disc at 59.4.
    const Path beads = rotatedCopies(circle(57, 0, 2.4f), 48);
    image.addDetail(beads, gold, {.bevel = 2});
}

QImage makeRosette(const Region& region) {
    const Rosette& rosette = region.rosette;
    EnamelImage image(420);
    addRosetteRim(image, rosette, region.darkGround);
    // Adds a small flower in the middle. It has no room for more than 12 leaves.
    const int leaves = rosette.leaves > 12 ? rosette.leaves / 2 : rosette.leaves;
    const float outerWidth = 110.f / float(leaves), innerWidth = 90.f / float(leaves);
    // The leaves end at 50, so they leave free the ring of beads, which begins at 54.6.
    const Path outerLeaf = petal(10, 50, outerWidth, rosette.widestAt),
               innerLeaf = petal(6, 40, innerWidth, rosette.widestAt);
    image.addPiece(rotatedCopies(outerLeaf, leaves, HalfStep), enamel(rosette.leafColour), {.bevel = 5});
    image.addPiece(rotatedCopies(innerLeaf, leaves), enamel(rosette.otherLeafColour), {.bevel = 5});
    // Covers the place where the leaves begin. The bevel is almost as large as the radius, which
    // makes it nearly a ball.
    image.addDetail(circle(0, 0, 11), gold, {.bevel = 10});
    return image.render({.exposure = 0.8f});
}

QImage makeLandmark(const Region& region) {
    EnamelImage image(460);
    region.drawLandmark(image);
    return image.render({.exposure = 0.92f});
}

/// Draws the platform that a boss stands on.
QImage makeBossPlatform() {
    EnamelImage image(700);
    // The tips reach 102, just past the leaves at 101, so the gold shows as a jagged edge behind
    // the rosette added next.
    const Path rays = star(32, 102, 84);
    image.addPiece(rays, gold, {.bevel = 2.5f});
    const Rosette darkRed{
        .leafColour = 0x8e0f24, .otherLeafColour = 0x3a0610, .leaves = 16, .widestAt = 0.35f};
    constexpr uint32_t discColour = 0x30040e;
    addRosetteRim(image, darkRed, discColour);
    return image.render({.exposure = 0.9f});
}

// --- The road

// The app repeats the image of the road downwards, so it shows exactly one period of the winding road. The
// road is drawn with a margin above and below, so that light and wood grain have no seams.
constexpr int roadWidth = 840, roadPeriod = 1200, roadMargin = 100;

/// Returns the middle of the road: a sine wave that begins and ends a quarter of a period outside the image.
Path roadMiddle() {
    Path middle;
    // Runs from -300 to 1500, past the margins of 100 on both sides, so the ends of the stroked
    // road lie outside the drawing.
    for (int y = -roadPeriod / 4; y <= roadPeriod * 5 / 4; y += 5) {
        // x swings between 100 and 740. With the widest wood band of 124, the road covers 38 to
        // 802 and stays inside the width of 840. At y = 0 and y = 1200 it is in the middle, so the
        // repeated images meet.
        const QPointF point(roadWidth / 2 + 320 * std::sin(y * 2 * M_PI / roadPeriod), y + roadMargin);
        middle.elementCount() ? middle.lineTo(point) : middle.moveTo(point);
    }
    return middle;
}

/// Returns wood whose grain runs along the road. The end of the grain fades into its beginning, so that the
/// repeated image has no visible seam.
Relief::MaterialTexture roadWood(const Wood& wood, float brightness) {
    // The returned function refers to `wood`, which therefore has to outlive it.
    return [&wood, brightness](float x, float y) {
        // Dividing y by a larger number than x stretches the grain to long streaks down the image.
        auto grainAt = [&](float distance) { return woodColour(wood, distance / 700, x / 260, 5); };
        // `y` includes the margin, so the part that is kept runs from 100 to 1300. The fade goes
        // from 0 at 1100 to 1 at 1300, where the grain is `grainAt(100)`, the same as at the upper
        // edge.
        const float fade = smoothstep(roadPeriod - roadMargin, roadPeriod + roadMargin, y);
        return Material{.colour = mix(grainAt(y), grainAt(y - roadPeriod), fade) * brightness, .gloss = 0.5f};
    };
}

/// Returns studs at equal distances along the road. The upper and lower edges of the image each cut a stud in
/// half, so that the repeated images fit together.
Path studsAlong(const Path& middle) {
    constexpr int count = 40;
    // `middle` begins a quarter of a period above the image, and is one and a half periods long.
    const double halfPeriod = middle.length() / 3, distance = 2 * halfPeriod / count;
    Path studs;
    // Stud 0 lies on the upper edge of the final image and stud 40 on the lower edge. The three
    // more at each end lie in the margins, so that the light near the edges is the same as in the
    // next image.
    for (int i = -3; i <= count + 3; ++i) {
        const double fromStart = halfPeriod / 2 + i * distance;
        // Measures along the curve and not along y, so the studs are as close in the bends as on
        // the slanting parts.
        studs.addEllipse(middle.pointAtPercent(middle.percentAtLength(fromStart)), 7.5, 7.5);
    }
    return studs;
}

enum class RoadPart { Completed, Ahead }; // behind the player, and in front of them

// Both parts use the same shapes and heights and differ in materials and in what lies round the
// road. They have to match, because the road changes from one image to the other along its way.
QImage makeRoad(RoadPart part) {
    const bool isCompleted = part == RoadPart::Completed;
    const Path middle = roadMiddle();
    Relief relief(roadWidth, roadPeriod + 2 * roadMargin, samplesPerPixel);
    auto band = [&](float width) {
        return relief.mask([&](QPainter& painter) { painter.strokePath(middle, QPen(Qt::white, width)); });
    };
    // The bands lie on top of each other, so 13 units of wood and 5 of metal stay visible on each
    // side of the surface.
    const FloatImage edge = band(124), metalLine = band(98), surface = band(88),
                     studs = relief.mask(studsAlong(middle));
    if (isCompleted) {
        relief.addLayer(edge, {.bevel = 8, .bevelHeight = 6}, roadWood(rosewood, 1));
        relief.addLayer(metalLine, {.bevel = 2, .bevelHeight = 1.5f}, gold);
        // The negative thickness sinks the surface below the metal line, which then stands out as
        // a raised border.
        relief.addLayer(surface, {.thickness = -2}, roadWood(birch, 0.95f));
        relief.addLayer(studs, {.bevel = 7, .bevelHeight = 4}, enamel(0xc8341c));
    } else {
        relief.addLayer(edge, {.bevel = 8, .bevelHeight = 6}, roadWood(rosewood, 0.45f));
        relief.addLayer(metalLine, {.bevel = 2, .bevelHeight = 1.5f}, metal(0x5c5248));
        relief.addLayer(surface, {.thickness = -2}, roadWood(walnut, 0.30f));
        relief.addLayer(studs, {.bevel = 7, .bevelHeight = 4}, metal(0x6c645c));
    }
    QImage road =
        relief.render({.shadow = 0.4f, .shadowLength = 10, .reflections = 0.6f, .dithering = false});
    if (isCompleted) {
        // The mask has several samples for each pixel, so it is reduced to the size of the image
        // before the blur, which counts in pixels. The band is 26 wider than the road, so the
        // light shows on both sides.
        const FloatImage glow = band(150).resized(road.width(), road.height()).blurred(12) * 0.5f;
        QImage glowingRoad = singleColourImage(glow, 0xffc050);
        QPainter(&glowingRoad).drawImage(0, 0, road);
        road = glowingRoad;
    } else {
        road = withSoftShadow(road, {.blur = 9, .down = 10});
    }
    // The margins are cut off only now, after the blur, so the glow or shadow at the edges
    // includes the road beyond them.
    return road.copy(0, roadMargin, roadWidth, roadPeriod);
}

// --- Levels

struct LevelDesign {
    const char* file;
    int size;
    uint32_t faceColour, sideColour, rimColour;
    // Gives the token a smaller face with gems on its rim in place of a thin ring on the face.
    bool isBoss = false;
};

const LevelDesign levels[] = {{"blue", 240, 0x2462d8, 0x0c2260, 0xeebb58},
                              {"green", 300, 0x16a858, 0x074424, 0xffd36a},
                              {"grey", 240, 0x353a48, 0x14161e, 0x7c8290},
                              {"boss", 420, 0xb8122c, 0x480410, 0xffd36a, true},
                              {"boss-locked", 420, 0x3a2830, 0x160c10, 0x8c8078, true}};

/// Draws a level as a token that is seen slightly from the front, as on the board. The middle of its face is
/// (0, -10).
QImage makeLevel(const LevelDesign& level) {
    constexpr float radius = 94;
    // Qt applies the scale first, so a circle becomes an ellipse 90% as high, and is then moved up
    // by 10.
    auto onFace = [](const Path& path) { return QTransform().translate(0, -10).scale(1, 0.9).map(path); };
    // The lower ellipse has its middle at 20 * 0.9 - 10 = 8. The rectangle from -10 to 8 joins it
    // to the middle of the face, which gives the token straight sides 18 units high.
    const Path side = onFace(circle(0, 20, radius)).united(rect(-radius, -10, 2 * radius, 18));

    EnamelImage image(level.size);
    // The side comes first, so that the rim and the face cover its upper part.
    image.addDetail(side, enamel(level.sideColour), {.bevel = 8});
    image.addDetail(onFace(circle(0, 0, radius)), metal(level.rimColour), {.bevel = 7});
    // The boss has a smaller dome, which leaves room on the rim for the gems: they cover 80.4 to
    // 89.6, between the dome at 76 and the edge at 94.
    image.addDome(onFace(circle(0, 0, level.isBoss ? 76 : 83)), level.faceColour);
    if (level.isBoss) {
        const Path gemsOnRim = rotatedCopies(circle(85, 0, 4.6f), 20);
        image.addDetail(onFace(gemsOnRim), enamel(level.faceColour), {.bevel = 4});
    } else {
        image.addDetail(onFace(ring(0, 0, 69, 2)), metal(level.rimColour), {.bevel = 1});
    }
    return image.render();
}

/// Draws the arrow that shows new players their first level.
QImage makeArrow() {
    const Path arrow = polygon({{-28, -84}, {28, -84}, {28, -4}, {68, -4}, {0, 80}, {-68, -4}, {-28, -4}});
    EnamelImage image(220);
    // The same arrow widened twice: the wider ivory one is left visible as a border round the
    // orange one.
    image.addDetail(widened(arrow, 24), ivory, {.bevel = 5});
    image.addDetail(widened(arrow, 8), enamel(0xffb020), {.bevel = 16});
    return image.render({.exposure = 1.1f});
}

} // namespace

// Pairs each file name with a function that draws the picture, so building this list draws
// nothing.
Pictures journeyPictures() {
    Pictures all{{"map/road.png", [] { return makeRoad(RoadPart::Ahead); }},
                 {"map/road-walked.png", [] { return makeRoad(RoadPart::Completed); }},
                 {"map/dais.png", makeBossPlatform},
                 {"map/arrow.png", makeArrow}};
    for (const LevelDesign& level : levels)
        all.push_back({QString("map/level-%1.png").arg(level.file), [&level] { return makeLevel(level); }});
    for (const Region& region : regions) {
        // The distance from the start of the table is the index, from 0 to 9.
        auto number = &region - regions;
        // The ground fills its whole image, so it can be a JPEG, which has no transparency. The
        // rosettes and landmarks need PNG for the clear area round them.
        all.push_back({QString("map/ground-%1.jpg").arg(number), [&region] { return makeGround(region); }});
        all.push_back({QString("map/rosette-%1.png").arg(number), [&region] { return makeRosette(region); }});
        all.push_back(
            {QString("map/landmark-%1.png").arg(number), [&region] { return makeLandmark(region); }});
    }
    return all;
}
