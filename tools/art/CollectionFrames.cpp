// Draws the frames that players can win or buy for their portraits.
//
// The origin is the middle of the image, which is 2 units wide. x points right, and y points down. The
// portrait has the radius 0.70. The app shows the remaining time of a turn in the groove between the radii
// 0.74 and 0.86.
#include "Collection.h"
#include "Gem.h"
#include "Relief.h"
#include "Shapes.h"

namespace {

constexpr int size = 320;
constexpr uint32_t gold = 0xeebb58, paleGold = 0xffe09a, silver = 0xd5deea, copper = 0xd88a58;
constexpr uint32_t white = 0xffffff;

// Angles of the corners in degrees. Like all angles here, they run clockwise from the right.
constexpr float lowerRight = 45, lowerLeft = 135, upperLeft = 225, upperRight = 315;
// The frames draw a corner ornament pointing right, along the x axis, and rotate it by these
// angles. A corner lies 1.41 units from the middle, so ornaments there can reach past 1, which
// would be cut off at 0 or 90 degrees.
constexpr float corners[] = {lowerRight, lowerLeft, upperLeft, upperRight};

// Returns the distance from the middle to the edge of the image in this direction, but not more than
// `maximum`.
float distanceToImageEdge(float degrees, float maximum) {
    const float angle = toRadians(degrees);
    // The larger of the two values decides which side of the square is hit first. It is at least
    // 0.707, so there is no division by zero. At 0 degrees the result is 0.985; at 45 degrees it
    // would be 1.393, so there `maximum` usually decides.
    return std::min(maximum, 0.985f / std::max(std::abs(std::cos(angle)), std::abs(std::sin(angle))));
}

// Collects the parts of one frame and turns them into an image. Shapes come in units and pass
// through addLayer() into `relief`, where later layers cover earlier ones, so the order of the
// calls is the stacking order. Halos go into `glow` instead and stay behind the whole relief,
// whenever they are added. render() joins the two and has to be the last call, made once, because
// it paints the frame into `glow` itself.
class PortraitFrame {
public:
    using Texture = std::function<Material(float x, float y)>;

    struct Colours {
        uint32_t groove;
        // Because 0 stands for no ring, a ring cannot be pure black.
        uint32_t outerRing = 0, innerRing = 0; // 0 for no ring
    };
    // Lays down the groove from radius 0.69 to 0.91 before anything else, so that all other parts
    // lie above it. The inner ring then covers 0.69 to 0.74, and the outer one starts at about
    // 0.86, which leaves the part for the remaining time free.
    explicit PortraitFrame(const Colours& colours)
        : relief(size, size, 4), glow(size, size, QImage::Format_ARGB32_Premultiplied) {
        // A new QImage has undefined pixels, and halos are blended onto what is there, so it has
        // to be cleared first.
        glow.fill(Qt::transparent);
        addLayer(ring(0, 0, 0.80f, 0.22f), {}, [=](float x, float y) {
            // The edges are in falling order, so the result is 1 where x + y is -0.6 or less and 0
            // from 0.6 on. The groove's colour is thus multiplied by 1.3 at the upper left, 1.05
            // where x + y is 0, and 0.8 at the lower right.
            const float lampLight = 0.8f + 0.5f * smoothstep(0.6f, -0.6f, x + y); // from the upper left
            return Material{.colour = colour(colours.groove) * lampLight, .gloss = 0.6f};
        });
        if (colours.outerRing) addMetal(ring(0, 0, 0.885f, 0.055f), colours.outerRing, 3);
        if (colours.innerRing) addMetal(ring(0, 0, 0.715f, 0.050f), colours.innerRing, 3);
    }

    // All parts of the relief end up here. The path is converted from units to pixels, and the
    // pixel positions are converted back before `texture` sees them: 0 becomes -1, 160 becomes 0
    // and 320 becomes 1. The lambda holds `texture` by reference, so it may be called only until
    // this method returns.
    void addLayer(const Path& path, const Profile& profile, const Texture& texture) {
        relief.addLayer(relief.mask(toPixels.map(path)), profile, [&](float px, float py) {
            return texture(px / (size / 2.0f) - 1, py / (size / 2.0f) - 1);
        });
    }
    // Wraps a uniform material in a texture that ignores the position, so that both overloads
    // share one way into the relief.
    void addLayer(const Path& path, const Profile& profile, const Material& material) {
        addLayer(path, profile, [=](float, float) { return material; });
    }
    // Thickness and width of the bevel are fixed; `height` alone sets how strongly the edge rises.
    // The frames use values from 1 for thin lines and beads to 5 for large pieces.
    void addMetal(const Path& path, uint32_t rgb, float height = 2.5f) {
        addLayer(path, {.thickness = 1.5f, .bevel = 3.5f, .bevelHeight = height},
                 Material{.colour = colour(rgb), .gloss = 0.75f, .metal = 0.6f, .glow = 0.2f});
    }
    // Thinner than metal and with a lower, narrower bevel, so that enamel looks like a flat
    // filling on the part below it.
    void addEnamel(const Path& path, uint32_t rgb) {
        addLayer(path, {.thickness = 0.5f, .bevel = 2, .bevelHeight = 0.8f},
                 Material{.colour = colour(rgb), .gloss = 0.85f, .glow = 0.12f});
    }
    struct Dome {
        float height; // of the middle
        float gloss = 0.8f;
    };
    // Adds a bulging shape of a soft or polished material.
    void addDome(const Path& path, uint32_t rgb, const Dome& dome) {
        // A dome takes the place of the bevel here: the shape rises towards its middle instead of
        // having a flat top with slanted edges.
        addLayer(path, {.thickness = 1.2f, .dome = dome.height},
                 Material{.colour = colour(rgb), .gloss = dome.gloss, .glow = 0.12f});
    }
    // The path may hold many separate circles, which then share one layer, as the 48 pearls in
    // makeShimmer() do.
    void addPearls(const Path& path, uint32_t rgb = 0xf8efe8) {
        addDome(path, rgb, {.height = 5, .gloss = 0.9f});
    }

    // A round cut gemstone in its metal setting.
    struct Gem {
        float degrees, distance; // position, seen from the middle of the frame
        // Radius of the stone alone. The setting reaches 1.28 times as far, so a stone of 0.037
        // needs room for about 0.047.
        float radius;
        uint32_t rgb, setting = paleGold;
    };
    // Converts the angle and distance to a position, then adds the setting as a full disc and the
    // stone on top of it. What remains visible of the disc is a rim of 0.28 times the stone's
    // radius.
    void addGem(const Gem& gem) {
        const float radius = gem.radius, angle = toRadians(gem.degrees);
        const float x = gem.distance * std::cos(angle), y = gem.distance * std::sin(angle);
        addMetal(circle(x, y, radius * 1.28f), gem.setting, 3);
        addLayer(circle(x, y, radius), {.thickness = 0.5f}, [=](float px, float py) {
            // gemColour() gets the position relative to the stone, from -1 to 1 across it. The
            // position is not rotated by `gem.degrees`, so all stones in a frame are lit and cut
            // in the same orientation.
            return Material{.colour = gemColour((px - x) / radius, (py - y) / radius, colour(gem.rgb)),
                            .gloss = 0.4f,
                            .glow = 0.40f};
        });
    }

    struct Halo {
        uint32_t rgb;
        // `blur` is in units, like the paths. `brightness` multiplies the blurred light and may be
        // above 1, which widens the fully bright area.
        float blur, brightness;
    };
    // Adds the light that a glowing shape throws on the background.
    void addHalo(const Path& path, const Halo& halo) {
        // The mask gets the size of the final image before it is blurred, so the blur counts in
        // final pixels: 0.05 * 320 / 2 = 8.
        FloatImage light = relief.mask(toPixels.map(path)).resized(size, size).blurred(halo.blur * size / 2);
        light.replaceEach([=](float value, int x, int y) { // the light fades out before the image's edge
            // The larger of the horizontal and vertical distances, so the light fades along the
            // square border and not in a circle. Adding 0.5 takes the centre of the pixel; the
            // outermost pixels get 0.997.
            const float fromMiddle =
                std::max(std::abs(x + 0.5f - size / 2), std::abs(y + 0.5f - size / 2)) / (size / 2);
            // The light is limited to 1 before the fade is applied. In the other order, a
            // brightness above 1 would push the fade outwards and leave a visible cut at the
            // image's edge. The fade starts at 0.86.
            return std::min(1.0f, value * halo.brightness) * smoothstep(1.0f, 0.86f, fromMiddle);
        });
        // The temporary painter ends with this statement, so `glow` is free for the next halo or
        // for render(). Halos are blended over each other in the order of the calls.
        QPainter(&glow).drawImage(0, 0, singleColourImage(light, halo.rgb));
    }

    // Adds a glowing tube along a path. The tube is white in its middle.
    void addNeonTube(const Path& path, float width, uint32_t rgb) {
        // The outline of the stroke becomes the shape of the tube. The white core covers 0.38 of
        // its width: a tube of 0.040 is 6.4 pixels wide, with a core of about 2.4 pixels. The halo
        // is made from the full tube, so it has the tube's colour and not the white of the core.
        const Path tube = stroked(path, width);
        addLayer(tube, {.thickness = 1}, Material{.colour = colour(rgb), .gloss = 0.3f, .glow = 0.85f});
        addLayer(stroked(path, width * 0.38f), {},
                 Material{.colour = {1, 1, 1}, .gloss = 0.3f, .glow = 0.8f});
        addHalo(tube, {.rgb = rgb, .blur = 0.045f, .brightness = 1.1f});
    }

    // Draws the relief, cuts the middle out of the light and puts the relief over the rest. The
    // result is `glow` itself, so a second call would blend the frame over an image that already
    // contains it.
    QImage render() {
        const QImage frame = relief.render({.shadow = 0.6f,
                                            .shadowLength = 12,
                                            .ambientOcclusion = 0.6f,
                                            .occlusionWidth = 4,
                                            .reflections = 1.2f,
                                            .dithering = false});
        // Removes the glow in the middle of the frame, where it would cover the portrait.
        QPainter painter(&glow);
        painter.setRenderHint(QPainter::Antialiasing);
        // In this mode the painted shape erases what is below it. Its opacity matters, and its
        // colour does not. The radius 0.69 is the inner edge of the groove, so no gap opens
        // between the frame and the remaining light.
        painter.setCompositionMode(QPainter::CompositionMode_DestinationOut);
        painter.fillPath(toPixels.map(circle(0, 0, 0.69f)), Qt::black);
        // Without the return to the normal mode, drawing the frame would erase the light instead
        // of covering it.
        painter.setCompositionMode(QPainter::CompositionMode_SourceOver);
        painter.drawImage(0, 0, frame);
        // Finishes the painting before `glow` is copied into the return value.
        painter.end();
        return glow;
    }

private:
    // Qt applies the operation written last first: a point is scaled by 160 and then moved by 160,
    // so (-1, -1) becomes (0, 0) and (1, 1) becomes (320, 320).
    const QTransform toPixels = QTransform().translate(size / 2.0, size / 2.0).scale(size / 2.0, size / 2.0);
    Relief relief;
    QImage glow; // light behind the frame
};

// Draws two dark steel rings with a neon circle on each, and a pink arc with a blue triangle at
// each corner. The steel comes first because the tubes have to lie on it.
QImage makeNeon() {
    const uint32_t darkSteel = 0x39405c, blue = 0x28e4ff, pink = 0xff3cc8;
    PortraitFrame frame({.groove = 0x090b1e});
    frame.addMetal(ring(0, 0, 0.885f, 0.085f), darkSteel, 2);
    frame.addMetal(ring(0, 0, 0.715f, 0.050f), darkSteel, 2);
    frame.addNeonTube(circle(0, 0, 0.880f), 0.040f, blue);
    frame.addNeonTube(circle(0, 0, 0.712f), 0.026f, pink);
    for (float corner : corners) {
        const QRectF bounds(-0.985, -0.985, 1.97, 1.97);
        // The arc spans 50 degrees with the corner in its middle. For the corner at 45 it runs
        // from -70 to -20, which is 20 to 70 degrees clockwise. It ends well before the horizontal
        // and vertical axes, where a radius of 0.985 plus half the tube would leave the image.
        const float startAngle = -corner - 25; // `QPainterPath` counts angles counter-clockwise
        Path arc;
        // Without this, arcTo() would first draw a line from the origin to the start of the arc.
        arc.arcMoveTo(bounds, startAngle);
        arc.arcTo(bounds, startAngle, 50);
        const Path triangle = polygon({{1.045, -0.075}, {1.15, 0}, {1.045, 0.075}});
        frame.addNeonTube(arc, 0.034f, pink);
        frame.addNeonTube(rotated(triangle, corner), 0.026f, blue);
    }
    // Centred on the x axis and reaching from 0.845 to 0.935, so each clamp spans the blue tube,
    // which lies between 0.86 and 0.90. The clamps are added after the tubes to look as if they
    // hold them.
    const Path clamp = roundedRect(0.845f, -0.035f, 0.09f, 0.07f, 0.015f);
    for (int i = 0; i < 4; ++i) frame.addMetal(rotated(clamp, 90 * i), 0x8a94b4, 2);
    return frame.render();
}

// Draws a frame with a garland of marigolds. Each corner has a copper lotus with a flame.
QImage makeLambent() {
    PortraitFrame frame({.groove = 0x2a0f08, .innerRing = copper});
    frame.addHalo(ring(0, 0, 0.93f, 0.08f), {.rgb = 0xff8a1a, .blur = 0.06f, .brightness = 0.9f});
    frame.addMetal(ring(0, 0, 0.870f, 0.030f), paleGold, 2);
    // The count has to be even, or two flowers of the same colour would meet where the garland
    // closes. The step of 10 degrees belongs to 36 flowers.
    for (int i = 0; i < 36; ++i) { // orange and yellow marigolds in turn
        const bool isOrange = i % 2;
        // The seven petals are arranged around the origin first, and the finished flower is then
        // moved out to the garland. A flower reaches 0.031 + 0.024 = 0.055 from its own middle, so
        // its outermost point is at 0.98, just inside the image.
        const Path petals = rotatedCopies(circle(0.031f, 0, 0.024f), 7).translated(0.925, 0);
        const Path middle = circle(0.925f, 0, 0.022f);
        frame.addDome(rotated(petals, 10 * i), isOrange ? 0xff8410 : 0xffc21c, {.height = 4, .gloss = 0.3f});
        frame.addDome(rotated(middle, 10 * i), isOrange ? 0xd85408 : 0xf09a08, {.height = 3, .gloss = 0.3f});
    }

    struct Flame {
        float tip, width; // `tip` is its distance from the middle of the frame
        uint32_t inner, outer;
    };
    auto addFlame = [&](float corner, const Flame& flame) {
        frame.addLayer(rotated(petal(0.95f, flame.tip, flame.width, 0.30f), corner), {.thickness = 1},
                       [=](float x, float y) {
                           // The texture gets positions in the finished frame, not in the
                           // unrotated petal. The distance from the middle does not change with
                           // the rotation, so one formula fits all four corners. The colour is
                           // `inner` up to the distance 1 and becomes `outer` at the tip.
                           const float toTip = smoothstep(1.0f, flame.tip, std::hypot(x, y));
                           return Material{.colour = mix(colour(flame.inner), colour(flame.outer), toTip),
                                           .gloss = 0.2f,
                                           .glow = 0.75f};
                       });
    };
    for (float corner : corners) {
        frame.addHalo(rotated(petal(0.98f, 1.30f, 0.10f), corner),
                      {.rgb = 0xffa02a, .blur = 0.085f, .brightness = 1.5f});
        // The outer leaves come first, so the inner ones overlap them. They are turned by 62 and
        // 31 degrees, and are 0.20 and 0.235 long.
        for (float side : {-2.0f, 2.0f, -1.0f, 1.0f}) { // leaves behind the flame
            const bool isOuterLeaf = std::abs(side) > 1;
            const Path leaf = moved(petal(0, 0.270f - 0.035f * std::abs(side), 0.058f, 0.55f), 0.91f, 0,
                                    {.degrees = side * 31});
            frame.addMetal(rotated(leaf, corner), isOuterLeaf ? 0xb8643a : copper, 3);
        }
        // Each flame is shorter, narrower and paler than the one before and lies on top of it,
        // which gives a white core with a red edge. The longest tip, at 1.345 on the diagonal, is
        // at 0.95 in x and y and so still in the image.
        addFlame(corner, {.tip = 1.345f, .width = 0.118f, .inner = 0xffb428, .outer = 0xf0480c});
        addFlame(corner, {.tip = 1.235f, .width = 0.078f, .inner = 0xffe468, .outer = 0xffa41c});
        addFlame(corner, {.tip = 1.130f, .width = 0.042f, .inner = 0xffffff, .outer = 0xfff0a0});
        // Narrow along the direction to the corner and wide across it. Added after the flames, the
        // bowl hides their lower ends, which start at 0.95.
        const Path bowl = ellipse(0.945f, 0, 0.050f, 0.125f), bowlEdge = ellipse(0.972f, 0, 0.020f, 0.098f);
        frame.addMetal(rotated(bowl, corner), copper, 5);
        frame.addMetal(rotated(bowlEdge, corner), 0xffd890, 2);
        frame.addGem({.degrees = corner, .distance = 0.928f, .radius = 0.026f, .rgb = 0xe8203c});
    }
    return frame.render();
}

// Draws a frame of mother-of-pearl, with pearls round it.
QImage makeShimmer() {
    PortraitFrame frame({.groove = 0x16283e, .innerRing = silver});
    const Path motherOfPearl = ring(0, 0, 0.892f, 0.085f);
    frame.addLayer(motherOfPearl, {.thickness = 2, .bevel = 6, .bevelHeight = 4}, [](float x, float y) {
        // Red, green and blue change along the ring, each with a different phase.
        const float phase = std::atan2(y, x) * 6 + layeredNoise(x * 5, y * 5, 2, 4) * 8;
        return Material{.colour =
                            Vec3{0.74f + 0.20f * std::sin(phase), 0.76f + 0.14f * std::sin(phase + 2.1f),
                                 0.82f + 0.16f * std::sin(phase + 4.2f)},
                        .gloss = 0.9f,
                        .metal = 0.1f,
                        .glow = 0.1f};
    });
    frame.addMetal(ring(0, 0, 0.848f, 0.014f), silver, 1);
    frame.addPearls(rotatedCopies(circle(0.953f, 0, 0.029f), 48));
    for (float corner : corners) {
        // The leaf lies at the bottom, with the large pearl and the outer pearl on it. The two
        // small pearls at the sides come last and overlap the large one.
        const Path silverLeaf = petal(0.93f, 1.26f, 0.11f, 0.45f);
        const Path largePearl = circle(1.03f, 0, 0.082f), outerPearl = circle(1.145f, 0, 0.040f);
        frame.addMetal(rotated(silverLeaf, corner), silver);
        frame.addPearls(rotated(largePearl, corner), 0xffe4ea);
        frame.addPearls(rotated(outerPearl, corner), 0xe4f0ff);
        for (float side : {-1.0f, 1.0f})
            frame.addPearls(rotated(circle(0.985f, 0.115f * side, 0.044f), corner), 0xf4f0ff);
    }
    return frame.render();
}

// Draws a ring of chocolate with sprinkles, and cream round it. Each corner has another sweet.
QImage makeDessert() {
    PortraitFrame frame({.groove = 0x3a170c, .innerRing = 0xf2b878});
    for (int i = 0; i < 30; ++i) { // white and pink dots of cream in turn
        const bool isWhite = i % 2;
        // The tip is smaller and sits slightly further out than the dot, so the cream looks as if
        // it rises to a point.
        const Path cream = circle(0.930f, 0, 0.058f), creamTip = circle(0.938f, 0, 0.026f);
        frame.addDome(rotated(cream, 12 * i), isWhite ? 0xfff6ea : 0xffb4cc, {.height = 6, .gloss = 0.4f});
        frame.addDome(rotated(creamTip, 12 * i), isWhite ? 0xffffff : 0xffccdc, {.height = 3, .gloss = 0.4f});
    }
    // Added after the cream: the dots start at 0.872 and the chocolate ends at about 0.905, so it
    // covers their inner edges.
    const Path chocolate = ring(0, 0, 0.877f, 0.055f);
    frame.addLayer(chocolate, {.thickness = 2, .bevel = 6, .bevelHeight = 4},
                   Material{.colour = colour(0x7a3c1c), .gloss = 0.85f, .glow = 0.06f});
    const uint32_t sprinkleColours[] = {0xffffff, 0xffd23c, 0x48c8e8, 0xff6a9a, 0x7ad85a};
    for (int i = 0; i < 40; ++i) {
        // The sprinkle is turned around its own middle by a random angle, moved onto the
        // chocolate, and later rotated to its place on the ring. With 40 sprinkles, the five
        // colours come out even where the ring closes.
        const Path sprinkle =
            moved(line({-0.012, 0}, {0.012, 0}, 0.013f), 0.877f, 0, {.degrees = 360 * randomAt(i, 4)});
        frame.addDome(rotated(sprinkle, 9 * i), sprinkleColours[i % 5], {.height = 1.5f});
    }

    // Returns a function that moves the parts of a sweet to a corner.
    auto moverTo = [](float corner, float distance, float degrees = 0) {
        // The corner's angle sets the position alone. The sweet itself is turned by `degrees` and
        // not by the corner, so it stays upright. The returned function holds copies of the
        // numbers, so it remains valid after this one has ended.
        const double angle = corner * M_PI / 180;
        const float x = float(distance * std::cos(angle)), y = float(distance * std::sin(angle));
        return [=](const Path& part) { return moved(part, x, y, {.degrees = degrees}); };
    };

    // The sweets are drawn around their own origin and have little room left. At 1.10 the cherry's
    // middle is 0.778 from the centre in x and y, and the top of its stalk comes to about -0.96.
    const auto toCherry = moverTo(upperLeft, 1.10f);
    const Path cherryStalk = polyline({{0.02, -0.09}, {0.06, -0.155}, {0.15, -0.175}}, 0.022f);
    frame.addDome(toCherry(circle(0, 0, 0.155f)), 0xd8102c, {.height = 12, .gloss = 0.95f});
    frame.addMetal(toCherry(cherryStalk), 0x4a8a2a, 1);

    const auto toStrawberry = moverTo(upperRight, 1.09f, 14);
    const Path strawberry = smoothShape({{0, 0.17},
                                         {0.12, 0.06},
                                         {0.15, -0.06},
                                         {0.06, -0.12},
                                         {-0.06, -0.12},
                                         {-0.15, -0.06},
                                         {-0.12, 0.06}});
    // The leaves form a star around the origin, which is then moved up to the top of the
    // strawberry, near y = -0.12. They are added after the seeds.
    const Path strawberryLeaves = rotatedCopies(petal(0, 0.095f, 0.026f), 6).translated(0, -0.115);
    frame.addDome(toStrawberry(strawberry), 0xf0283c, {.height = 11, .gloss = 0.8f});
    for (int i = 0; i < 9; ++i) {
        // Places the seeds in a grid of three by three: i = 5 gives column 2 and row 1, at (0.075,
        // 0.015).
        const int column = i % 3, row = i / 3;
        const Path seed = ellipse(-0.075f + 0.075f * column, -0.04f + 0.055f * row, 0.009f, 0.014f);
        frame.addEnamel(toStrawberry(seed), 0xffe07a);
    }
    frame.addDome(toStrawberry(strawberryLeaves), 0x4a9a30, {.height = 2});

    const auto toMacaron = moverTo(lowerLeft, 1.08f, -12);
    const Path upperShell = roundedRect(-0.155f, -0.115f, 0.31f, 0.095f, 0.047f);
    const Path lowerShell = roundedRect(-0.155f, 0.025f, 0.31f, 0.095f, 0.047f);
    // Reaches from -0.035 to 0.035 and so overlaps the shells, which end at -0.020 and start at
    // 0.025. It is added last and covers their inner edges.
    const Path filling = roundedRect(-0.145f, -0.035f, 0.29f, 0.070f, 0.03f);
    frame.addDome(toMacaron(upperShell), 0x7fd0b4, {.height = 6, .gloss = 0.4f});
    frame.addDome(toMacaron(lowerShell), 0x7fd0b4, {.height = 6, .gloss = 0.4f});
    frame.addDome(toMacaron(filling), 0xfff0dc, {.height = 3, .gloss = 0.4f});

    const auto toCookie = moverTo(lowerRight, 1.08f);
    frame.addDome(toCookie(circle(0, 0, 0.150f)), 0xd9974a, {.height = 6, .gloss = 0.3f});
    // Naming the type of the first pair is enough; the other entries are converted to it.
    for (auto [x, y] : {std::pair{-0.06f, -0.05f},
                        {0.05f, -0.07f},
                        {0.075f, 0.035f},
                        {-0.01f, 0.02f},
                        {-0.075f, 0.06f},
                        {0.02f, 0.095f}}) // pieces of chocolate
        frame.addDome(toCookie(circle(x, y, 0.024f)), 0x4a2010, {.height = 3});
    return frame.render();
}

// Adds a ball around (x, y): a white dome, a black pentagon in the middle, five patches cut off by
// the edge, and the seams between them. With the radius 0.20, a ball at 1.06 on the diagonal ends
// at about 0.95.
void addFootball(PortraitFrame& frame, float x, float y) {
    const uint32_t black = 0x1c2028;
    const float radius = 0.20f;
    frame.addDome(circle(x, y, radius), 0xf8fafc, {.height = 15, .gloss = 0.75f});

    // `intersected` replaces curves by straight lines, and uses too few of them for a small shape. So the
    // patches are 1000 times larger at first.
    const Path outline = circle(x * 1000, y * 1000, (radius - 0.006f) * 1000);
    const Path pentagon = star(5, 78, 63); // with these radii, the star is a pentagon
    auto addPatch = [&](const Path& patch) {
        // Cuts the patch while it is still large, and then scales the result back to units. The
        // scaling has to come after `intersected`.
        frame.addEnamel(QTransform::fromScale(0.001, 0.001).map(patch.intersected(outline)), black);
    };
    addPatch(pentagon.translated(x * 1000, y * 1000));
    for (int i = 0; i < 5; ++i) { // patches at the edge, and seams from the middle to them
        const float angle = toRadians(72 * i - 90), dx = std::cos(angle), dy = std::sin(angle);
        // The patch's middle is 178 from the ball's middle, so it would reach far beyond the
        // outline at 194 and is cut there. Turning a pentagon by 36 degrees has the effect of half
        // a turn, so one corner points inwards, at 178 - 78 = 100. The seam runs from 70 to 130 on
        // this scale, and both of its ends lie within patches.
        addPatch(QTransform().translate(x * 1000 + 178 * dx, y * 1000 + 178 * dy).rotate(36).map(pentagon));
        const Path seam = line({x + 0.07f * dx, y + 0.07f * dy}, {x + 0.13f * dx, y + 0.13f * dy}, 0.014f);
        frame.addEnamel(seam, black);
    }
}

// Draws a ring of leather patches, with stars in the upper corners and footballs in the lower corners.
QImage makeFootball() {
    PortraitFrame frame({.groove = 0x0c3a1a, .innerRing = 0xf2f5f8});
    for (int i = 0; i < 24; ++i) { // black and white patches in turn
        const QRectF bounds(-0.905, -0.905, 1.81, 1.81);
        // Each patch has 15 degrees of the ring but fills 13.2, which leaves 0.9 degrees free at
        // both ends and a gap of 1.8 between neighbours.
        const double startAngle = 15 * i + 0.9;
        Path patch;
        patch.arcMoveTo(bounds, startAngle);
        patch.arcTo(bounds, startAngle, 13.2);
        // The flat caps keep the gaps open. A gap is about 0.028 wide, and other caps would
        // lengthen each end by half the stroke, 0.0425.
        frame.addLayer(stroked(patch, 0.085f, Qt::FlatCap), {.thickness = 1, .bevel = 6, .bevelHeight = 4},
                       Material{.colour = colour(i % 2 ? 0x1c2028 : 0xf8fafc), .gloss = 0.6f, .glow = 0.06f});
    }
    for (float corner : corners) {
        const float angle = toRadians(corner), x = 1.06f * std::cos(angle), y = 1.06f * std::sin(angle);
        // Comparing floats for equality works here because `corner` is a copy of the same
        // constants.
        const bool isUpperCorner = corner == upperLeft || corner == upperRight;
        if (isUpperCorner) {
            const float degrees = corner == upperRight ? 12 : -12;
            frame.addMetal(moved(star(5, 0.20f, 0.092f), x, y, {.degrees = degrees}), gold, 5);
            frame.addMetal(moved(star(5, 0.105f, 0.048f), x, y, {.degrees = degrees}), paleGold, 3);
        } else
            addFootball(frame, x, y);
    }
    return frame.render();
}

// The loops in addNest() and makeRoost() pick a colour with % 4, so that number has to change
// together with the length of this array.
constexpr uint32_t barkColours[] = {0x6a4426, 0x8a5c34, 0xa87844, 0x54341c};

struct Bird {
    // Also used as a factor for the mirroring and the position, so values other than -1 and 1
    // would distort the bird.
    float side; // -1 for a bird in the upper left corner, 1 for a bird in the upper right corner
    uint32_t coat, wings;
};
// Adds a bird that looks to the middle of the frame.
void addBird(PortraitFrame& frame, const Bird& bird) {
    // The shapes show a bird that looks to the right.
    auto toCorner = [&](const Path& part) {
        // The scaling is applied before the move. With side 1, x changes its sign, so the bird
        // looks left and the tip of its beak comes to 0.785 - 0.195 = 0.59. With side -1, the bird
        // stays as drawn.
        return QTransform().translate(bird.side * 0.785, -0.775).scale(-bird.side, 1).map(part);
    };
    // At 148 degrees the tail points left and slightly down. It is added before the body, which
    // hides its root.
    const Path tail = moved(petal(0, 0.22f, 0.045f, 0.7f), -0.09f, 0.06f, {.degrees = 148});
    const Path body = smoothShape({{0.02, -0.17},
                                   {0.115, -0.13},
                                   {0.13, -0.03},
                                   {0.10, 0.09},
                                   {0, 0.14},
                                   {-0.11, 0.09},
                                   {-0.12, 0.0},
                                   {-0.06, -0.09}});
    const Path belly = ellipse(0.05f, 0.055f, 0.065f, 0.07f);
    const Path wing = moved(petal(0, 0.17f, 0.062f, 0.4f), 0.02f, 0.0f, {.degrees = 150});
    const Path beak = polygon({{0.115, -0.10}, {0.195, -0.065}, {0.112, -0.045}});
    const Path eye = circle(0.065f, -0.095f, 0.023f);
    frame.addDome(toCorner(tail), bird.wings, {.height = 3, .gloss = 0.5f});
    frame.addDome(toCorner(body), bird.coat, {.height = 11, .gloss = 0.5f});
    frame.addDome(toCorner(belly), 0xfff0d8, {.height = 3, .gloss = 0.4f});
    frame.addDome(toCorner(wing), bird.wings, {.height = 4, .gloss = 0.5f});
    frame.addDome(toCorner(beak), 0xf8a828, {.height = 3, .gloss = 0.6f});
    frame.addDome(toCorner(eye), 0x14100c, {.height = 2, .gloss = 0.95f});
}

// Adds a nest with three eggs. `side` is -1 for the lower left corner, and 1 for the lower right corner.
void addNest(PortraitFrame& frame, float side) {
    auto toCorner = [&](const Path& part) {
        // Mirrors the nest first and then moves it. Since the straws are symmetrical, the
        // mirroring shows in the eggs, whose colours change sides.
        return QTransform().translate(side * 0.775, 0.79).scale(side, 1).map(part);
    };
    const Path leftEgg = ellipse(-0.07f, -0.055f, 0.058f, 0.075f);
    const Path rightEgg = ellipse(0.07f, -0.055f, 0.058f, 0.075f);
    const Path middleEgg = ellipse(0.0f, -0.085f, 0.058f, 0.075f);
    frame.addDome(toCorner(leftEgg), 0xbfe4f0, {.height = 6, .gloss = 0.6f});
    frame.addDome(toCorner(rightEgg), 0xf6ead2, {.height = 6, .gloss = 0.6f});
    frame.addDome(toCorner(middleEgg), 0xa8d8e8, {.height = 6, .gloss = 0.6f});
    for (int i = 0; i < 7; ++i) {
        // Each straw hangs between two ends at the same height. From one to the next, the ends
        // move down and closer together, from 0.175 to 0.103, which gives the nest its round
        // shape. The lowest one sags to about 0.15, just inside the image. The straws come after
        // the eggs and cover their lower ends.
        Path straw(QPointF(-0.175 + 0.012 * i, -0.035 + 0.022 * i));
        straw.quadTo(0, 0.085 + 0.020 * i, 0.175 - 0.012 * i, -0.035 + 0.022 * i);
        frame.addLayer(toCorner(stroked(straw, 0.030f)), {.thickness = 1, .bevel = 2, .bevelHeight = 2},
                       Material{.colour = colour(barkColours[(i + 1) % 4]), .gloss = 0.35f, .glow = 0.08f});
    }
}

// Draws a frame of woven twigs, with two birds above their nests.
QImage makeRoost() {
    PortraitFrame frame({.groove = 0x1c2a14, .innerRing = 0x9a6a3c});
    for (int i = 0; i < 46; ++i) { // twigs
        const float startDegrees = 360 * randomAt(i, 1), radius = 0.875f + 0.065f * randomAt(i, 2);
        const float slope = 0.035f * (randomAt(i, 3) - 0.5f); // the twig crosses its neighbours
        Path twig;
        // Thirteen points, 4.5 degrees apart, so a twig spans 54 degrees of the ring.
        for (int k = 0; k <= 12; ++k) {
            const float angle = toRadians(startDegrees + k * 4.5f);
            const float bend = 0.008f * std::sin(k * 1.3f + i);
            // The factor (k - 6) / 3 runs from -2 to 2, so `slope` moves one end inwards and the
            // other outwards around `radius`. The product with the float comes first, so nothing
            // is lost to integer division. The phase of `bend` depends on i, so neighbouring twigs
            // do not wave alike.
            const float distance = radius + slope * (k - 6) / 3 + bend;
            const QPointF point(distance * std::cos(angle), distance * std::sin(angle));
            // The first point has to start the path; otherwise a line would lead there from the
            // origin.
            if (k == 0)
                twig.moveTo(point);
            else
                twig.lineTo(point);
        }
        frame.addLayer(stroked(twig, 0.020f), {.thickness = 1, .bevel = 1.6f, .bevelHeight = 1.6f},
                       Material{.colour = colour(barkColours[i % 4]), .gloss = 0.35f, .glow = 0.08f});
    }
    for (int i = 0; i < 22; ++i) { // leaves, which are shorter where the image ends soon
        const float degrees = 360.0f * (i + 0.4f * randomAt(i, 7)) / 22;
        // At 0 degrees this gives 0.985 - 0.83 = 0.155, which shortens the leaf. On a diagonal the
        // limit of 1.12 gives 0.29, and the usual length of 0.19 applies.
        const float longest = distanceToImageEdge(degrees, 1.12f) - 0.87f + 0.04f;
        const Path leaf =
            moved(petal(0, std::min(0.19f, longest), 0.052f), 0.90f, 0, {.degrees = i % 2 ? 48.f : -48.f});
        frame.addDome(rotated(leaf, degrees), i % 3 ? 0x5a9a3a : 0x8cc04a, {.height = 2.5f, .gloss = 0.5f});
    }
    // Birds and nests come last, so that they cover the twigs and leaves at the corners.
    addBird(frame, {.side = -1, .coat = 0x2f8fe0, .wings = 0x1c5cae});
    addNest(frame, -1);
    addBird(frame, {.side = 1, .coat = 0xf0644a, .wings = 0xb83a34});
    addNest(frame, 1);
    return frame.render();
}

// Draws a silver frame with diamonds and sapphires.
QImage makeDazzle() {
    PortraitFrame frame({.groove = 0x0c1436, .outerRing = silver, .innerRing = silver});
    frame.addHalo(circle(0, 0, 0.97f), {.rgb = 0x9ad0ff, .blur = 0.05f, .brightness = 0.5f});
    for (float corner : corners) {
        for (int i : {-2, 2, -1, 1, 0}) { // fan of long gemstones; the middle one is on top
            // The stones get shorter to the sides: 0.345 in the middle, then 0.300 at 27 degrees
            // and 0.255 at 54.
            const Path stone = moved(petal(0.02f, 0.345f - 0.045f * std::abs(i), 0.055f, 0.62f), 0.92f, 0,
                                     {.degrees = i * 27.0f});
            // The stroke runs along the stone's outline, and half of its width lies outside.
            // Together with the stone it gives a solid base that shows as a rim of 0.009.
            const Path setting = stroked(stone, 0.018f).united(stone);
            frame.addMetal(rotated(setting, corner), silver, 2);
            // In C++, -1 % 2 is -1, which also counts as true, so both neighbours of the middle
            // stone are blue.
            frame.addLayer(
                rotated(stone, corner), {.thickness = 0.5f, .bevel = 5, .bevelHeight = 4},
                Material{.colour = colour(i % 2 ? 0x2a66f0 : 0xe4f4ff), .gloss = 0.95f, .glow = 0.25f});
        }
        // Added after the fan, this stone covers the point where the long stones meet.
        frame.addGem(
            {.degrees = corner, .distance = 0.965f, .radius = 0.088f, .rgb = 0x2460f0, .setting = silver});
    }
    for (int i = 0; i < 40; ++i) {
        const float degrees = 9 * i;
        // There are ten places in each quarter, and place 5 is the corner. Places 4 to 6, at 36 to
        // 54 degrees, stay empty for the fan, so 28 stones remain. Place 0 lies on an axis, which
        // puts the sapphires at the top, bottom, left and right.
        const bool isNearCorner = std::abs(i % 10 - 5) <= 1, isSapphire = i % 10 == 0;
        if (isNearCorner) continue;
        frame.addGem({.degrees = degrees,
                      .distance = 0.930f,
                      .radius = 0.037f,
                      .rgb = isSapphire ? 0x2a70ffu : 0xe8f6ffu,
                      .setting = silver});
    }
    const Path beadsOnInnerRing = rotatedCopies(circle(0.715f, 0, 0.010f), 72);
    frame.addMetal(beadsOnInnerRing, white, 1);
    return frame.render();
}

// Draws a ring of flames.
QImage makeFlare() {
    PortraitFrame frame({.groove = 0x3a0a04, .innerRing = 0xffb040});
    struct Flames {
        float offset; // rotates all flames, by a part of the angle between two of them
        float length; // 1 if the flames reach the edge of the image
        // Half of the width at the base: the outline starts at -width and ends at width, so 0.082
        // gives a base of 0.164.
        float width;
        uint32_t inner, outer;
    };
    auto addFlames = [&](const Flames& flames) {
        constexpr int count = 24;
        for (int i = 0; i < count; ++i) {
            // An offset of 0.5 moves the flames by 7.5 degrees, into the gaps of a set with offset
            // 0.
            const float degrees = 360 * (i + flames.offset) / count;
            const float randomLength = flames.length * (0.80f + 0.20f * randomAt(i, count));
            // The flame is bent, so its tip is about 4 degrees further.
            const float tip = mix(0.88f, distanceToImageEdge(degrees + 4, 1.24f), randomLength);
            const float width = flames.width, middle = mix(0.84f, tip, 0.55f);
            Path flame(QPointF(0.84, -width));
            // One side curves out to a tip that lies beside the middle line, at width * 1.1, and
            // the other side leads back to the base. This bends the flame clockwise.
            flame.cubicTo(middle, -width * 1.1, middle, width * 0.2, tip, width * 1.1);
            flame.cubicTo(middle + 0.02, width * 1.6, middle - 0.03, width * 1.4, 0.84, width);
            flame.closeSubpath();
            frame.addLayer(rotated(flame, degrees), {.thickness = 1, .bevel = 4, .bevelHeight = 2},
                           [=](float x, float y) {
                               const float toTip = smoothstep(0.88f, tip, std::hypot(x, y));
                               return Material{.colour =
                                                   mix(colour(flames.inner), colour(flames.outer), toTip),
                                               .gloss = 0.5f,
                                               .glow = 0.45f};
                           });
        }
    };
    frame.addHalo(ring(0, 0, 0.93f, 0.10f), {.rgb = 0xff7a1a, .blur = 0.07f, .brightness = 1.3f});
    // From long and dark to short and bright, so each set leaves the tips of the set below
    // visible. The metal ring is added afterwards and crosses the lower parts of the flames.
    addFlames({.offset = 0, .length = 1, .width = 0.082f, .inner = 0xf04a10, .outer = 0xc41a0c});
    addFlames({.offset = 0.5f, .length = 0.80f, .width = 0.062f, .inner = 0xff9a1c, .outer = 0xff5a0c});
    addFlames({.offset = 0.1f, .length = 0.50f, .width = 0.045f, .inner = 0xfff0a0, .outer = 0xffb41c});
    frame.addMetal(ring(0, 0, 0.872f, 0.040f), 0xffc050, 3);
    for (int i = 0; i < 8; ++i)
        frame.addGem({.degrees = 45 * i + 22.5f, .distance = 0.872f, .radius = 0.034f, .rgb = 0xff3a10});
    return frame.render();
}

// Draws a frame with golden rays, and with gemstones in the colours of the rainbow.
QImage makeRadiant() {
    PortraitFrame frame({.groove = 0x241238, .outerRing = gold, .innerRing = gold});
    frame.addHalo(circle(0, 0, 0.95f), {.rgb = 0xffd870, .blur = 0.06f, .brightness = 0.7f});
    for (int i = 0; i < 48; ++i) { // long and short rays in turn
        const bool isShort = i % 2;
        const float degrees = 7.5f * i;
        // A long ray reaches the full distance. A short one goes 0.66 of the way from 0.91: at 7.5
        // degrees the edge is at 0.993, so the tip is at about 0.965. The corners fall on even
        // numbers, such as i = 6, and so get long rays.
        const float tip =
            mix(0.91f, distanceToImageEdge(degrees, isShort ? 1.08f : 1.24f), isShort ? 0.66f : 1);
        for (float side : {-1.0f, 1.0f}) { // each ray has a light half and a dark half
            // The two halves meet along the middle line of the ray. The halves are rotated with
            // the ray, so the light one is on its counter-clockwise side all the way round.
            const Path half = polygon({{0.90, 0}, {0.90, side * 0.046}, {tip, 0}});
            frame.addLayer(rotated(half, degrees), {.thickness = 1},
                           Material{.colour = colour(side < 0 ? 0xffe8ac : 0xd08a24),
                                    .gloss = 0.7f,
                                    .metal = 0.4f,
                                    .glow = 0.25f});
        }
    }
    // Covers 0.865 to 0.925 and thereby the bases of the rays, which start at 0.90.
    frame.addMetal(ring(0, 0, 0.895f, 0.060f), gold, 3);
    const uint32_t rainbow[] = {0xf0304a, 0xff8a1c, 0xffd42a, 0x38c060, 0x2a8af0, 0x9a4ae8};
    const Path gemstone = circle(0.895f, 0, 0.024f);
    for (int i = 0; i < 24; ++i)
        frame.addDome(rotated(gemstone, 15 * i), rainbow[i % 6], {.height = 3, .gloss = 0.95f});
    return frame.render();
}

// Draws a frame of turquoise enamel with golden stars. Each corner has a golden point between two scrolls.
QImage makeZahi() {
    PortraitFrame frame({.groove = 0x06303c, .innerRing = gold});
    const Path starsOnEnamel = rotatedCopies(moved(star(8, 0.040f, 0.022f), 0.905f, 0), 32);
    // The two rings reach from 0.946 to 0.968 and from 0.848 to 0.866, so they hide both edges of
    // the enamel, which lie at 0.955 and 0.855. As one path they need one layer.
    const Path edgesOfEnamel = ring(0, 0, 0.957f, 0.022f).united(ring(0, 0, 0.857f, 0.018f));
    frame.addEnamel(ring(0, 0, 0.905f, 0.100f), 0x0f8a94);
    frame.addMetal(starsOnEnamel, paleGold, 1.5f);
    frame.addMetal(edgesOfEnamel, gold, 2);
    for (float corner : corners) {
        Path scroll(QPointF(0.96, 0.30));
        scroll.cubicTo(1.06, 0.24, 1.11, 0.15, 1.06, 0.10);
        scroll.cubicTo(1.01, 0.07, 0.98, 0.13, 1.02, 0.155);
        // The mirroring has to come before the rotation, while the line to the corner is still the
        // x axis.
        const Path mirroredScroll = QTransform::fromScale(1, -1).map(scroll);
        frame.addMetal(rotated(stroked(scroll, 0.030f), corner), gold);
        frame.addMetal(rotated(stroked(mirroredScroll, 0.030f), corner), gold);

        Path point(QPointF(0.95, -0.155));
        point.cubicTo(1.08, -0.16, 1.13, -0.09, 1.33, 0);
        point.cubicTo(1.13, 0.09, 1.08, 0.16, 0.95, 0.155);
        point.closeSubpath();
        // Read from right to left: moves the base of the point to the origin, shrinks the shape
        // and moves it back. The tip goes from 1.33 to 0.955 + 0.72 * 0.375 = 1.225, and half the
        // width from 0.155 to about 0.109, so a golden border remains.
        const Path greenInside =
            QTransform().translate(0.955, 0).scale(0.72, 0.70).translate(-0.955, 0).map(point);
        frame.addMetal(rotated(point, corner), gold, 4);
        frame.addEnamel(rotated(greenInside, corner), 0x0c7a50);
        frame.addGem({.degrees = corner, .distance = 1.035f, .radius = 0.066f, .rgb = 0xe81c3c});
        frame.addPearls(rotated(circle(1.135f, 0, 0.024f), corner));
        for (float side : {-1.0f, 1.0f})
            frame.addPearls(rotated(circle(0.975f, 0.215f * side, 0.028f), corner));
    }
    return frame.render();
}

} // namespace

// Lists each file name with the function that draws its image. The functions are passed on and not
// called here, so building the list draws nothing.
Pictures collectionFrames() {
    return {{"frames/neon.png", makeNeon},         {"frames/lambent.png", makeLambent},
            {"frames/shimmer.png", makeShimmer},   {"frames/dessert.png", makeDessert},
            {"frames/football.png", makeFootball}, {"frames/roost.png", makeRoost},
            {"frames/dazzle.png", makeDazzle},     {"frames/flare.png", makeFlare},
            {"frames/radiant.png", makeRadiant},   {"frames/zahi.png", makeZahi}};
}
