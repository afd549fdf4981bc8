// Draws the frames that players can win or buy for their portraits. The image is 2 units wide, and the
// portrait has the radius 0.70.
//
// The app shows the remaining time of a turn in the groove between the radii 0.74 and 0.86.
#include "Collection.h"
#include "Gem.h"
#include "Relief.h"
#include "Shapes.h"

namespace {

constexpr int size = 320;
constexpr uint32_t gold = 0xeebb58, paleGold = 0xffe09a, silver = 0xd5deea, copper = 0xd88a58;

// Returns the distance from the middle to the edge of the image in this direction, but not more than `most`.
float room(float degrees, float most) {
    float a = degrees * float(M_PI) / 180;
    return std::min(most, 0.985f / std::max(std::abs(std::cos(a)), std::abs(std::sin(a))));
}

class Frame {
public:
    using Paint = std::function<Material(float x, float y)>;

    Frame(uint32_t groove, uint32_t outer, uint32_t inner)
        : relief(size, size, 4), light(size, size, QImage::Format_ARGB32_Premultiplied) {
        light.fill(Qt::transparent);
        lay(ring(0, 0, 0.80f, 0.22f), {}, [=](float x, float y) {
            return Material{.colour = colour(groove) * (0.8f + 0.5f * smoothstep(0.6f, -0.6f, x + y)),
                            .gloss = 0.6f};
        });
        if (outer) metal(ring(0, 0, 0.885f, 0.055f), outer, 3);
        if (inner) metal(ring(0, 0, 0.715f, 0.050f), inner, 3);
    }

    void lay(const Path& path, const Profile& rise, const Paint& paint) {
        relief.addLayer(relief.mask(place.map(path)), rise, [&](float px, float py) {
            return paint(px / (size / 2.0f) - 1, py / (size / 2.0f) - 1);
        });
    }
    void metal(const Path& path, uint32_t rgb, float height = 2.5f) {
        lay(path, {.thickness = 1.5f, .bevel = 3.5f, .bevelHeight = height}, [=](float, float) {
            return Material{.colour = colour(rgb), .gloss = 0.75f, .metal = 0.6f, .glow = 0.2f};
        });
    }
    void enamel(const Path& path, uint32_t rgb) {
        lay(path, {.thickness = 0.5f, .bevel = 2, .bevelHeight = 0.8f},
            [=](float, float) { return Material{.colour = colour(rgb), .gloss = 0.85f, .glow = 0.12f}; });
    }
    // Draws a bulging shape, for soft or polished materials.
    void dome(const Path& path, uint32_t rgb, float height = 5, float gloss = 0.8f) {
        lay(path, {.thickness = 1.2f, .dome = height},
            [=](float, float) { return Material{.colour = colour(rgb), .gloss = gloss, .glow = 0.12f}; });
    }
    void pearls(const Path& path, uint32_t rgb = 0xf8efe8) { dome(path, rgb, 5, 0.9f); }
    void gem(float x, float y, float r, uint32_t rgb, uint32_t setting = gold) {
        metal(circle(x, y, r * 1.28f), setting, 3);
        lay(circle(x, y, r), {.thickness = 0.5f}, [=](float px, float py) {
            return Material{
                .colour = gemColour((px - x) / r, (py - y) / r, colour(rgb)), .gloss = 0.4f, .glow = 0.40f};
        });
    }
    void gemAt(float degrees, float far, float r, uint32_t rgb, uint32_t setting = gold) {
        float a = degrees * float(M_PI) / 180;
        gem(far * std::cos(a), far * std::sin(a), r, rgb, setting);
    }
    // Draws a glowing tube.
    void tube(const Path& path, float width, uint32_t rgb) {
        lay(stroked(path, width), {.thickness = 1},
            [=](float, float) { return Material{.colour = colour(rgb), .gloss = 0.3f, .glow = 0.85f}; });
        lay(stroked(path, width * 0.38f), {}, [](float, float) {
            return Material{.colour = {1, 1, 1}, .gloss = 0.3f, .glow = 0.8f};
        });
        halo(stroked(path, width), rgb, 0.045f, 1.1f);
    }
    // Draws the light that a glowing shape throws on the background.
    void halo(const Path& path, uint32_t rgb, float wide, float strength) {
        FloatImage glow = relief.mask(place.map(path)).resized(size, size).blurred(wide * size / 2);
        glow.replaceEach([=](float v, int x, int y) { // the light fades out before the image's edge
            float edge = std::max(std::abs(x + 0.5f - size / 2), std::abs(y + 0.5f - size / 2)) / (size / 2);
            return std::min(1.0f, v * strength) * smoothstep(1.0f, 0.86f, edge);
        });
        QPainter(&light).drawImage(0, 0, singleColourImage(glow, rgb));
    }

    QImage picture() {
        QImage face = relief.render({.shadow = 0.6f,
                                     .shadowLength = 12,
                                     .ambientOcclusion = 0.6f,
                                     .occlusionWidth = 4,
                                     .reflections = 1.2f,
                                     .dithering = false});
        // Removes the glow in the middle of the frame, where it would cover the portrait.
        QPainter painter(&light);
        painter.setRenderHint(QPainter::Antialiasing);
        painter.setCompositionMode(QPainter::CompositionMode_DestinationOut);
        painter.fillPath(place.map(circle(0, 0, 0.69f)), Qt::black);
        painter.setCompositionMode(QPainter::CompositionMode_SourceOver);
        painter.drawImage(0, 0, face);
        painter.end();
        return light;
    }

private:
    const QTransform place = QTransform().translate(size / 2.0, size / 2.0).scale(size / 2.0, size / 2.0);
    Relief relief;
    QImage light;
};

// Angles of the four corners, clockwise from the lower right corner.
constexpr float corners[] = {45, 135, 225, 315};

QImage makeNeon() {
    Frame f(0x090b1e, 0, 0);
    f.metal(ring(0, 0, 0.885f, 0.085f), 0x39405c, 2);
    f.metal(ring(0, 0, 0.715f, 0.050f), 0x39405c, 2);
    f.tube(circle(0, 0, 0.880f), 0.040f, 0x28e4ff);
    f.tube(circle(0, 0, 0.712f), 0.026f, 0xff3cc8);
    for (float corner : corners) {
        Path bow;
        bow.arcMoveTo(-0.985, -0.985, 1.97, 1.97, -corner - 25);
        bow.arcTo(-0.985, -0.985, 1.97, 1.97, -corner - 25, 50);
        f.tube(bow, 0.034f, 0xff3cc8);
        f.tube(rotated(polygon({{1.045, -0.075}, {1.15, 0}, {1.045, 0.075}}), corner), 0.026f, 0x28e4ff);
    }
    for (int i = 0; i < 4; ++i)
        f.metal(rotated(roundedRect(0.845f, -0.035f, 0.09f, 0.07f, 0.015f), 90 * i), 0x8a94b4, 2);
    return f.picture();
}

// Draws a frame with a garland of marigolds. Each corner has a copper lotus with a flame.
QImage makeLambent() {
    Frame f(0x2a0f08, 0, copper);
    f.halo(ring(0, 0, 0.93f, 0.08f), 0xff8a1a, 0.06f, 0.9f);
    f.metal(ring(0, 0, 0.870f, 0.030f), paleGold, 2);
    for (int i = 0; i < 36; ++i) {
        uint32_t rgb = i % 2 ? 0xff8410 : 0xffc21c;
        f.dome(rotated(rotatedCopies(circle(0.031f, 0, 0.024f), 7).translated(0.925, 0), 10 * i), rgb, 4,
               0.3f);
        f.dome(rotated(circle(0.925f, 0, 0.022f), 10 * i), i % 2 ? 0xd85408 : 0xf09a08, 3, 0.3f);
    }
    for (float corner : corners) {
        auto fire = [&](float far, float width, uint32_t inner, uint32_t outer) {
            Path flame = petal(0.95f, far, width, 0.30f);
            f.lay(rotated(flame, corner), {.thickness = 1}, [=](float x, float y) {
                return Material{
                    .colour = mix(colour(inner), colour(outer), smoothstep(1.0f, far, std::hypot(x, y))),
                    .gloss = 0.2f,
                    .glow = 0.75f};
            });
        };
        f.halo(rotated(petal(0.98f, 1.30f, 0.10f), corner), 0xffa02a, 0.085f, 1.5f);
        for (float side : {-2.0f, 2.0f, -1.0f, 1.0f}) // the leaves behind the flame
            f.metal(rotated(moved(petal(0, 0.270f - 0.035f * std::abs(side), 0.058f, 0.55f), 0.91f, 0,
                                  {.degrees = side * 31}),
                            corner),
                    std::abs(side) > 1 ? 0xb8643a : copper, 3);
        fire(1.345f, 0.118f, 0xffb428, 0xf0480c);
        fire(1.235f, 0.078f, 0xffe468, 0xffa41c);
        fire(1.130f, 0.042f, 0xffffff, 0xfff0a0);
        f.metal(rotated(ellipse(0.945f, 0, 0.050f, 0.125f), corner), copper, 5);
        f.metal(rotated(ellipse(0.972f, 0, 0.020f, 0.098f), corner), 0xffd890, 2);
        f.gemAt(corner, 0.928f, 0.026f, 0xe8203c, paleGold);
    }
    return f.picture();
}

QImage makeShimmer() {
    Frame f(0x16283e, 0, silver);
    f.lay(ring(0, 0, 0.892f, 0.085f), {.thickness = 2, .bevel = 6, .bevelHeight = 4}, [](float x, float y) {
        float band = std::atan2(y, x) * 6 + layeredNoise(x * 5, y * 5, 2, 4) * 8;
        return Material{.colour = Vec3{0.74f + 0.20f * std::sin(band), 0.76f + 0.14f * std::sin(band + 2.1f),
                                       0.82f + 0.16f * std::sin(band + 4.2f)},
                        .gloss = 0.9f,
                        .metal = 0.1f,
                        .glow = 0.1f};
    });
    f.metal(ring(0, 0, 0.848f, 0.014f), silver, 1);
    f.pearls(rotatedCopies(circle(0.953f, 0, 0.029f), 48));
    for (float corner : corners) {
        f.metal(rotated(petal(0.93f, 1.26f, 0.11f, 0.45f), corner), silver);
        f.pearls(rotated(circle(1.03f, 0, 0.082f), corner), 0xffe4ea);
        f.pearls(rotated(circle(1.145f, 0, 0.040f), corner), 0xe4f0ff);
        for (float side : {-1.0f, 1.0f})
            f.pearls(rotated(circle(0.985f, 0.115f * side, 0.044f), corner), 0xf4f0ff);
    }
    return f.picture();
}

QImage makeDessert() {
    Frame f(0x3a170c, 0, 0xf2b878);
    // Draws a ring of chocolate with sugar sprinkles, and cream round it.
    for (int i = 0; i < 30; ++i) {
        f.dome(rotated(circle(0.930f, 0, 0.058f), 12 * i), i % 2 ? 0xfff6ea : 0xffb4cc, 6, 0.4f);
        f.dome(rotated(circle(0.938f, 0, 0.026f), 12 * i), i % 2 ? 0xffffff : 0xffccdc, 3, 0.4f);
    }
    f.lay(ring(0, 0, 0.877f, 0.055f), {.thickness = 2, .bevel = 6, .bevelHeight = 4},
          [](float, float) { return Material{.colour = colour(0x7a3c1c), .gloss = 0.85f, .glow = 0.06f}; });
    const uint32_t sugars[] = {0xffffff, 0xffd23c, 0x48c8e8, 0xff6a9a, 0x7ad85a};
    for (int i = 0; i < 40; ++i)
        f.dome(rotated(
                   moved(line({-0.012, 0}, {0.012, 0}, 0.013f), 0.877f, 0, {.degrees = 360 * randomAt(i, 4)}),
                   9 * i),
               sugars[i % 5], 1.5f);
    auto at = [](float corner, float far) {
        return QPointF(far * std::cos(corner * M_PI / 180), far * std::sin(corner * M_PI / 180));
    };
    QPointF cherry = at(225, 1.10f), berry = at(315, 1.09f), macaron = at(135, 1.08f), cookie = at(45, 1.08f);
    auto put = [](const Path& p, QPointF to, float turn = 0) {
        return moved(p, float(to.x()), float(to.y()), {.degrees = turn});
    };
    f.dome(put(circle(0, 0, 0.155f), cherry), 0xd8102c, 12, 0.95f);
    f.metal(put(polyline({{0.02, -0.09}, {0.06, -0.155}, {0.15, -0.175}}, 0.022f), cherry), 0x4a8a2a, 1);
    f.dome(put(smoothShape({{0, 0.17},
                            {0.12, 0.06},
                            {0.15, -0.06},
                            {0.06, -0.12},
                            {-0.06, -0.12},
                            {-0.15, -0.06},
                            {-0.12, 0.06}}),
               berry, 14),
           0xf0283c, 11, 0.8f);
    for (int i = 0; i < 9; ++i)
        f.enamel(
            put(ellipse(-0.075f + 0.075f * (i % 3), -0.04f + 0.055f * (i / 3), 0.009f, 0.014f), berry, 14),
            0xffe07a);
    f.dome(put(rotatedCopies(petal(0, 0.095f, 0.026f), 6).translated(0, -0.115), berry, 14), 0x4a9a30, 2);
    f.dome(put(roundedRect(-0.155f, -0.115f, 0.31f, 0.095f, 0.047f), macaron, -12), 0x7fd0b4, 6, 0.4f);
    f.dome(put(roundedRect(-0.155f, 0.025f, 0.31f, 0.095f, 0.047f), macaron, -12), 0x7fd0b4, 6, 0.4f);
    f.dome(put(roundedRect(-0.145f, -0.035f, 0.29f, 0.070f, 0.03f), macaron, -12), 0xfff0dc, 3, 0.4f);
    f.dome(put(circle(0, 0, 0.150f), cookie), 0xd9974a, 6, 0.3f);
    for (auto [x, y] : {std::pair{-0.06f, -0.05f},
                        {0.05f, -0.07f},
                        {0.075f, 0.035f},
                        {-0.01f, 0.02f},
                        {-0.075f, 0.06f},
                        {0.02f, 0.095f}})
        f.dome(put(circle(x, y, 0.024f), cookie), 0x4a2010, 3);
    return f.picture();
}

QImage makeFootball() {
    Frame f(0x0c3a1a, 0, 0xf2f5f8);
    // Draws patches of leather that are stitched together.
    for (int i = 0; i < 24; ++i) {
        Path patch;
        patch.addPath(stroked(
            [&] {
                Path p;
                p.arcMoveTo(-0.905, -0.905, 1.81, 1.81, 15 * i + 0.9);
                p.arcTo(-0.905, -0.905, 1.81, 1.81, 15 * i + 0.9, 13.2);
                return p;
            }(),
            0.085f, Qt::FlatCap));
        f.lay(patch, {.thickness = 1, .bevel = 6, .bevelHeight = 4}, [i](float, float) {
            return Material{.colour = colour(i % 2 ? 0x1c2028 : 0xf8fafc), .gloss = 0.6f, .glow = 0.06f};
        });
    }
    for (float corner : corners) {
        float a = corner * float(M_PI) / 180, x = 1.06f * std::cos(a), y = 1.06f * std::sin(a), r = 0.20f;
        if (corner > 180) { // stars in the upper corners, balls in the lower corners
            f.metal(moved(star(5, 0.20f, 0.092f), x, y, {.degrees = corner > 270 ? 12.f : -12.f}), gold, 5);
            f.metal(moved(star(5, 0.105f, 0.048f), x, y, {.degrees = corner > 270 ? 12.f : -12.f}), paleGold,
                    3);
            continue;
        }
        f.dome(circle(x, y, r), 0xf8fafc, 15, 0.75f);
        Path ball = circle(x * 1000, y * 1000, (r - 0.006f) * 1000), five = star(5, 78, 63);
        for (int i = -1; i < 5; ++i) {
            float t = (72 * i - 90) * float(M_PI) / 180, off = i < 0 ? 0 : 178;
            Path patch = five.translated(x * 1000 + off * std::cos(t), y * 1000 + off * std::sin(t));
            f.enamel(
                QTransform::fromScale(0.001, 0.001)
                    .map((i < 0 ? patch
                                : QTransform()
                                      .translate(x * 1000 + off * std::cos(t), y * 1000 + off * std::sin(t))
                                      .rotate(36)
                                      .map(five))
                             .intersected(ball)),
                0x1c2028);
            if (i >= 0)
                f.enamel(line({x + 0.07f * std::cos(t), y + 0.07f * std::sin(t)},
                              {x + 0.13f * std::cos(t), y + 0.13f * std::sin(t)}, 0.014f),
                         0x1c2028);
        }
    }
    return f.picture();
}

QImage makeRoost() {
    Frame f(0x1c2a14, 0, 0x9a6a3c);
    const uint32_t barks[] = {0x6a4426, 0x8a5c34, 0xa87844, 0x54341c};
    for (int i = 0; i < 46; ++i) { // the woven twigs of the frame
        float from = 360 * randomAt(i, 1), r = 0.875f + 0.065f * randomAt(i, 2),
              lean = 0.035f * (randomAt(i, 3) - 0.5f);
        Path twig;
        for (int k = 0; k <= 12; ++k) {
            float a = (from + k * 4.5f) * float(M_PI) / 180,
                  far = r + lean * (k - 6) / 3 + 0.008f * std::sin(k * 1.3f + i);
            QPointF p(far * std::cos(a), far * std::sin(a));
            k ? twig.lineTo(p) : twig.moveTo(p);
        }
        f.lay(stroked(twig, 0.020f), {.thickness = 1, .bevel = 1.6f, .bevelHeight = 1.6f},
              [&, i](float, float) {
                  return Material{.colour = colour(barks[i % 4]), .gloss = 0.35f, .glow = 0.08f};
              });
    }
    for (int i = 0; i < 22; ++i) {
        float a = 360.0f * (i + 0.4f * randomAt(i, 7)) / 22, far = room(a, 1.12f);
        f.dome(rotated(moved(petal(0, std::min(0.19f, far - 0.87f + 0.04f), 0.052f), 0.90f, 0,
                             {.degrees = i % 2 ? 48.f : -48.f}),
                       a),
               i % 3 ? 0x5a9a3a : 0x8cc04a, 2.5f, 0.5f);
    }
    for (float side : {-1.0f, 1.0f}) {
        // Draws two birds that look at each other.
        uint32_t coat = side < 0 ? 0x2f8fe0 : 0xf0644a, wing = side < 0 ? 0x1c5cae : 0xb83a34;
        auto put = [&](const Path& p) {
            return QTransform().translate(side * 0.785, -0.775).scale(-side, 1).map(p);
        };
        f.dome(put(moved(petal(0, 0.22f, 0.045f, 0.7f), -0.09f, 0.06f, {.degrees = 148})), wing, 3, 0.5f);
        f.dome(put(smoothShape({{0.02, -0.17},
                                {0.115, -0.13},
                                {0.13, -0.03},
                                {0.10, 0.09},
                                {0, 0.14},
                                {-0.11, 0.09},
                                {-0.12, 0.0},
                                {-0.06, -0.09}})),
               coat, 11, 0.5f);
        f.dome(put(ellipse(0.05f, 0.055f, 0.065f, 0.07f)), 0xfff0d8, 3, 0.4f);
        f.dome(put(moved(petal(0, 0.17f, 0.062f, 0.4f), 0.02f, 0.0f, {.degrees = 150})), wing, 4, 0.5f);
        f.dome(put(polygon({{0.115, -0.10}, {0.195, -0.065}, {0.112, -0.045}})), 0xf8a828, 3, 0.6f);
        f.dome(put(circle(0.065f, -0.095f, 0.023f)), 0x14100c, 2, 0.95f);
        // Draws a nest below each bird.
        auto low = [&](const Path& p) {
            return QTransform().translate(side * 0.775, 0.79).scale(side, 1).map(p);
        };
        for (auto [x, y, rgb] : {std::tuple{-0.07f, -0.055f, 0xbfe4f0u},
                                 {0.07f, -0.055f, 0xf6ead2u},
                                 {0.0f, -0.085f, 0xa8d8e8u}})
            f.dome(low(ellipse(x, y, 0.058f, 0.075f)), rgb, 6, 0.6f);
        for (int i = 0; i < 7; ++i) {
            Path straw(QPointF(-0.175 + 0.012 * i, -0.035 + 0.022 * i));
            straw.quadTo(0, 0.085 + 0.020 * i, 0.175 - 0.012 * i, -0.035 + 0.022 * i);
            f.lay(low(stroked(straw, 0.030f)), {.thickness = 1, .bevel = 2, .bevelHeight = 2},
                  [&, i](float, float) {
                      return Material{.colour = colour(barks[(i + 1) % 4]), .gloss = 0.35f, .glow = 0.08f};
                  });
        }
    }
    return f.picture();
}

QImage makeDazzle() {
    Frame f(0x0c1436, silver, silver);
    f.halo(circle(0, 0, 0.97f), 0x9ad0ff, 0.05f, 0.5f);
    for (float corner : corners) {
        // Draws a fan of long gemstones round a large gemstone.
        for (int i : {-2, 2, -1, 1, 0}) {
            Path stone = moved(petal(0.02f, 0.345f - 0.045f * std::abs(i), 0.055f, 0.62f), 0.92f, 0,
                               {.degrees = i * 27.0f});
            f.metal(rotated(stroked(stone, 0.018f).united(stone), corner), silver, 2);
            f.lay(rotated(stone, corner), {.thickness = 0.5f, .bevel = 5, .bevelHeight = 4},
                  [i](float, float) {
                      return Material{
                          .colour = colour(i % 2 ? 0x2a66f0 : 0xe4f4ff), .gloss = 0.95f, .glow = 0.25f};
                  });
        }
        f.gemAt(corner, 0.965f, 0.088f, 0x2460f0, silver);
    }
    for (int i = 0; i < 40; ++i)
        if (std::abs(i % 10 - 5) > 1)
            f.gemAt(9 * i, 0.930f, 0.037f, i % 10 == 0 ? 0x2a70ff : 0xe8f6ff, silver);
    f.metal(rotatedCopies(circle(0.715f, 0, 0.010f), 72), 0xffffff, 1);
    return f.picture();
}

QImage makeFlare() {
    Frame f(0x3a0a04, 0, 0xffb040);
    auto flames = [&](int count, float turn, float part, float width, uint32_t inner, uint32_t outer) {
        for (int i = 0; i < count; ++i) {
            float degrees = 360 * (i + turn) / count,
                  far = mix(0.88f, room(degrees + 4, 1.24f), part * (0.80f + 0.20f * randomAt(i, count)));
            float w = width, m = mix(0.84f, far, 0.55f);
            Path tongue(QPointF(0.84, -w));
            tongue.cubicTo(m, -w * 1.1, m, w * 0.2, far, w * 1.1);
            tongue.cubicTo(m + 0.02, w * 1.6, m - 0.03, w * 1.4, 0.84, w);
            tongue.closeSubpath();
            f.lay(rotated(tongue, degrees), {.thickness = 1, .bevel = 4, .bevelHeight = 2},
                  [=](float x, float y) {
                      return Material{.colour = mix(colour(inner), colour(outer),
                                                    smoothstep(0.88f, far, std::hypot(x, y))),
                                      .gloss = 0.5f,
                                      .glow = 0.45f};
                  });
        }
    };
    f.halo(ring(0, 0, 0.93f, 0.10f), 0xff7a1a, 0.07f, 1.3f);
    flames(24, 0, 1, 0.082f, 0xf04a10, 0xc41a0c);
    flames(24, 0.5f, 0.80f, 0.062f, 0xff9a1c, 0xff5a0c);
    flames(24, 0.1f, 0.50f, 0.045f, 0xfff0a0, 0xffb41c);
    f.metal(ring(0, 0, 0.872f, 0.040f), 0xffc050, 3);
    for (int i = 0; i < 8; ++i) f.gemAt(45 * i + 22.5f, 0.872f, 0.034f, 0xff3a10, paleGold);
    return f.picture();
}

QImage makeRadiant() {
    Frame f(0x241238, gold, gold);
    f.halo(circle(0, 0, 0.95f), 0xffd870, 0.06f, 0.7f);
    for (int i = 0; i < 48; ++i) {
        float degrees = 7.5f * i, far = room(degrees, i % 2 ? 1.08f : 1.24f);
        far = mix(0.91f, far, i % 2 ? 0.66f : 1);
        for (float half : {-1.0f, 1.0f}) // each ray has a light half and a dark half
            f.lay(rotated(polygon({{0.90, 0}, {0.90, half * 0.046}, {far, 0}}), degrees), {.thickness = 1},
                  [=](float, float) {
                      return Material{.colour = colour(half < 0 ? 0xffe8ac : 0xd08a24),
                                      .gloss = 0.7f,
                                      .metal = 0.4f,
                                      .glow = 0.25f};
                  });
    }
    f.metal(ring(0, 0, 0.895f, 0.060f), gold, 3);
    const uint32_t arch[] = {0xf0304a, 0xff8a1c, 0xffd42a, 0x38c060, 0x2a8af0, 0x9a4ae8};
    for (int i = 0; i < 24; ++i) f.dome(rotated(circle(0.895f, 0, 0.024f), 15 * i), arch[i % 6], 3, 0.95f);
    return f.picture();
}

QImage makeZahi() {
    Frame f(0x06303c, 0, gold);
    f.enamel(ring(0, 0, 0.905f, 0.100f), 0x0f8a94);
    f.metal(rotatedCopies(moved(star(8, 0.040f, 0.022f), 0.905f, 0), 32), paleGold, 1.5f);
    f.metal(ring(0, 0, 0.957f, 0.022f).united(ring(0, 0, 0.857f, 0.018f)), gold, 2);
    for (float corner : corners) {
        // Draws a palmette ornament between two scrolls.
        Path scroll(QPointF(0.96, 0.30));
        scroll.cubicTo(1.06, 0.24, 1.11, 0.15, 1.06, 0.10);
        scroll.cubicTo(1.01, 0.07, 0.98, 0.13, 1.02, 0.155);
        Path other = QTransform::fromScale(1, -1).map(scroll);
        f.metal(rotated(stroked(scroll, 0.030f), corner), gold);
        f.metal(rotated(stroked(other, 0.030f), corner), gold);
        Path arch(QPointF(0.95, -0.155));
        arch.cubicTo(1.08, -0.16, 1.13, -0.09, 1.33, 0);
        arch.cubicTo(1.13, 0.09, 1.08, 0.16, 0.95, 0.155);
        arch.closeSubpath();
        f.metal(rotated(arch, corner), gold, 4);
        f.enamel(rotated(QTransform().translate(0.955, 0).scale(0.72, 0.70).translate(-0.955, 0).map(arch),
                         corner),
                 0x0c7a50);
        f.gemAt(corner, 1.035f, 0.066f, 0xe81c3c, paleGold);
        f.pearls(rotated(circle(1.135f, 0, 0.024f), corner));
        for (float side : {-1.0f, 1.0f}) f.pearls(rotated(circle(0.975f, 0.215f * side, 0.028f), corner));
    }
    return f.picture();
}

} // namespace

Pictures collectionFrames() {
    return {{"frames/neon.png", makeNeon},         {"frames/lambent.png", makeLambent},
            {"frames/shimmer.png", makeShimmer},   {"frames/dessert.png", makeDessert},
            {"frames/football.png", makeFootball}, {"frames/roost.png", makeRoost},
            {"frames/dazzle.png", makeDazzle},     {"frames/flare.png", makeFlare},
            {"frames/radiant.png", makeRadiant},   {"frames/zahi.png", makeZahi}};
}
