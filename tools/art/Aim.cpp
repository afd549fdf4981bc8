// Draws the images that help players to aim, such as the arrow behind the striker.
#include "Art.h"
#include "Relief.h"
#include "Shapes.h"

namespace {

constexpr int samplesPerPixel = 4; // in each direction

struct NeonTube {
    float halfWidth;
    float haloWidth;
};
// Returns the brightness of a neon tube, `distance` pixels from its centre line.
float neonBrightness(float distance, const NeonTube& tube) {
    distance = std::abs(distance);
    const float core = smoothstep(tube.halfWidth + 0.7f, tube.halfWidth - 0.7f, distance);
    const float halo = 0.55f * std::exp(-distance / tube.haloWidth) * (1 - core);
    return std::min(1.0f, core + halo);
}

// Draws a square image of a glowing shape. `brightnessAt` returns the brightness of each pixel. Bright pixels
// are nearly white, and dim pixels have the colour `rgb`.
QImage glowingImage(int size, uint32_t rgb, const std::function<float(float x, float y)>& brightnessAt) {
    QImage image(size, size, QImage::Format_ARGB32);
    for (int y = 0; y < size; ++y)
        for (int x = 0; x < size; ++x) {
            const float brightness = brightnessAt(x + 0.5f, y + 0.5f);
            const Vec3 c = mix(colour(rgb), {1, 1, 1}, 0.75f * smoothstep(0.6f, 1.0f, brightness));
            const int alpha = int(clamp01(brightness) * 255 + 0.5f);
            image.setPixel(x, y, qRgba(toByte(c.x), toByte(c.y), toByte(c.z), alpha));
        }
    return image;
}

// Draws the ring round a striker that is ready to shoot. The ring's diameter is 3/4 of the image's width.
QImage makeReadyRing(uint32_t rgb) {
    constexpr int size = 224;
    constexpr float middle = size / 2.0f, ringRadius = size * 0.375f;
    return glowingImage(size, rgb, [](float x, float y) {
        const float radius = std::hypot(x - middle, y - middle);
        const float haloWidth = radius > ringRadius ? 8 : 5;
        const float fadeOut = smoothstep(middle, middle - 14, radius); // before the image's edge
        return neonBrightness(radius - ringRadius, {.halfWidth = 2.6f, .haloWidth = haloWidth}) * fadeOut;
    });
}

// Draws the circle that shows the power of a shot while the "power aim" booster is active. The app enlarges
// the circle for stronger shots.
QImage makePowerCircle(uint32_t rgb) {
    constexpr int size = 480;
    constexpr float middle = size / 2.0f, ringRadius = middle - 12;
    return glowingImage(size, rgb, [](float x, float y) {
        const float radius = std::hypot(x - middle, y - middle), angle = std::atan2(y - middle, x - middle);
        const float area = radius < ringRadius ? 0.10f + 0.20f * std::pow(radius / ringRadius, 3.0f) : 0;

        // 48 short lines inside the ring, as on a dial.
        const float distanceToLine = std::abs(std::remainder(angle, float(M_PI) / 24)) * radius;
        const float lines = smoothstep(1.8f, 0.8f, distanceToLine) *
                            smoothstep(ringRadius - 20, ringRadius - 18, radius) *
                            smoothstep(ringRadius - 7, ringRadius - 9, radius) * 0.6f;

        const float fadeOut = smoothstep(middle, middle - 6, radius); // before the image's edge
        const float ring = neonBrightness(radius - ringRadius, {.halfWidth = 2.2f, .haloWidth = 4}) * fadeOut;
        return std::max({area, lines, ring});
    });
}

struct OutlinedShape {
    int width, height; // size of the image
    Path path;
    uint32_t rgb;
    float outlineWidth;
};
// Draws a light shape with a dark outline, so that it is visible on pale wood and on the board's printed
// lines.
QImage drawOutlined(const OutlinedShape& shape) {
    Relief relief(shape.width, shape.height, samplesPerPixel);
    relief.addLayer(stroked(shape.path, 2 * shape.outlineWidth), {},
                    {.colour = colour(0x2a1206), .gloss = 0});
    relief.addLayer(shape.path, {.bevel = 9, .bevelHeight = 4},
                    {.colour = colour(shape.rgb), .gloss = 0.7f, .glow = 0.3f});
    return relief.render({.shadow = 0, .ambientOcclusion = 0, .dithering = false});
}

// Draws the circle that shows the power of a shot. The circle darkens the wood slightly, so that the white
// aim line stands out.
QImage makeShadedCircle() {
    constexpr int size = 480;
    constexpr float middle = size / 2.0f, ringRadius = middle - 12;
    FloatImage darkness(size, size);
    darkness.fill([](int x, int y) {
        const float radius = std::hypot(x + 0.5f - middle, y + 0.5f - middle);
        const float area = radius < ringRadius ? 0.08f + 0.16f * std::pow(radius / ringRadius, 3.0f) : 0;
        const float ringOutline = 0.55f * smoothstep(7.5f, 6, std::abs(radius - ringRadius));
        return std::max(area, ringOutline);
    });
    QImage image = singleColourImage(darkness, 0x2a1206).convertToFormat(QImage::Format_ARGB32_Premultiplied);
    QPainter painter(&image);
    painter.setRenderHint(QPainter::Antialiasing);
    painter.fillPath(ring(middle, middle, ringRadius, 6), QColor(0xfff1cf));
    return image;
}

// Draws the arrow behind the striker, which points in the direction of the shot. The arrow's end fades out.
QImage makeArrow(uint32_t rgb) {
    constexpr int width = 128, height = 256;
    Path arrow({64, 8}); // the tip
    arrow.cubicTo(78, 34, 98, 62, 119, 84);
    arrow.cubicTo(104, 80, 94, 78, 85, 78);
    arrow.lineTo(76, 250);
    arrow.lineTo(52, 250);
    arrow.lineTo(43, 78);
    arrow.cubicTo(34, 78, 24, 80, 9, 84);
    arrow.cubicTo(30, 62, 50, 34, 64, 8);
    QImage image =
        drawOutlined({.width = width, .height = height, .path = arrow, .rgb = rgb, .outlineWidth = 6})
            .convertToFormat(QImage::Format_ARGB32_Premultiplied);

    QLinearGradient fadeOut(0, 0, 0, height);
    fadeOut.setColorAt(0.7, Qt::black);
    fadeOut.setColorAt(1, Qt::transparent);
    QPainter painter(&image);
    painter.setCompositionMode(QPainter::CompositionMode_DestinationIn); // multiplies the opacities
    painter.fillRect(image.rect(), fadeOut);
    return image;
}

// Draws a single dot of a dotted aim line.
QImage makeDot(uint32_t rgb) {
    return drawOutlined(
        {.width = 64, .height = 64, .path = circle(32, 32, 20), .rgb = rgb, .outlineWidth = 9});
}

// Draws the end of an aim line that hits no token: an arrow head that points up.
QImage makeArrowHead() {
    Path arrowHead({48, 12});
    arrowHead.lineTo(82, 82);
    arrowHead.quadTo(48, 60, 14, 82);
    arrowHead.closeSubpath();
    return drawOutlined({.width = 96, .height = 96, .path = arrowHead, .rgb = 0xffffff, .outlineWidth = 7});
}

// Draws a ring that shows the striker's position when it touches the first token.
QImage makeStrikerOutline() {
    return drawOutlined(
        {.width = 160, .height = 160, .path = ring(80, 80, 70, 8), .rgb = 0xffffff, .outlineWidth = 5});
}

// Draws the star that marks the point where the striker touches a token.
QImage makeContactStar() {
    return drawOutlined({.width = 96,
                         .height = 96,
                         .path = moved(star(4, 41, 16), 48, 48),
                         .rgb = 0xffd23c,
                         .outlineWidth = 6});
}

} // namespace

Pictures aimPictures() {
    return {
        {"aim/ready.png", [] { return makeReadyRing(0x58e08a); }},
        {"aim/ready-power.png", [] { return makeReadyRing(0xffb52e); }},
        {"aim/ready-blocked.png", [] { return makeReadyRing(0xff4a3d); }},
        {"aim/power.png", makeShadedCircle},
        {"aim/power-aim.png", [] { return makePowerCircle(0xffb52e); }},
        {"aim/arrow-1.png", [] { return makeArrow(0x4fd37c); }},
        {"aim/arrow-2.png", [] { return makeArrow(0xf6d13f); }},
        {"aim/arrow-3.png", [] { return makeArrow(0xff9a2e); }},
        {"aim/arrow-4.png", [] { return makeArrow(0xf2403a); }},
        {"aim/dot.png", [] { return makeDot(0xffffff); }},
        {"aim/dot-power.png", [] { return makeDot(0xffb52e); }},
        {"aim/tip.png", makeArrowHead},
        {"aim/ghost.png", makeStrikerOutline},
        {"aim/spark.png", makeContactStar},
    };
}
