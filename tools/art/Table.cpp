// Renders the board as seen by a player who sits in front of it. The images are for the screens on which
// players choose a match. Lengths are board units.
#include "Art.h"
#include "BoardPlan.h"
#include "RayTracer.h"
#include "Shapes.h"
#include "Wood.h"

#include <QFont>
#include <QFontDatabase>
#include <QFontMetricsF>

#include <stdexcept>

namespace {

/// Returns a font that looks like the letters on old boards and boxes.
QFont boldFont(int pixels) {
    QFont font("C059");
    if (!QFontDatabase::hasFamily(font.family()))
        throw std::runtime_error("the font C059 is missing: install fonts-urw-base35");
    font.setPixelSize(pixels);
    font.setWeight(QFont::Bold);
    return font;
}

constexpr float RailHeight = 0.20f, TokenHeight = 0.105f, StrikerHeight = 0.095f;

Vec3 sampled(const QImage& picture, float x, float y) {
    float fx = std::floor(x), fy = std::floor(y);
    auto at = [&](int u, int v) {
        return colour(reinterpret_cast<const QRgb*>(picture.constScanLine(
            std::clamp(v, 0, picture.height() - 1)))[std::clamp(u, 0, picture.width() - 1)]);
    };
    int u = int(fx), v = int(fy);
    return mix(mix(at(u, v), at(u + 1, v), x - fx), mix(at(u, v + 1), at(u + 1, v + 1), x - fx), y - fy);
}

struct Disc {
    enum Kind { White, Black, Queen, Striker, Gold };
    Kind kind;
    float x, y;
    const char* mark = ""; ///< text that is inlaid in the disc's face
    float yaw = 0;         ///< rotation of the face, in degrees
    float tip = 0;         ///< tilt towards the far right pocket in degrees, when the disc falls in
    float z = 0;
};

struct View {
    int width, height; ///< size of the image
    Vec3 eye, target;
    float view; ///< width of the visible area at a distance of 1 from the lens
    float lens; ///< radius of the lens; a larger lens has a shallower focus
};

struct Shot {
    const char* file;
    View camera;
    std::vector<Disc> discs;
    int samples = 100;
    bool cutOut = false; ///< draws only the board's shadow instead of the cloth
};

class Scene : public RayTracer {
public:
    explicit Scene(const Shot& shot) : shot(shot), field(drawPicture(boardPictures(), "board/field.jpg")) {
        face = drawPicture(discPictures(), "strikers/sapphire.png");
        for (const Disc& disc : shot.discs) {
            Body body{disc};
            bool striker = disc.kind == Disc::Striker;
            body.r = striker ? BoardSheet::StrikerRadius : BoardSheet::TokenRadius;
            body.half = (striker ? StrikerHeight : TokenHeight) / 2;
            body.at = {disc.x, disc.y, disc.z + body.half};
            // Computes the three axes of the disc.
            float t = disc.tip * float(M_PI) / 180, a = disc.yaw * float(M_PI) / 180;
            Vec3 lean = normalized({1, 1, 0}), side{-lean.y, lean.x, 0};
            body.up = normalized(Vec3{0, 0, 1} * std::cos(t) + lean * std::sin(t));
            Vec3 forward = cross(side, body.up);
            Vec3 right = forward * lean.x - side * lean.y, ahead = forward * lean.y + side * lean.x;
            body.u = right * std::cos(a) + ahead * std::sin(a);
            body.v = ahead * std::cos(a) - right * std::sin(a);
            if (*disc.mark) body.inlay = mark(disc.mark);
            bodies.push_back(std::move(body));
        }
    }

    QImage render() const {
        const View& camera = shot.camera;
        return RayTracer::render(camera.width, camera.height,
                                 {.eye = camera.eye,
                                  .target = camera.target,
                                  .viewWidth = camera.view,
                                  .lensRadius = camera.lens,
                                  .samplesPerPixel = shot.samples});
    }

private:
    struct Body {
        Disc disc;
        float r = 0, half = 0;
        Vec3 at = {}, up = {}, u = {}, v = {};
        QImage inlay = {};
    };

    static QImage mark(const QString& text) {
        QImage image(256, 256, QImage::Format_ARGB32);
        image.fill(Qt::transparent);
        QPainter painter(&image);
        painter.setRenderHint(QPainter::Antialiasing);
        painter.setFont(boldFont(128));
        painter.setPen(Qt::white);
        painter.drawText(image.rect(), Qt::AlignCenter, text);
        return image;
    }

    // --- Intersections of rays with the scene

    void meetField(Vec3 from, Vec3 way, Hit& hit) const {
        if (way.z >= 0) return;
        float t = -from.z / way.z;
        Vec3 p = from + way * t;
        float edge = std::max(std::abs(p.x), std::abs(p.y));
        if (t <= 0 || t >= hit.distance) return;
        if (edge > boardPlan.frameHalfWidth) { // the cloth under the board
            t = (-0.10f - from.z) / way.z;
            if (t >= hit.distance) return;
            p = from + way * t;
            hit = {.distance = t,
                   .position = p,
                   .normal = {0, 0, 1},
                   .material = {.colour = colour(0x0c1734), .gloss = 0.05f}};
            return;
        }
        const float pixels = field.width() / (2 * boardPlan.fieldImageHalfWidth);
        auto wood = [&](Vec3 q) {
            return sampled(field, (q.x + boardPlan.fieldImageHalfWidth) * pixels - 0.5f,
                           (boardPlan.fieldImageHalfWidth - q.y) * pixels - 0.5f);
        };
        float cx = std::copysign(boardPlan.pocketCentre, p.x),
              cy = std::copysign(boardPlan.pocketCentre, p.y);
        float R = boardPlan.pocketRadius;
        if (std::hypot(p.x - cx, p.y - cy) > R) {
            hit = {.distance = t,
                   .position = p,
                   .normal = {0, 0, 1},
                   .material = {.colour = wood(p), .gloss = 0.82f}};
            return;
        }
        // The ray enters the pocket. It hits the wall of the hole, or the bag below the hole.
        constexpr float deep = 0.30f;
        float a = way.x * way.x + way.y * way.y, dx = p.x - cx, dy = p.y - cy, b = dx * way.x + dy * way.y,
              c = dx * dx + dy * dy - R * R;
        float s = (-b + std::sqrt(std::max(0.0f, b * b - a * c))) / std::max(a, 1e-6f);
        if (float floor = -deep / way.z; floor < s) {
            Vec3 q = p + way * floor;
            hit = {.distance = t + floor,
                   .position = q,
                   .normal = {0, 0, 1},
                   .material = {.colour = wood(q) * 0.35f, .gloss = 0}};
        } else {
            Vec3 q = p + way * s;
            float ply = 0.5f + 0.5f * std::sin(q.z * 190);
            Vec3 side = mix(colour(0x5d371c), colour(0xb9834a), ply) * smoothstep(-deep * 1.1f, 0, q.z);
            hit = {.distance = t + s,
                   .position = q,
                   .normal = normalized({cx - q.x, cy - q.y, 0}),
                   .material = {.colour = side, .gloss = 0.2f}};
        }
    }

    static float railTop(float x, float y) {
        float inner = std::max(std::abs(x), std::abs(y)) - boardPlan.fieldHalfWidth,
              outer = boardPlan.frameHalfWidth - boardPlan.fieldHalfWidth - inner;
        auto round = [](float d, float r) {
            float t = 1 - clamp01(d / r);
            return 1 - std::sqrt(std::max(0.0f, 1 - t * t));
        };
        if (inner <= 0 || outer <= 0) return -1;
        return RailHeight - 0.05f * round(inner, 0.05f) - 0.07f * round(outer, 0.07f);
    }

    void meetRails(Vec3 from, Vec3 way, Hit& hit) const {
        float a = (RailHeight - from.z) / way.z, b = -from.z / way.z;
        if (from.z < RailHeight && way.z > 0) a = 0, b = (RailHeight - from.z) / way.z;
        if (from.z < RailHeight && way.z < 0) a = 0;
        if (b <= 0 || a >= hit.distance) return;
        b = std::min(b, hit.distance);
        a = std::max(a, 0.0f);
        constexpr int Steps = 48;
        float before = a;
        for (int i = 1; i <= Steps; ++i) {
            float t = mix(a, b, float(i) / Steps);
            Vec3 p = from + way * t;
            if (p.z > railTop(p.x, p.y)) {
                before = t;
                continue;
            }
            for (int k = 0; k < 12; ++k) {
                float m = (before + t) / 2;
                Vec3 q = from + way * m;
                (q.z > railTop(q.x, q.y) ? before : t) = m;
            }
            Vec3 q = from + way * t;
            bool upright = std::abs(q.x) > std::abs(q.y);
            float across = std::max(std::abs(q.x), std::abs(q.y)) - boardPlan.fieldHalfWidth,
                  width = boardPlan.frameHalfWidth - boardPlan.fieldHalfWidth;
            Vec3 out = upright ? Vec3{std::copysign(1.0f, q.x), 0, 0} : Vec3{0, std::copysign(1.0f, q.y), 0};
            float lean = std::max(-1.0f, 1 - across / 0.05f), fall = 1 - (width - across) / 0.07f;
            Vec3 n{0, 0, 1};
            if (lean > 0) n = normalized(n * std::sqrt(std::max(0.0f, 1 - lean * lean)) - out * lean);
            if (fall > 0) n = normalized(n * std::sqrt(std::max(0.0f, 1 - fall * fall)) + out * fall);
            float along = upright ? q.y : q.x;
            int rail = upright ? (q.x > 0 ? 1 : 2) : (q.y > 0 ? 3 : 4);
            Vec3 c = woodColour(rosewood, along * 0.30f + rail * 7, across * 1.9f + rail * 3, 60 + rail);
            Material m{.colour = c * 1.15f, .gloss = 0.85f};
            if (std::abs(across - width * 0.60f) < 0.009f && n.z > 0.9f)
                m = {.colour = colour(0xe2ad57), .gloss = 0.75f, .metal = 1};
            hit = {.distance = t, .position = q, .normal = n, .material = m};
            return;
        }
    }

    void meet(const Body& body, Vec3 from, Vec3 way, Hit& hit) const {
        Vec3 o = from - body.at;
        float reach = body.r * 1.05f, b = dot(o, way), c = dot(o, o) - reach * reach - body.half * body.half;
        float under = b * b - c;
        if (under <= 0) return;
        under = std::sqrt(under);
        float t = std::max(0.0f, -b - under), end = std::min(-b + under, hit.distance);
        const float edge = body.half * 0.62f;
        auto local = [&](float at) {
            Vec3 q = o + way * at;
            return Vec3{dot(q, body.u), dot(q, body.v), dot(q, body.up)};
        };
        while (t < end) {
            Vec3 q = local(t);
            float rho = std::sqrt(q.x * q.x + q.y * q.y);
            float dx = rho - (body.r - edge), dz = std::abs(q.z) - (body.half - edge);
            float ax = std::max(dx, 0.0f), az = std::max(dz, 0.0f);
            float d = std::sqrt(ax * ax + az * az) + std::min(std::max(dx, dz), 0.0f) - edge;
            if (d > 0.0006f) {
                t += d;
                continue;
            }
            Vec3 n{0, 0, std::copysign(1.0f, q.z)},
                round{q.x / std::max(rho, 1e-5f), q.y / std::max(rho, 1e-5f), 0};
            if (ax > 0 && az > 0) n = normalized(round * ax + n * az);
            if (ax > 0 && az <= 0) n = round;
            float r = rho / body.r;
            if (q.z > 0 && body.disc.kind != Disc::Striker) {
                // Adds ring-shaped grooves to the token's face.
                float slope = 0;
                for (float at : {0.76f, 0.64f, 0.36f}) slope += (r - at) / 0.03f * bellCurve(r, at, 0.03f);
                n = normalized(n + round * (-0.55f * slope));
            }
            hit = {.distance = t,
                   .position = from + way * t,
                   .normal = body.u * n.x + body.v * n.y + body.up * n.z,
                   .material = matter(body, q, r)};
            return;
        }
    }

    Material matter(const Body& body, Vec3 q, float r) const {
        float x = q.x / body.r, y = q.y / body.r;
        if (body.disc.kind == Disc::Striker) {
            if (q.z <= 0 || r > 0.97f) return {.colour = colour(0xf2c060), .gloss = 0.7f, .metal = 0.8f};
            float c = face.width() / 2.0f;
            return {.colour = sampled(face, c + x * c * 0.985f, c - y * c * 0.985f),
                    .gloss = 0.9f,
                    .metal = r > 0.81f ? 0.6f : 0.15f};
        }
        auto grooves = [r] {
            return 1 - 0.45f * (bellCurve(r, 0.76f, 0.025f) + bellCurve(r, 0.64f, 0.025f) +
                                bellCurve(r, 0.36f, 0.025f));
        };
        if (body.disc.kind == Disc::Gold)
            return {.colour = colour(0xffb432) * (q.z > 0 ? grooves() : 1), .gloss = 0.8f, .metal = 0.5f};
        struct Look {
            Wood wood;
            uint32_t band;
            float metal;
        };
        static const Look looks[] = {{boxwood, 0xb98a48, 0},
                                     {ebony, 0xd9aa5e, 0.8f},
                                     {{.lightColour = colour(0xc8101e),
                                       .darkColour = colour(0x66040c),
                                       .veinColour = colour(0x9c0a16),
                                       .veinStrength = 0.5f,
                                       .fibreStrength = 0.4f,
                                       .poreStrength = 0.1f,
                                       .gloss = 0.9f},
                                      0xf0bf62,
                                      0.7f}};
        const Look& look = looks[body.disc.kind];
        Vec3 c = woodColour(look.wood, x * 0.22f + 4 + body.disc.x, y * 0.22f + 2, 9);
        if (q.z <= 0) return {.colour = c, .gloss = look.wood.gloss};
        c = c * grooves();
        float band = smoothstep(0.66f, 0.68f, r) * smoothstep(0.74f, 0.72f, r);
        float heart = body.inlay.isNull() ? smoothstep(0.17f, 0.15f, r) : 0;
        if (!body.inlay.isNull()) {
            float at = 256 / 1.30f;
            int u = int(128 + x * at), v = int(128 - y * at);
            if (body.inlay.valid(u, v)) heart = qAlpha(body.inlay.pixel(u, v)) / 255.0f;
        }
        float inlay = std::max(band, heart);
        return {.colour = mix(c, colour(look.band), inlay),
                .gloss = mix(look.wood.gloss, 0.7f, inlay),
                .metal = look.metal * inlay};
    }

    Hit intersect(Vec3 from, Vec3 way, float far) const override {
        Hit hit{.distance = far};
        meetField(from, way, hit);
        meetRails(from, way, hit);
        for (const Body& body : bodies) meet(body, from, way, hit);
        return hit;
    }

    // --- Light

    static bool isCloth(Vec3 p) {
        return p.z < 0 && std::max(std::abs(p.x), std::abs(p.y)) > boardPlan.frameHalfWidth;
    }
    /// Returns how dark the board's shadow is at a point of the cloth.
    static float shadowAt(Vec3 p) {
        auto beyond = [](float v) { return std::max(0.0f, std::abs(v) - boardPlan.frameHalfWidth + 0.15f); };
        float away = std::hypot(beyond(p.x - 0.08f), beyond(p.y + 0.22f));
        return 0.85f * smoothstep(0.85f, 0, away) * smoothstep(1.3f, 0, away);
    }
    /// Returns how much of the lamp's light reaches a point. The lamp hangs over the board, so distant points
    /// are dark.
    float lampBrightness(Vec3 at) const override {
        float away = std::hypot(at.x + 0.3f, at.y - 0.4f);
        return std::exp(-away * away / 26);
    }
    bool hasTransparentBackground() const override { return shot.cutOut; }
    float backgroundShadow(const Hit& hit) const override {
        return hit.distance >= Infinity ? 0 : isCloth(hit.position) ? shadowAt(hit.position) : -1;
    }

    const Shot& shot;
    QImage field, face;
    std::vector<Body> bodies;
};

constexpr float two = 2; // image pixels for each design pixel

/// Draws `front` on the soft shadow of `body`. There is no shadow inside `body`, so it can't show through a
/// transparent `front`.
QImage onShadow(const QImage& front, const FloatImage& body, float blur, float down, float strength) {
    FloatImage soft = body.blurred(blur), cast(body.width(), body.height());
    cast.fill(
        [&](int x, int y) { return strength * soft.clampedAt(x, y - int(down)) * (1 - body.at(x, y)); });
    QImage picture = singleColourImage(cast, 0x030610).convertToFormat(QImage::Format_ARGB32_Premultiplied);
    QPainter(&picture).drawImage(0, 0, front);
    return picture;
}

/// Draws a picture frame that looks like the board's rails. The frame hides the corners of the image below
/// it.
QImage makePictureFrame() {
    constexpr float margin = 20 * two, radius = 36 * two, rail = 12 * two;
    const int size = int(2 * (margin + radius) + 100 * two);
    auto rim = [&](float inset) {
        float at = margin + inset, side = size - 2 * at;
        return roundedRect(at, at, side, side, radius - inset);
    };
    Relief relief(size, size, 2);
    relief.addLayer(rim(0).subtracted(rim(rail)), {.bevel = 5 * two, .bevelHeight = 4 * two},
                    {.colour = colour(0x6d2b12), .gloss = 0.8f, .glow = 0.05f});
    relief.addLayer(rim(rail - 3 * two).subtracted(rim(rail)),
                    {.thickness = 0.5f, .bevel = two, .bevelHeight = two},
                    {.colour = colour(0xf0bd66), .gloss = 0.7f, .metal = 0.6f, .glow = 0.25f});
    QImage lit =
        relief.render({.shadow = 0, .ambientOcclusion = 0.3f, .reflections = 1.1f, .dithering = false});

    // Adds the shadow that the frame throws on the image inside.
    FloatImage inside = relief.mask(rim(rail)).resized(size, size), dark = inside.blurred(7 * two);
    dark.replaceEach(
        [&](float v, int x, int y) { return inside.at(x, y) * 0.75f * std::pow(1 - v, 1.2f) * 1.6f; });
    QImage picture = singleColourImage(dark, 0x0a0402).convertToFormat(QImage::Format_ARGB32_Premultiplied);
    QPainter(&picture).drawImage(0, 0, lit);
    return onShadow(picture, relief.mask(rim(0)).resized(size, size), margin * 0.36f, margin * 0.28f, 0.6f);
}

/// Draws a player's base line from above, as the background for the choice of boards, tokens and strikers.
QImage makeBaseLine() {
    constexpr int wide = 1240, tall = 480;
    constexpr float middle = tall / 2.0f, reach = 530, circles = 78;
    Relief relief(wide, tall, 2);
    Path all;
    all.addRect(0, 0, wide, tall);
    relief.addLayer(relief.mask(all), {}, [](float x, float y) {
        return Material{.colour = woodColour(birch, x / 520, y / 520 * 0.55f + 3, 5), .gloss = birch.gloss};
    });
    auto ink = [&](const Path& path, uint32_t rgb, float strength = 1) {
        relief.paint(relief.mask(path) * strength, {.colour = colour(rgb), .gloss = 0.8f});
    };
    for (auto [y, width] : {std::pair{middle + circles, 15.0f}, {middle - circles, 6.0f}})
        ink(line({wide / 2.0f - reach, y}, {wide / 2.0f + reach, y}, width), 0x24110a);
    for (float x : {wide / 2.0f - reach, wide / 2.0f + reach}) {
        ink(circle(x, middle, circles + 8), 0x24110a);
        ink(circle(x, middle, circles - 6), 0xa3161b);
        ink(ring(x, middle, circles * 0.68f, 4), 0xc98f3c, 0.8f);
    }
    return relief.render({.exposure = 0.92f, .shadow = 0, .ambientOcclusion = 0, .reflections = 0.5f});
}

/// Draws the game's name in gold, with a striker as the letter O.
QImage makeName() {
    constexpr int wide = 1400, tall = 330, letters = 268;
    const QFont font = boldFont(letters);
    const QFontMetricsF metrics(font);
    constexpr float spacing = 6, disc = letters * 0.80f, base = tall * 0.5f + letters * 0.35f;
    auto width = [&](const QString& text) { return float(metrics.horizontalAdvance(text)); };
    float total = width("CARR") + width("M") + disc + 5 * spacing, x = (wide - total) / 2, middle = 0;
    Path name;
    for (QChar letter : QString("CARROM")) {
        if (letter == 'O') {
            middle = x + disc / 2;
            x += disc + spacing;
            continue;
        }
        name.addText(x, base, font, letter);
        x += width(letter) + spacing;
    }
    name = name.simplified();

    Relief relief(wide, tall, 2);
    relief.addLayer(stroked(name, 16), {.bevel = 7, .bevelHeight = 6},
                    {.colour = colour(0x4a1a0a), .gloss = 0.8f, .glow = 0.04f});
    FloatImage face = relief.mask(name);
    relief.addLayer(face, {.thickness = 2, .bevel = 9, .bevelHeight = 8}, [&](float, float y) {
        float t = clamp01((y - (base - letters * 0.7f)) / (letters * 0.7f));
        return Material{.colour = mix(colour(0xffe9a6), colour(0xd98a24), smoothstep(0.1f, 0.95f, t)),
                        .gloss = 0.75f,
                        .metal = 0.35f,
                        .glow = 0.22f};
    });
    QImage picture = relief
                         .render({.shadow = 0.4f,
                                  .shadowLength = 14,
                                  .ambientOcclusion = 0.4f,
                                  .reflections = 1.3f,
                                  .dithering = false})
                         .convertToFormat(QImage::Format_ARGB32_Premultiplied);

    float top = base - letters * 0.35f - disc / 2;
    QPainter painter(&picture);
    painter.setRenderHint(QPainter::SmoothPixmapTransform);
    for (const char* part : {"strikers/sapphire.png", "strikers/gloss.png"})
        painter.drawImage(QRectF(middle - disc / 2, top, disc, disc), drawPicture(discPictures(), part));
    painter.end();
    FloatImage body = relief
                          .mask([&](QPainter& p) {
                              p.drawPath(stroked(name, 16));
                              p.drawPath(name);
                              p.drawEllipse(QPointF(middle, top + disc / 2), disc / 2, disc / 2);
                          })
                          .resized(wide, tall);
    return onShadow(picture, body, 9, 12, 0.75f);
}

/// Draws the bright parts of the game's name in white, for a light that moves across the name.
QImage makeNameShine() {
    QImage shine = makeName().convertToFormat(QImage::Format_ARGB32);
    for (int y = 0; y < shine.height(); ++y)
        for (int x = 0; x < shine.width(); ++x) {
            QRgb under = shine.pixel(x, y);
            float caught = smoothstep(0.25f, 0.6f, float(qGray(under)) / 255);
            shine.setPixel(x, y, qRgba(255, 253, 240, int(caught * float(qAlpha(under)))));
        }
    return shine;
}

std::vector<Disc> start(bool queen) {
    std::vector<Disc> discs;
    for (int i = 0; i < BoardSheet::TokenCount - !queen; ++i)
        discs.push_back({i < 9    ? Disc::Black
                         : i < 18 ? Disc::White
                                  : Disc::Queen,
                         BoardSheet::StartPositions[i].x, BoardSheet::StartPositions[i].z});
    return discs;
}

std::vector<Disc> with(std::vector<Disc> discs, const Disc& more) {
    discs.push_back(more);
    return discs;
}

/// Draws the icon that desktops show for the game: a corner of the board, large enough to be recognised at 16
/// pixels.
QImage makeEmblem(int size) {
    static const Shot shot{"",
                           {1024, 1024, {0.10f, -1.55f, 1.75f}, {0, -0.01f, 0}, 0.48f, 0.01f},
                           {{Disc::Queen, 0, 0.20f},
                            {Disc::White, -0.29f, 0.02f},
                            {Disc::Black, 0.29f, 0.02f},
                            {Disc::Striker, 0, -0.25f, "", 15}}};
    static const QImage photograph = Scene(shot).render();
    QImage picture(1024, 1024, QImage::Format_ARGB32_Premultiplied);
    picture.fill(Qt::transparent);
    QPainter painter(&picture);
    painter.setRenderHint(QPainter::Antialiasing);
    painter.setBrush(QBrush(photograph));
    painter.setPen(QPen(QColor(0x5a2414), 56));
    painter.drawRoundedRect(QRectF(36, 36, 952, 952), 200, 200);
    painter.setBrush(Qt::NoBrush);
    painter.setPen(QPen(QColor(0xe0b050), 10));
    painter.drawRoundedRect(QRectF(62, 62, 900, 900), 176, 176);
    painter.end();
    return picture.scaled(size, size, Qt::IgnoreAspectRatio, Qt::SmoothTransformation);
}

} // namespace

Pictures tablePictures() {
    static const Shot shots[] = {
        {"chooser/carrom.jpg",
         {1240, 560, {0.80f, -0.35f, 1.25f}, {1.78f, 1.78f, 0}, 0.92f, 0.035f},
         {{Disc::Queen, 2.16f, 2.10f},
          {Disc::White, 1.80f, 1.80f},
          {Disc::White, 0.98f, 2.30f},
          {Disc::Black, 2.34f, 1.35f},
          {Disc::Black, 0.62f, 1.70f},
          {Disc::White, 2.02f, 0.78f},
          {Disc::Striker, 1.42f, 1.30f, "", 25}}},
        {"chooser/freestyle.jpg",
         {1240, 560, {0.9f, -0.9f, 1.45f}, {1.42f, 0.98f, 0}, 0.92f, 0.035f},
         {{Disc::Queen, 1.62f, 1.10f, "50"},
          {Disc::White, 2.08f, 0.82f, "20"},
          {Disc::Black, 1.20f, 0.78f, "10"},
          {Disc::White, 0.70f, 1.45f, "20"},
          {Disc::Black, 2.32f, 1.62f, "10"},
          {Disc::White, 1.55f, 1.95f, "20"},
          {Disc::Black, 0.95f, 2.20f, "10"}}},
        {"chooser/discpool.jpg",
         {1240, 560, {-0.9f, -2.6f, 1.30f}, {-0.62f, -0.36f, 0}, 0.95f, 0.03f},
         with(start(false), {Disc::Striker, -0.42f, -1.22f, "", 15})},
        {"chooser/levels.jpg",
         {1240, 560, {-0.30f, 0.05f, 1.25f}, {-1.70f, 1.80f, 0}, 0.92f, 0.035f},
         {{Disc::Queen, -2.18f, 2.18f},
          {Disc::White, -1.82f, 1.98f},
          {Disc::White, -1.42f, 1.90f},
          {Disc::White, -1.05f, 1.95f},
          {Disc::Striker, -1.72f, 1.25f, "", 40}}},
        {"home/board.png",
         {1440, 1200, {-2.3f, -7.6f, 7.9f}, {0.16f, -0.52f, 0}, 0.775f, 0.004f},
         with(start(true), {Disc::Striker, -0.40f, -BoardSheet::BaseLineDistance, "", 15}),
         48,
         true},
        {"home/pairs.jpg",
         {800, 600, {0.62f, 0.10f, 0.90f}, {1.72f, 1.66f, 0.06f}, 0.72f, 0.03f},
         {{Disc::White, 1.42f, 1.80f},
          {Disc::White, 1.45f, 1.79f, "", 40, 0, TokenHeight},
          {Disc::Black, 1.92f, 1.44f},
          {Disc::Black, 1.90f, 1.46f, "", 70, 0, TokenHeight},
          {Disc::Queen, 2.02f, 2.12f}}},
        {"home/gold.jpg",
         {800, 600, {0.15f, -2.0f, 1.05f}, {0, -0.10f, 0}, 0.72f, 0.03f},
         {{Disc::Gold, 0.46f, -0.06f},
          {Disc::Gold, 0.45f, -0.08f, "", 0, 0, TokenHeight},
          {Disc::Gold, 0.13f, -0.02f},
          {Disc::Gold, 0.14f, -0.01f, "", 0, 0, TokenHeight},
          {Disc::Gold, 0.29f, -0.32f},
          {Disc::Queen, -0.30f, 0.12f}}},
        {"login/break.jpg",
         {1440, 1920, {-1.15f, -3.35f, 1.55f}, {-0.10f, -0.30f, 0}, 0.80f, 0.026f},
         with(start(true), {Disc::Striker, -0.44f, -1.27f, "", 15}),
         64},
    };
    Pictures all{
        {"chooser/name.png", makeName},
        {"login/name-shine.png", makeNameShine},
        {"chooser/base-line.jpg", makeBaseLine},
        {"ui/stretch/picture@2.png", makePictureFrame},
        {"ui/stretch/picture.png",
         [] {
             QImage large = makePictureFrame();
             return large.scaled(large.size() / 2, Qt::IgnoreAspectRatio, Qt::SmoothTransformation);
         }},
    };
    for (int size : {16, 24, 32, 48, 64, 128, 256, 512})
        all.push_back({QString("emblem/%1.png").arg(size), [size] { return makeEmblem(size); }});
    for (const Shot& shot : shots) all.push_back({shot.file, [&shot] { return Scene(shot).render(); }});
    return all;
}
