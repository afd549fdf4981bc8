// Draws the strikers that players can win or buy.
//
// The app rotates a striker, but not the light on it. So the highlights are in a separate image,
// `strikers/gloss.png`.
#include "Collection.h"
#include "Disc.h"
#include "Gem.h"

namespace {

constexpr uint32_t gold = 0xf4c25c, paleGold = 0xffe3a0, silver = 0xdfe6ee, copper = 0xeb9a68;
constexpr uint32_t white = 0xffffff, red = 0xe81c3c, green = 0x18b070;

// A point on a striker's face. The face has the radius 1, and its rim begins at 0.80. y points down.
struct FacePoint {
    float x, y;
    // pixelTexture gets the angle from atan2, so it is 0 on the right, a quarter turn is at the
    // bottom, and it jumps from pi to -pi on the left. A pattern that repeats with the angle needs
    // a whole number of repeats in a full turn, or a seam shows at that jump.
    float radius, angle; // the same position in polar coordinates; `angle` is in radians, clockwise
};
using FaceTexture = std::function<Material(const FacePoint&)>;

struct Position {
    float x, y;
};
// The angle is in radians and grows clockwise, because y points down. So 0 is on the right, and pi
// / 2 is at the bottom.
Position polar(float radius, float angle) { return {radius * std::cos(angle), radius * std::sin(angle)}; }

// Draws the face of a striker.
class StrikerFace {
public:
    // The ground covers the whole face, rim included, so a ground texture has to draw both.
    // `rimHeight` is a part of the face's radius, and is converted to pixels below. Later layers
    // are drawn over the ground in the order of the calls.
    explicit StrikerFace(const FaceTexture& ground, float rimHeight = 0.030f)
        : relief(strikerSize, strikerSize, 4) {
        // This circle is already in pixels, so it does not go through `toPixels`. It is half a
        // pixel smaller than the image on each side.
        relief.addLayer(relief.mask(circle(middle, middle, middle - 0.5f)), {}, pixelTexture(ground));
        relief.setHeights([=](float px, float py) {
            const float radius = std::min(1.0f, std::hypot(px - middle, py - middle) / middle);
            // The slope is centred on 0.81, which is also where the ground textures change from
            // the face to the rim. Move these together.
            const float rim = rimHeight * smoothstep(0.79f, 0.83f, radius);
            // A shallow groove runs round the rim near 0.88. With the default rim height of 0.030,
            // about 0.018 is left at its deepest point.
            const float grooveInRim = 0.012f * bellCurve(radius, 0.88f, 0.035f);
            return (rim - grooveInRim) * middle;
        });
    }

    // The other functions that add something all end here. The path is given in units of the face
    // and becomes pixels, but the profile is passed on unchanged, so its bevels and heights do not
    // grow or shrink with the path.
    void addLayer(const Path& path, const Profile& profile, const FaceTexture& texture) {
        relief.addLayer(relief.mask(toPixels.map(path)), profile, pixelTexture(texture));
    }
    void addLayer(const Path& path, const Profile& profile, const Material& material) {
        addLayer(path, profile, [=](const FacePoint&) { return material; });
    }
    // Metal has a positive `bevelHeight` and enamel a negative one, so metal stands out and enamel
    // looks sunk into the surface.
    void addMetal(const Path& path, uint32_t rgb, float height = 0.8f) {
        addLayer(path, {.bevel = 2.4f, .bevelHeight = height},
                 Material{.colour = colour(rgb), .gloss = 0.6f, .metal = 0.35f, .glow = 0.14f});
    }
    // Adds enamel whose colour changes from the middle of the face to the rim.
    struct Gradient {
        uint32_t inner, outer;
    };
    void addEnamel(const Path& path, const Gradient& gradient) {
        // The colour depends on the distance from the middle of the face, not from the middle of
        // the path. Up to 0.1 it is `inner`, and from 0.75 on it is `outer`. A shape at 0.46 gets
        // about 58% of `outer`, and a shape on the rim gets nothing of `inner`.
        addLayer(path, {.bevel = 2.2f, .bevelHeight = -0.5f}, [=](const FacePoint& point) {
            return Material{.colour = mix(colour(gradient.inner), colour(gradient.outer),
                                          smoothstep(0.1f, 0.75f, point.radius)),
                            .gloss = 0.65f,
                            .glow = 0.05f};
        });
    }
    void addEnamel(const Path& path, uint32_t rgb) { addEnamel(path, {.inner = rgb, .outer = rgb}); }
    // Adds enamel with a golden wire round it.
    void addFramedEnamel(const Path& path, const Gradient& gradient, float wireWidth) {
        // The order matters. The enamel covers the part of the first wire that lies inside the
        // path. The second wire is half as wide and hides the edge of the enamel, so a step
        // remains between the two wires.
        addMetal(stroked(path, wireWidth), gold);
        addEnamel(path, gradient);
        addMetal(stroked(path, wireWidth * 0.5f), gold);
    }
    struct Dome {
        float height; // of the middle
        float gloss = 0.75f;
    };
    // Adds a bulging shape.
    void addDome(const Path& path, uint32_t rgb, const Dome& dome) {
        // The bulge comes from the profile, while the colour is the same everywhere.
        addLayer(path, {.thickness = 0.4f, .dome = dome.height},
                 Material{.colour = colour(rgb), .gloss = dome.gloss, .glow = 0.10f});
    }
    // Adds a round cut gemstone in its metal setting.
    void addGem(Position at, float radius, uint32_t rgb, uint32_t setting = paleGold) {
        // The setting is a full disc, and the gemstone then covers its middle. For a radius of
        // 0.050, the disc reaches 0.062, so a ring 0.012 wide stays visible.
        addMetal(circle(at.x, at.y, radius * 1.24f), setting, 1.2f);
        // The profile is empty, so the facets come from the colour alone. `gemColour` gets the
        // position relative to the gemstone, from -1 to 1, whatever its size. The values are
        // captured as copies, so the texture does not depend on the parameters of this call.
        addLayer(circle(at.x, at.y, radius), {}, [=](const FacePoint& point) {
            return Material{.colour =
                                gemColour((point.x - at.x) / radius, (point.y - at.y) / radius, colour(rgb)),
                            .gloss = 0.2f,
                            .glow = 0.22f};
        });
    }
    void addPearl(Position at, float radius, uint32_t rgb = 0xfdf3ea) {
        // Like a gemstone, the pearl has an empty profile. Its roundness is painted with a dark
        // edge and a highlight.
        addLayer(circle(at.x, at.y, radius), {}, [=](const FacePoint& point) {
            // Position on the pearl, whose radius is 1
            const float x = (point.x - at.x) / radius, y = (point.y - at.y) / radius;
            const float squaredDistance = x * x + y * y;
            // The fourth power of the distance keeps most of the pearl bright and darkens it near
            // the edge. Halfway out the shade is about 0.05, and at the edge it is 0.75.
            const float shade = 0.75f * squaredDistance * squaredDistance;
            // The middle of the highlight is up and to the left, because y points down.
            const float highlight = bellCurve(std::hypot(x + 0.25f, y + 0.3f), 0, 0.28f);
            return Material{.colour =
                                mix(mix(colour(rgb), colour(0x9a8fa8), shade), {1.1f, 1.1f, 1.1f}, highlight),
                            .gloss = 0.4f,
                            .glow = 0.12f};
        });
    }

    // The light comes from all sides and there is no shadow, since a lit side or a shadow in this
    // image would turn with the striker.
    QImage render() const {
        return relief.render({.exposure = 0.82f,
                              .shadow = 0,
                              .ambientOcclusion = 0.75f,
                              .occlusionWidth = 3.5f,
                              .reflections = 0.8f,
                              .lightFromAllSides = true,
                              .dithering = false});
    }

private:
    // Middle of the image, in pixels. This is also the radius of the face.
    static constexpr float middle = strikerSize / 2.0f;
    // Converts a pixel to a point on the face before it asks the texture. Pixel 0 becomes -1, and
    // `middle` becomes 0. The lambda holds a copy of the texture, because callers pass temporary
    // lambdas that are gone after the call.
    static Relief::MaterialTexture pixelTexture(const FaceTexture& texture) {
        return [=](float px, float py) {
            const float x = (px - middle) / middle, y = (py - middle) / middle;
            return texture({.x = x, .y = y, .radius = std::hypot(x, y), .angle = std::atan2(y, x)});
        };
    }

    // QTransform applies the last operation first, so a point is scaled and then moved. For
    // example, x = 0.5 becomes 1.5 * middle. In the opposite order, the offset would be scaled
    // too.
    const QTransform toPixels = QTransform().translate(middle, middle).scale(middle, middle);
    Relief relief;
};

// --- Textures of the face

struct Rope {
    // `strands` has to be a whole number, or the rope does not join up on the left of the face.
    // `twist` shifts the pattern by so many radians per unit of radius, which makes the strands
    // slant.
    float strands, twist;
};
// Returns the shadows on a rope that runs round the face: 1 between two strands, and 0 on top of a strand.
float ropeShadow(const FacePoint& point, const Rope& rope) {
    // With 72 strands, one strand takes 5 degrees. With a twist of 60, the pattern shifts by 3.9
    // radians between the radii 0.935 and 1, which is about 0.6 of a strand.
    return 0.5f + 0.5f * std::sin(point.angle * rope.strands + point.radius * rope.twist);
}

struct Guilloche {
    uint32_t inner, outer, rim;
    // `rays` has to be a whole number, for the same reason as the strands of a rope. The sign of
    // `curvature` selects the direction in which the rays bend.
    float rays, curvature = 0; // of the engraved rays under the enamel
};
// Returns the texture of enamel over engraved metal, with a metal rim. A rope pattern decorates the rim.
FaceTexture guilloche(const Guilloche& g) {
    // The lambda copies `g`, which is usually a temporary in the caller and would be gone when the
    // texture is used.
    return [=](const FacePoint& point) {
        const float radius = point.radius;
        // The engraved rays are curved, and have small waves.
        const float engraving =
            std::sin(point.angle * g.rays + g.curvature * 6 * radius + 2.5f * std::sin(radius * 42));
        // The engraving changes the brightness between 0.60 and 1.08. It fades out towards the
        // middle, where the rays come so close together that they could not be told apart. There
        // the brightness is 0.84.
        const float shimmer = 0.84f + 0.24f * engraving * smoothstep(0.05f, 0.3f, radius);
        const Vec3 enamel = mix(colour(g.inner), colour(g.outer), smoothstep(0.10f, 0.82f, radius)) * shimmer;

        // This blend also controls metal and glow below, so the enamel has neither and the change
        // has a soft edge.
        const float rimBlend = smoothstep(0.805f, 0.815f, radius);
        // The rope begins at about 0.93. The rim inside it stays smooth, which leaves room for
        // other decorations.
        const float shadow =
            smoothstep(0.925f, 0.935f, radius) * ropeShadow(point, {.strands = 72, .twist = 60});
        const Vec3 rim = colour(g.rim) * (1 - 0.42f * shadow);
        return Material{.colour = mix(enamel, rim, rimBlend),
                        .gloss = 0.6f,
                        .metal = 0.35f * rimBlend,
                        .glow = 0.13f * rimBlend};
    };
}

// --- Strikers

enum Suit { Hearts, Diamonds, Spades, Clubs };

// Returns the sign of a card suit, about 1 high, with its middle at the origin.
Path suitSign(Suit suit) {
    // The heart is moved by -50 first, and scaled afterwards, so the point (50, 50) of `heart()`
    // becomes the origin. A length of 100 becomes 1.05.
    const Path heartSign = QTransform::fromScale(0.0105, 0.0105).translate(-50, -50).map(heart());
    const Path stem = polygon({{-0.04, 0}, {0.04, 0}, {0.17, 0.48}, {-0.17, 0.48}});
    Path sign;
    // The parts of spades and clubs overlap. Under Qt's default even-odd rule, the overlaps would
    // become holes. The winding rule fills them as long as the outlines run in the same direction.
    sign.setFillRule(Qt::WindingFill);
    switch (suit) {
    case Hearts:
        return heartSign;
    case Diamonds:
        sign.moveTo(0, -0.52);
        sign.quadTo(0.12, -0.18, 0.40, 0);
        sign.quadTo(0.12, 0.18, 0, 0.52);
        sign.quadTo(-0.12, 0.18, -0.40, 0);
        sign.quadTo(-0.12, -0.18, 0, -0.52);
        return sign;
    case Spades:
        // The leaf is a heart upside down. Mirroring reverses the direction of its outline. The stem must
        // have the same direction, or a hole would appear where the two overlap.
        sign.addPath(stem.toReversed());
        // The heart is turned over and flattened to 90%, and then moved up by 0.08. The stem
        // reaches down to 0.48 and shows below it.
        sign.addPath(QTransform().translate(0, -0.08).scale(1, -0.9).map(heartSign));
        return sign;
    case Clubs:
        sign.addPath(stem);
        for (auto [x, y] : {std::pair{-0.22f, 0.08f}, {0.22f, 0.08f}, {0.0f, -0.26f}})
            sign.addPath(circle(x, y, 0.215f));
        return sign;
    }
    // This is reached only with a value that is none of the four suits. The path is empty then.
    return sign;
}

// Draws a poker chip with a rim of red and white segments, and with the four card suits on green felt.
QImage makeCasino() {
    const uint32_t ivory = 0xfbf3e2;
    StrikerFace face([=](const FacePoint& point) {
        if (point.radius > 0.81f) {
            // The middle of each of the eight white segments is at a whole number.
            const float segment = point.angle / (2 * float(M_PI)) * 8 + 8.25f;
            // A segment is half a unit wide, which is 22.5 degrees. Angle 0 gives 8.25, exactly on
            // a border, and the other borders follow every 22.5 degrees. At the jump of the angle
            // on the left, the values are 4.25 and 12.25, so both sides agree.
            const bool isWhite = std::abs(segment - std::round(segment)) < 0.25f;
            // The limits are in descending order, which reverses the step: the result is highest
            // within 0.012 of the radius 0.9, and 0 from 0.018 on. This draws a thin ivory line
            // along the middle of the red segments.
            const float lineInRed = smoothstep(0.018f, 0.012f, std::abs(point.radius - 0.9f)) * 0.9f;
            return Material{.colour =
                                isWhite ? colour(ivory) : mix(colour(0xb0122a), colour(ivory), lineInRed),
                            .gloss = 0.5f};
        }
        const float fibres = 0.9f + 0.2f * noise(point.x * 40, point.y * 40, 4);
        const Vec3 felt =
            mix(colour(0x159060), colour(0x04301f), smoothstep(0.05f, 0.8f, point.radius)) * fibres;
        return Material{.colour = felt, .gloss = 0.5f};
    });
    // The 16 lines start at angle 0 and cover the borders between the 8 white and 8 red segments
    // of the ground texture. A different number of segments needs a different number of lines.
    const Path linesBetweenSegments = rotatedCopies(line({0.83, 0}, {0.985, 0}, 0.016f), 16);
    // Half a step is 45 degrees here, which puts the rays between the suits.
    const Path raysBetweenSuits = rotatedCopies(petal(0.16f, 0.70f, 0.05f, 0.3f), 4, HalfStep);
    face.addMetal(linesBetweenSegments, gold, 0.5f);
    face.addMetal(ring(0, 0, 0.805f, 0.035f), gold);
    face.addMetal(ring(0, 0, 0.725f, 0.012f), gold);
    face.addMetal(raysBetweenSuits, gold);
    for (Suit suit : {Hearts, Diamonds, Spades, Clubs}) { // clockwise, from the top
        // The value of the enum is the number of quarter turns, so a new order in `Suit` would
        // move the signs. The shape is moved up first and then rotated round the middle of the
        // face. So each sign turns too, and its top points to the rim: the spade at the bottom is
        // upside down.
        const QTransform toField = QTransform().rotate(90 * suit).translate(0, -0.46);
        const Path field = toField.map(circle(0, 0, 0.215f));
        // A sign is about 1 high, so it becomes about 0.29 high and fits into the field, whose
        // diameter is 0.43.
        const Path sign = toField.map(QTransform::fromScale(0.29, 0.29).map(suitSign(suit)));
        const bool isRed = suit == Hearts || suit == Diamonds;
        face.addFramedEnamel(field, {.inner = 0xfffaf0, .outer = 0xf0e4cc}, 0.05f);
        face.addEnamel(sign, isRed ? 0xc4122a : 0x14161c);
    }
    // The setting has a radius of 0.161 and just covers the inner tips of the rays, which begin at
    // 0.16. So it has to come after them.
    face.addGem({0, 0}, 0.13f, 0xe02038, gold);
    return face.render();
}

// Draws a round maze with a ball at its entrance. A meander decorates the rim.
QImage makeMaze() {
    StrikerFace face(guilloche({.inner = 0x1c8f98, .outer = 0x052a3c, .rim = copper, .rays = 24}));
    // One unit of the meander, drawn on the right of the face, where x is the distance from the
    // middle and y runs along the rim. At the radius 0.862, a step of 1/32 turn is 0.169 long, and
    // the unit is 0.177 long. So neighbours overlap slightly and form one unbroken line.
    const Path meander =
        polyline({{0.862, -0.085}, {0.948, -0.085}, {0.948, 0.045}, {0.893, 0.045}, {0.893, -0.030}}, 0.020f)
            .united(polyline({{0.862, -0.085}, {0.862, 0.092}}, 0.020f));
    face.addEnamel(ring(0, 0, 0.905f, 0.115f), 0x06303f);
    face.addMetal(rotatedCopies(meander, 32), copper);

    const float wallWidth = 0.05f;
    Path walls;
    // The ends of the straight walls overlap the round walls. With the even-odd rule, these places
    // would become holes.
    walls.setFillRule(Qt::WindingFill);
    struct RoundWall {
        // Angles are in degrees, counter-clockwise from the right, unlike those of `FacePoint`.
        float radius, startAngle, sweepAngle;
    };
    // What a sweep leaves out is an opening. The outer wall runs from 100 to 440 degrees, which is
    // 80, so its opening is 20 degrees wide and at the top. The wall at 0.57 is open from 170 to
    // 190 and from 355 to 20.
    for (const RoundWall& wall : {RoundWall{0.70f, 100, 340},
                                  {0.57f, 20, 150},
                                  {0.57f, 190, 165},
                                  {0.44f, 250, 130},
                                  {0.44f, 40, 190},
                                  {0.31f, 130, 320}})
        walls.addPath(arc(0, 0, wall.radius, {.startAngle = wall.startAngle, .sweepAngle = wall.sweepAngle},
                          wallWidth));
    struct StraightWall { // from one round wall to the next
        float degrees, innerRadius, outerRadius;
    };
    // Except for the one at 300 degrees, these walls stand at an angle where a round wall starts
    // or ends. If you move an opening, move its straight walls as well.
    for (const StraightWall& wall : {StraightWall{100, 0.57f, 0.70f},
                                     {20, 0.44f, 0.57f},
                                     {190, 0.57f, 0.70f},
                                     {355, 0.44f, 0.57f},
                                     {250, 0.31f, 0.44f},
                                     {130, 0.31f, 0.44f},
                                     {300, 0.57f, 0.70f}}) {
        const float angle = toRadians(-wall.degrees); // counter-clockwise, like the round walls
        const Position from = polar(wall.innerRadius, angle), to = polar(wall.outerRadius, angle);
        walls.addPath(line({from.x, from.y}, {to.x, to.y}, wallWidth));
    }
    face.addMetal(walls, 0xffcfa0, 1.6f);
    face.addGem({0, 0}, 0.15f, 0xff5a2a, gold);
    // The ball lies just inside the opening at the top, between the walls at 0.70 and 0.57. It is
    // about 4.5 degrees to the right of the vertical.
    const Path ball = circle(0.05f, -0.635f, 0.045f);
    face.addDome(ball, 0xfff4e0, {.height = 3});
    return face.render();
}

// Returns a closed curve round the origin. `radius` returns the distance from the origin for each angle.
Path closedCurve(const std::function<float(float angle)>& radius) {
    QPolygonF points;
    // One point per degree looks smooth only for gentle waves: a curve with 11 waves has about 33
    // points for each. `radius` has to return to its first value after a full turn, or the last
    // side of the polygon becomes a step.
    for (int degrees = 0; degrees < 360; ++degrees) {
        const float angle = toRadians(degrees);
        const Position point = polar(radius(angle), angle);
        points << QPointF(point.x, point.y);
    }
    Path path;
    path.addPolygon(points);
    // `addPolygon` leaves the outline open, so the side from 359 degrees back to 0 is added here.
    path.closeSubpath();
    return path;
}

// Draws a doughnut with pink glaze and coloured sprinkles. The dough is the ground, and the glaze,
// the hole and the sprinkles follow in this order.
QImage makeDoughnut() {
    auto dough = [](const FacePoint& point) {
        const float crumb = layeredNoise(point.x * 9, point.y * 9, 3, 2);
        const float paleEdge = bellCurve(point.radius, 0.955f, 0.03f);
        // The dough gets darker towards the hole. Between the hole and the glaze, where it is
        // visible, the factor rises from about 0.75 to almost 1.
        const float shadeAtHole = mix(0.55f, 1.0f, smoothstep(0.14f, 0.30f, point.radius));
        return Material{.colour = mix(colour(0xd98a3c), colour(0xf3c27c), 0.55f * crumb + 0.55f * paleEdge) *
                                  shadeAtHole,
                        .gloss = 0.35f,
                        .glow = 0.05f};
    };
    StrikerFace face(dough, 0.0f); // without a rim

    // Pink glaze with wavy edges
    Path glaze = closedCurve([](float angle) {
        // Whole numbers of waves make the curve meet itself after a full turn. The edge stays
        // between 0.774 and 0.826.
        return 0.800f + 0.016f * std::sin(angle * 7 + 1) + 0.010f * std::sin(angle * 11);
    });
    const Path holeInGlaze = closedCurve(
        [](float angle) { return 0.285f + 0.012f * std::sin(angle * 5) + 0.010f * std::sin(angle * 8 + 1); });
    glaze.addPath(holeInGlaze); // the even-odd fill rule turns this into a ring
    face.addLayer(glaze, {.thickness = 1.2f, .bevel = 15, .bevelHeight = 6}, [](const FacePoint& point) {
        const float clouds = layeredNoise(point.x * 3, point.y * 3, 2, 7);
        return Material{.colour = mix(colour(0xff8fb4), colour(0xf0568c),
                                      0.6f * clouds + 0.5f * std::abs(point.radius - 0.56f)),
                        .gloss = 0.75f,
                        .glow = 0.05f};
    });
    // The hole is not cut out of the image. It is painted as a dark disc that gets lighter towards
    // its edge.
    const Path hole = circle(0, 0, 0.215f);
    face.addLayer(hole, {}, [](const FacePoint& point) {
        return Material{.colour =
                            mix(colour(0x1c0d08), colour(0x6a3414), smoothstep(0.12f, 0.215f, point.radius)),
                        .gloss = 0.2f};
    });

    const uint32_t sprinkleColours[] = {0xffffff, 0xffd23c, 0x38c4e8, 0x7a4ae0, 0x58cf5a, 0xff7a2a};
    const Path sprinkle = line({-0.036, 0}, {0.036, 0}, 0.036f);
    for (int i = 0; i < 44; ++i) {
        // Successive sprinkles are a golden angle apart, so they do not line up in rows. The
        // square root makes the distance grow more slowly further out, where there is more room:
        // sprinkle 11 is already halfway, at 0.55. The last one is at about 0.73, still on the
        // glaze.
        const Position at = polar(0.37f + 0.36f * std::sqrt(i / 44.0f), i * goldenAngle);
        const float degrees = 360 * randomAt(i, 1, 3);
        // The sprinkle is rotated round its own middle first, and then moved to its place.
        face.addDome(QTransform().translate(at.x, at.y).rotate(degrees).map(sprinkle), sprinkleColours[i % 6],
                     {.height = 3.2f, .gloss = 0.6f});
    }
    return face.render();
}

// Draws a flower of coloured powder on a dark floor.
QImage makeRangoli() {
    StrikerFace face([](const FacePoint& point) {
        if (point.radius < 0.81f) {
            const float grit = 0.82f + 0.36f * noise(point.x * 70, point.y * 70, 8);
            return Material{.colour = mix(colour(0x4a1a5e), colour(0x1d0a30), point.radius) * grit,
                            .gloss = 0.2f};
        }
        const float outerEdge = smoothstep(0.92f, 0.94f, point.radius);
        return Material{.colour = colour(gold) *
                                  (1 - 0.35f * ropeShadow(point, {.strands = 64, .twist = 50}) * outerEdge),
                        .gloss = 0.6f,
                        .metal = 0.35f,
                        .glow = 0.13f};
    });
    // Adds a slightly raised heap of powder. The texture copies `rgb`, because a reference to this
    // parameter would be invalid after the call.
    auto addPowder = [&](const Path& path, uint32_t rgb) {
        face.addLayer(path, {.thickness = 0.3f, .bevel = 3, .bevelHeight = 1.0f},
                      [=](const FacePoint& point) {
                          const float grains = 0.84f + 0.32f * noise(point.x * 75, point.y * 75, 5);
                          return Material{.colour = colour(rgb) * grains, .gloss = 0.1f, .glow = 0.12f};
                      });
    };
    auto addWhiteDots = [&](int count, float distance) {
        for (int i = 0; i < count; ++i) {
            // The half step puts the dots between the petals. With 16 dots, they are at 11.25
            // degrees, 33.75 degrees and so on, while pointed and round petals take turns every
            // 22.5 degrees. The 32 dots on the rim fall between its 32 petals in the same way.
            const Position dot = polar(distance, (i + 0.5f) * 2 * float(M_PI) / count);
            face.addDome(circle(dot.x, dot.y, 0.020f), white, {.height = 2, .gloss = 0.3f});
        }
    };

    // Round petals between the pointed petals
    addPowder(rotatedCopies(circle(0.56f, 0, 0.215f), 8, HalfStep), white);
    // This circle is 0.03 smaller than the white one below it, which leaves a white outline. The
    // pointed petals and the middle are built in the same way, from large to small.
    addPowder(rotatedCopies(circle(0.56f, 0, 0.185f), 8, HalfStep), 0x12a7b8);
    addPowder(rotatedCopies(circle(0.60f, 0, 0.085f), 8, HalfStep), 0xffe24a);
    // Pointed petals, from the outline to the middle
    addPowder(rotatedCopies(petal(0.16f, 0.775f, 0.20f, 0.55f), 8), white);
    addPowder(rotatedCopies(petal(0.19f, 0.745f, 0.165f, 0.55f), 8), 0xe8186e);
    addPowder(rotatedCopies(petal(0.30f, 0.66f, 0.095f, 0.5f), 8), 0xff9a1c);
    addPowder(rotatedCopies(petal(0.36f, 0.58f, 0.045f, 0.5f), 8), 0xfff3c0);
    // Middle of the flower
    addPowder(circle(0, 0, 0.255f), white);
    // The white disc below also hides the inner ends of the pointed petals, which begin at 0.16.
    addPowder(circle(0, 0, 0.225f), 0x1f9e4f);
    addPowder(star(8, 0.21f, 0.10f), 0xffd02c);
    addWhiteDots(16, 0.755f);
    face.addGem({0, 0}, 0.062f, 0xff3a2a);
    // Rim
    face.addEnamel(ring(0, 0, 0.905f, 0.120f), 0xb01258);
    face.addMetal(rotatedCopies(petal(0.850f, 0.965f, 0.030f, 0.4f), 32), 0xffc23c);
    addWhiteDots(32, 0.905f);
    return face.render();
}

// Draws a peacock in front of its tail.
QImage makePlume() {
    StrikerFace face(
        guilloche({.inner = 0x0e7a6c, .outer = 0x05243f, .rim = gold, .rays = 60, .curvature = -1.5f}));

    // The tail has three rows of feathers. The longest feathers are drawn first.
    struct Row {
        float distance, size; // of the eye at the end of each feather
        float offset;         // the feathers of the middle row are between the others
    };
    for (const Row& row : {Row{0.655f, 0.125f, 0}, {0.485f, 0.112f, HalfStep}, {0.335f, 0.088f, 0}}) {
        constexpr int count = 17;
        for (int i = 0; i < count; ++i) {
            // Angle 0 is on the right, so -90 makes the first feather of the outer and inner rows
            // point straight up. Half a step is about 10.6 degrees.
            const float degrees = 360 * (i + row.offset) / count - 90;
            // Returns one of the nested ovals of an eye. It is drawn on the right of the face and
            // then rotated with its feather. `size` is relative to the eye, and `shift` moves the
            // oval outwards, so the smaller ovals sit nearer to the tip.
            auto partOfEye = [&](float size, float shift) {
                const float radius = row.size * size;
                return rotated(ellipse(row.distance + shift, 0, radius * 1.2f, radius), degrees);
            };
            // The quill ends a little inside the eye, which is drawn over it. In the outer row,
            // the quill ends at 0.530 and the green oval begins at about 0.517, so there is no
            // gap.
            const Path quill = line({0.1, 0}, {row.distance - row.size, 0}, 0.014f);
            face.addMetal(rotated(quill, degrees), 0x9bd24a, 0.4f);
            face.addFramedEnamel(partOfEye(0.92f, 0), {.inner = 0x35c46a, .outer = 0x0f9a72}, 0.020f);
            face.addEnamel(partOfEye(0.62f, 0.012f), {.inner = 0xf0a42a, .outer = 0xd98414});
            face.addEnamel(partOfEye(0.44f, 0.020f), {.inner = 0x22c8dc, .outer = 0x1aa8d0});
            face.addEnamel(partOfEye(0.25f, 0.026f), 0x1a1f86);
        }
    }

    // Rim with a zigzag line
    face.addEnamel(ring(0, 0, 0.905f, 0.120f), 0x0b5e6e);
    // The two lines start on either side and meet at 0.957, so each pair forms a point that is
    // directed outwards. The dots at 0.875 sit inside these points.
    for (float y : {-0.045f, 0.045f})
        face.addMetal(rotatedCopies(line({0.853, y}, {0.957, 0}, 0.014f), 48), paleGold, 0.5f);
    face.addDome(rotatedCopies(circle(0.875f, 0, 0.015f), 48), 0x35d8d0, {.height = 1.5f});

    const Path body = smoothShape({{-0.03, -0.30},
                                   {0.06, -0.27},
                                   {0.075, -0.16},
                                   {0.06, -0.02},
                                   {0.15, 0.14},
                                   {0.13, 0.32},
                                   {0.0, 0.41},
                                   {-0.13, 0.32},
                                   {-0.15, 0.14},
                                   {-0.07, -0.02},
                                   {-0.09, -0.20}});
    const Path beak = polygon({{-0.07, -0.235}, {-0.17, -0.195}, {-0.07, -0.185}});
    const Path eye = circle(-0.015f, -0.225f, 0.032f), pupil = circle(-0.018f, -0.225f, 0.018f);
    // This outline has to come before the body, which covers its inner half and leaves a golden
    // edge.
    face.addMetal(stroked(body, 0.045f), paleGold, 1.2f);
    face.addLayer(body, {.thickness = 0.5f, .dome = 6}, [](const FacePoint& point) {
        // The product of the two sines gives a chequered pattern, which passes for scales.
        // `belowNeck` fades it in between y = 0 and 0.1, so the head and neck have an even
        // brightness of 0.8.
        const float scales = 0.5f + 0.5f * std::sin(point.x * 90) * std::sin(point.y * 90);
        const float belowNeck = smoothstep(0, 0.1f, point.y);
        return Material{.colour = mix(colour(0x1f62ee), colour(0x0fb4c8), smoothstep(0.0f, 0.35f, point.y)) *
                                  mix(0.8f, 1.15f, scales * belowNeck),
                        .gloss = 0.7f,
                        .glow = 0.12f};
    });
    face.addMetal(beak, paleGold, 0.6f);
    face.addEnamel(eye, white);
    face.addEnamel(pupil, 0x0a0c1c);
    for (float degrees : {-24.0f, -8.0f, 8.0f, 24.0f}) { // crest
        // The crest feathers share one foot at the top of the head. They are drawn upright,
        // rotated round that foot and then moved there, so they spread like a fan with 16 degrees
        // between them.
        const QTransform toCrest = QTransform().translate(0.0, -0.29).rotate(degrees);
        face.addMetal(toCrest.map(line({0, 0}, {0, -0.10}, 0.010f)), paleGold, 0.4f);
        face.addDome(toCrest.map(circle(0, -0.115f, 0.022f)), 0x2ad4ee, {.height = 2});
    }
    return face.render();
}

// Returns two laurel branches that form a ring with an opening at the top.
Path laurelWreath(float radius) {
    constexpr float leafLength = 0.19f;
    constexpr int leavesOnEachSide = 8;
    Path wreath;
    // Neighbouring leaves overlap where they meet the branch, and the even-odd rule would leave
    // holes there.
    wreath.setFillRule(Qt::WindingFill);
    for (int branch : {-1, 1})
        for (int i = 0; i < leavesOnEachSide; ++i)
            for (int side : {-1, 1}) { // of the branch
                // The leaf is built at the right of the face. Turning it by 90 degrees lays it
                // along the ring, towards the top of the wreath, and 38 degrees more or less
                // spreads the pair to both sides of the branch.
                const Path leaf = QTransform()
                                      .translate(radius, 0)
                                      .rotate(-branch * 90 + side * 38)
                                      .map(petal(0, leafLength, leafLength * 0.34f));
                // The leaves are 17 degrees apart, from 14 to 133 degrees, so each branch stops
                // before the top.
                const float degreesFromBottom = 14 + i * 136.0f / leavesOnEachSide;
                // 90 degrees is the bottom of the face. From there, branch 1 goes up on the right
                // and branch -1 on the left.
                wreath.addPath(rotated(leaf, 90 - branch * degreesFromBottom));
            }
    return wreath;
}

// Draws a trophy cup in a laurel wreath.
QImage makeChampion() {
    StrikerFace face(guilloche({.inner = 0x2f62d8, .outer = 0x0a1a5c, .rim = gold, .rays = 72}));
    face.addEnamel(ring(0, 0, 0.755f, 0.07f), 0xc8182c);
    face.addMetal(ring(0, 0, 0.715f, 0.014f), paleGold);
    face.addEnamel(ring(0, 0, 0.905f, 0.110f), 0x10266e);
    // The quarter turn makes a tip of the star point away from the middle, since the copies start
    // on the right.
    const Path starOnRim = moved(star(5, 0.046f, 0.019f), 0.905f, 0, {.degrees = 90});
    face.addMetal(rotatedCopies(starOnRim, 24), paleGold);

    const float wreathRadius = 0.555f;
    // The arc runs counter-clockwise from 120 to 420 degrees, which is 60. So it has its opening
    // at the top, like the wreath.
    const Path branches = arc(0, 0, wreathRadius, {.startAngle = 120, .sweepAngle = 300}, 0.014f);
    face.addMetal(laurelWreath(wreathRadius), gold, 1.3f);
    face.addMetal(branches, paleGold, 0.6f);

    // The outline goes down the right side and back up the left side, with the same points
    // mirrored. Change both sides together to keep the cup symmetrical.
    Path cup;
    cup.moveTo(-0.235, -0.30);
    cup.lineTo(0.235, -0.30);
    cup.cubicTo(0.235, 0.02, 0.12, 0.12, 0.045, 0.14);
    cup.lineTo(0.045, 0.23);
    cup.cubicTo(0.13, 0.25, 0.15, 0.28, 0.15, 0.33);
    cup.lineTo(-0.15, 0.33);
    cup.cubicTo(-0.15, 0.28, -0.13, 0.25, -0.045, 0.23);
    cup.lineTo(-0.045, 0.14);
    cup.cubicTo(-0.12, 0.12, -0.235, 0.02, -0.235, -0.30);
    const Path handles = ring(-0.245f, -0.14f, 0.095f, 0.045f).united(ring(0.245f, -0.14f, 0.095f, 0.045f));
    const Path starOnCup = moved(star(5, 0.105f, 0.044f), 0, -0.125f);
    // The handles are whole rings. The cup is drawn after them and hides the parts that would
    // cross it.
    face.addMetal(handles, gold, 1.2f);
    face.addLayer(cup, {.thickness = 0.8f, .bevel = 9, .bevelHeight = 5}, [](const FacePoint& point) {
        // The brightest line is at x = -0.05, a little left of the middle, where the shade is
        // still about 0.29. It is fully dark from x = -0.27 to the left and from 0.17 to the
        // right.
        const float shade = smoothstep(-0.12f, 0.22f, std::abs(point.x + 0.05f)); // darker at both sides
        return Material{.colour = mix(colour(0xffe6a4), colour(0xc47a1c), shade),
                        .gloss = 0.75f,
                        .metal = 0.35f,
                        .glow = 0.2f};
    });
    face.addEnamel(starOnCup, 0xd01830);

    // Three stars above the cup
    const Path smallStar = star(5, 0.06f, 0.025f), largeStar = star(5, 0.085f, 0.036f);
    face.addMetal(moved(smallStar, -0.17f, -0.415f), white);
    face.addMetal(moved(largeStar, 0, -0.455f), white);
    face.addMetal(moved(smallStar, 0.17f, -0.415f), white);
    return face.render();
}

// Draws a crown on purple velvet.
QImage makeCrown() {
    const uint32_t ruby = 0xe01634;
    StrikerFace face([](const FacePoint& point) {
        if (point.radius < 0.81f) {
            // Diagonal folds divide the velvet into diamonds.
            const float u = (point.x + point.y) * 5.5f, v = (point.x - point.y) * 5.5f;
            // The distance is 0 on a fold of either direction and at most 0.5 between folds. The
            // velvet below is darkest at 0 and reaches full brightness at 0.35.
            const float distanceToFold = std::min(std::abs(u - std::round(u)), std::abs(v - std::round(v)));
            const Vec3 velvet =
                mix(colour(0x7a1fc0), colour(0x2a0650), smoothstep(0.0f, 0.85f, point.radius));
            return Material{.colour = velvet * mix(0.45f, 1.2f, smoothstep(0.0f, 0.35f, distanceToFold)),
                            .gloss = 0.15f};
        }
        // The second step has its limits in descending order, so it is 1 inside 0.845. The rope
        // thus appears on both edges of the rim, and the band between them stays smooth for the
        // pearls and gemstones. The two steps do not overlap, so the sum stays within 1.
        const float edgesOfRim =
            smoothstep(0.955f, 0.96f, point.radius) + smoothstep(0.85f, 0.845f, point.radius);
        return Material{.colour = colour(gold) *
                                  (1 - 0.4f * ropeShadow(point, {.strands = 80, .twist = 70}) * edgesOfRim),
                        .gloss = 0.6f,
                        .metal = 0.35f,
                        .glow = 0.13f};
    });
    for (int i = 0; i < 16; ++i) { // pearls and gemstones on the rim
        const Position at = polar(0.903f, i * float(M_PI) / 8);
        // Pearls take the odd places. Of the gemstones, those at 0, 4, 8 and 12 are red, which is
        // right, bottom, left and top.
        if (i % 2)
            face.addPearl(at, 0.040f);
        else
            face.addGem(at, 0.046f, i % 4 ? green : red);
    }
    face.addMetal(ring(0, 0, 0.76f, 0.022f), paleGold);

    // The velvet comes before the crown. It reaches up to y = -0.36, while the dips of the crown
    // are at about 0, so it shows between the points.
    const Path redVelvetInCrown = ellipse(0, -0.06f, 0.42f, 0.30f);
    face.addLayer(redVelvetInCrown, {.thickness = 0.5f, .dome = 8}, [](const FacePoint& point) {
        const float folds = std::cos(point.x * 38 + point.y * 6);
        return Material{.colour = colour(0xc8102e) * (0.75f + 0.3f * folds), .gloss = 0.3f, .glow = 0.08f};
    });

    const Position tips[] = {
        {-0.60f, -0.22f}, {-0.33f, -0.42f}, {0, -0.53f}, {0.33f, -0.42f}, {0.60f, -0.22f}};
    const Position dips[] = {{-0.36f, 0.03f}, {-0.125f, -0.03f}, {0.125f, -0.03f}, {0.36f, 0.03f}};
    Path crown(QPointF(-0.43, 0.30));
    for (int i = 0; i < 5; ++i) {
        crown.lineTo(tips[i].x, tips[i].y);
        // There is one dip fewer than tips, because dips lie between two tips. Without the
        // condition, the last round would read past the end of `dips`.
        if (i < 4) crown.lineTo(dips[i].x, dips[i].y);
    }
    crown.lineTo(0.43, 0.30);
    crown.quadTo(0, 0.42, -0.43, 0.30);
    face.addLayer(crown, {.thickness = 0.8f, .bevel = 5, .bevelHeight = 3}, [](const FacePoint& point) {
        const float shade = smoothstep(-0.4f, 0.35f, point.y + 0.25f * std::abs(point.x));
        return Material{.colour = mix(colour(0xffe9a6), colour(0xd98e20), shade),
                        .gloss = 0.7f,
                        .metal = 0.35f,
                        .glow = 0.2f};
    });
    for (Position tip : tips) face.addPearl({tip.x, tip.y - 0.02f}, 0.058f);
    for (float x : {-0.335f, 0.335f}) face.addGem({x * 0.97f, -0.10f}, 0.036f, green);
    face.addGem({0, -0.15f}, 0.058f, ruby);

    // The band covers the lower edge of the crown. It bends downwards in the middle, and the
    // gemstones on it follow the bend: their y goes from 0.372 in the middle to 0.350 and 0.308 at
    // the sides.
    const Path band =
        smoothShape({{-0.45, 0.20}, {0, 0.30}, {0.45, 0.20}, {0.435, 0.33}, {0, 0.45}, {-0.435, 0.33}});
    face.addMetal(band, gold, 2.2f);
    face.addGem({0, 0.372f}, 0.064f, 0x1c5cf0);
    for (float x : {-0.19f, 0.19f}) face.addGem({x, 0.350f}, 0.044f, ruby);
    for (float x : {-0.335f, 0.335f}) face.addGem({x, 0.308f}, 0.036f, green);
    return face.render();
}

// Draws a bright star in the night sky.
QImage makeVega() {
    // Returns light to add to the sky. It is black where the noise is below 0.52, so the clouds
    // have gaps. The halo adds the same clouds, which therefore continue across its edge.
    auto nebula = [](const FacePoint& point) {
        const float cloud = layeredNoise(point.x * 2.2f + 5, point.y * 2.2f, 4, 12);
        return colour(0x7a2fd0) * (0.55f * smoothstep(0.52f, 0.8f, cloud));
    };
    const uint32_t blue = 0x0b1f6e;
    StrikerFace face([=](const FacePoint& point) {
        if (point.radius < 0.81f) {
            const Vec3 sky = mix(colour(blue), colour(0x030616), smoothstep(0.1f, 0.85f, point.radius));
            // The sky is divided into square cells with sides of 1/90, and all points in a cell
            // get the same random number. Adding 2 keeps the numbers positive: `int` rounds
            // towards 0, so otherwise the cells on both sides of 0 would merge into one of double
            // size.
            const float random = randomAt(int((point.x + 2) * 90), int((point.y + 2) * 90), 4);
            const float smallStar = random > 0.985f ? 0.8f : random > 0.96f ? 0.2f : 0; // its brightness
            return Material{.colour = sky + nebula(point) + Vec3{0.8f, 0.85f, 1} * smallStar,
                            .gloss = 0.5f,
                            .glow = 0.25f};
        }
        const float notches = 0.5f + 0.5f * std::sin(point.angle * 96);
        return Material{.colour =
                            colour(0xe6edf6) * (1 - 0.3f * notches * smoothstep(0.95f, 0.96f, point.radius)),
                        .gloss = 0.65f,
                        .metal = 0.35f,
                        .glow = 0.14f};
    });
    for (int i = 0; i < 24; ++i) { // gemstones on the rim
        // There are 15 degrees between gemstones, so the large ones are 90 degrees apart, in line
        // with the four long rays.
        const bool isLarge = i % 6 == 0;
        face.addGem(polar(0.885f, i * float(M_PI) / 12), isLarge ? 0.050f : 0.030f,
                    isLarge ? 0x3a7cf4 : 0xd4ecff, silver);
    }
    face.addMetal(ring(0, 0, 0.765f, 0.014f), silver);

    const Path halo = circle(0, 0, 0.5f);
    face.addLayer(halo, {}, [=](const FacePoint& point) {
        // The glow turns to the blue of the sky at the edge of the halo. Near the middle, the
        // clouds are left out.
        const Vec3 glow = mix(colour(0x5aa8ff), colour(blue), smoothstep(0.0f, 0.5f, point.radius));
        return Material{.colour = glow + nebula(point) * smoothstep(0.2f, 0.5f, point.radius),
                        .gloss = 0.5f,
                        .glow = 0.25f};
    });

    // Each ray has a light side and a dark side, as if the star were cut from a gemstone.
    struct Ray {
        // `width` is used twice: it is the distance from the axis to the widest point, and also
        // how far that point is from the middle of the star.
        float length, width;
        uint32_t light, dark;
    };
    auto addRay = [&](const Ray& ray, float degrees) {
        auto addHalf = [&](float y, uint32_t rgb) {
            // Half a ray is a triangle with one side on the axis of the ray. The half with the
            // negative y is the light one, so after rotation the light side is the
            // counter-clockwise side of every ray.
            const Path half = polygon({{0, 0}, {ray.width, y}, {ray.length, 0}});
            face.addLayer(rotated(half, degrees), {}, [=](const FacePoint& point) {
                return Material{.colour =
                                    mix(colour(white), colour(rgb), smoothstep(0.05f, 0.5f, point.radius)),
                                .gloss = 0.6f,
                                .glow = 0.35f};
            });
        };
        addHalf(-ray.width, ray.light);
        addHalf(ray.width, ray.dark);
    };
    const Ray shortRay{.length = 0.40f, .width = 0.085f, .light = 0xbfe0ff, .dark = 0x2a62d0};
    const Ray diagonalRay{.length = 0.56f, .width = 0.095f, .light = 0xd8efff, .dark = 0x3f7fe6};
    const Ray longRay{.length = 0.745f, .width = 0.105f, .light = 0xffffff, .dark = 0x6aaaf4};
    // The rays go from short to long, so the longer ones lie on top where they meet. Together, the
    // 8 + 4 + 4 rays fill every multiple of 22.5 degrees once.
    for (int i = 0; i < 8; ++i) addRay(shortRay, 45 * i + 22.5f);
    for (int i = 0; i < 4; ++i) addRay(diagonalRay, 90 * i + 45);
    for (int i = 0; i < 4; ++i) addRay(longRay, 90 * i);
    // This disc hides the place where the rays meet. The pearl leaves a silver ring 0.03 wide
    // round it.
    face.addMetal(circle(0, 0, 0.155f), silver, 1.2f);
    face.addPearl({0, 0}, 0.125f, white);
    return face.render();
}

// Draws a wheel of flames in a rim of lava.
QImage makeBlaze() {
    StrikerFace face([](const FacePoint& point) {
        if (point.radius > 0.81f) { // dark crust with glowing cracks
            // Cracks run where the noise passes through 0.5. The colour is lava there, and is pure
            // crust once the noise differs by 0.06 or more.
            const float distanceToCrack = std::abs(layeredNoise(point.x * 5, point.y * 5, 3, 6) - 0.5f);
            const Vec3 lava =
                mix(colour(0xff7a14), colour(0x1c1412), smoothstep(0.0f, 0.06f, distanceToCrack));
            const float notches = 0.5f + 0.5f * std::sin(point.angle * 60);
            return Material{.colour = lava * (1 - 0.2f * notches * smoothstep(0.96f, 0.97f, point.radius)),
                            .gloss = 0.5f,
                            .glow = 0.35f};
        }
        return Material{.colour =
                            mix(colour(0x8a1206), colour(0x160404), smoothstep(0.1f, 0.8f, point.radius)),
                        .gloss = 0.6f,
                        .glow = 0.1f};
    });

    struct Flames {
        float length, width;
        float offset; // rotates all flames, by a part of the angle between two of them
        uint32_t inner, outer;
    };
    auto addFlames = [&](const Flames& flames) {
        const float length = flames.length, width = flames.width;
        // The flame is curved, as if the spinning disc had bent it.
        Path flame(QPointF(0.10, -width * 0.6));
        // x grows with the length and y with the width, except that the foot stays at x = 0.10,
        // near the disc in the middle. The tip is at (0.86 * length, -2.9 * width). For the
        // largest flames, that is (0.602, -0.435), about 0.74 from the middle, so it is further
        // out than `length` says. Check this against the ring at 0.785 when you change either
        // value.
        flame.cubicTo(length * 0.45, -width * 1.7, length * 0.62, -width * 0.3, length * 0.80, -width * 1.25);
        flame.cubicTo(length * 0.95, -width * 1.9, length * 0.98, -width * 2.1, length * 0.86, -width * 2.9);
        flame.cubicTo(length * 1.06, -width * 2.0, length * 1.04, -width * 0.6, length * 0.86, width * 0.25);
        flame.cubicTo(length * 0.66, width * 1.15, length * 0.34, width * 1.0, 0.10, width * 0.8);
        flame.closeSubpath();
        // Nine flames with 40 degrees between them make a full turn, so change both numbers
        // together. An offset of 0.35 rotates the flames by 14 degrees.
        for (int i = 0; i < 9; ++i)
            face.addLayer(rotated(flame, 40 * (i + flames.offset)),
                          {.thickness = 0.5f, .bevel = 4, .bevelHeight = 1.6f}, [=](const FacePoint& point) {
                              const float toTip = smoothstep(0.15f, length * 0.95f, point.radius);
                              return Material{.colour =
                                                  mix(colour(flames.inner), colour(flames.outer), toTip),
                                              .gloss = 0.55f,
                                              .glow = 0.35f};
                          });
    };
    // The flames go from large and dark to small and bright. In the opposite order, the large ones
    // would cover the others.
    addFlames({.length = 0.70f, .width = 0.150f, .offset = 0, .inner = 0xff5a10, .outer = 0xc41408});
    addFlames({.length = 0.56f, .width = 0.115f, .offset = 0.35f, .inner = 0xffb01c, .outer = 0xff5c0c});
    addFlames({.length = 0.40f, .width = 0.080f, .offset = 0.6f, .inner = 0xfff2a0, .outer = 0xffb820});
    face.addMetal(ring(0, 0, 0.785f, 0.030f), 0xffb45a);
    face.addMetal(circle(0, 0, 0.15f), 0xffc04a, 1.2f);
    face.addPearl({0, 0}, 0.12f, 0xffe890);
    return face.render();
}

// Draws a moon of mother-of-pearl, with a star that hangs from it.
QImage makeChand() {
    StrikerFace face(guilloche({.inner = 0x1c4fb8, .outer = 0x050f3e, .rim = gold, .rays = 16}));
    for (int i = 0; i < 20; ++i) face.addPearl(polar(0.895f, i * float(M_PI) / 10), 0.052f);
    const Path lattice = rotatedCopies(stroked(petal(0.20f, 0.74f, 0.15f, 0.6f), 0.011f), 16);
    face.addMetal(lattice, 0xc0924a, 0.3f);
    face.addMetal(ring(0, 0, 0.750f, 0.026f), gold);

    // `subtracted` replaces curves by straight lines, and uses too few of them for a small shape. So the moon
    // is 1000 times larger at first.
    const Path moon =
        QTransform::fromScale(0.001, 0.001).map(circle(-20, 10, 560).subtracted(circle(170, -90, 450)));
    // Half of this outline is covered by the moon, which is drawn next. The other half stays
    // visible as a golden edge.
    face.addMetal(stroked(moon, 0.055f), gold, 1.5f);
    face.addLayer(moon, {.thickness = 0.8f, .bevel = 12, .bevelHeight = 5}, [](const FacePoint& point) {
        // The colours of mother-of-pearl form bands.
        const float band = layeredNoise(point.x * 2.5f, point.y * 2.5f, 2, 9) * 9;
        // The three channels follow the same wave, but 2 radians apart, about a third of a period.
        // So the tint changes along a band, while the colour stays pale: red, for example, stays
        // between 0.86 and 1.
        const Vec3 pearl{0.93f + 0.07f * std::sin(band), 0.90f + 0.07f * std::sin(band + 2),
                         0.90f + 0.10f * std::sin(band + 4)};
        return Material{.colour = pearl * 0.95f, .gloss = 0.75f, .glow = 0.08f};
    });

    // The thread ends at y = -0.20, below the upper tip of the star at about -0.275. The star is
    // drawn later and hides that end, so it seems to hang from the thread.
    const Path thread = line({0.20, -0.50}, {0.20, -0.20}, 0.012f);
    const Path hangingStar = moved(star(8, 0.215f, 0.105f), 0.20f, -0.06f);
    face.addMetal(thread, paleGold, 0.4f);
    face.addMetal(hangingStar, gold, 1.5f);
    face.addGem({0.20f, -0.06f}, 0.082f, red);
    face.addPearl({0.20f, 0.215f}, 0.036f);
    for (auto [x, y] : {std::pair{0.50f, 0.18f}, {0.44f, -0.42f}, {-0.05f, -0.62f}}) // small stars
        face.addMetal(moved(star(4, 0.075f, 0.024f), x, y), paleGold);
    return face.render();
}

} // namespace

// The functions are stored here and not called, so listing the strikers draws nothing. They are in
// an unnamed namespace, so other files can reach them only through this list, and a new striker
// needs an entry in it.
Pictures collectionStrikers() {
    return {{"strikers/casino.png", makeCasino},     {"strikers/maze.png", makeMaze},
            {"strikers/doughnut.png", makeDoughnut}, {"strikers/rangoli.png", makeRangoli},
            {"strikers/plume.png", makePlume},       {"strikers/champion.png", makeChampion},
            {"strikers/crown.png", makeCrown},       {"strikers/vega.png", makeVega},
            {"strikers/blaze.png", makeBlaze},       {"strikers/chand.png", makeChand}};
}
