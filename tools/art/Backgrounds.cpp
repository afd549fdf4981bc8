// What lies behind the board and the screens: quiet, darker at the edges, lit from the top left.
#include "Art.h"
#include "Shapes.h"
#include "Wood.h"

namespace {

constexpr int wide = 1080, tall = 1920;

float lamp(float x, float y) {
    float u = x / wide - 0.36f, v = (y - 0.30f * tall) / wide;
    return std::exp(-(u * u * 1.3f + v * v * 0.75f));
}

// A lattice as in carved stone windows: eight-pointed stars and the crosses between them.
QPainterPath lattice(float cell) {
    QPainterPath one;
    float r = cell * 0.5f;
    one.addPath(stroked(star(8, r * 0.98f, r * 0.72f), 3));
    one.addPath(stroked(star(8, r * 0.50f, r * 0.37f, 22.5f), 2.2f));
    for (int i = 0; i < 8; ++i) {
        float a = i * float(M_PI) / 4;
        one.addPath(line({r * 0.50f * std::cos(a + 0.3927f), r * 0.50f * std::sin(a + 0.3927f)},
                         {r * 0.72f * std::cos(a + 0.3927f), r * 0.72f * std::sin(a + 0.3927f)}, 2.2f));
    }
    QPainterPath all;
    all.setFillRule(Qt::WindingFill);
    for (float y = 0; y < tall + cell; y += cell)
        for (float x = 0; x < wide + cell; x += cell) all.addPath(one.translated(x, y));
    return all;
}

QImage makeNight() {
    Relief relief(wide, tall, 2);
    QPainterPath all;
    all.addRect(0, 0, wide, tall);
    relief.lay(relief.cover(all), {}, [](float x, float y) {
        return Material{mix(colour(0x02050e), colour(0x15264f), std::pow(lamp(x, y), 1.6f)), 0.5f};
    });
    relief.lay(relief.cover(lattice(180)), {.bevel = 1.4f, .bevelHeight = 0.8f}, [](float x, float y) {
        return Material{mix(colour(0x040814), colour(0x1c3160), std::pow(lamp(x, y), 1.6f)), 0.6f};
    });
    return relief.lit({.shadow = 0, .crease = 0.3f, .sparkle = 0.30f});
}

QImage makeFelt() {
    Relief relief(wide, tall, 1);
    QPainterPath all;
    all.addRect(0, 0, wide, tall);
    relief.lay(relief.cover(all), {}, [](float x, float y) {
        float nap = layeredNoise(x * 0.55f, y * 0.55f, 2, 3) * 0.20f +
                    layeredNoise(x * 0.012f, y * 0.02f, 3, 8) * 0.22f;
        return Material{mix(colour(0x02130f), colour(0x12705a), std::pow(lamp(x, y), 1.2f)) * (0.78f + nap),
                        0};
    });
    return relief.lit({.shadow = 0, .crease = 0, .sparkle = 0});
}

QImage makeTable() {
    Relief relief(wide, tall, 1);
    QPainterPath all;
    all.addRect(0, 0, wide, tall);
    const float plank = wide / 4.0f;
    relief.lay(relief.cover(all), {}, [&](float x, float y) {
        int n = int(x / plank);
        float in = x - n * plank, seam = std::min(in, plank - in);
        Vec3 c = grain(walnut, y / 500 + n * 5.3f, in / 330, 70 + n) * (0.92f + 0.16f * hash(n, 3));
        c = c * mix(0.25f, 1.0f, smoothstep(0, 3.5f, seam));
        return Material{c * mix(0.16f, 0.92f, lamp(x, y)), 0.4f};
    });
    return relief.lit({.shadow = 0, .crease = 0, .sparkle = 0.3f});
}

} // namespace

Pictures backgroundPictures() {
    return {{"back/night.jpg", makeNight}, {"back/felt.jpg", makeFelt}, {"back/table.jpg", makeTable}};
}
