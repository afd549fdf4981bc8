// What shows the player's aim: the ring round a ready striker, the power circle, arrow and dots.
#include "Art.h"
#include "Relief.h"
#include "Shapes.h"

namespace {

// A light line with a halo, as a neon tube: `distance` from the line in pixels.
float neon(float distance, float width, float halo) {
    float core = smoothstep(width + 0.7f, width - 0.7f, std::abs(distance));
    return std::min(1.0f, core + 0.55f * std::exp(-std::abs(distance) / halo) * (1 - core));
}

// White towards the middle of the tube, coloured in its halo.
QImage glowing(int w, int h, uint32_t rgb, const std::function<float(float, float)>& light) {
    QImage picture(w, h, QImage::Format_ARGB32);
    Vec3 tint = colour(rgb);
    for (int y = 0; y < h; ++y)
        for (int x = 0; x < w; ++x) {
            float l = light(x + 0.5f, y + 0.5f);
            Vec3 c = mix(tint, {1, 1, 1}, 0.75f * smoothstep(0.6f, 1.0f, l));
            auto byte = [](float v) { return int(toScreen(v) * 255 + 0.5f); };
            picture.setPixel(x, y, qRgba(byte(c.x), byte(c.y), byte(c.z), int(clamp01(l) * 255 + 0.5f)));
        }
    return picture;
}

// The ring's line is 3/4 of the picture wide.
QImage makeReadyRing(uint32_t rgb) {
    const int size = 224;
    const float c = size / 2.0f, r = size * 0.375f;
    return glowing(size, size, rgb, [&](float x, float y) {
        float d = std::hypot(x - c, y - c);
        return neon(d - r, 2.6f, d > r ? 8.0f : 5.0f) * smoothstep(c, c - 14, d);
    });
}

// Fills its picture; grows with the pull.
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

// Points up; the shaft fades towards the striker.
QImage makeArrow(uint32_t rgb) {
    const int w = 96, h = 256;
    Relief relief(w, h, 4);
    QPainterPath path;
    path.moveTo(48, 8);
    path.cubicTo(58, 30, 70, 46, 86, 64);
    path.cubicTo(74, 62, 66, 60, 60, 61);
    path.cubicTo(61, 120, 58, 190, 54, 250);
    path.lineTo(42, 250);
    path.cubicTo(38, 190, 35, 120, 36, 61);
    path.cubicTo(30, 60, 22, 62, 10, 64);
    path.cubicTo(26, 46, 38, 30, 48, 8);
    Material m{colour(rgb), 0.8f, 0, 0.25f};
    relief.lay(path, {.bevel = 9, .bevelHeight = 5}, m);
    QImage body = relief.lit({.shadow = 0, .crease = 0});
    Map shape = relief.cover(path).resized(w, h), halo = shape.blurred(3.0f);
    QImage shadow = stencil(halo.each([](float v, int, int) { return v * 0.6f; }), 0x1a0b04);
    QImage picture(w, h, QImage::Format_ARGB32_Premultiplied);
    picture.fill(Qt::transparent);
    QPainter painter(&picture);
    painter.drawImage(1, 3, shadow);
    painter.drawImage(0, 0, body);
    painter.setCompositionMode(QPainter::CompositionMode_DestinationIn);
    QLinearGradient fade(0, 0, 0, h);
    fade.setColorAt(0, Qt::black);
    fade.setColorAt(0.45, Qt::black);
    fade.setColorAt(1, Qt::transparent);
    painter.fillRect(picture.rect(), fade);
    return picture;
}

// One dot of the aim line; a column of them is tiled.
QImage makeDot(uint32_t rgb) {
    const int size = 32;
    return glowing(size, size, rgb, [&](float x, float y) {
        float d = std::hypot(x - size / 2.0f, y - size / 2.0f);
        return std::max(smoothstep(6.0f, 4.6f, d),
                        0.4f * std::exp(-std::max(0.0f, d - 5) / 2.4f) * smoothstep(16, 11, d));
    });
}

// Where the striker will touch: an open circle that shows the board through it.
QImage makeGhost() {
    const int size = 160;
    const float c = size / 2.0f, r = c - 5;
    return glowing(size, size, 0xffffff, [&](float x, float y) {
        float d = std::hypot(x - c, y - c);
        return std::max(neon(d - r, 1.8f, 1.6f) * 0.95f * smoothstep(c, c - 3, d), d < r ? 0.16f : 0);
    });
}

} // namespace

Pictures aimPictures() {
    return {
        {"aim/ready.png", [] { return makeReadyRing(0x58e08a); }},
        {"aim/ready-power.png", [] { return makeReadyRing(0xffb52e); }},
        {"aim/ready-blocked.png", [] { return makeReadyRing(0xff4a3d); }},
        {"aim/power.png", [] { return makePowerCircle(0xfff1cf); }},
        {"aim/power-aim.png", [] { return makePowerCircle(0xffb52e); }},
        {"aim/arrow-1.png", [] { return makeArrow(0x4fd37c); }},
        {"aim/arrow-2.png", [] { return makeArrow(0xf6d13f); }},
        {"aim/arrow-3.png", [] { return makeArrow(0xff9a2e); }},
        {"aim/arrow-4.png", [] { return makeArrow(0xf2403a); }},
        {"aim/dot.png", [] { return makeDot(0xffffff); }},
        {"aim/dot-power.png", [] { return makeDot(0xffb52e); }},
        {"aim/ghost.png", makeGhost},
    };
}
