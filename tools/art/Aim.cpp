// Draws the images that help players to aim, such as the arrow behind the striker.
#include "Art.h"
#include "Relief.h"
#include "Shapes.h"

namespace {

// Returns the brightness of a neon tube with a halo, `distance` pixels from its centre line.
float neon(float distance, float width, float halo) {
    float core = smoothstep(width + 0.7f, width - 0.7f, std::abs(distance));
    return std::min(1.0f, core + 0.55f * std::exp(-std::abs(distance) / halo) * (1 - core));
}

// Draws a glowing shape. `light` returns the brightness of each pixel. Bright pixels are nearly white, and
// dim pixels have the colour `rgb`.
QImage glowing(int w, int h, uint32_t rgb, const std::function<float(float, float)>& light) {
    QImage picture(w, h, QImage::Format_ARGB32);
    Vec3 tint = colour(rgb);
    for (int y = 0; y < h; ++y)
        for (int x = 0; x < w; ++x) {
            float l = light(x + 0.5f, y + 0.5f);
            Vec3 c = mix(tint, {1, 1, 1}, 0.75f * smoothstep(0.6f, 1.0f, l));
            auto byte = [](float v) { return int(linearToSrgb(v) * 255 + 0.5f); };
            picture.setPixel(x, y, qRgba(byte(c.x), byte(c.y), byte(c.z), int(clamp01(l) * 255 + 0.5f)));
        }
    return picture;
}

// Draws the ring round a striker that is ready to shoot. The ring's diameter is 3/4 of the image's width.
QImage makeReadyRing(uint32_t rgb) {
    const int size = 224;
    const float c = size / 2.0f, r = size * 0.375f;
    return glowing(size, size, rgb, [&](float x, float y) {
        float d = std::hypot(x - c, y - c);
        return neon(d - r, 2.6f, d > r ? 8.0f : 5.0f) * smoothstep(c, c - 14, d);
    });
}

// Draws the circle that shows the power of a shot while the "power aim" booster is active. The app enlarges
// the circle for stronger shots.
QImage makePowerCircle(uint32_t rgb) {
    const int size = 480;
    const float c = size / 2.0f, r = c - 12;
    return glowing(size, size, rgb, [&](float x, float y) {
        float d = std::hypot(x - c, y - c), a = std::atan2(y - c, x - c);
        float fill = d < r ? 0.10f + 0.20f * std::pow(d / r, 3.0f) : 0;
        float tick = std::abs(std::remainder(a, float(M_PI) / 24)) * d;
        float ticks =
            smoothstep(1.8f, 0.8f, tick) * smoothstep(r - 20, r - 18, d) * smoothstep(r - 7, r - 9, d) * 0.6f;
        return std::max({fill, ticks, neon(d - r, 2.2f, 4) * smoothstep(c, c - 6, d)});
    });
}

// Draws a light shape with a dark outline, so that it is visible on pale wood and on the board's printed
// lines.
QImage edged(int w, int h, const Path& shape, uint32_t rgb, float edge) {
    Relief relief(w, h, 4);
    const Material dark{.colour = colour(0x2a1206), .gloss = 0};
    relief.addLayer(stroked(shape, 2 * edge), {}, dark);
    relief.addLayer(shape, {.bevel = 9, .bevelHeight = 4},
                    {.colour = colour(rgb), .gloss = 0.7f, .glow = 0.3f});
    return relief.render({.shadow = 0, .ambientOcclusion = 0, .dithering = false});
}

// Draws the circle that shows the power of a shot. The circle darkens the wood slightly, so that the white
// aim line stands out.
QImage makeShadedCircle() {
    const int size = 480;
    const float c = size / 2.0f, r = c - 12;
    FloatImage shade(size, size);
    shade.fill([&](int x, int y) {
        float d = std::hypot(x + 0.5f - c, y + 0.5f - c);
        return std::max(d < r ? 0.08f + 0.16f * std::pow(d / r, 3.0f) : 0,
                        0.55f * smoothstep(7.5f, 6, std::abs(d - r)));
    });
    QImage picture = singleColourImage(shade, 0x2a1206).convertToFormat(QImage::Format_ARGB32_Premultiplied);
    QPainter painter(&picture);
    painter.setRenderHint(QPainter::Antialiasing);
    painter.fillPath(ring(c, c, r, 6), QColor(0xfff1cf));
    return picture;
}

// Draws the arrow behind the striker, which points in the direction of the shot. The arrow's end fades out.
QImage makeArrow(uint32_t rgb) {
    const int w = 128, h = 256;
    Path path;
    path.moveTo(64, 8);
    path.cubicTo(78, 34, 98, 62, 119, 84);
    path.cubicTo(104, 80, 94, 78, 85, 78);
    path.lineTo(76, 250);
    path.lineTo(52, 250);
    path.lineTo(43, 78);
    path.cubicTo(34, 78, 24, 80, 9, 84);
    path.cubicTo(30, 62, 50, 34, 64, 8);
    QImage picture = edged(w, h, path, rgb, 6).convertToFormat(QImage::Format_ARGB32_Premultiplied);
    QPainter painter(&picture);
    painter.setCompositionMode(QPainter::CompositionMode_DestinationIn);
    QLinearGradient fade(0, 0, 0, h);
    fade.setColorAt(0.7, Qt::black);
    fade.setColorAt(1, Qt::transparent);
    painter.fillRect(picture.rect(), fade);
    return picture;
}

// Draws a single dot of a dotted aim line.
QImage makeDot(uint32_t rgb) { return edged(64, 64, circle(32, 32, 20), rgb, 9); }

// Draws the end of an aim line that hits no token: an arrow head that points up.
QImage makeTip() {
    Path path(QPointF(48, 12));
    path.lineTo(82, 82);
    path.quadTo(48, 60, 14, 82);
    path.closeSubpath();
    return edged(96, 96, path, 0xffffff, 7);
}

// Draws a ring that shows the striker's position when it touches the first token.
QImage makeGhost() { return edged(160, 160, ring(80, 80, 70, 8), 0xffffff, 5); }

// Draws the star that marks the point where the striker touches a token.
QImage makeSpark() {
    return edged(96, 96, QTransform::fromTranslate(48, 48).map(star(4, 41, 16)), 0xffd23c, 6);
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
        {"aim/tip.png", makeTip},
        {"aim/ghost.png", makeGhost},
        {"aim/spark.png", makeSpark},
    };
}
