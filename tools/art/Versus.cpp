// Draws the images that the app shows while it searches for an opponent: the letters "VS", and a column of
// faces.
#include "Art.h"
#include "Relief.h"
#include "Shapes.h"

namespace {

/// A heavy, slanted letter in enamel, with golden rims.
struct Letter {
    const char* file;
    QList<QPointF> outline; ///< in a square of 100 x 100
    uint32_t top, bottom;
};

const Letter letters[] = {
    {"versus/v.png",
     {{-2, 0}, {31, 0}, {51, 60}, {69, 0}, {102, 0}, {68, 100}, {34, 100}},
     0x5aa2ff,
     0x12378f},
    {"versus/s.png",
     {{96, 0},
      {20, 0},
      {2, 18},
      {2, 43},
      {17, 59},
      {66, 59},
      {66, 75},
      {5, 75},
      {2, 100},
      {78, 100},
      {97, 82},
      {97, 56},
      {82, 40},
      {34, 40},
      {34, 25},
      {94, 25}},
     0xff7a6a,
     0x96101c},
};

QImage makeLetter(const Letter& letter) {
    constexpr int wide = 560, tall = 520;
    constexpr float rim = 30, line = 10;
    Path shape;
    shape.addPolygon(QPolygonF(letter.outline));
    shape.closeSubpath();
    auto place =
        QTransform().translate(wide / 2.0, tall / 2.0).shear(-0.2, 0).scale(3.7, 3.9).translate(-50, -50);
    shape = place.map(shape);
    Relief relief(wide, tall, 2);
    relief.addLayer(stroked(shape, 2 * rim), {.bevel = 6, .bevelHeight = 5},
                    {.colour = colour(0x2a1206), .gloss = 0.8f, .glow = 0.04f});
    relief.addLayer(relief.mask(stroked(shape, 2 * rim - 14)),
                    {.thickness = 2, .bevel = 13, .bevelHeight = 11}, [](float, float y) {
                        return Material{.colour =
                                            mix(colour(0xffe9a6), colour(0xd98a24), smoothstep(60, 460, y)),
                                        .gloss = 0.8f,
                                        .metal = 0.5f,
                                        .glow = 0.2f};
                    });
    relief.addLayer(stroked(shape, line), {.bevel = 3, .bevelHeight = 3},
                    {.colour = colour(0x5a2a0a), .gloss = 0.6f});
    FloatImage face = relief.mask(shape);
    relief.addLayer(face, {.thickness = 1, .bevel = 12, .bevelHeight = 9}, [&](float, float y) {
        return Material{.colour = mix(colour(letter.top), colour(letter.bottom), smoothstep(80, 430, y)),
                        .gloss = 0.95f,
                        .metal = 0.1f,
                        .glow = 0.16f};
    });
    return relief.render({.shadow = 0.4f,
                          .shadowLength = 14,
                          .ambientOcclusion = 0.4f,
                          .reflections = 1.5f,
                          .dithering = false});
}

/// Draws a column of faces with vertical motion blur. The lower end continues at the upper end, so the image
/// can be repeated.
QImage makeRollingFaces() {
    constexpr int size = 256, pitch = 288;
    const char* const faces[] = {"tiger", "aisha", "fox",  "leo", "panda",
                                 "mei",   "lion",  "omar", "cat", "zuri"};
    constexpr int count = std::size(faces), tall = count * pitch;
    QImage still(size, tall, QImage::Format_RGB32);
    still.fill(0x0b1430);
    QPainter painter(&still);
    for (int i = 0; i < count; ++i)
        painter.drawImage(0, i * pitch + (pitch - size) / 2,
                          drawPicture(avatarPictures(), QString("avatars/%1.png").arg(faces[i])));
    painter.end();

    std::vector<Vec3> light(size_t(size) * tall);
    for (int y = 0; y < tall; ++y)
        for (int x = 0; x < size; ++x) light[size_t(y) * size + x] = colour(still.pixel(x, y) & 0xffffff);
    constexpr int reach = pitch / 8, seen = 2 * reach + 1;
    QImage rolling(size, tall, QImage::Format_RGB32);
    parallelFor(tall, [&](int y) {
        auto* to = reinterpret_cast<QRgb*>(rolling.scanLine(y));
        for (int x = 0; x < size; ++x) {
            Vec3 sum;
            for (int step = -reach; step <= reach; ++step)
                sum = sum + light[size_t((y + step + tall) % tall) * size + x];
            auto part = [](float v) { return int(std::lround(255 * linearToSrgb(v / seen))); };
            to[x] = qRgb(part(sum.x), part(sum.y), part(sum.z));
        }
    });
    return rolling;
}

/// Draws the dust that rises when a board falls on the cloth.
QImage makeDust() {
    constexpr int size = 240;
    FloatImage puff(size, size);
    puff.fill([](int x, int y) {
        float dx = 2.0f * float(x) / size - 1, dy = 2.0f * float(y) / size - 1;
        float ragged = 0.35f * layeredNoise(float(x) / 38, float(y) / 38, 4, 7);
        return 0.55f * smoothstep(1, 0.1f, std::hypot(dx, dy) + ragged);
    });
    return singleColourImage(puff, 0xd9e8d6);
}

} // namespace

Pictures versusPictures() {
    Pictures all{{"versus/faces.jpg", makeRollingFaces}, {"versus/dust.png", makeDust}};
    for (const Letter& letter : letters)
        all.push_back({letter.file, [&letter] { return makeLetter(letter); }});
    return all;
}
