// The clock tower in the gold of a hazy evening, and a red bus on the bridge.
#include "Cities.h"

using namespace city;

namespace {

constexpr float X = 474, road = 612, shore = 742;

Vec3 limestone(float x, float y) {
    return mix(colour(0xb08850), colour(0xe8c88c), layeredNoise(x * 0.08f, y * 0.05f, 4, 3));
}

/// The tower's front looks at us, its other side to the right. Heights are the picture's.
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
    static constexpr float Deep = 0.46f; ///< how wide the other side looks

    void block(float top, float foot, float r) {
        s.wall(rect(X - r, top, 2 * r, foot - top), limestone);
        s.wall(side(top, foot, r), limestone, {1, 0.1f, 0.05f});
        s.wall(rect(X - r - 3, top, 2 * r + 6, 5), limestone, {0, 0.7f, 0.7f});
        s.lay(rect(X - r, top + 5, 2 * r, 4), 0x4a2c18, 0.5f);
    }
    Path side(float top, float foot, float r) const {
        float w = 2 * r * Deep;
        return polygon({{X + r, top}, {X + r + w, top + 3}, {X + r + w, foot}, {X + r, foot}});
    }

    void shaft() {
        for (int i = 0; i < 7; ++i) {
            float x = X - 42 + i * 12.2f;
            s.lay(rect(x, 396, 8.5f, 250), 0x5e3c22, 0.42f);
            s.wall(rect(x + 8.5f, 388, 3, 260), limestone, {-0.6f, 0, 0.7f});
            for (int row = 0; row < 4; ++row)
                s.lay(rect(x + 2, 410 + row * 54, 4.5f, 34),
                      row % 2 && i % 3 == 1 ? colour(0xffc060) : colour(0x3a2418), 0.75f);
        }
        for (float y : {450.f, 504.f, 558.f}) s.wall(rect(X - 47, y, 94, 4), limestone, {0, 0.6f, 0.7f});
        for (int i = 0; i < 4; ++i) s.lay(rect(X + 51 + i * 10, 392, 5, 250), 0x20120c, 0.35f);
    }

    void dials() {
        const float y = 320;
        s.lay(rect(X - 52, y - 52, 104, 104), 0x6a4420, 0.55f);
        s.lay(stroked(rect(X - 50, y - 50, 100, 100), 2.5f), colour(0xffcc68));
        s.wall(circle(X, y, 49), 0xd9a040);
        s.lay(circle(X, y, 46), 0x1c2440);
        s.lay(circle(X, y, 43), [&](float px, float py) {
            return mix(colour(0xfff8dc), colour(0xffe0a0), std::hypot(px - X, py - y) / 43) * 1.15f;
        });
        for (int i = 0; i < 60; ++i) {
            float a = i * float(M_PI) / 30, c = std::cos(a), d = std::sin(a), in = i % 5 ? 39 : 31;
            s.lay(line({X + c * in, y + d * in}, {X + c * 41, y + d * 41}, i % 5 ? 0.9f : 3), 0x1c2440);
        }
        s.lay(ring(X, y, 29, 1), 0x1c2440);
        s.lay(ring(X, y, 13, 0.9f), 0x1c2440, 0.6f);
        auto hand = [&](float degrees, float length, float width) {
            s.lay(QTransform().translate(X, y).rotate(degrees - 90).map(petal(-9, length, width, 0.25f)),
                  0x101830);
        };
        hand(304, 25, 4.2f), hand(48, 39, 2.8f);
        s.lay(circle(X, y, 3), 0x101830);
        // The one on the other side is seen from its edge.
        float sx = X + 57 + 57 * Deep;
        s.lay(oval(sx, y, 47 * Deep, 48), 0x6a4420), s.lay(oval(sx, y, 42 * Deep, 43), 0xe8b878);
        s.lay(line({sx, y}, {sx + 4, y - 32}, 2), 0x2a2030),
            s.lay(line({sx, y}, {sx - 8, y + 12}, 2.6f), 0x2a2030);
    }

    void belfry() {
        block(226, 262, 54);
        for (int i = 0; i < 7; ++i) {
            Path arch({X - 47 + i * 14.0f, 258});
            arch.lineTo(X - 47 + i * 14.0f, 242),
                arch.quadTo(X - 46 + i * 14.0f, 236, X - 42 + i * 14.0f, 232);
            arch.quadTo(X - 38 + i * 14.0f, 236, X - 37 + i * 14.0f, 242),
                arch.lineTo(X - 37 + i * 14.0f, 258);
            s.lay(arch, colour(0xffc868) * 1.15f);
        }
    }

    /// One storey of the roof: slates on both sides, with gilded edges.
    void slates(float top, float foot, float rTop, float rFoot) {
        float wTop = 2 * rTop * Deep, wFoot = 2 * rFoot * Deep;
        auto slate = [](float x, float y) {
            float row = std::fmod(y, 5.0f) < 1 ? 0.75f : 1;
            return mix(colour(0x3c4450), colour(0x6a6c70), noise(x * 0.3f, y * 0.2f, 2)) * row;
        };
        s.wall(polygon({{X - rTop, top}, {X + rTop, top}, {X + rFoot, foot}, {X - rFoot, foot}}), slate,
               {-0.1f, 0.4f, 0.9f});
        s.wall(
            polygon({{X + rTop, top}, {X + rTop + wTop, top}, {X + rFoot + wFoot, foot}, {X + rFoot, foot}}),
            slate, {1, 0.3f, 0});
        for (auto [a, b] : {std::pair{-rTop, -rFoot}, {rTop, rFoot}, {rTop + wTop, rFoot + wFoot}})
            s.lay(line({X + a, top}, {X + b, foot}, 2), 0xe0a848);
    }

    void roof() {
        slates(168, 226, 27, 56);
        for (float x : {-26.f, 0.f, 26.f}) {
            s.wall(
                polygon(
                    {{X + x - 7, 212}, {X + x, 196}, {X + x + 7, 212}, {X + x + 7, 222}, {X + x - 7, 222}}),
                0xd0a050);
            s.lay(rect(X + x - 3, 210, 6, 11), 0x2a2018);
        }
        s.wall(rect(X - 29, 146, 58, 24), limestone);
        s.wall(rect(X + 29, 146, 58 * Deep, 24), limestone, {1, 0, 0});
        for (int i = 0; i < 6; ++i) s.lay(rect(X - 25 + i * 8.8f, 150, 5.4f, 18), colour(0xffdc90) * 1.3f);
        slates(68, 146, 1.5f, 30);
        s.lay(line({X + 1, 30}, {X + 1, 70}, 2.2f), 0xf0b850);
        s.lay(joined({circle(X + 1, 52, 4.5f), circle(X + 1, 40, 3), line({X - 6, 34}, {X + 8, 34}, 2)}),
              0xf0b850);
        for (float x : {-57.f, 57.f, 57 + 114 * Deep}) {
            s.wall(rect(X + x - 4, 206, 8, 54), limestone);
            s.wall(polygon({{X + x - 5, 206}, {X + x, 178}, {X + x + 5, 206}}), 0xc89848);
        }
    }
};

/// A long front with buttresses and pinnacles, in the haze.
[[maybe_unused]] void palace(Scenery& s, float from, float to, float top, float haze) {
    s.lay(rect(from, top, to - from, 640 - top),
          [&](float x, float y) { return mix(limestone(x, y) * 0.55f, colour(0xe0a868), haze); });
    for (float x = from; x < to; x += 17) {
        s.lay(rect(x, top - 14, 4, 660 - top),
              [&](float px, float y) { return mix(limestone(px, y) * 0.85f, colour(0xe8b878), haze); });
        s.lay(polygon({{x - 1, top - 14}, {x + 2, top - 30}, {x + 5, top - 14}}),
              mix(colour(0x8a6030), colour(0xe0a868), haze));
        for (float y = top + 8; y < 610; y += 27)
            s.lay(rect(x + 7, y, 7, 17),
                  hash(int(x), int(y), 4) > 0.6f ? colour(0xffd080)
                                                 : mix(colour(0x4a3020), colour(0xd09858), haze),
                  0.8f);
    }
}

[[maybe_unused]] void bus(Scenery& s) {
    const float l = 48, r = 288, top = 458, foot = 600;
    const uint32_t red = 0xd0121a;
    s.shadow(rect(l, foot - 4, r - l + 30, 16), 0.7f, 6);
    // Its front, turned a little to us.
    Path nose({r - 4, top + 6});
    nose.cubicTo(r + 16, top + 8, r + 27, top + 14, r + 29, top + 30), nose.lineTo(r + 31, foot - 4);
    nose.lineTo(r - 4, foot), nose.closeSubpath();
    s.wall(nose, red, {0.8f, 0.1f, 0.4f});
    s.lay(polygon({{r + 3, top + 22}, {r + 24, top + 27}, {r + 25, top + 56}, {r + 3, top + 56}}), 0xffd8a0,
          0.85f);
    s.lay(polygon({{r + 3, top + 84}, {r + 26, top + 84}, {r + 27, top + 110}, {r + 3, top + 112}}), 0xd8b490,
          0.85f);
    s.lay(polygon({{r + 4, top + 62}, {r + 25, top + 62}, {r + 25, top + 76}, {r + 4, top + 77}}), 0x14100c);
    s.lay(polygon({{r + 8, top + 118}, {r + 22, top + 117}, {r + 22, foot - 10}, {r + 8, foot - 8}}),
          0x30100c);

    Path body = box(l, top, r - l, foot - top, 15);
    s.swollen(
        body,
        [&](float x, float y) {
            return mix(colour(red), colour(0x8c0a14), smoothstep(top + 70, foot, y) * 0.6f) *
                   (0.92f + 0.12f * noise(x * 0.02f, y * 0.1f, 2));
        },
        12);
    s.lay(rect(l + 4, top + 68, r - l - 8, 4), 0xf6e2b4);
    auto windows = [&](float y, float h, float from, float to, int count) {
        float step = (to - from) / count;
        for (int i = 0; i < count; ++i) {
            Path pane = box(from + i * step + 2.5f, y, step - 5, h, 4);
            s.lay(stroked(pane, 3), 0x5a0810);
            s.lay(pane, [&](float x, float py) {
                float lamp = std::exp(-std::pow((py - y) / 16, 2.0f));
                Vec3 in = mix(colour(0x7a4a28), colour(0xffdc98), 0.35f + 0.65f * lamp);
                float sheen = smoothstep(3, 0, std::abs(std::fmod(x + py * 0.7f, 74.0f) - 20));
                return in + Vec3{1, 0.9f, 0.7f} * (0.25f * sheen);
            });
            if (hash(i, int(y), 3) > 0.35f) { // someone sits there
                float x = from + i * step + step * mix(0.4f, 0.6f, hash(i, 2));
                s.lay(circle(x, y + h - 12, 5).united(box(x - 8, y + h - 7, 16, 14, 5)).intersected(pane),
                      0x3a2018, 0.85f);
            }
        }
    };
    windows(top + 22, 34, l + 8, r - 6, 6);
    windows(top + 80, 32, l + 50, r - 6, 5);
    s.lay(box(l + 8, top + 80, 36, foot - top - 90, 4), 0x3a1410);
    s.lay(box(l + 10, top + 82, 32, 30, 3), 0xc88848);
    s.lay(rect(l + 25, top + 82, 2.5f, foot - top - 94), 0xf0d8a0);
    s.lay(box(l + 110, top + 62 + 56, 90, 14, 2), 0xf0c870, 0.9f);
    for (float x : {l + 62, r - 40}) {
        s.lay(circle(x, foot - 2, 21), 0x2a0608);
        s.lay(circle(x, foot, 17), 0x0e0c10);
        s.lay(circle(x, foot, 9), 0xb01218), s.lay(circle(x, foot, 3.5f), 0xe8c890);
    }
    s.lay(rect(l + 12, top + 2, r - l - 24, 2), 0xffc8a0, 0.8f);
    s.shine(circle(r + 25, foot - 24, 4.5f), Vec3{2.5f, 2.1f, 1.4f}, 2);
    s.shine(circle(r + 25, foot - 24, 12), Vec3{0.7f, 0.5f, 0.25f}, 12);
}

[[maybe_unused]] void bridge(Scenery& s) {
    auto iron = [](float x, float y) {
        return mix(colour(0x4c6050), colour(0x88906c), noise(x * 0.05f, y * 0.1f, 3));
    };
    Path arches = rect(-10, road + 24, wide + 20, shore - road - 12);
    for (float x : {-50.f, 215.f, 480.f, 745.f}) arches = arches.subtracted(oval(x, shore + 6, 118, 82));
    s.lay(rect(-10, road + 40, wide + 20, shore - road - 40), 0x8a6040, 0.5f);
    s.wall(arches, iron);
    for (float x : {-50.f, 215.f, 480.f, 745.f}) {
        Path rim;
        rim.arcMoveTo(x - 121, shore - 79, 242, 170, 0), rim.arcTo(x - 121, shore - 79, 242, 170, 0, 180);
        s.lay(stroked(rim, 4), 0xc0a870, 0.8f);
    }
    s.wall(rect(-10, road, wide + 20, 27), iron, {0, 0.1f, 1});
    for (int i = 0; i < 56; ++i) s.lay(circle(i * 13.2f, road + 14, 4.4f), 0x2c2820, 0.75f);
    s.lay(rect(-10, road - 3, wide + 20, 4), 0xf0cc90), s.lay(rect(-10, road + 25, wide + 20, 3), 0xd0a870);
    for (float x : {22.f, 360.f, 640.f}) {
        s.lay(rect(x - 2, road - 84, 4, 84), 0x2c3428), s.lay(rect(x - 15, road - 74, 30, 2.5f), 0x2c3428);
        for (float dx : {-14.f, 0.f, 14.f}) {
            float y = dx == 0 ? road - 94 : road - 84;
            s.shine(box(x + dx - 4, y - 5, 8, 12, 3), Vec3{2.0f, 1.5f, 0.8f}, 1);
            s.shine(circle(x + dx, y, 10), Vec3{0.35f, 0.22f, 0.08f}, 9);
        }
    }
}

void behind(Scenery& s) { s.fill(0x888888); }
void landmark(Scenery& s) { ClockTower(s).build(); }
void before(Scenery&) {}
} // namespace
const city::Sight city::london{.name="london", .light={}, .behind=behind,.landmark=landmark,.before=before,.place={300,40,300,600}};
