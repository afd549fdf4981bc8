// Draws London: the clock tower on a hazy, golden evening, and a red bus on the bridge.
#include "Cities.h"

using namespace city;

namespace {

constexpr float X = 474, road = 612, shore = 742;

Vec3 limestone(float x, float y) {
    return mix(colour(0xb08850), colour(0xe8c88c), layeredNoise(x * 0.08f, y * 0.05f, 4, 3));
}

/// Draws the clock tower. Its front and its right side are visible.
class ClockTower {
public:
    explicit ClockTower(Scenery& scenery) : s(scenery) {}

    void build() {
        block(378, 640, 47);
        shaft();
        block(258, 380, 57);
        dials();
        belfry();
        roof();
    }

private:
    Scenery& s;
    static constexpr float Deep = 0.46f; ///< visible width of the right side, compared to the front

    void block(float top, float foot, float r) {
        s.paintWall(rect(X - r, top, 2 * r, foot - top), limestone);
        s.paintWall(side(top, foot, r), limestone, {1, 0.1f, 0.05f});
        s.paintWall(rect(X - r - 3, top, 2 * r + 6, 5), limestone, {0, 0.7f, 0.7f});
        s.paint(rect(X - r, top + 5, 2 * r, 4), 0x4a2c18, 0.5f);
    }
    Path side(float top, float foot, float r) const {
        float w = 2 * r * Deep;
        return polygon({{X + r, top}, {X + r + w, top}, {X + r + w, foot}, {X + r, foot}});
    }

    void shaft() {
        for (int i = 0; i < 7; ++i) {
            float x = X - 42 + i * 12.2f;
            s.paint(rect(x, 396, 8.5f, 250), 0x5e3c22, 0.42f);
            s.paintWall(rect(x + 8.5f, 388, 3, 260), limestone, {-0.6f, 0, 0.7f});
            for (int row = 0; row < 4; ++row)
                s.paint(rect(x + 2, 410 + row * 54, 4.5f, 34),
                        row % 2 && i % 3 == 1 ? colour(0xffc060) : colour(0x3a2418), 0.75f);
        }
        for (float y : {450.f, 504.f, 558.f}) s.paintWall(rect(X - 47, y, 94, 4), limestone, {0, 0.6f, 0.7f});
        for (int i = 0; i < 4; ++i) s.paint(rect(X + 51 + i * 10, 392, 5, 250), 0x20120c, 0.35f);
    }

    void dials() {
        const float y = 320;
        s.paint(rect(X - 52, y - 52, 104, 104), 0x6a4420, 0.55f);
        s.paint(stroked(rect(X - 50, y - 50, 100, 100), 2.5f), colour(0xffcc68));
        s.paintWall(circle(X, y, 49), 0xd9a040);
        s.paint(circle(X, y, 46), 0x1c2440);
        s.paint(circle(X, y, 43), [&](float px, float py) {
            return mix(colour(0xfff8dc), colour(0xffe0a0), std::hypot(px - X, py - y) / 43) * 1.15f;
        });
        for (int i = 0; i < 60; ++i) {
            float a = i * float(M_PI) / 30, c = std::cos(a), d = std::sin(a), in = i % 5 ? 39 : 31;
            s.paint(line({X + c * in, y + d * in}, {X + c * 41, y + d * 41}, i % 5 ? 0.9f : 3), 0x1c2440);
        }
        s.paint(ring(X, y, 29, 1), 0x1c2440);
        s.paint(ring(X, y, 13, 0.9f), 0x1c2440, 0.6f);
        auto hand = [&](float degrees, float length, float width) {
            s.paint(QTransform().translate(X, y).rotate(degrees - 90).map(petal(-9, length, width, 0.25f)),
                    0x101830);
        };
        hand(304, 25, 4.2f), hand(48, 39, 2.8f);
        s.paint(circle(X, y, 3), 0x101830);
        // Draws the second clock on the right side of the tower. The clock looks narrow, because it is seen
        // at an angle.
        float sx = X + 57 + 57 * Deep;
        s.paint(ellipse(sx, y, 47 * Deep, 48), 0x6a4420), s.paint(ellipse(sx, y, 42 * Deep, 43), 0xe8b878);
        s.paint(line({sx, y}, {sx + 4, y - 32}, 2), 0x2a2030),
            s.paint(line({sx, y}, {sx - 8, y + 12}, 2.6f), 0x2a2030);
    }

    void belfry() {
        block(226, 262, 54);
        for (int i = 0; i < 7; ++i) {
            Path arch({X - 47 + i * 14.0f, 258});
            arch.lineTo(X - 47 + i * 14.0f, 242),
                arch.quadTo(X - 46 + i * 14.0f, 236, X - 42 + i * 14.0f, 232);
            arch.quadTo(X - 38 + i * 14.0f, 236, X - 37 + i * 14.0f, 242),
                arch.lineTo(X - 37 + i * 14.0f, 258);
            s.paint(arch, colour(0xffc868) * 1.15f);
        }
    }

    /// Draws a section of the roof: slates on the two visible sides, with golden edges.
    void slates(float top, float foot, float rTop, float rFoot) {
        float wTop = 2 * rTop * Deep, wFoot = 2 * rFoot * Deep;
        auto slate = [](float x, float y) {
            float row = std::fmod(y, 5.0f) < 1 ? 0.75f : 1;
            return mix(colour(0x3c4450), colour(0x6a6c70), noise(x * 0.3f, y * 0.2f, 2)) * row;
        };
        s.paintWall(polygon({{X - rTop, top}, {X + rTop, top}, {X + rFoot, foot}, {X - rFoot, foot}}), slate,
                    {-0.1f, 0.4f, 0.9f});
        s.paintWall(
            polygon({{X + rTop, top}, {X + rTop + wTop, top}, {X + rFoot + wFoot, foot}, {X + rFoot, foot}}),
            slate, {1, 0.3f, 0});
        for (auto [a, b] : {std::pair{-rTop, -rFoot}, {rTop, rFoot}, {rTop + wTop, rFoot + wFoot}})
            s.paint(line({X + a, top}, {X + b, foot}, 2), 0xe0a848);
    }

    void roof() {
        slates(168, 226, 27, 56);
        for (float x : {-26.f, 0.f, 26.f}) {
            s.paintWall(
                polygon(
                    {{X + x - 7, 212}, {X + x, 196}, {X + x + 7, 212}, {X + x + 7, 222}, {X + x - 7, 222}}),
                0xd0a050);
            s.paint(rect(X + x - 3, 210, 6, 11), 0x2a2018);
        }
        s.paintWall(rect(X - 29, 146, 58, 24), limestone);
        s.paintWall(rect(X + 29, 146, 58 * Deep, 24), limestone, {1, 0, 0});
        for (int i = 0; i < 6; ++i) s.paint(rect(X - 25 + i * 8.8f, 150, 5.4f, 18), colour(0xffdc90) * 1.3f);
        slates(80, 146, 1.5f, 30);
        s.paint(line({X + 1, 48}, {X + 1, 84}, 2.2f), 0xf0b850);
        s.paint(joined({circle(X + 1, 67, 4.5f), circle(X + 1, 57, 3), line({X - 6, 52}, {X + 8, 52}, 2)}),
                0xf0b850);
        for (float x : {-57.f, 57.f, 57 + 114 * Deep}) {
            s.paintWall(rect(X + x - 4, 206, 8, 54), limestone);
            s.paintWall(polygon({{X + x - 5, 206}, {X + x, 178}, {X + x + 5, 206}}), 0xc89848);
        }
    }
};

/// Draws a long palace front with buttresses and pinnacles. `haze` is the strength of the haze in front of
/// the palace, from 0 to 1.
void palace(Scenery& s, float from, float to, float top, float haze) {
    const Vec3 air = colour(0xf0bc78);
    auto stone = [=](float light) {
        return [=](float x, float y) {
            return mix(limestone(x, y) * light, air, clamp01(haze + 0.35f * smoothstep(top, 620, y)));
        };
    };
    s.paint(rect(from, top, to - from, 640 - top), stone(0.50f));
    for (float y : {top + 2, top + 34, top + 66}) s.paint(rect(from, y, to - from, 2), stone(0.9f));
    for (float x = from; x < to; x += 17) {
        for (float y = top + 7; y < 610; y += 32) {
            Path window({x + 6, y + 22});
            window.lineTo(x + 6, y + 6), window.quadTo(x + 7, y + 1, x + 10.5f, y),
                window.quadTo(x + 14, y + 1, x + 15, y + 6);
            window.lineTo(x + 15, y + 22), window.closeSubpath();
            bool lamp = randomAt(int(x), int(y), 4) > 0.72f;
            s.paint(window, lamp ? colour(0xffd488) : mix(colour(0x3a2820), air, haze), 0.85f);
            s.paint(rect(x + 10, y, 1, 22), stone(0.6f));
        }
        s.paint(rect(x, top - 12, 4.5f, 660 - top), stone(0.92f));
        s.paint(polygon({{x - 1, top - 12}, {x + 2.2f, top - 32}, {x + 5.5f, top - 12}}), stone(0.75f));
    }
}

/// Draws the square tower at the far end of the palace.
void farTower(Scenery& s, float x, float haze) {
    const Vec3 air = colour(0xf4c880);
    auto stone = [=](float light) {
        return [=](float px, float py) { return mix(limestone(px, py) * light, air, haze); };
    };
    s.paint(rect(x - 27, 372, 54, 260), stone(0.62f));
    s.paint(rect(x + 8, 372, 19, 260), stone(0.45f));
    for (float y : {392.f, 440.f, 488.f})
        for (float dx : {-19.f, -6.f, 7.f}) s.paint(roundedRect(x + dx, y, 9, 34, 4), stone(0.28f));
    for (float dx : {-27.f, 27.f}) {
        s.paint(rect(x + dx - 4.5f, 350, 9, 282), stone(0.74f));
        s.paint(polygon({{x + dx - 5, 350}, {x + dx, 328}, {x + dx + 5, 350}}), stone(0.6f));
    }
    s.paint(rect(x - 0.8f, 322, 1.6f, 52), stone(0.4f));
}

class Bus {
public:
    explicit Bus(Scenery& scenery) : s(scenery) {}

    void build() {
        s.paintShadow(rect(left, foot - 6, right - left + 34, 20), {.opacity = 0.75f, .blur = 7});
        front();
        side();
        windows(top + 22, 36, left + 9, right - 7, 6);
        windows(top + 86, 33, left + 54, right - 7, 5);
        // Draws the open platform at the rear of the bus, with a pole to hold on to.
        s.paint(roundedRect(left + 8, top + 84, 40, foot - top - 94, 4), [](float, float y) {
            return mix(colour(0xd89850), colour(0x38120e), smoothstep(top + 90, foot - 20, y));
        });
        s.paint(rect(left + 28, top + 84, 2.6f, foot - top - 96), 0xf8e4b8);
        s.paint(roundedRect(left + 112, foot - 31, 104, 15, 2), 0xe8c47c);
        s.paint(stroked(roundedRect(left + 112, foot - 31, 104, 15, 2), 1), 0x5a0a0e);
        for (float x : {left + 68, right - 42}) {
            s.paint(circle(x, foot - 3, 23), 0x26060a);
            s.paint(circle(x, foot - 1, 18.5f), 0x100e12);
            s.paintBeveled(circle(x, foot - 1, 10), 0xc01820, 6), s.paint(circle(x, foot - 1, 4), 0xf0d0a0);
        }
        // Draws a headlamp of the bus.
        s.paintGlow(circle(right + 27, foot - 26, 5), Vec3{2.6f, 2.2f, 1.5f}, {.blur = 2});
        s.paintGlow(circle(right + 27, foot - 26, 14), Vec3{0.8f, 0.55f, 0.28f}, {.blur = 14});
    }

private:
    Scenery& s;
    static constexpr float left = 34, right = 300, top = 450, foot = 606;
    static constexpr uint32_t red = 0xd8101a;

    void front() {
        Path nose({right - 4, top + 5});
        nose.cubicTo(right + 18, top + 7, right + 30, top + 14, right + 33, top + 34),
            nose.lineTo(right + 35, foot - 5);
        nose.lineTo(right - 4, foot), nose.closeSubpath();
        s.paintWall(nose, red, {0.35f, 0.3f, 0.6f});
        auto pane = [&](float a, float b, uint32_t rgb) {
            s.paint(polygon({{right + 4, top + a},
                             {right + 28, top + a + 4},
                             {right + 29, top + b},
                             {right + 4, top + b + 1}}),
                    rgb, 0.9f);
        };
        pane(22, 58, 0xffd8a0), pane(86, 118, 0xc8a078), pane(66, 79, 0x14100c);
        for (float y = top + 126; y < foot - 14; y += 4)
            s.paint(line({right + 9, y}, {right + 20, y}, 1.5f), 0xe8c8a0, 0.7f);
    }

    void side() {
        Path body = roundedRect(left, top, right - left, foot - top, 17);
        s.paintBeveled(
            body,
            [](float x, float y) {
                return mix(colour(red), colour(0x9c0a14), 0.55f * smoothstep(top + 70, foot, y)) *
                       mix(0.94f, 1.05f, noise(x * 0.02f, y * 0.1f, 2));
            },
            13);
        s.paint(rect(left + 5, top + 72, right - left - 10, 4.5f), 0xf8e8c0);
        s.paint(roundedRect(left + 16, top + 3, right - left - 34, 3, 1.5f), 0xffc8a0,
                {.opacity = 0.8f, .blur = 0.6f});
    }

    void windows(float y, float h, float from, float to, int count) {
        float step = (to - from) / count;
        for (int i = 0; i < count; ++i) {
            float x = from + i * step;
            Path pane = roundedRect(x + 2.6f, y, step - 5.2f, h, 5);
            s.paint(stroked(pane, 3), 0x5e060e);
            s.paint(pane, [=](float px, float py) {
                float lamp = std::exp(-std::pow((py - y) / 17, 2.0f));
                float sheen = smoothstep(4, 0, std::abs(std::fmod(px + py * 0.7f, 92.0f) - 24));
                return mix(colour(0x7a4826), colour(0xffe0a0), 0.3f + 0.7f * lamp) +
                       Vec3{1, 0.9f, 0.7f} * (0.3f * sheen);
            });
            if (randomAt(i, int(y), 3) < 0.35f) continue;
            float at = x + step * mix(0.38f, 0.62f, randomAt(i, 2)); // position of a passenger
            s.paint(circle(at, y + h - 14, 5.6f)
                        .united(roundedRect(at - 9, y + h - 8, 18, 16, 6))
                        .intersected(pane),
                    0x38201c, 0.88f);
            s.paint(rect(x + 2.6f, y + 10, step - 5.2f, 1), 0x5e060e, 0.5f);
        }
    }
};

void bridge(Scenery& s) {
    auto iron = [](float x, float y) {
        return mix(colour(0x50664e), colour(0x6c7c58), layeredNoise(x * 0.02f, y * 0.05f, 3, 3));
    };
    const float spans[] = {-70, 215, 500, 785};
    Path arches = rect(-10, road + 24, imageWidth + 20, shore - road - 14);
    for (float x : spans) arches = arches.subtracted(ellipse(x, shore + 4, 126, 84));
    s.paintWall(arches, [&](float x, float y) {
        return iron(x, y) * mix(1.0f, 0.45f, smoothstep(road + 20, shore, y));
    });
    for (float x : spans) {
        for (auto [r, width] : {std::pair{0.f, 4.5f}, {11.f, 1.6f}}) {
            Path rim;
            QRectF round(x - 128 - r, shore - 82 - r, 256 + 2 * r, 172 + 2 * r);
            rim.arcMoveTo(round, 0), rim.arcTo(round, 0, 180);
            s.paint(stroked(rim, width), colour(0xc8a868) * 0.8f, 0.85f);
        }
        s.paintWall(rect(x + 133, road + 20, 19, shore - road + 4), [&](float px, float py) {
            return limestone(px, py) * mix(0.75f, 0.35f, smoothstep(road, shore, py));
        });
    }
    s.paintWall(rect(-10, road, imageWidth + 20, 27), iron, {-0.1f, 0.1f, 1});
    for (int i = 0; i < 56; ++i) {
        s.paint(circle(i * 13.2f, road + 14, 4.6f), 0x241c18, 0.8f);
        s.paint(arc(i * 13.2f, road + 14, 4.8f, {.startAngle = 200, .sweepAngle = 130}, 1.1f), 0xd8b880,
                0.6f);
    }
    s.paint(rect(-10, road - 3, imageWidth + 20, 4.5f), 0xffdc9c),
        s.paint(rect(-10, road + 25, imageWidth + 20, 3), 0xd0a870);
    for (float x : {14.f, 366.f, 646.f}) {
        s.paintRound(rect(x - 3.5f, road - 20, 7, 22), 0x4c5c48);
        s.paint(rect(x - 1.6f, road - 88, 3.2f, 70), 0x28302a),
            s.paint(rect(x - 15, road - 76, 30, 2.4f), 0x28302a);
        for (float dx : {-14.f, 0.f, 14.f}) {
            float y = dx == 0 ? road - 98 : road - 86;
            s.paint(polygon({{x + dx - 6, y - 7}, {x + dx, y - 13}, {x + dx + 6, y - 7}}), 0x28302a);
            s.paintGlow(polygon({{x + dx - 5, y - 7},
                                 {x + dx + 5, y - 7},
                                 {x + dx + 3.4f, y + 6},
                                 {x + dx - 3.4f, y + 6}}),
                        Vec3{1.9f, 1.45f, 0.8f}, {.blur = 0.8f});
            s.paintGlow(circle(x + dx, y, 10), Vec3{0.34f, 0.21f, 0.08f}, {.blur = 10});
        }
    }
}

void behind(Scenery& s) {
    s.fill([](float x, float y) {
        Vec3 sky = gradientColour({{0, 0x4c626c}, {170, 0x98927c}, {360, 0xe8b468}, {560, 0xffdc94}}, y);
        float away = std::hypot((x - 214) / 290, (y - 330) / 250);
        sky = sky + colour(0xffb850) * (0.75f * std::exp(-away * away * 2));
        float heap = cloudDensity(x, y, 210, 0.66f, 17),
              lit = heap - cloudDensity(x - 14, y + 16, 210, 0.66f, 17);
        Vec3 cloud = mix(colour(0x5c6068), colour(0xe0a470), smoothstep(30, 480, y)) +
                     Vec3{1, 0.72f, 0.4f} * std::max(0.0f, lit * 1.3f);
        return mix(sky, cloud, 0.72f * heap);
    });
    s.paint(circle(214, 330, 34), Vec3{2.0f, 1.6f, 1.0f}, {.opacity = 0.85f, .blur = 2.5f});
    s.paintGlow(circle(214, 330, 50), Vec3{0.5f, 0.3f, 0.12f}, {.blur = 46});
    for (auto [x, y, size] :
         {std::tuple{306.f, 232.f, 1.f}, {330.f, 218.f, 0.8f}, {290.f, 212.f, 0.7f}, {118.f, 176.f, 0.7f}})
        s.paint(stroked(moved(arc(-5, 3, 6, {.startAngle = 20, .sweepAngle = 130}, 0.1f)
                                  .united(arc(6, 3, 6, {.startAngle = 30, .sweepAngle = 130}, 0.1f)),
                              x, y, {.scale = size}),
                        1.2f),
                0x4a3828, 0.8f);
    farTower(s, 74, 0.50f);
    palace(s, 98, 440, 508, 0.34f);
}

void landmark(Scenery& s) { ClockTower(s).build(); }

void before(Scenery& s) {
    palace(s, 583, 740, 486, 0.10f);
    s.paint(rect(0, 560, imageWidth, 60), 0xffcc88, {.opacity = 0.45f, .blur = 20});
    Bus(s).build();
    s.paint(rect(0, road + 20, imageWidth, shore - road), [](float, float y) {
        return mix(colour(0xe0a868), colour(0x7c5c44), smoothstep(640, shore, y));
    });
    bridge(s);
    s.paintWater(
        rect(0, shore, imageWidth, 300), shore,
        [](float, float y) { return mix(colour(0x9a7c5c), colour(0x141c2c), smoothstep(740, 930, y)); },
        [](float, float y) { return mix(0.86f, 0.45f, smoothstep(740, 940, y)); }, 1.3f);
    s.paint(rect(0, 640, imageWidth, 400), 0x0e0e18,
            [](float, float y) { return 0.62f * smoothstep(640, 860, y); });
}

} // namespace

const city::CityDesign city::london{.light = {.sunDirection = {-0.80f, 0.35f, 0.45f},
                                              .sunlight = Vec3{1.35f, 0.95f, 0.52f} * 0.88f,
                                              .skylight = colour(0xa8a098) * 0.46f,
                                              .groundLight = colour(0x8a6040) * 0.42f},
                                    .drawBackground = behind,
                                    .drawLandmark = landmark,
                                    .drawForeground = before,
                                    .landmarkX = 500,
                                    .landmarkTop = 46,
                                    .landmarkBottom = 440,
                                    .cloth = {.shaded = 0x1e0606, .lit = 0x8c1c16, .embroidery = 0xd2984e}};
