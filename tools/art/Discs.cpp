// Draws the tokens, the strikers and their shadow.
//
// The app rotates a striker, but not the light on it. So the highlights of strikers are in a separate image,
// `gloss.png`.
#include "Art.h"
#include "Disc.h"
#include "Wood.h"
#include "board/Tokens.h"

#include <QFont>

namespace {

// A token is seen slightly from the front, so its face is an ellipse. `Squash` is the ellipse's height
// divided by its width. `Lift` is how far the ellipse is above the middle of the image, as a fraction of the
// token's radius.
//
// `Squash` + `Lift` must be 1, so that the token fills the image.
constexpr float Squash = 0.86f, Lift = 0.14f;

// Returns the height of a token's surface at the distance `r` from the middle. Both are fractions of the
// token's radius.
float tokenProfile(float r) {
    float edge = clamp01((1 - r) / 0.20f), rim = std::sqrt(1 - (1 - edge) * (1 - edge) * 0.97f) * 0.15f;
    return rim + 0.05f * (1 - r * r) - 0.022f * bellCurve(r, 0.78f, 0.025f) -
           0.022f * bellCurve(r, 0.66f, 0.025f);
}

struct TokenLook {
    const char* file;
    Wood wood;
    uint32_t inlay, digits;
    float metal; // how metallic the inlay is, 0 to 1
    float exposure;
    int worth;
    bool royal = false; // the queen: has a golden rim and a crown
};

QImage makeToken(const TokenLook& look, bool numbered) {
    const Material inlay{
        .colour = colour(look.inlay), .gloss = 0.7f, .metal = look.metal, .glow = 0.35f * look.metal};
    auto wood = [&](float x, float y) { return woodColour(look.wood, x * 0.22f + 4, y * 0.22f + 2, 9); };
    TokenDesign token{.bodyColour = wood, .exposure = look.exposure};
    token.faceMaterial = [&](float x, float y, float r) {
        float band = look.royal ? smoothstep(0.80f, 0.82f, r)
                     : numbered ? smoothstep(0.745f, 0.755f, r) * smoothstep(0.81f, 0.80f, r)
                                : smoothstep(0.665f, 0.675f, r) * smoothstep(0.775f, 0.765f, r);
        if (!look.royal && !numbered)
            band += smoothstep(0.21f, 0.19f, r) + 0.45f * bellCurve(r, 0.42f, 0.025f);
        return Material{.colour = mix(wood(x, y), inlay.colour, band),
                        .gloss = look.wood.gloss,
                        .metal = inlay.metal * band,
                        .glow = inlay.glow * band};
    };
    if (numbered || look.royal)
        token.ornaments = {{numbered ? digits(look.worth) : crown(),
                            {.bevel = 2, .bevelHeight = 1.2f},
                            {.colour = colour(look.digits), .gloss = 0.6f, .glow = 0.25f}}};
    return renderToken(token);
}

enum class Motif { Lotus, Star, Mandala, Sun, Compass, Pearl, Moon, Feather, Knot, Rose, Chakra, Diamond };

struct StrikerLook {
    const char* file;
    Motif motif;
    uint32_t inner, outer; // colours of the enamel, in the middle and at the rim
    uint32_t metal;        // colour of the rim and of the inlay
    uint32_t accent;
    int rays;    // number of engraved rays under the enamel
    float twist; // how much the rays are curved
};

constexpr uint32_t gold = 0xf2c060, silver = 0xdfe6ee, rose = 0xeeb08e;

const StrikerLook strikers[] = {
    {"ivory", Motif::Lotus, 0xfff6e4, 0xf0dcb8, gold, 0xb3202a, 36, 0.0f},
    {"sapphire", Motif::Star, 0x2f74e6, 0x071f6b, gold, 0xbfe0ff, 48, 1.6f},
    {"emerald", Motif::Mandala, 0x19b277, 0x03402c, gold, 0xd6ffe6, 40, -1.2f},
    {"ruby", Motif::Sun, 0xe8303c, 0x5c0512, gold, 0xffd9a0, 56, 0.8f},
    {"onyx", Motif::Compass, 0x3a3f4b, 0x0b0d12, silver, 0xe04848, 60, 0.0f},
    {"pearl", Motif::Pearl, 0xfdf6f7, 0xc9d6ea, rose, 0x30466e, 24, 2.4f},
    {"midnight", Motif::Moon, 0x2b3f86, 0x0a0f33, silver, 0xffe9a8, 32, 3.0f},
    {"peacock", Motif::Feather, 0x14b8b4, 0x043a55, gold, 0x2a2f9e, 44, -2.0f},
    {"amethyst", Motif::Knot, 0xa760e8, 0x2f0c63, silver, 0xf1d8ff, 50, 1.0f},
    {"coral", Motif::Rose, 0xffa087, 0xc23a3f, rose, 0xfff0e2, 36, -1.0f},
    {"saffron", Motif::Chakra, 0xffc04a, 0xc85a06, silver, 0x16245c, 48, 0.0f},
    {"ice", Motif::Diamond, 0xeaf9ff, 0x5fb0d8, silver, 0x0e4f86, 30, 0.0f},
};

struct Inlay {
    Path path;
    uint32_t rgb;
    bool metal;
};

// Returns the figure on a striker's face. The face has the radius 1, and its rim begins at 0.80.
std::vector<Inlay> figure(const StrikerLook& s) {
    std::vector<Inlay> parts;
    auto metal = [&](const Path& p) { parts.push_back({p, s.metal, true}); };
    auto paint = [&](const Path& p, uint32_t rgb) { parts.push_back({p, rgb, false}); };
    auto framed = [&](const Path& p, uint32_t rgb, float width = 0.035f) {
        metal(stroked(p, width));
        paint(p, rgb);
        metal(stroked(p, width * 0.55f));
    };
    switch (s.motif) {
    case Motif::Lotus:
        framed(rotatedCopies(petal(0.12f, 0.70f, 0.26f, 0.5f), 8, HalfStep), 0xe9a7a0);
        framed(rotatedCopies(petal(0.10f, 0.62f, 0.20f, 0.45f), 8), s.accent);
        framed(circle(0, 0, 0.17f), s.metal);
        break;
    case Motif::Star:
        metal(star(8, 0.72f, 0.30f));
        paint(star(8, 0.62f, 0.26f), s.outer);
        metal(star(8, 0.50f, 0.17f, {.degrees = 22.5f}));
        framed(circle(0, 0, 0.15f), s.accent);
        break;
    case Motif::Mandala:
        framed(rotatedCopies(circle(0.47f, 0, 0.21f), 8), s.outer, 0.03f);
        metal(rotatedCopies(circle(0.47f, 0, 0.075f), 8));
        metal(rotatedCopies(petal(0.20f, 0.72f, 0.07f), 8, HalfStep));
        framed(circle(0, 0, 0.22f), s.outer);
        metal(star(8, 0.17f, 0.08f));
        break;
    case Motif::Sun:
        metal(rotatedCopies(petal(0.30f, 0.74f, 0.085f, 0.3f), 16));
        metal(rotatedCopies(petal(0.30f, 0.60f, 0.06f, 0.3f), 16, HalfStep));
        framed(circle(0, 0, 0.30f), s.outer, 0.05f);
        metal(ring(0, 0, 0.19f, 0.025f));
        framed(circle(0, 0, 0.09f), s.accent);
        break;
    case Motif::Compass: {
        metal(ring(0, 0, 0.56f, 0.02f));
        metal(star(4, 0.52f, 0.13f, {.degrees = 45}));
        metal(star(4, 0.76f, 0.15f));
        Path half;
        for (int i = 0; i < 4; ++i) {
            Path p(QPointF(0, 0));
            p.lineTo(0, -0.72f);
            p.lineTo(0.098f, -0.098f);
            p.closeSubpath();
            half.addPath(QTransform().rotate(90 * i).map(p));
        }
        paint(half, s.accent);
        framed(circle(0, 0, 0.07f), s.metal);
        break;
    }
    case Motif::Pearl:
        metal(ring(0, 0, 0.70f, 0.02f));
        framed(rotatedCopies(petal(0.0f, 0.64f, 0.20f, 0.6f), 5, 0.75f), 0xf4c9c4, 0.03f);
        framed(rotatedCopies(petal(0.0f, 0.46f, 0.13f, 0.6f), 5, 0.25f), s.accent, 0.03f);
        framed(circle(0, 0, 0.12f), 0xffffff);
        break;
    case Motif::Moon: {
        // The moon is cut out at a large size and then made smaller, because Qt's path operations are too
        // imprecise for small shapes.
        Path moon =
            QTransform::fromScale(0.001, 0.001).map(circle(-30, 0, 500).subtracted(circle(170, -100, 420)));
        framed(moon, s.accent, 0.03f);
        for (auto [x, y, r] : {std::tuple{0.25f, -0.16f, 0.17f},
                               {0.50f, 0.20f, 0.09f},
                               {0.12f, 0.22f, 0.07f},
                               {0.42f, -0.46f, 0.08f},
                               {-0.50f, -0.46f, 0.08f},
                               {-0.28f, 0.62f, 0.07f}})
            metal(QTransform().translate(x, y).map(star(4, r, r * 0.32f)));
        break;
    }
    case Motif::Feather:
        for (int rowNumber = 0; rowNumber < 2; ++rowNumber) {
            float at = rowNumber ? 0.34f : 0.55f, size = rowNumber ? 0.15f : 0.19f;
            float turn = rowNumber ? 0.5f : 0;
            framed(rotatedCopies(ellipse(at, 0, size * 1.15f, size), 9, turn), 0x0d7f6a, 0.028f);
            paint(rotatedCopies(ellipse(at + 0.03f, 0, size * 0.68f, size * 0.62f), 9, turn), 0xe7a62c);
            paint(rotatedCopies(ellipse(at + 0.045f, 0, size * 0.44f, size * 0.42f), 9, turn), s.accent);
        }
        framed(circle(0, 0, 0.17f), s.accent);
        break;
    case Motif::Knot:
        for (int i = 0; i < 3; ++i)
            metal(stroked(ellipse(0, 0, 0.70f, 0.26f, {.degrees = 60.0f * i}), 0.05f));
        metal(ring(0, 0, 0.46f, 0.03f));
        framed(star(6, 0.20f, 0.12f), s.accent);
        break;
    case Motif::Rose:
        for (auto [r, count, turn] : {std::tuple{0.46f, 7, 0.0f}, {0.32f, 6, 0.3f}, {0.19f, 5, 0.1f}})
            framed(rotatedCopies(circle(r, 0, r * 0.52f), count, turn),
                   r > 0.4f    ? s.outer
                   : r > 0.25f ? 0xe9675f
                               : s.accent,
                   0.026f);
        framed(circle(0, 0, 0.10f), s.metal);
        break;
    case Motif::Chakra:
        framed(ring(0, 0, 0.62f, 0.07f), s.accent, 0.02f);
        paint(rotatedCopies(petal(0.10f, 0.60f, 0.035f), 24), s.accent);
        metal(rotatedCopies(circle(0.53f, 0, 0.020f), 24, HalfStep));
        framed(circle(0, 0, 0.13f), s.accent);
        break;
    case Motif::Diamond: {
        metal(stroked(star(8, 0.70f, 0.70f * 0.924f), 0.02f));
        const uint32_t facets[] = {0xffffff, 0xa9dcf2, 0x5aa6d2, 0xd8f2fc,
                                   0x3c84b8, 0xbfe8f8, 0x7cc2e4, 0xf4fcff};
        for (int i = 0; i < 8; ++i) {
            Path p(QPointF(0.30f, 0));
            p.lineTo(0.66f * std::cos(0.3927f), -0.66f * std::sin(0.3927f));
            p.lineTo(0.66f * std::cos(0.3927f), 0.66f * std::sin(0.3927f));
            p.closeSubpath();
            Path q(QPointF(0.30f, 0));
            q.lineTo(0.66f * std::cos(0.3927f), 0.66f * std::sin(0.3927f));
            q.lineTo(0.30f * std::cos(0.7854f), 0.30f * std::sin(0.7854f));
            q.closeSubpath();
            paint(QTransform().rotate(45 * i).map(p), facets[i]);
            paint(QTransform().rotate(45 * i).map(q), facets[(i + 3) % 8]);
        }
        framed(star(8, 0.30f, 0.30f * 0.924f), 0xeefaff, 0.02f);
        break;
    }
    }
    return parts;
}

QImage makeStriker(const StrikerLook& look) {
    const float R = strikerSize / 2.0f;
    Relief relief(strikerSize, strikerSize, 4);
    QTransform place = QTransform().translate(R, R).scale(R, R);
    relief.addLayer(relief.mask(circle(R, R, R - 0.5f)), {}, [&](float px, float py) {
        float x = (px - R) / R, y = (py - R) / R, r = std::sqrt(x * x + y * y), a = std::atan2(y, x);
        // Draws fine rays and waves that are engraved in the metal, and visible through the enamel.
        float wave = std::sin(a * look.rays + look.twist * 6 * r + 2.5f * std::sin(r * 42));
        float shimmer = 0.86f + 0.20f * wave * smoothstep(0.05f, 0.3f, r);
        Vec3 enamel = mix(colour(look.inner), colour(look.outer), smoothstep(0.10f, 0.82f, r)) * shimmer;
        float rim = smoothstep(0.805f, 0.815f, r);
        float knurl =
            0.90f + 0.10f * std::sin(a * 90) * smoothstep(0.83f, 0.85f, r) * smoothstep(0.93f, 0.91f, r);
        return Material{.colour = mix(enamel, colour(look.metal) * knurl, rim),
                        .gloss = 0.6f,
                        .metal = 0.35f * rim,
                        .glow = 0.12f * rim};
    });
    relief.setHeights([&](float px, float py) {
        float r = std::min(1.0f, std::hypot(px - R, py - R) / R);
        return (0.030f * smoothstep(0.79f, 0.83f, r) - 0.012f * bellCurve(r, 0.88f, 0.035f)) * R;
    });
    for (const Inlay& part : figure(look)) {
        Material m{.colour = colour(part.rgb),
                   .gloss = 0.6f,
                   .metal = part.metal ? 0.35f : 0,
                   .glow = part.metal ? 0.12f : 0};
        relief.addLayer(relief.mask(place.map(part.path)),
                        {.bevel = 2.2f, .bevelHeight = part.metal ? 0.7f : -0.5f}, m);
    }
    return relief.render({.exposure = 0.80f,
                          .shadow = 0,
                          .ambientOcclusion = 0.6f,
                          .occlusionWidth = 3,
                          .reflections = 0.8f,
                          .lightFromAllSides = true});
}

// Draws the lamp's light on a striker as a translucent layer: black in the shade, and white in the
// highlights.
QImage makeGloss() {
    const float R = strikerSize / 2.0f;
    auto profile = [&](float px, float py) {
        float r = std::min(1.0f, std::hypot(px - R, py - R) / R);
        float edge = clamp01((1 - r) / 0.16f);
        return (std::sqrt(1 - (1 - edge) * (1 - edge)) * 0.15f + 0.10f * (1 - r * r) +
                0.02f * smoothstep(0.78f, 0.83f, r)) *
               R;
    };
    auto disc = [&](Material m, float sparkle) {
        Relief relief(strikerSize, strikerSize, 4);
        relief.addLayer(circle(R, R, R - 0.5f), {}, m);
        relief.setHeights(profile);
        return relief.render({.shadow = 0, .ambientOcclusion = 0, .reflections = sparkle});
    };
    QImage matt = disc({.colour = {0.4f, 0.4f, 0.4f}, .gloss = 0}, 0),
           shine = disc({.colour = {0, 0, 0}, .gloss = 0.92f}, 5.0f);
    float flat = colour(matt.pixel(int(R), int(R))).x;
    QImage gloss(strikerSize, strikerSize, QImage::Format_ARGB32);
    for (int y = 0; y < strikerSize; ++y)
        for (int x = 0; x < strikerSize; ++x) {
            float ratio = colour(matt.pixel(x, y)).x / flat, cover = qAlpha(matt.pixel(x, y)) / 255.0f;
            float dark = clamp01(1 - std::pow(ratio, 1 / 2.2f)) * 0.9f;
            float light = clamp01((ratio - 1) * 0.25f +
                                  std::pow(colour(shine.pixel(x, y)).x, 1 / 2.2f) * 0.85f - 0.24f);
            float u = (x + 0.5f - R) / R, v = (y + 0.5f - R) / R, r = std::hypot(u, v),
                  a = std::atan2(v, u) + 2.22f;
            // Metal from a lathe has two fan-shaped highlights: towards the lamp, and on the opposite side.
            float fan = std::pow(std::abs(std::cos(a)), 6.0f),
                  rim = smoothstep(0.80f, 0.82f, r) * smoothstep(1.0f, 0.96f, r);
            light = std::max(light, rim * fan * (std::cos(a) > 0 ? 0.62f : 0.34f));
            dark = std::max(dark, rim * 0.42f * std::pow(std::abs(std::sin(a)), 3.0f));
            // Adds the reflection of a window in the glass over the face.
            float glass = smoothstep(0.785f, 0.765f, r) *
                          smoothstep(0.02f, -0.02f, 0.93f - std::hypot(u - 0.42f, v - 0.55f));
            light = std::max(light, glass * mix(0.04f, 0.24f, smoothstep(0.25f, 0.78f, r)));
            dark = std::max(dark, smoothstep(0.74f, 0.81f, r) * smoothstep(0.82f, 0.805f, r) *
                                      mix(0.35f, 0.75f, 0.5f + 0.5f * std::cos(a)));
            float alpha = 1 - (1 - dark) * (1 - light);
            int grey = alpha > 0 ? int(255 * light / alpha) : 0;
            gloss.setPixel(x, y, qRgba(grey, grey, grey, int(alpha * cover * 255 + 0.5f)));
        }
    return gloss;
}

// Draws the shading of a striker's side. The app draws the side as a second, slightly lower copy of the
// striker's face.
QImage makeSide() {
    const int size = strikerSize / 2;
    const float R = size / 2.0f;
    FloatImage shade(size, size);
    shade.fill([&](int x, int y) {
        float u = (x + 0.5f - R) / R, r = std::hypot(u, (y + 0.5f - R) / R);
        float dark = 0.62f - 0.42f * bellCurve(u, -0.45f, 0.25f) + 0.25f * smoothstep(0.90f, 1, r);
        return smoothstep(1.01f, 0.99f, r) * dark;
    });
    return singleColourImage(shade, 0x241002);
}

// Draws the shadow of a disc whose diameter is 5/8 of the image's width. The shadow is dark at the disc, and
// soft on the side away from the lamp.
QImage makeShadow() {
    const int size = 192;
    const float R = size * 5 / 16.0f, c = size / 2.0f;
    FloatImage wide(size, size), tight(size, size);
    auto disc = [&](FloatImage& map, float shift, float r) {
        map.fill([&](int x, int y) {
            return smoothstep(0.5f, -0.5f,
                              std::hypot(x + 0.5f - c - shift * 0.75f, y + 0.5f - c - shift) - r);
        });
    };
    disc(wide, R * 0.26f, R * 0.97f);
    disc(tight, R * 0.09f, R * 1.00f);
    wide = wide.blurred(R * 0.15f);
    tight = tight.blurred(R * 0.05f);
    wide.replaceEach(
        [&](float v, int x, int y) { return 1 - (1 - 0.50f * v) * (1 - 0.55f * tight.at(x, y)); });
    return singleColourImage(wide, 0x1a0b04);
}

} // namespace

Path digits(int number) {
    QFont font(QStringList{"Noto Sans", "DejaVu Sans"});
    font.setPixelSize(200);
    font.setWeight(QFont::Bold);
    Path path;
    path.addText(0, 0, font, QString::number(number));
    QRectF box = path.boundingRect();
    return QTransform::fromScale(1.06 / box.width(), 0.84 / box.height())
        .translate(-box.center().x(), -box.center().y())
        .map(path);
}

Path crown() {
    Path path;
    path.setFillRule(Qt::WindingFill);
    path.addPolygon(QPolygonF({{-0.38, 0.36},
                               {-0.50, -0.22},
                               {-0.21, 0.03},
                               {0, -0.40},
                               {0.21, 0.03},
                               {0.50, -0.22},
                               {0.38, 0.36}}));
    path.closeSubpath();
    for (auto [x, y] : {std::pair{-0.50f, -0.25f}, {0.0f, -0.43f}, {0.50f, -0.25f}})
        path.addPath(circle(x, y, 0.09f));
    return path;
}

QImage renderToken(const TokenDesign& token) {
    const float R = tokenSize / 2.0f;
    Relief relief(tokenSize, tokenSize, 5);
    const QTransform face = QTransform().translate(R, R - Lift * R).scale(R - 0.5, (R - 0.5) * Squash);
    struct Spot {
        float x, y, r, down; // `down` is the position on the side: 0 at the face, 1 at the foot
    };
    auto spot = [&](float px, float py) {
        float x = (px - R) / R, y = ((py - R) / R + Lift) / Squash;
        float below = y - std::sqrt(std::max(0.0f, 1 - x * x));
        return Spot{x, y, std::min(1.0f, std::hypot(x, y)), clamp01(below * Squash / (2 * Lift))};
    };
    FloatImage body = relief.mask([&](QPainter& painter) {
        for (int i = 0; i <= 24; ++i) painter.drawPath(face.map(circle(0, 2 * Lift / Squash * i / 24, 1)));
    });
    relief.addLayer(body, {}, [&](float px, float py) {
        auto [x, y, r, down] = spot(px, py);
        if (down <= 0) return token.faceMaterial(x, y, r);
        // The token's side reflects the bright wood of the board, and is dark where it touches the board.
        float streak = bellCurve(x, -0.50f, 0.20f) + 0.35f * bellCurve(x, 0.62f, 0.14f);
        Vec3 c = token.bodyColour(x, y) * mix(0.56f, 0.20f, smoothstep(-0.7f, 0.9f, x)) +
                 colour(0xffd9a0) * (0.012f + 0.075f * streak);
        return Material{
            .colour = c * mix(1.0f, 0.15f, smoothstep(0.55f, 1, down)), .gloss = 0.2f, .glow = 0.25f};
    });
    relief.setHeights([&](float px, float py) {
        Spot at = spot(px, py);
        return (tokenProfile(at.r) - 0.1f * at.down) * R;
    });
    for (const Layer& carving : token.ornaments)
        relief.addLayer(face.map(carving.path), carving.profile, carving.material);
    QImage picture = relief
                         .render({.exposure = token.exposure,
                                  .shadow = 0,
                                  .ambientOcclusion = 0.35f,
                                  .occlusionWidth = 4,
                                  .reflections = 1.2f})
                         .convertToFormat(QImage::Format_ARGB32_Premultiplied);

    // Adds the reflection of a window in the lacquer.
    FloatImage shine(tokenSize, tokenSize);
    shine.fill([&](int px, int py) {
        auto [x, y, r, down] = spot(px + 0.5f, py + 0.5f);
        float window = smoothstep(0.98f, 1.06f, std::hypot(x - 0.45f, y - 0.62f));
        // Adds the lamp's reflection along the rounded edge, and the board's reflection along the opposite
        // edge.
        float towards = -(x * 0.6f + y * 0.8f) / std::max(r, 1e-3f);
        float lamp = 0.85f * bellCurve(r, 0.885f, 0.045f) * smoothstep(0.72f, 0.98f, towards);
        float back = 0.26f * bellCurve(r, 0.94f, 0.035f) * smoothstep(-0.35f, 0.9f, y);
        return std::max(
            {lamp, back,
             smoothstep(0.93f, 0.88f, r) * window * mix(0.05f, 0.20f, smoothstep(0.3f, 0.9f, r))});
    });
    QPainter(&picture).drawImage(0, 0, singleColourImage(shine, 0xfff8ec));
    return picture;
}

QImage cropToRadius(QImage token, float radius) {
    const float R = tokenSize / 2.0f;
    FloatImage middle(tokenSize, tokenSize);
    middle.fill([&](int x, int y) {
        return smoothstep(radius, radius - 0.03f,
                          std::hypot(x + 0.5f - R, (y + 0.5f - R + Lift * R) / Squash) / R);
    });
    QPainter painter(&token);
    painter.setCompositionMode(QPainter::CompositionMode_DestinationIn);
    painter.drawImage(0, 0, singleColourImage(middle, 0));
    painter.end();
    return token;
}

Pictures discPictures() {
    const TokenLook tokens[] = {
        {"white", boxwood, 0xb07a36, 0x4a2408, 0.0f, 1.02f, Tokens::WHITE_SCORE},
        {"black", ebony, 0xd9aa5e, 0xeec474, 0.5f, 0.95f, Tokens::BLACK_SCORE},
        {"queen",
         {.lightColour = colour(0xe00c1c),
          .darkColour = colour(0x8a040e),
          .veinColour = colour(0xbc0a18),
          .veinStrength = 0.5f,
          .fibreStrength = 0.4f,
          .poreStrength = 0.1f,
          .gloss = 0.9f},
         0xffc84e,
         0xffd870,
         0.5f,
         1.0f,
         Tokens::QUEEN_SCORE,
         true},
    };
    Pictures all{
        {"discs/shadow.png", makeShadow}, {"strikers/gloss.png", makeGloss}, {"strikers/side.png", makeSide}};
    for (const TokenLook& look : tokens) {
        all.push_back({QString("discs/%1.png").arg(look.file), [look] { return makeToken(look, false); }});
        all.push_back({QString("discs/worth-%1.png").arg(look.file),
                       [look] { return cropToRadius(makeToken(look, true), 0.85f); }});
    }
    for (const StrikerLook& look : strikers)
        all.push_back({QString("strikers/%1.png").arg(look.file), [look] { return makeStriker(look); }});
    return all;
}
