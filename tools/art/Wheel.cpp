// Draws the wheels of the rewards: the face that turns, the fixed rim with its bulbs, the hub and the
// pointer. Lengths are fractions of the face's radius. The face is lit evenly, because it turns under a fixed
// light.
#include "Art.h"
#include "Disc.h"
#include "IconRenderer.h"

#include "records/HotWheel.h"

namespace {

constexpr int prizeSegments = 16, hotSegments = HotWheelSegments::Count;

/// Colours of a wheel with prizes. The hot wheel only uses `rim` and `background`.
struct Wheel {
    const char* name;
    uint32_t oddSegments = 0, evenSegments = 0;
    int silverSegment = 0;   ///< index of the segment with the second prize
    uint32_t rim = 0;        ///< colour of the enamel round the bulbs, and of the hub
    uint32_t background = 0; ///< colour of the light behind the wheel
    int hubSize = 260;       ///< in pixels
    bool hasPrizeFace = true;
};
constexpr Wheel wheels[] = {
    {.name = "daily",
     .oddSegments = 0xa3121f,
     .evenSegments = 0xe9d3a4,
     .silverSegment = 11,
     .rim = 0x8c0f1c,
     .background = 0xb01430},
    {.name = "lucky",
     .oddSegments = 0x0c6b45,
     .evenSegments = 0x14a068,
     .silverSegment = 11,
     .rim = 0x0a5236,
     .background = 0x0a8058},
    {.name = "bumper",
     .oddSegments = 0x35166e,
     .evenSegments = 0x6a2fb4,
     .silverSegment = 10,
     .rim = 0x2a1058,
     .background = 0x6a22c8},
    {.name = "hot", .rim = 0x3a0a1e, .background = 0xf02c04, .hubSize = 360, .hasPrizeFace = false}};

const Material gold{.colour = colour(0xf2b544), .gloss = 0.72f, .metal = 0.7f, .glow = 0.06f};

/// Returns the direction of a segment's middle. Segment 0 is at the top, and the others follow
/// counter-clockwise. The gap after a segment is at its index + 0.5.
QPointF segmentDirection(float segment, int segmentCount) {
    const float angle = toRadians(-90 - segment * 360 / segmentCount);
    return {std::cos(angle), std::sin(angle)};
}

// --- Faces

/// Draws the face of a wheel, with golden spokes and pegs between the segments. `signs` are shapes on the
/// segments.
QImage makeFace(int segmentCount, const std::function<Material(int segment)>& segmentMaterial,
                const std::vector<Layer>& signs = {}) {
    constexpr int size = 920;
    constexpr float middle = size / 2.0f, radius = middle - 2;
    const QTransform toPixels = QTransform().translate(middle, middle).scale(radius, radius);
    Relief relief(size, size, 2);

    const FloatImage disc = relief.mask(toPixels.map(circle(0, 0, 1)));
    relief.addLayer(disc, {.thickness = 4, .bevel = 5, .bevelHeight = 3}, [&](float px, float py) {
        const float x = (px - middle) / radius, y = (py - middle) / radius, distance = std::hypot(x, y);
        // The middle of each segment is at a whole number.
        const float position = (-90 - std::atan2(y, x) * 180 / float(M_PI)) * float(segmentCount) / 360;
        const int nearestSegment = int(std::floor(position + 0.5f)) % segmentCount;
        // The number can be negative: segment -1 is the last one.
        Material material = segmentMaterial((nearestSegment + segmentCount) % segmentCount);

        // Segments are darker near the hub and along their sides.
        const float fromMiddle = std::abs(position - std::round(position)) * 2; // 1 at the sides
        material.colour = material.colour * (mix(0.55f, 1.12f, smoothstep(0.15f, 0.95f, distance)) *
                                             (1 - 0.22f * fromMiddle * fromMiddle));
        return material;
    });
    for (const Layer& sign : signs) relief.addLayer(toPixels.map(sign.path), sign.profile, sign.material);

    Path spokes, pegs;
    spokes.setFillRule(Qt::WindingFill);
    for (int i = 0; i < segmentCount; ++i) {
        const QPointF gap = segmentDirection(i + 0.5f, segmentCount);
        spokes.addPath(line(gap * 0.2, gap * 0.985, 0.011f));
        pegs.addEllipse(gap * 0.955, 0.027, 0.027);
    }
    relief.addLayer(toPixels.map(spokes), {.dome = 4}, gold);
    relief.addLayer(toPixels.map(ring(0, 0, 0.985f, 0.03f)), {.dome = 5}, gold);
    relief.addLayer(toPixels.map(pegs), {.thickness = 3, .dome = 9}, gold);
    return relief.render({.shadow = 0.5f,
                          .shadowLength = 10,
                          .ambientOcclusion = 0.5f,
                          .lightFromAllSides = true,
                          .dithering = false});
}

/// Draws the face of a wheel with prizes. The segments of the three best prizes are gold, silver and bronze.
QImage makePrizeFace(const Wheel& wheel) {
    constexpr int goldSegment = 0, bronzeSegment = 5;
    auto medal = [](uint32_t rgb) {
        return Material{.colour = colour(rgb), .gloss = 0.7f, .metal = 0.35f, .glow = 0.10f};
    };
    return makeFace(prizeSegments, [&](int segment) {
        if (segment == goldSegment) return medal(0xffc13a);
        if (segment == wheel.silverSegment) return medal(0xcdd8e6);
        if (segment == bronzeSegment) return medal(0xe08a4a);
        return Material{.colour = colour(segment % 2 ? wheel.oddSegments : wheel.evenSegments),
                        .gloss = 0.62f,
                        .metal = 0.05f,
                        .glow = 0.06f};
    });
}

/// A colour that players can bet on at the hot wheel. Its sign is for players who can't distinguish the
/// colours.
struct HotColour {
    const char* name;
    uint32_t enamel, darkEnamel;
    Path sign; ///< around the origin, with a radius of about 0.6
};
const std::vector<HotColour>& hotColours() {
    static const std::vector<HotColour> all{
        {.name = "purple", .enamel = 0x7434f0, .darkEnamel = 0x2c0c78, .sign = star(5, 0.58f, 0.26f)},
        {.name = "golden",
         .enamel = 0xffb81f,
         .darkEnamel = 0xa85a04,
         .sign = moved(crown(), 0, 0.03f, {.scale = 1.1f})},
        {.name = "pink",
         .enamel = 0xff2f78,
         .darkEnamel = 0x8a0a38,
         .sign = moved(heart(), -0.54f, -0.52f, {.scale = 0.0108f})}};
    return all;
}

QImage makeHotFace() {
    auto colourOfSegment = [](int segment) -> const HotColour& {
        const int number = int(HotWheelSegments::colors[segment]); // from 1
        return hotColours()[size_t(number) - 1];
    };
    const Material ivory{.colour = colour(0xfff0d4), .gloss = 0.7f, .metal = 0.1f, .glow = 0.2f};
    std::vector<Layer> signs;
    for (int i = 0; i < hotSegments; ++i) {
        const QPointF position = segmentDirection(float(i), hotSegments) * 0.78f;
        const Path sign = moved(colourOfSegment(i).sign, position.x(), position.y(),
                                {.scale = 0.135f, .degrees = -18.0f * float(i)});
        signs.push_back({sign, {.thickness = 1, .bevel = 5, .bevelHeight = 3}, ivory});
    }
    auto enamel = [&](int segment) {
        return Material{
            .colour = colour(colourOfSegment(segment).enamel), .gloss = 0.66f, .metal = 0.08f, .glow = 0.12f};
    };
    return makeFace(hotSegments, enamel, signs);
}

/// Draws the winning colour of the hot wheel, as a token in this colour.
QImage makeHotToken(const HotColour& hotColour) {
    const Vec3 enamel = colour(hotColour.enamel), darkEnamel = colour(hotColour.darkEnamel);
    TokenDesign token{.bodyColour = [=](float x, float y) { return enamel * (1 - 0.10f * (x + y)); }};
    token.faceMaterial = [=](float, float, float radius) {
        return Material{.colour = mix(enamel, darkEnamel, smoothstep(0.35f, 1.0f, radius) * 0.5f),
                        .gloss = 0.8f,
                        .metal = 0.1f,
                        .glow = 0.16f};
    };
    const Material ivory{.colour = colour(0xfff2da), .gloss = 0.8f, .metal = 0.1f, .glow = 0.34f};
    const Path innerRing = ring(0, 0, 0.84f, 0.07f), sign = moved(hotColour.sign, 0, 0, {.scale = 1.12f});
    token.ornaments = {{innerRing, {.thickness = 0.8f, .bevel = 1.6f, .bevelHeight = 1.2f}, ivory},
                       {sign, {.thickness = 1, .bevel = 5, .bevelHeight = 3}, ivory}};
    return renderToken(token);
}

// --- Fixed parts

/// Draws the rim of a wheel, and the rim's shadow on the face. `WheelFrame.qml` places the bulbs along the
/// middle of the rim.
QImage makeRim(const Wheel& wheel) {
    constexpr int size = 1040;
    const QPointF middle(size / 2.0, size / 2.0 - 4);
    constexpr float radius = size / 2.0f - 14;
    constexpr float innerEdge = 0.868f, middleOfRim = (1 + innerEdge) / 2;
    const QTransform toPixels = QTransform().translate(middle.x(), middle.y()).scale(radius, radius);
    Relief relief(size, size, 2);
    relief.addLayer(toPixels.map(ring(0, 0, middleOfRim, 1 - innerEdge)),
                    {.thickness = 12, .bevel = 10, .bevelHeight = 8}, gold);
    relief.addLayer(toPixels.map(ring(0, 0, middleOfRim, 0.074f)),
                    {.thickness = -7, .bevel = 4, .bevelHeight = -2},
                    {.colour = colour(wheel.rim), .gloss = 0.8f, .metal = 0.1f, .glow = 0.05f});
    const QImage rim =
        relief.render({.shadow = 0.6f, .shadowLength = 26, .reflections = 1.2f, .dithering = false});

    // The rim's shadow on the face is wider below the upper edge.
    const float faceRadius = radius * innerEdge;
    QRadialGradient shadow(middle + QPointF(0, 16), faceRadius);
    shadow.setColorAt(0.80, Qt::transparent);
    shadow.setColorAt(0.93, QColor(20, 4, 10, 70));
    shadow.setColorAt(1, QColor(20, 4, 10, 190));

    QImage result(size, size, QImage::Format_ARGB32_Premultiplied);
    result.fill(Qt::transparent);
    QPainter painter(&result);
    painter.setRenderHint(QPainter::Antialiasing);
    painter.setPen(Qt::NoPen);
    painter.setBrush(shadow);
    painter.drawEllipse(middle, faceRadius + 2, faceRadius + 2);
    painter.drawImage(0, 0, rim);
    return result;
}

QImage makeHub(const Wheel& wheel) {
    const int size = wheel.hubSize;
    const double middle = size / 2.0, radius = middle - 16;
    const QTransform toPixels = QTransform().translate(middle, middle - 6).scale(radius, radius);
    const Path goldenEdge = toPixels.map(circle(0, 0, 1)), enamel = toPixels.map(circle(0, 0, 0.76f));
    Relief relief(size, size, 4);
    relief.addLayer(goldenEdge, {.thickness = 10, .bevel = 14, .bevelHeight = 12}, gold);
    relief.addLayer(enamel, {.thickness = -5, .dome = 10, .bevel = 4, .bevelHeight = -2},
                    {.colour = colour(wheel.rim), .gloss = 0.85f, .metal = 0.1f, .glow = 0.08f});
    const QImage hub =
        relief.render({.shadow = 0.5f, .shadowLength = 20, .reflections = 1.3f, .dithering = false});
    return withShadow(hub, relief.mask(goldenEdge).resized(size, size),
                      {.right = 3, .down = 9, .blur = 7, .opacity = 0.7f, .rgb = 0x14040a});
}

/// Draws the pointer. It points down, and swings about its upper end.
QImage makePointer() {
    constexpr int width = 120, height = 170;
    auto drop = [](float inset) { // a drop with its tip at the bottom
        const float left = 20 + inset, right = 100 - inset, top = 16 + inset, tip = 156 - inset * 2.2f;
        Path path(QPointF(60, tip));
        path.cubicTo(50, 116, left, 92, left, 56);
        path.cubicTo(left, 32, 38, top, 60, top);
        path.cubicTo(82, top, right, 32, right, 56);
        path.cubicTo(right, 92, 70, 116, 60, tip);
        return path;
    };
    const Path outline = drop(0), enamel = drop(13), screw = circle(60, 54, 15);
    Relief relief(width, height, 4);
    relief.addLayer(outline, {.thickness = 8, .bevel = 9, .bevelHeight = 8}, gold);
    relief.addLayer(enamel, {.thickness = -3, .dome = 12},
                    {.colour = colour(0xe0222c), .gloss = 0.9f, .metal = 0.05f, .glow = 0.12f});
    relief.addLayer(screw, {.thickness = 5, .dome = 8}, gold);
    const QImage pointer =
        relief.render({.shadow = 0.5f, .shadowLength = 16, .reflections = 1.3f, .dithering = false});
    return withShadow(pointer, relief.mask(outline).resized(width, height),
                      {.right = 2, .down = 7, .blur = 4, .opacity = 0.6f, .rgb = 0x14040a});
}

QImage makeClover() {
    const Path stem = polyline({{50, 50}, {58, 72}, {74, 92}}, 7);
    const Path leaf = moved(heart(), -25, -52, {.scale = 0.5f}); // its tip is near the origin
    const float leafGloss = 0.9f;
    std::vector<Layer> layers{{stem, {.bevel = 3, .bevelHeight = 3}, enamel(0x1c8a3c)}};
    for (int i = 0; i < 4; ++i)
        layers.push_back({moved(leaf, 50, 47, {.scale = 0.94f, .degrees = 45 + i * 90.0f}),
                          {.dome = 9},
                          enamel(0x46d862, leafGloss)});
    return renderIcon(layers);
}

enum class Bulb { On, Off };

QImage makeBulb(Bulb state) {
    const bool isLit = state == Bulb::On;
    constexpr int size = 96;
    const QPointF middle(size / 2.0, size / 2.0);
    QImage image(size, size, QImage::Format_ARGB32_Premultiplied);
    image.fill(Qt::transparent);
    QPainter painter(&image);
    painter.setRenderHint(QPainter::Antialiasing);
    painter.setPen(Qt::NoPen);

    using ColourStops = std::initializer_list<std::pair<double, QColor>>; // 0 is the middle, and 1 the edge
    auto drawDisc = [&](QPointF centre, double radius, const ColourStops& stops) {
        QRadialGradient gradient(centre, radius);
        for (const auto& [position, stopColour] : stops) gradient.setColorAt(position, stopColour);
        painter.setBrush(gradient);
        painter.drawEllipse(centre, radius, radius);
    };
    if (isLit) {
        const ColourStops glow{
            {0, QColor(255, 214, 110, 210)}, {0.45, QColor(255, 190, 70, 120)}, {1, QColor(255, 170, 40, 0)}};
        const ColourStops glass{
            {0, QColor(255, 255, 246)}, {0.55, QColor(255, 246, 200)}, {1, QColor(255, 205, 90)}};
        drawDisc(middle, 47, glow);
        drawDisc(middle, 21, glass);
    } else {
        const ColourStops shadow{
            {0, QColor(30, 6, 6, 200)}, {0.85, QColor(30, 6, 6, 160)}, {1, QColor(30, 6, 6, 0)}};
        const ColourStops glass{
            {0, QColor(214, 150, 74)}, {0.7, QColor(160, 92, 38)}, {1, QColor(104, 52, 20)}};
        drawDisc(middle + QPointF(0, 2), 23, shadow);
        drawDisc(middle, 19, glass);
    }
    const ColourStops highlight{{0, QColor(255, 255, 255, isLit ? 255 : 170)}, {1, QColor(255, 255, 255, 0)}};
    drawDisc(middle + QPointF(-6, -7), 7, highlight);
    return image;
}

// --- Light round the wheel

/// Draws the background of the screen with the wheel: the dark background of the menus, lit by the wheel.
QImage makeBackground(const Wheel& wheel) {
    QImage image = drawPicture(backgroundPictures(), "back/night.jpg").convertToFormat(QImage::Format_RGB32);
    const QPointF middle(image.width() * 0.5, image.height() * 0.43);
    QPainter painter(&image);

    QRadialGradient light(middle, image.height() * 0.56);
    QColor lightColour(wheel.background);
    for (auto [position, opacity] : {std::pair{0.0, 0.85}, {0.45, 0.62}, {0.75, 0.30}, {1.0, 0.0}}) {
        lightColour.setAlphaF(float(opacity));
        light.setColorAt(position, lightColour);
    }
    painter.fillRect(image.rect(), light);

    // Beams of light reach from the wheel into the corners. There is a beam for each gap between segments.
    painter.setRenderHint(QPainter::Antialiasing);
    painter.setCompositionMode(QPainter::CompositionMode_Screen);
    QRadialGradient beamLight(middle, image.height() * 0.62);
    beamLight.setColorAt(0.2, QColor(255, 226, 170, 34));
    beamLight.setColorAt(1, QColor(255, 226, 170, 0));
    for (int i = 0; i < prizeSegments; ++i) {
        const float gap = i + 0.5f, halfWidth = 0.22f;
        Path beam(middle);
        beam.lineTo(middle + segmentDirection(gap - halfWidth, prizeSegments) * image.height());
        beam.lineTo(middle + segmentDirection(gap + halfWidth, prizeSegments) * image.height());
        painter.fillPath(beam, beamLight);
    }
    return image;
}

/// Draws the image that covers the face when the wheel has stopped. It darkens all segments except the
/// segment under the pointer.
QImage makeWinnerMask(int segmentCount) {
    constexpr int size = 460; // half the size is enough, because the image is soft
    QImage image(size, size, QImage::Format_ARGB32_Premultiplied);
    image.fill(Qt::transparent);
    QPainter painter(&image);
    painter.setRenderHint(QPainter::Antialiasing);
    painter.translate(size / 2.0, size / 2.0);
    painter.scale(size / 2.0 - 1, size / 2.0 - 1);

    const float segmentAngle = 360.0f / float(segmentCount);
    const Path face = circle(0, 0, 1);
    Path winner(QPointF(0, 0));
    winner.arcTo(-1, -1, 2, 2, 90 - segmentAngle / 2, segmentAngle);
    winner.closeSubpath();

    painter.fillPath(face, QColor(16, 4, 16, 150));
    painter.setCompositionMode(QPainter::CompositionMode_DestinationOut); // cuts the segment out
    painter.fillPath(winner, Qt::white);

    // Narrower and brighter lines on top of each other give the segment a glowing edge.
    painter.setCompositionMode(QPainter::CompositionMode_SourceOver);
    for (int width = 8; width > 0; --width) {
        const QColor light(255, 222, 120, 12 + 9 * (8 - width));
        painter.strokePath(winner, QPen(light, width * 0.014, Qt::SolidLine, Qt::RoundCap, Qt::RoundJoin));
    }
    painter.setCompositionMode(QPainter::CompositionMode_DestinationIn); // cuts off the light beyond the face
    painter.fillPath(face, Qt::white);
    return image;
}

/// Draws a beam of light that shines outwards from the wheel. In the image, the beam points up.
QImage makeBeam() {
    constexpr int width = 200, height = 260;
    FloatImage opacity(width, height);
    opacity.fill([&](int x, int y) {
        const float distance = 1 - (y + 0.5f) / height; // 0 at the wheel, 1 at the end of the beam
        const float halfWidth = mix(0.45f, 1, distance);
        const float fromMiddle = std::abs((x + 0.5f) / width * 2 - 1) / halfWidth;
        return 0.8f * smoothstep(1, 0.2f, fromMiddle) * std::pow(1 - distance, 1.2f);
    });
    return singleColourImage(opacity, 0xffd27a);
}

} // namespace

Pictures wheelPictures() {
    Pictures all{
        {"wheel/pointer.png", makePointer},
        {"wheel/win.png", [] { return makeWinnerMask(prizeSegments); }},
        {"wheel/win-hot.png", [] { return makeWinnerMask(hotSegments); }},
        {"wheel/face-hot.png", makeHotFace},
        {"wheel/beam.png", makeBeam},
        {"wheel/clover.png", makeClover},
        {"wheel/bulb-on.png", [] { return makeBulb(Bulb::On); }},
        {"wheel/bulb-off.png", [] { return makeBulb(Bulb::Off); }},
    };
    for (const HotColour& colour : hotColours())
        all.push_back({QString("wheel/token-%1.png").arg(colour.name), [&] { return makeHotToken(colour); }});
    for (const Wheel& wheel : wheels) {
        if (wheel.hasPrizeFace)
            all.push_back(
                {QString("wheel/face-%1.png").arg(wheel.name), [&] { return makePrizeFace(wheel); }});
        all.push_back({QString("wheel/rim-%1.png").arg(wheel.name), [&] { return makeRim(wheel); }});
        all.push_back({QString("wheel/room-%1.jpg").arg(wheel.name), [&] { return makeBackground(wheel); }});
        all.push_back({QString("wheel/hub-%1.png").arg(wheel.name), [&] { return makeHub(wheel); }});
    }
    return all;
}
