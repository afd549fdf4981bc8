// Draws frames, buttons and small parts of the controls. `NinePatch.qml` stretches some of these images, but
// not their corners.
#include "Art.h"
#include "Relief.h"
#include "Shapes.h"
#include "Wood.h"

namespace {

constexpr float two = 2; // image pixels for each design pixel

struct Enamel {
    uint32_t top, bottom, metal;
    float gloss = 0.8f;
};

// Draws enamel in a thin metal frame, in the style of the strikers.
void enamelled(Relief& relief, const QRectF& at, float radius, float rim, const Enamel& look,
               float glass = 0.5f) {
    auto shape = [&](float inset) {
        QRectF r = at.adjusted(inset, inset, -inset, -inset);
        return roundedRect(r.x(), r.y(), r.width(), r.height(), std::max(1.0f, radius - inset));
    };
    relief.addLayer(shape(0), {.bevel = rim * 0.9f, .bevelHeight = rim * 0.8f},
                    {.colour = colour(look.metal), .gloss = 0.7f, .metal = 0.6f, .glow = 0.2f});
    float top = at.top() + rim, tall = at.height() - 2 * rim;
    FloatImage face = relief.mask(shape(rim)), depth = distanceToEdge(face);
    int s = relief.samplesPerPixel();
    relief.addLayer(face, {.thickness = -rim * 0.4f}, [&](float x, float y) {
        float t = clamp01((y - top) / tall), d = depth.at(int(x * s), int(y * s)) / s;
        // Shades the enamel like satin. It is darkest next to the metal, a little brighter along the upper
        // edge, and bright at the bottom.
        Vec3 c = mix(colour(look.top), colour(look.bottom), smoothstep(0, 1, t));
        c = c * mix(0.45f, 1.0f, smoothstep(0, rim * 0.9f, d));
        float upper = smoothstep(rim * 0.8f, rim * 1.2f, d) * smoothstep(rim * 2.4f, rim * 1.3f, d) *
                      smoothstep(0.35f, 0.0f, t);
        c = c + Vec3{1, 1, 1} * (0.22f * glass * upper) +
            colour(look.top) * (0.22f * glass * smoothstep(0.45f, 1.05f, t));
        return Material{.colour = c, .gloss = look.gloss};
    });
}

// Draws a button and its shadow. The image is 150 design pixels high, and the button itself 128.
QImage makeButton(const Enamel& look, int wide = 240) {
    const int w = wide * int(two), h = 150 * two;
    Relief relief(w, h, 2);
    QRectF body(8 * two, 8 * two, w - 16 * two, h - 22 * two);
    enamelled(relief, body, 40 * two, 4 * two, look);
    FloatImage cover =
        relief.mask(roundedRect(body.x(), body.y(), body.width(), body.height(), 40 * two)).resized(w, h);
    return withShadow(
        relief.render({.shadow = 0, .ambientOcclusion = 0.3f, .reflections = 0.9f, .dithering = false}),
        cover, {.down = 6 * two, .blur = 5 * two, .opacity = 0.55f});
}

QImage makeRound(const Enamel& look) {
    const int size = 150 * two;
    Relief relief(size, size, 2);
    QRectF body(9 * two, 7 * two, size - 18 * two, size - 18 * two);
    enamelled(relief, body, body.width() / 2, 4.5f * two, look);
    FloatImage cover =
        relief.mask(roundedRect(body.x(), body.y(), body.width(), body.height(), body.width() / 2))
            .resized(size, size);
    return withShadow(
        relief.render({.shadow = 0, .ambientOcclusion = 0.3f, .reflections = 0.9f, .dithering = false}),
        cover, {.down = 5 * two, .blur = 4 * two, .opacity = 0.55f});
}

// A frame with a soft shadow round it. `margin` is the width of the shadow on each side.
struct PanelLook {
    float radius, rim, margin;
    Enamel look;
    float shadow;
};

QImage makePanel(const PanelLook& p) {
    const int size = int((2 * (p.margin + p.radius + 16) + 64) * two);
    Relief relief(size, size, 2);
    QRectF body(p.margin * two, p.margin * two, size - 2 * p.margin * two, size - 2 * p.margin * two);
    enamelled(relief, body, p.radius * two, p.rim * two, p.look, 0);
    FloatImage cover =
        relief.mask(roundedRect(body.x(), body.y(), body.width(), body.height(), p.radius * two))
            .resized(size, size);
    return withShadow(
        relief.render({.shadow = 0, .ambientOcclusion = 0.25f, .reflections = 0.6f, .dithering = false}),
        cover, {.down = p.margin * 0.28f * two, .blur = p.margin * 0.36f * two, .opacity = p.shadow});
}

// Draws the hollow behind text fields, sliders and toggles.
QImage makeWell(int tall, float radius) {
    const int size = int(tall * two);
    const float r = radius * two, c = size / 2.0f, deep = std::min(1.0f, tall / 90.0f);
    QImage picture(size, size, QImage::Format_ARGB32);
    for (int y = 0; y < size; ++y)
        for (int x = 0; x < size; ++x) {
            auto inside = [&](float px, float py, float shrink) {
                float qx = std::abs(px - c) - (c - 4 - r), qy = std::abs(py - c) - (c - 4 - r);
                return r - shrink - std::hypot(std::max(qx, 0.0f), std::max(qy, 0.0f)) -
                       std::min(std::max(qx, qy), 0.0f);
            };
            float d = inside(x + 0.5f, y + 0.5f, 0), shade = inside(x + 0.5f, y + 0.5f - 5 * two * deep, 0);
            Vec3 floor = mix(colour(0x04081a), colour(0x0d1836), smoothstep(-6 * deep, 22 * deep, shade));
            float lip = smoothstep(4.2f, 2.6f, d) * mix(0.35f, 1.0f, smoothstep(0.2f * size, 0.9f * size, y));
            Vec3 col = mix(floor, colour(0x6b87c0), lip * 0.8f);
            picture.setPixel(x, y,
                             qRgba(int(linearToSrgb(col.x) * 255), int(linearToSrgb(col.y) * 255),
                                   int(linearToSrgb(col.z) * 255), int(clamp01(d + 0.5f) * 235)));
        }
    return picture;
}

// Draws a tray: pale wood in a brass rim. Black and white tokens are both easy to see on this wood.
QImage makeTray() {
    const int w = 360 * two, h = 200 * two;
    const float radius = 24 * two, rim = 4 * two;
    Relief relief(w, h, 2);
    relief.addLayer(roundedRect(1, 1, w - 2, h - 2, radius), {.bevel = rim * 0.9f, .bevelHeight = rim * 0.8f},
                    {.colour = colour(0xc8933f), .gloss = 0.7f, .metal = 0.6f, .glow = 0.2f});
    FloatImage floor = relief.mask(roundedRect(rim, rim, w - 2 * rim, h - 2 * rim, radius - rim)),
               depth = distanceToEdge(floor);
    int s = relief.samplesPerPixel();
    relief.addLayer(floor, {.thickness = -rim * 0.4f}, [&](float x, float y) {
        // Adds the shadow of the rim. The light comes from the top left.
        float d = std::min(depth.clampedAt(int(x * s), int(y * s)) * 2.5f,
                           depth.clampedAt(int((x - 2 * two) * s), int((y - 5 * two) * s)));
        Vec3 c = mix(woodColour(birch, x / 900, y / 520, 12), birch.lightColour, 0.3f);
        return Material{.colour = c * mix(0.34f, 1.0f, smoothstep(-3 * two, 11 * two, d / s)), .gloss = 0.4f};
    });
    return relief.render({.shadow = 0, .ambientOcclusion = 0.25f, .reflections = 0.6f, .dithering = false});
}

// Draws the filled part of a progress bar or slider.
QImage makeFill(const Enamel& look) {
    const int w = 88 * two, h = 44 * two;
    Relief relief(w, h, 3);
    QRectF body(2, 2, w - 4, h - 4);
    relief.addLayer(relief.mask(roundedRect(body.x(), body.y(), body.width(), body.height(), h / 2 - 2)),
                    {.bevel = 9 * two, .bevelHeight = 6 * two}, [&](float, float y) {
                        return Material{.colour = mix(colour(look.top), colour(look.bottom), y / h),
                                        .gloss = 0.8f,
                                        .glow = 0.15f};
                    });
    return relief.render({.shadow = 0, .ambientOcclusion = 0, .dithering = false});
}

// Draws the knob of sliders and toggles: ivory in a brass ring.
QImage makeKnob() {
    const int size = 96 * two;
    const float c = size / 2.0f;
    Relief relief(size, size, 3);
    relief.addLayer(circle(c, c - 4, c - 14), {.bevel = 12, .bevelHeight = 9},
                    {.colour = colour(0xf4c566), .gloss = 0.7f, .metal = 0.6f, .glow = 0.2f});
    relief.addLayer(circle(c, c - 4, c - 27), {.thickness = -2, .dome = 13},
                    {.colour = colour(0xfff3dc), .gloss = 0.75f, .glow = 0.1f});
    FloatImage cover = relief.mask(circle(c, c - 4, c - 14)).resized(size, size);
    return withShadow(relief.render({.shadow = 0, .ambientOcclusion = 0.4f, .dithering = false}), cover,
                      {.down = 8, .blur = 7, .opacity = 0.6f});
}

// Draws the left half of the ring in `ProgressRing.qml`. Its ends overlap the other half, so that there is no
// gap.
QImage makeArc(uint32_t from, uint32_t to) {
    const int size = 320, longer = 8;
    const float c = size / 2.0f, r = c * 0.90f, width = c * 0.060f;
    QImage picture(size, size, QImage::Format_ARGB32);
    picture.fill(Qt::transparent);
    for (int y = 0; y < size; ++y)
        for (int x = 0; x < size / 2 + longer; ++x) {
            float d = std::hypot(x + 0.5f - c, y + 0.5f - c) - r,
                  line = smoothstep(width + 0.7f, width - 0.7f, std::abs(d));
            float halo = 0.45f * std::exp(-std::max(0.0f, std::abs(d) - width) / 3.5f) *
                         smoothstep(c - r, c - r - 4, d);
            Vec3 col = mix(colour(from), colour(to), clamp01(0.5f + d / width * 0.5f));
            col =
                mix(col, {1, 1, 1}, 0.45f * std::exp(-std::pow((d + width * 0.25f) / (width * 0.4f), 2.0f)));
            picture.setPixel(x, y,
                             qRgba(int(linearToSrgb(col.x) * 255), int(linearToSrgb(col.y) * 255),
                                   int(linearToSrgb(col.z) * 255), int((line + halo * (1 - line)) * 255)));
        }
    return picture;
}

// Draws a soft round light, to put behind prizes or in front of dark objects.
QImage makeGlow(uint32_t rgb) {
    const int size = 256;
    FloatImage light(size, size);
    light.fill([&](int x, int y) {
        float d = std::hypot(x + 0.5f - size / 2.0f, y + 0.5f - size / 2.0f) / (size / 2.0f);
        return std::pow(clamp01(1 - d), 2.2f);
    });
    return singleColourImage(light, rgb);
}

// Draws a satin ribbon with golden hems, for the title of a result. The ribbon's forked ends are folded back
// behind it.
QImage makeRibbon(const Enamel& look) {
    const int w = 1080 * 3 / 2, h = 250 * 3 / 2;
    const QTransform fine = QTransform::fromScale(1.5, 1.5), mirror(-1, 0, 0, 1, 1080, 0);
    Relief relief(w, h, 2);
    auto satin = [&](float light) {
        return [&look, light](float x, float y) {
            float u = x / w - 0.44f, t = y / h;
            float sheen = 0.62f + 0.5f * std::exp(-u * u * 14) + 0.06f * noise(x * 0.01f, y * 0.9f);
            return Material{.colour = mix(colour(look.top), colour(look.bottom), smoothstep(0.0f, 0.8f, t)) *
                                      sheen * light,
                            .gloss = 0.5f};
        };
    };
    Path all;
    all.setFillRule(Qt::WindingFill);
    auto hemmed = [&](const Path& shape, float light, float lift) {
        FloatImage cover = relief.mask(fine.map(shape)), inner = distanceToEdge(cover);
        const float hem = 8.f * relief.samplesPerPixel();
        inner.replaceEach([&](float depth, int, int) { return clamp01(depth - hem); });
        relief.addLayer(cover, {.thickness = lift, .bevel = 7, .bevelHeight = 6, .followsSurface = false},
                        {.colour = colour(look.metal) * light, .gloss = 0.7f, .metal = 0.6f, .glow = 0.2f});
        relief.addLayer(inner, {.thickness = -2, .bevel = 26, .bevelHeight = 7}, satin(light));
        all = all.united(fine.map(shape));
    };
    Path end, fold, band(QPointF(84, 30));
    end.addPolygon(QPolygonF({{12, 84}, {150, 70}, {150, 216}, {18, 228}, {54, 154}, {12, 84}}));
    fold.addPolygon(QPolygonF({{88, 188}, {148, 178}, {148, 214}, {88, 188}}));
    for (const QTransform& side : {QTransform(), mirror}) {
        hemmed(side.map(end), 0.7f, 0);
        relief.paint(fine.map(side.map(fold)), {.colour = colour(look.bottom) * 0.15f, .gloss = 0.1f});
    }
    band.quadTo(540, -14, 996, 30);
    band.lineTo(996, 192);
    band.quadTo(540, 158, 84, 192);
    band.closeSubpath();
    hemmed(band, 1, 14);
    return withShadow(
        relief.render({.shadow = 0.5f, .ambientOcclusion = 0.4f, .reflections = 0.6f, .dithering = false}),
        relief.mask(all).resized(w, h), {.down = 12, .blur = 8, .opacity = 0.6f});
}

// Draws a sparkle: a point of light with four long beams and four short beams.
QImage makeTwinkle() {
    const int size = 192;
    FloatImage light(size, size);
    light.fill([&](int x, int y) {
        float u = (x + 0.5f) / size * 2 - 1, v = (y + 0.5f) / size * 2 - 1;
        auto beams = [](float a, float b, float length) {
            float along = std::max(std::abs(a), std::abs(b)), off = std::min(std::abs(a), std::abs(b));
            float left = clamp01(1 - along / length);
            return clamp01(3 * left) * std::exp(-std::pow(off / (0.008f + 0.15f * left * left * left), 2.f));
        };
        float glow = 0.8f * std::exp(-(u * u + v * v) * 14);
        return clamp01(glow + beams(u, v, 1) + 0.6f * beams((u + v) * 0.707f, (u - v) * 0.707f, 0.5f));
    });
    return singleColourImage(light, 0xfff8dc);
}

// Draws the rays behind a winner.
QImage makeRays() {
    const int size = 720;
    FloatImage light(size, size);
    light.fill([&](int x, int y) {
        float u = x + 0.5f - size / 2.0f, v = y + 0.5f - size / 2.0f, d = std::hypot(u, v) / (size / 2.0f);
        float a = std::atan2(v, u) / (2 * float(M_PI)) * 16, beam = std::abs(a - std::round(a)) * 2;
        return smoothstep(0.75f, 0.25f, beam) * std::pow(clamp01(1 - d), 1.4f) * smoothstep(0.0f, 0.25f, d) *
               0.55f;
    });
    return singleColourImage(light, 0xffdf9a);
}

QImage makeSpinner() {
    const int size = 192;
    QImage picture(size, size, QImage::Format_ARGB32);
    const float c = size / 2.0f, r = c - 14;
    for (int y = 0; y < size; ++y)
        for (int x = 0; x < size; ++x) {
            float u = x + 0.5f - c, v = y + 0.5f - c, t = std::atan2(v, u) / (2 * float(M_PI)) + 0.5f;
            float line = smoothstep(7.7f, 6.3f, std::abs(std::hypot(u, v) - r)) * t * t;
            line = std::max(line, smoothstep(7.7f, 6.3f, std::hypot(u + r, v)));
            Vec3 col = mix(colour(0xb98236), colour(0xffe2a0), t);
            picture.setPixel(x, y,
                             qRgba(int(linearToSrgb(col.x) * 255), int(linearToSrgb(col.y) * 255),
                                   int(linearToSrgb(col.z) * 255), int(line * 255)));
        }
    return picture;
}

} // namespace

Pictures platePictures() {
    constexpr uint32_t brass = 0xe0ac58, steel = 0x5f7ab4;
    const Enamel gold{0xffe08c, 0xd08c2a, 0xfff0c4}, blue{0x3a68d0, 0x152a70, brass},
        green{0x22b573, 0x065237, brass}, red{0xe0403f, 0x7a0d1b, brass}, night{0x2f4a8c, 0x101c42, brass};
    const Pictures stretching{
        {"button-gold", [=] { return makeButton(gold); }},
        {"button-blue", [=] { return makeButton(blue); }},
        {"button-green", [=] { return makeButton(green); }},
        {"button-red", [=] { return makeButton(red); }},
        {"panel",
         [=] {
             return makePanel({48, 4, 48, {0x22356a, 0x16234a, brass}, 0.7f});
         }},
        {"card",
         [=] {
             return makePanel({30, 2.5f, 20, {0x253a72, 0x18274f, steel}, 0.45f});
         }},
        {"card-gold",
         [=] {
             return makePanel({30, 3.5f, 20, {0x2f488a, 0x1b2c5a, 0xf4c566}, 0.45f});
         }},
        {"card-boss-level",
         [=] {
             return makePanel({30, 4.5f, 20, {0x6e1024, 0x3a0613, 0xf4c566}, 0.45f});
         }},
        // The panel that shows the stake of a match.
        {"stake-purple",
         [=] {
             return makePanel({34, 4.5f, 20, {0x6a35d8, 0x2c1070, 0xf4c566}, 0.5f});
         }},
        {"stake-golden",
         [=] {
             return makePanel({34, 4.5f, 20, {0xe09a1e, 0x7a4206, 0xf4c566}, 0.5f});
         }},
        {"stake-pink",
         [=] {
             return makePanel({34, 4.5f, 20, {0xdc2a68, 0x6a0a30, 0xf4c566}, 0.5f});
         }},
        {"well", [] { return makeWell(120, 44); }},
        {"tray", makeTray},
        {"track", [] { return makeWell(44, 19.5f); }},
        {"fill-gold", [=] { return makeFill(gold); }},
        {"fill-green", [=] { return makeFill(green); }},
    };
    Pictures all{
        {"ui/round-gold.png", [=] { return makeRound(gold); }},
        {"ui/round-blue.png", [=] { return makeRound(night); }},
        {"ui/round-green.png", [=] { return makeRound(green); }},
        {"ui/round-red.png", [=] { return makeRound(red); }},
        // Buttons for the store's cards, in their final size. Stretching so many buttons would take too long.
        {"store/button-gold.png", [=] { return makeButton(gold, 463); }},
        {"store/button-blue.png", [=] { return makeButton(blue, 463); }},
        {"store/button-green.png", [=] { return makeButton(green, 463); }},
        {"ui/knob.png", makeKnob},
        {"ui/arc-green.png", [] { return makeArc(0x2fd27c, 0x9cf5a8); }},
        {"ui/arc-gold.png", [] { return makeArc(0xf0a830, 0xffe28a); }},
        {"ui/arc-red.png", [] { return makeArc(0xe8322e, 0xff9a7a); }},
        {"ui/glow-gold.png", [] { return makeGlow(0xffcf70); }},
        {"ui/ribbon-red.png",
         [=] {
             return makeRibbon({0xd0262c, 0x7a0d1b, 0xf4c566});
         }},
        {"ui/ribbon-blue.png", [=] { return makeRibbon(night); }},
        {"ui/ribbon-gold.png", [=] { return makeRibbon(gold); }},
        {"ui/rays.png", makeRays},
        {"ui/twinkle.png", makeTwinkle},
        {"ui/spinner.png", makeSpinner},
    };
    // The app can't scale stretchable images down when it loads them. So small screens get their own, smaller
    // images.
    for (const auto& [name, make] : stretching) {
        all.push_back({"ui/stretch/" + name + "@2.png", make});
        all.push_back({"ui/stretch/" + name + ".png", [make = make] {
                           QImage large = make();
                           return large.scaled(large.size() / 2, Qt::IgnoreAspectRatio,
                                               Qt::SmoothTransformation);
                       }});
    }
    return all;
}
