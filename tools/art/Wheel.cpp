// Draws the wheels of the rewards: the face that turns, the fixed rim with its bulbs, the hub and the
// pointer. Lengths are fractions of the face's radius. The face is lit evenly, because it turns under a fixed
// light.
#include "Art.h"
#include "Disc.h"
#include "IconRenderer.h"

#include "records/HotWheel.h"

namespace {

constexpr int segments = 16, hotSegments = HotWheelSegments::Count;

struct Look {
    uint32_t dark, light; // the two colours of the segments
    uint32_t rim;         // colour of the enamel round the bulbs
    uint32_t room;        // colour of the light behind the wheel
    int second;           // index of the silver segment, which has the second prize
};
constexpr Look daily{0xa3121f, 0xe9d3a4, 0x8c0f1c, 0xb01430, 11},
    lucky{0x0c6b45, 0x14a068, 0x0a5236, 0x0a8058, 11}, bumper{0x35166e, 0x6a2fb4, 0x2a1058, 0x6a22c8, 10},
    hot{0, 0, 0x3a0a1e, 0xf02c04, 0};

const Material gold{.colour = colour(0xf2b544), .gloss = 0.72f, .metal = 0.7f, .glow = 0.06f};

/// Returns the direction of a segment's middle, in radians. Segment 0 is at the top, and the others follow
/// counter-clockwise.
float towards(float segment, int of = segments) { return (-90 - segment * 360 / of) * float(M_PI) / 180; }

/// Draws the face of a wheel with `count` segments, and golden spokes and pegs between the segments. `marks`
/// are signs on the segments. Their coordinates are fractions of the radius.
QImage makeFace(int count, const std::function<Material(int segment)>& enamelOf,
                const std::vector<Layer>& marks = {}) {
    constexpr int size = 920;
    const float radius = size / 2.0f - 2;
    QTransform place = QTransform().translate(size / 2.0, size / 2.0).scale(radius, radius);
    Relief relief(size, size, 2);

    auto texture = [&](float x, float y) {
        float dx = (x - size / 2.0f) / radius, dy = (y - size / 2.0f) / radius, r = std::hypot(dx, dy);
        float turn = (-90 - std::atan2(dy, dx) * 180 / float(M_PI)) * float(count) / 360;
        Material material = enamelOf((int(std::floor(turn + 0.5f)) % count + count) % count);
        float aside = std::abs(turn - std::round(turn)) * 2; // 0 in the middle of a segment, 1 at its sides
        material.colour =
            material.colour * (mix(0.55f, 1.12f, smoothstep(0.15f, 0.95f, r)) * (1 - 0.22f * aside * aside));
        return material;
    };
    relief.addLayer(relief.mask(place.map(circle(0, 0, 1))), {.thickness = 4, .bevel = 5, .bevelHeight = 3},
                    texture);
    for (auto& mark : marks) relief.addLayer(place.map(mark.path), mark.profile, mark.material);

    Path spokes, pegs;
    spokes.setFillRule(Qt::WindingFill);
    for (int i = 0; i < count; ++i) {
        float a = towards(i + 0.5f, count);
        QPointF out(std::cos(a), std::sin(a));
        spokes.addPath(line(out * 0.2, out * 0.985, 0.011f));
        pegs.addEllipse(out * 0.955, 0.027, 0.027);
    }
    relief.addLayer(place.map(spokes), {.dome = 4}, gold);
    relief.addLayer(place.map(ring(0, 0, 0.985f, 0.03f)), {.dome = 5}, gold);
    relief.addLayer(place.map(pegs), {.thickness = 3, .dome = 9}, gold);
    return relief.render({.shadow = 0.5f,
                          .shadowLength = 10,
                          .ambientOcclusion = 0.5f,
                          .lightFromAllSides = true,
                          .dithering = false});
}

/// Draws the face of a wheel with prizes.
QImage makePrizeFace(const Look& look) {
    return makeFace(segments, [&](int segment) {
        // The three segments with prizes are medals: gold, silver and bronze.
        uint32_t medal = segment == 0             ? 0xffc13a
                         : segment == look.second ? 0xcdd8e6
                         : segment == 5           ? 0xe08a4a
                                                  : 0;
        if (medal) return Material{.colour = colour(medal), .gloss = 0.7f, .metal = 0.35f, .glow = 0.10f};
        return Material{.colour = colour(segment % 2 ? look.dark : look.light),
                        .gloss = 0.62f,
                        .metal = 0.05f,
                        .glow = 0.06f};
    });
}

/// A colour that players can bet on at the hot wheel. Its sign is for players who can't distinguish the
/// colours.
struct HotColour {
    const char* name;
    uint32_t enamel, deep;
    Path sign; ///< around the origin, with a radius of about 0.6
};
const std::vector<HotColour>& hotColours() {
    static const std::vector<HotColour> all{
        {"purple", 0x7434f0, 0x2c0c78, star(5, 0.58f, 0.26f)},
        {"golden", 0xffb81f, 0xa85a04, moved(crown(), 0, 0.03f, {.scale = 1.1f})},
        {"pink", 0xff2f78, 0x8a0a38, moved(heart(), -0.54f, -0.52f, {.scale = 0.0108f})}};
    return all;
}

QImage makeHotFace() {
    auto colourOf = [](int segment) { return hotColours()[size_t(HotWheelSegments::colors[segment]) - 1]; };
    std::vector<Layer> signs;
    for (int i = 0; i < hotSegments; ++i) {
        float a = towards(float(i), hotSegments);
        auto sign = moved(colourOf(i).sign, 0.78f * std::cos(a), 0.78f * std::sin(a),
                          {.scale = 0.135f, .degrees = -18.0f * float(i)});
        signs.push_back({sign,
                         {.thickness = 1, .bevel = 5, .bevelHeight = 3},
                         {.colour = colour(0xfff0d4), .gloss = 0.7f, .metal = 0.1f, .glow = 0.2f}});
    }
    return makeFace(
        hotSegments,
        [&](int segment) {
            return Material{
                .colour = colour(colourOf(segment).enamel), .gloss = 0.66f, .metal = 0.08f, .glow = 0.12f};
        },
        signs);
}

/// Draws the winning colour of the hot wheel, as a token in this colour.
QImage makeHotToken(const HotColour& look) {
    TokenDesign token{
        .bodyColour = [&](float x, float y) { return colour(look.enamel) * (1 - 0.10f * (x + y)); }};
    token.faceMaterial = [&](float, float, float r) {
        return Material{.colour =
                            mix(colour(look.enamel), colour(look.deep), smoothstep(0.35f, 1.0f, r) * 0.5f),
                        .gloss = 0.8f,
                        .metal = 0.1f,
                        .glow = 0.16f};
    };
    const Material pale{.colour = colour(0xfff2da), .gloss = 0.8f, .metal = 0.1f, .glow = 0.34f};
    token.ornaments = {
        {ring(0, 0, 0.84f, 0.07f), {.thickness = 0.8f, .bevel = 1.6f, .bevelHeight = 1.2f}, pale},
        {moved(look.sign, 0, 0, {.scale = 1.12f}), {.thickness = 1, .bevel = 5, .bevelHeight = 3}, pale}};
    return renderToken(token);
}

/// Draws the rim of a wheel, and the rim's shadow on the face. `WheelFrame.qml` places the bulbs along the
/// middle of the rim.
QImage makeRim(const Look& look) {
    constexpr int size = 1040;
    const float radius = size / 2.0f - 14, inner = 0.868f;
    QTransform place = QTransform().translate(size / 2.0, size / 2.0 - 4).scale(radius, radius);
    Relief relief(size, size, 2);
    relief.addLayer(place.map(ring(0, 0, (1 + inner) / 2, 1 - inner)),
                    {.thickness = 12, .bevel = 10, .bevelHeight = 8}, gold);
    relief.addLayer(place.map(ring(0, 0, (1 + inner) / 2, 0.074f)),
                    {.thickness = -7, .bevel = 4, .bevelHeight = -2},
                    {.colour = colour(look.rim), .gloss = 0.8f, .metal = 0.1f, .glow = 0.05f});
    QImage ringed =
        relief.render({.shadow = 0.6f, .shadowLength = 26, .reflections = 1.2f, .dithering = false});

    QImage result(size, size, QImage::Format_ARGB32_Premultiplied);
    result.fill(Qt::transparent);
    QPainter painter(&result);
    painter.setRenderHint(QPainter::Antialiasing);
    QPointF middle(size / 2.0, size / 2.0 - 4);
    // Draws the rim's shadow on the face. The shadow is wider below the upper edge.
    QRadialGradient shade(middle + QPointF(0, 16), radius * inner);
    shade.setColorAt(0.80, Qt::transparent);
    shade.setColorAt(0.93, QColor(20, 4, 10, 70));
    shade.setColorAt(1, QColor(20, 4, 10, 190));
    painter.setPen(Qt::NoPen);
    painter.setBrush(shade);
    painter.drawEllipse(middle, radius * inner + 2, radius * inner + 2);
    painter.drawImage(0, 0, ringed);
    return result;
}

QImage makeHub(const Look& look, int size) {
    QTransform place =
        QTransform().translate(size / 2.0, size / 2.0 - 6).scale(size / 2.0 - 16, size / 2.0 - 16);
    Relief relief(size, size, 4);
    relief.addLayer(place.map(circle(0, 0, 1)), {.thickness = 10, .bevel = 14, .bevelHeight = 12}, gold);
    relief.addLayer(place.map(circle(0, 0, 0.76f)),
                    {.thickness = -5, .dome = 10, .bevel = 4, .bevelHeight = -2},
                    {.colour = colour(look.rim), .gloss = 0.85f, .metal = 0.1f, .glow = 0.08f});
    QImage face =
        relief.render({.shadow = 0.5f, .shadowLength = 20, .reflections = 1.3f, .dithering = false});
    return withShadow(face, relief.mask(place.map(circle(0, 0, 1))).resized(size, size),
                      {.right = 3, .down = 9, .blur = 7, .opacity = 0.7f, .rgb = 0x14040a});
}

/// Draws the background of the screen with the wheel: the dark background of the menus, lit by the wheel.
QImage makeRoom(const Look& look) {
    QImage room = drawPicture(backgroundPictures(), "back/night.jpg").convertToFormat(QImage::Format_RGB32);
    QPainter painter(&room);
    QPointF middle(room.width() * 0.5, room.height() * 0.43);
    QRadialGradient light(middle, room.height() * 0.56);
    QColor tint(look.room);
    for (auto [where, strength] : {std::pair{0.0, 0.85}, {0.45, 0.62}, {0.75, 0.30}, {1.0, 0.0}}) {
        tint.setAlphaF(float(strength));
        light.setColorAt(where, tint);
    }
    painter.fillRect(room.rect(), light);
    // Adds the wheel's beams of light, which reach into the corners.
    painter.setRenderHint(QPainter::Antialiasing);
    painter.setCompositionMode(QPainter::CompositionMode_Screen);
    for (int i = 0; i < 16; ++i) {
        Path beam(middle);
        for (float side : {-0.22f, 0.22f}) {
            float a = towards(i + 0.5f + side);
            beam.lineTo(middle + QPointF(std::cos(a), std::sin(a)) * room.height());
        }
        QRadialGradient fade(middle, room.height() * 0.62);
        fade.setColorAt(0.2, QColor(255, 226, 170, 34));
        fade.setColorAt(1, QColor(255, 226, 170, 0));
        painter.fillPath(beam, fade);
    }
    return room;
}

/// Draws the image that covers the face when the wheel has stopped. It darkens all segments except the
/// segment under the pointer.
QImage makeWin(int count) {
    const float step = 360.0f / float(count);
    constexpr int size = 460; // half the size is enough, because the image is soft
    QImage image(size, size, QImage::Format_ARGB32_Premultiplied);
    image.fill(Qt::transparent);
    QPainter painter(&image);
    painter.setRenderHint(QPainter::Antialiasing);
    painter.translate(size / 2.0, size / 2.0);
    painter.scale(size / 2.0 - 1, size / 2.0 - 1);
    Path wedge(QPointF(0, 0));
    wedge.arcTo(-1, -1, 2, 2, 90 - step / 2, step);
    wedge.closeSubpath();
    painter.fillPath(circle(0, 0, 1), QColor(16, 4, 16, 150));
    painter.setCompositionMode(QPainter::CompositionMode_DestinationOut);
    painter.fillPath(wedge, Qt::white);
    painter.setCompositionMode(QPainter::CompositionMode_SourceOver);
    for (int ring = 8; ring > 0; --ring)
        painter.strokePath(wedge, QPen(QColor(255, 222, 120, 12 + 9 * (8 - ring)), ring * 0.014,
                                       Qt::SolidLine, Qt::RoundCap, Qt::RoundJoin));
    painter.setCompositionMode(QPainter::CompositionMode_DestinationIn);
    painter.fillPath(circle(0, 0, 1), Qt::white);
    return image;
}

/// Draws the pointer. It points down, and swings about its upper end.
QImage makePointer() {
    constexpr int wide = 120, high = 170;
    Relief relief(wide, high, 4);
    auto drop = [](float in) {
        Path path(QPointF(60, 156 - in * 2.2f));
        path.cubicTo(50, 116, 20 + in, 92, 20 + in, 56);
        path.cubicTo(20 + in, 32, 38, 16 + in, 60, 16 + in);
        path.cubicTo(82, 16 + in, 100 - in, 32, 100 - in, 56);
        path.cubicTo(100 - in, 92, 70, 116, 60, 156 - in * 2.2f);
        return path;
    };
    relief.addLayer(drop(0), {.thickness = 8, .bevel = 9, .bevelHeight = 8}, gold);
    relief.addLayer(drop(13), {.thickness = -3, .dome = 12},
                    {.colour = colour(0xe0222c), .gloss = 0.9f, .metal = 0.05f, .glow = 0.12f});
    relief.addLayer(circle(60, 54, 15), {.thickness = 5, .dome = 8}, gold);
    QImage face =
        relief.render({.shadow = 0.5f, .shadowLength = 16, .reflections = 1.3f, .dithering = false});
    return withShadow(face, relief.mask(drop(0)).resized(wide, high),
                      {.right = 2, .down = 7, .blur = 4, .opacity = 0.6f, .rgb = 0x14040a});
}

QImage makeClover() {
    Path leaf = moved(heart(), -25, -52, {.scale = 0.5f}), stem = polyline({{50, 50}, {58, 72}, {74, 92}}, 7);
    std::vector<Layer> parts{{stem, {.bevel = 3, .bevelHeight = 3}, enamel(0x1c8a3c)}};
    for (int i = 0; i < 4; ++i)
        parts.push_back({moved(leaf, 50, 47, {.scale = 0.94f, .degrees = 45 + i * 90.0f}),
                         {.dome = 9},
                         enamel(0x46d862, 0.9f)});
    return renderIcon(parts);
}

QImage makeBulb(bool isLit) {
    constexpr int size = 96;
    QImage image(size, size, QImage::Format_ARGB32_Premultiplied);
    image.fill(Qt::transparent);
    QPainter painter(&image);
    painter.setRenderHint(QPainter::Antialiasing);
    painter.setPen(Qt::NoPen);
    QPointF middle(size / 2.0, size / 2.0);
    auto disc = [&](QPointF at, double r, std::initializer_list<std::pair<double, QColor>> tones) {
        QRadialGradient fill(at, r);
        for (auto& [where, tone] : tones) fill.setColorAt(where, tone);
        painter.setBrush(fill);
        painter.drawEllipse(at, r, r);
    };
    if (isLit) {
        disc(middle, 47,
             {{0, QColor(255, 214, 110, 210)},
              {0.45, QColor(255, 190, 70, 120)},
              {1, QColor(255, 170, 40, 0)}});
        disc(middle, 21,
             {{0, QColor(255, 255, 246)}, {0.55, QColor(255, 246, 200)}, {1, QColor(255, 205, 90)}});
    } else {
        disc(middle + QPointF(0, 2), 23,
             {{0, QColor(30, 6, 6, 200)}, {0.85, QColor(30, 6, 6, 160)}, {1, QColor(30, 6, 6, 0)}});
        disc(middle, 19, {{0, QColor(214, 150, 74)}, {0.7, QColor(160, 92, 38)}, {1, QColor(104, 52, 20)}});
    }
    disc(middle + QPointF(-6, -7), 7,
         {{0, QColor(255, 255, 255, isLit ? 255 : 170)}, {1, QColor(255, 255, 255, 0)}});
    return image;
}

/// Draws a beam of light that shines outwards from the wheel. In the image, the beam points up.
QImage makeBeam() {
    constexpr int wide = 200, high = 260;
    FloatImage light(wide, high);
    light.fill([&](int x, int y) {
        float far = 1 - (y + 0.5f) / high, aside = std::abs((x + 0.5f) / wide * 2 - 1) / mix(0.45f, 1, far);
        return 0.8f * smoothstep(1, 0.2f, aside) * std::pow(1 - far, 1.2f);
    });
    return singleColourImage(light, 0xffd27a);
}

} // namespace

Pictures wheelPictures() {
    Pictures all{
        {"wheel/pointer.png", makePointer},
        {"wheel/win.png", [] { return makeWin(segments); }},
        {"wheel/win-hot.png", [] { return makeWin(hotSegments); }},
        {"wheel/face-hot.png", makeHotFace},
        {"wheel/beam.png", makeBeam},
        {"wheel/clover.png", makeClover},
        {"wheel/bulb-on.png", [] { return makeBulb(true); }},
        {"wheel/bulb-off.png", [] { return makeBulb(false); }},
    };
    for (auto& colour : hotColours())
        all.push_back({QString("wheel/token-%1.png").arg(colour.name), [&] { return makeHotToken(colour); }});
    for (auto& [name, look, hub] : {std::tuple{"daily", daily, 260},
                                    {"lucky", lucky, 260},
                                    {"bumper", bumper, 260},
                                    {"hot", hot, 360}}) {
        if (look.light)
            all.push_back({QString("wheel/face-%1.png").arg(name), [look] { return makePrizeFace(look); }});
        all.push_back({QString("wheel/rim-%1.png").arg(name), [look] { return makeRim(look); }});
        all.push_back({QString("wheel/room-%1.jpg").arg(name), [look] { return makeRoom(look); }});
        all.push_back({QString("wheel/hub-%1.png").arg(name), [look, hub] { return makeHub(look, hub); }});
    }
    return all;
}
