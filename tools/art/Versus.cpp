// Draws the images that the app shows while it searches for an opponent: the letters "VS", and a column of
// faces.
#include "Art.h"
#include "Relief.h"
#include "Shapes.h"

namespace {

constexpr int samplesPerPixel = 2; // in each direction

/// A heavy, slanted letter in enamel, with a golden rim.
struct Letter {
    const char* file;
    QList<QPointF> outline; ///< in a square of 100 x 100
    uint32_t topColour, bottomColour;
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
    constexpr int width = 560, height = 520;
    Path outline;
    outline.addPolygon(QPolygonF(letter.outline));
    outline.closeSubpath();
    const QTransform toPixels =
        QTransform().translate(width / 2.0, height / 2.0).shear(-0.2, 0).scale(3.7, 3.9).translate(-50, -50);
    const Path face = toPixels.map(outline);

    // Each layer is narrower than the layer below it, so that the lower layers form rims round the face.
    Relief relief(width, height, samplesPerPixel);
    constexpr float darkRimWidth = 30, goldenRimWidth = 23;
    relief.addLayer(stroked(face, 2 * darkRimWidth), {.bevel = 6, .bevelHeight = 5},
                    {.colour = colour(0x2a1206), .gloss = 0.8f, .glow = 0.04f});
    relief.addLayer(relief.mask(stroked(face, 2 * goldenRimWidth)),
                    {.thickness = 2, .bevel = 13, .bevelHeight = 11}, [](float, float y) {
                        const Vec3 gold = mix(colour(0xffe9a6), colour(0xd98a24), smoothstep(60, 460, y));
                        return Material{.colour = gold, .gloss = 0.8f, .metal = 0.5f, .glow = 0.2f};
                    });
    constexpr float grooveWidth = 10;
    relief.addLayer(stroked(face, grooveWidth), {.bevel = 3, .bevelHeight = 3},
                    {.colour = colour(0x5a2a0a), .gloss = 0.6f});
    relief.addLayer(relief.mask(face), {.thickness = 1, .bevel = 12, .bevelHeight = 9}, [&](float, float y) {
        const Vec3 enamel =
            mix(colour(letter.topColour), colour(letter.bottomColour), smoothstep(80, 430, y));
        return Material{.colour = enamel, .gloss = 0.95f, .metal = 0.1f, .glow = 0.16f};
    });
    return relief.render({.shadow = 0.4f,
                          .shadowLength = 14,
                          .ambientOcclusion = 0.4f,
                          .reflections = 1.5f,
                          .dithering = false});
}

/// Returns an image with vertical motion blur: each pixel is the average of the `reach` pixels above and
/// below. The blur continues at the opposite end of the image.
QImage blurredVertically(const QImage& image, int reach) {
    const int width = image.width(), height = image.height();
    std::vector<Vec3> light(size_t(width) * height);
    for (int y = 0; y < height; ++y)
        for (int x = 0; x < width; ++x) light[size_t(y) * width + x] = colour(image.pixel(x, y) & 0xffffff);

    QImage blurred(width, height, QImage::Format_RGB32);
    parallelFor(height, [&](int y) {
        auto* row = reinterpret_cast<QRgb*>(blurred.scanLine(y));
        for (int x = 0; x < width; ++x) {
            Vec3 sum;
            for (int offset = -reach; offset <= reach; ++offset)
                sum = sum + light[size_t((y + offset + height) % height) * width + x];
            auto averageByte = [&](float v) {
                return int(std::lround(255 * linearToSrgb(v / (2 * reach + 1))));
            };
            row[x] = qRgb(averageByte(sum.x), averageByte(sum.y), averageByte(sum.z));
        }
    });
    return blurred;
}

/// Draws a column of faces with vertical motion blur. The lower end continues at the upper end, so the image
/// can be repeated.
QImage makeRollingFaces() {
    const char* const faces[] = {"tiger", "aisha", "fox",  "leo", "panda",
                                 "mei",   "lion",  "omar", "cat", "zuri"};
    constexpr int faceSize = 256, distance = 288; // `distance` is from one face to the next
    constexpr int count = std::size(faces);
    QImage column(faceSize, count * distance, QImage::Format_RGB32);
    column.fill(0x0b1430);
    QPainter painter(&column);
    for (int i = 0; i < count; ++i)
        painter.drawImage(0, i * distance + (distance - faceSize) / 2,
                          drawPicture(avatarPictures(), QString("avatars/%1.png").arg(faces[i])));
    painter.end();
    return blurredVertically(column, distance / 8);
}

/// Draws the dust that rises when a board falls on the cloth.
QImage makeDust() {
    constexpr int size = 240;
    FloatImage opacity(size, size);
    opacity.fill([](int x, int y) {
        const float radius = std::hypot(2.0f * float(x) / size - 1, 2.0f * float(y) / size - 1);
        const float raggedness = 0.35f * layeredNoise(float(x) / 38, float(y) / 38, 4, 7);
        return 0.55f * smoothstep(1, 0.1f, radius + raggedness);
    });
    return singleColourImage(opacity, 0xd9e8d6);
}

} // namespace

Pictures versusPictures() {
    Pictures all{{"versus/faces.jpg", makeRollingFaces}, {"versus/dust.png", makeDust}};
    for (const Letter& letter : letters)
        all.push_back({letter.file, [&letter] { return makeLetter(letter); }});
    return all;
}
