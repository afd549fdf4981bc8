// Draws the piggy bank: a porcelain elephant with a window that shows the coins inside.
#include "Art.h"
#include "IconRenderer.h"
#include "RayTracer.h"
#include "Shapes.h"

#include <array>

namespace {

/// Returns the smaller of two distances, with a soft transition. This makes two shapes flow into each other.
float melted(float a, float b, float soft) {
    float h = std::max(soft - std::abs(a - b), 0.0f) / soft;
    return std::min(a, b) - h * h * soft / 4;
}
float ellipsoid(Vec3 p, Vec3 r) {
    float k = length(Vec3{p.x / r.x, p.y / r.y, p.z / r.z});
    float slope = length(Vec3{p.x / (r.x * r.x), p.y / (r.y * r.y), p.z / (r.z * r.z)});
    return k * (k - 1) / std::max(slope, 1e-4f);
}
/// Returns the distance to a rod from `a` to `b`. Its radius changes from `ra` to `rb`.
float rod(Vec3 p, Vec3 a, Vec3 b, float ra, float rb) {
    Vec3 way = b - a;
    float t = clamp01(dot(p - a, way) / dot(way, way));
    return length(p - a - way * t) - mix(ra, rb, t);
}

struct Glaze {
    uint32_t body, inside, cloth;
};

/// Renders the elephant. It stands on z = 0 and faces left, with its head turned to the viewer.
class Elephant : public RayTracer {
public:
    explicit Elephant(const Glaze& glaze) : glaze(glaze) {}

    static constexpr float paneX = 0.74f, paneZ = 1.42f, paneR = 0.80f;

private:
    static constexpr Vec3 Middle{0.56f, 0, 1.48f}, Coin{0.70f, -0.02f, 2.86f};

    enum Part { Skin, Ear, Gold, Stone, Eye, Shine, Cloth, Pane };

    /// Converts a point to coordinates relative to the head: to the front, to the side, and up.
    static Vec3 atHead(Vec3 p) {
        constexpr float c = 0.75f, s = 0.66f;
        p = p - Vec3{-1.00f, -0.42f, 2.16f};
        return {-c * p.x - s * p.y, s * p.x - c * p.y, p.z};
    }
    /// Returns the curve of the elephant's trunk. The trunk's end points up, which is a sign of good luck.
    static std::array<Vec3, 13> curl() {
        static constexpr float bends[][2] = {{0.34f, 0.10f},  {0.60f, -0.10f}, {0.94f, -0.40f},
                                             {1.20f, -0.72f}, {1.50f, -0.82f}, {1.76f, -0.60f},
                                             {1.80f, -0.22f}, {1.66f, 0.08f},  {1.50f, 0.26f}};
        std::array<Vec3, 13> way;
        for (size_t i = 0; i < way.size(); ++i) {
            size_t k = std::min<size_t>(i / 2, 5) + 1;
            float t = float(i) / 2 - float(k - 1);
            auto at = [&](int axis) {
                float a = bends[k - 1][axis], b = bends[k][axis], c = bends[k + 1][axis],
                      d = bends[k + 2][axis];
                return b + 0.5f * t * (c - a + t * (2 * a - 5 * b + 4 * c - d + t * (3 * (b - c) + d - a)));
            };
            way[i] = {at(0), 0, at(1)};
        }
        return way;
    }
    const std::array<Vec3, 13> trunk = curl();

    float skin(Vec3 p, Vec3 h) const {
        float body = ellipsoid(p - Middle, {1.46f, 1.18f, 1.16f});
        for (auto [x, y] : {std::pair{-0.34f, -0.56f}, {1.40f, -0.54f}, {-0.26f, 0.56f}, {1.44f, 0.54f}}) {
            float leg = rod(p, {x, y, 0.22f}, {x, y, 1.0f}, 0.42f, 0.40f);
            body = melted(body, std::max(leg, 0.03f - p.z), 0.16f);
        }
        float head = ellipsoid(h, {0.80f, 0.82f, 0.80f});
        head = melted(head, ellipsoid(h - Vec3{0.22f, 0, 0.34f}, {0.56f, 0.58f, 0.52f}), 0.2f);
        for (float side : {-1.0f, 1.0f})
            head = melted(head, length(h - Vec3{0.46f, side * 0.36f, -0.28f}) - 0.30f, 0.2f);
        if (h.x > 0.1f)
            for (size_t i = 1; i < trunk.size(); ++i) {
                auto thick = [](size_t at) { return 0.33f - 0.015f * float(at); };
                head = melted(head, rod(h, trunk[i - 1], trunk[i], thick(i - 1), thick(i)),
                              i == 1 ? 0.22f : 0.05f);
            }
        float tail = rod(p, {1.94f, 0.05f, 1.62f}, {2.24f, 0, 1.06f}, 0.09f, 0.06f);
        return melted(melted(body, head, 0.12f), tail, 0.08f);
    }
    static float ear(Vec3 h) {
        h.y = std::abs(h.y);
        Vec3 e = h - Vec3{-0.10f, 1.06f, 0.10f};
        float back = -0.35f * e.y + 0.18f * e.y * e.y; // the ear is curved like a cup
        return ellipsoid({e.x - back, e.y, e.z + 0.16f * e.y}, {0.13f, 0.60f, 0.74f}) * 0.7f;
    }

    std::pair<float, Part> nearest(Vec3 p) const {
        Vec3 h = atHead(p);
        std::pair best{skin(p, h), Skin};
        auto take = [&](float away, Part part) {
            if (away < best.first) best = {away, part};
        };
        if (p.y < 0) {
            float r = length(p.x - paneX, p.z - paneZ);
            if (r < paneR) best.second = Pane;
            // Adds the brass ring round the window, on the elephant's skin.
            float ring = length(r - paneR - 0.02f, std::max(0.0f, std::abs(best.first) - 0.01f)) - 0.085f;
            take(ring * 0.9f, Gold);
        }
        take(ear(h), Ear);
        // Adds a cloth with a golden hem over the elephant's back.
        Vec3 b = p - Middle;
        float back = ellipsoid(b, {1.50f, 1.22f, 1.20f});
        float cut = std::max(std::abs(b.x - 0.14f) - 0.60f, 0.86f - b.z);
        take(std::max(back, cut), Cloth);
        float hem = length(std::max(back, 0.0f), cut) - 0.055f;
        take(hem * 0.9f, Gold);
        // Adds a coin that is halfway in the slot.
        Vec3 c = p - Coin;
        take(std::max(length(c.x, c.z) - 0.50f, std::abs(c.y) - 0.09f), Gold);
        for (float side : {-1.0f, 1.0f}) {
            Vec3 eye = h - Vec3{0.70f, side * 0.36f, 0.10f};
            take(ellipsoid(eye, {0.11f, 0.13f, 0.16f}), Eye);
            take(length(eye - Vec3{0.095f, -0.045f, 0.065f}) - 0.042f, Shine);
        }
        for (float side : {-1.0f, 1.0f})
            take(rod(h, {0.62f, side * 0.34f, -0.42f}, {0.98f, side * 0.42f, -0.56f}, 0.085f, 0.03f), Shine);
        // Adds the jewel on the elephant's forehead.
        Vec3 f = h - Vec3{0.74f, 0, 0.46f};
        take(ellipsoid(f, {0.09f, 0.17f, 0.21f}), Gold);
        take(ellipsoid(f - Vec3{0.07f, 0, 0}, {0.07f, 0.09f, 0.12f}), Stone);
        return best;
    }
    Material matter(Part part, Vec3 p) const {
        Vec3 h = atHead(p);
        switch (part) {
        case Gold: {
            Vec3 c = (p - Coin) * (1 / 0.50f);
            if (std::abs(c.y) > 0.25f || length(c.x, c.z) > 1.01f)
                return {.colour = colour(0xffc650), .gloss = 0.8f, .metal = 0.2f};
            float middle = float(coin.width()) / 2;
            QRgb face = coin.pixel(int(middle * (1 + 0.84f * c.x)), int(middle * (1 - 0.84f * c.z)));
            return {.colour = colour(face), .gloss = 0.7f, .metal = 0.1f};
        }
        case Stone:
            return {.colour = colour(0xd8152c), .gloss = 0.95f};
        case Eye:
            return {.colour = colour(0x150b12), .gloss = 0.95f};
        case Shine:
            return {.colour = colour(0xfff8ee), .gloss = 0.8f};
        case Cloth:
            return {.colour = colour(glaze.cloth), .gloss = 0.5f};
        case Ear: {
            Vec3 e{h.x, std::abs(h.y) - 1.06f, h.z - 0.10f};
            bool isFront = e.x > -0.10f - 0.35f * e.y;
            float inner = smoothstep(0.86f, 0.70f, length(e.y / 0.60f, (e.z + 0.16f * e.y) / 0.74f));
            return {.colour = mix(colour(glaze.body), colour(glaze.inside), isFront ? inner : 0),
                    .gloss = 0.85f};
        }
        default:
            break;
        }
        Vec3 skin = colour(glaze.body);
        float blush = 0;
        for (float side : {-1.0f, 1.0f}) {
            Vec3 cheek = h - Vec3{0.66f, side * 0.56f, -0.18f};
            blush = std::max(blush, smoothstep(0.26f, 0.08f, length(cheek)));
        }
        skin = mix(skin, colour(glaze.inside), 0.75f * blush);
        if (p.z < 0.24f && p.y < 0.1f) { // the toenails
            for (auto [x, y] : {std::pair{-0.34f, -0.56f}, {1.40f, -0.54f}})
                for (float a : {-2.45f, -1.75f, -1.05f})
                    if (length(p.x - x - 0.42f * std::cos(a), p.y - y - 0.42f * std::sin(a)) < 0.11f)
                        return {.colour = colour(0xffe9c4), .gloss = 0.8f};
        }
        return {.colour = skin, .gloss = 0.88f};
    }

    Hit intersect(Vec3 from, Vec3 way, float far) const override {
        Hit hit{.distance = far, .position = {}, .normal = {}, .material = {}};
        if (way.z < 0)
            if (float t = -from.z / way.z; t < hit.distance)
                hit = {.distance = t,
                       .position = from + way * t,
                       .normal = {0, 0, 1},
                       .material = {.colour = colour(0x2a2a38), .gloss = 0}};
        Vec3 o = from - Vec3{0, 0, 1.6f};
        constexpr float R = 3.4f;
        float b = dot(o, way), under = b * b - dot(o, o) + R * R;
        if (under <= 0) return hit;
        under = std::sqrt(under);
        float t = std::max(0.0f, -b - under), end = std::min(-b + under, hit.distance);
        for (int step = 0; t < end && step < 140; ++step) {
            Vec3 p = from + way * t;
            auto [away, part] = nearest(p);
            if (away > 0.002f) {
                t += away * 0.9f;
                continue;
            }
            constexpr float e = 0.006f;
            auto along = [&](Vec3 d) { return nearest(p + d * e).first - nearest(p - d * e).first; };
            Vec3 n = normalized({along({1, 0, 0}), along({0, 1, 0}), along({0, 0, 1})});
            return {.distance = t, .position = p, .normal = n, .material = matter(part, p)};
        }
        return hit;
    }
    float lampBrightness(Vec3) const override { return 1.9f; }
    bool hasTransparentBackground() const override { return true; }
    float backgroundShadow(const Hit& hit) const override {
        if (hit.distance >= Infinity) return 0;
        Vec3 p = hit.position;
        if (p.z < 0.001f) { // the ground
            float r = length((p.x - 0.50f) / 2.0f, (p.y - 0.05f) / 1.2f);
            return 0.75f * smoothstep(1.15f, 0.45f, r);
        }
        if (p.y > 0 || length(p.x - paneX, p.z - paneZ) > paneR || nearest(p).second != Pane) return -1;
        // The edge of the window casts a shadow on the coins behind it.
        float r = length(p.x - paneX - 0.05f, p.z - paneZ + 0.08f) / paneR;
        return 0.10f + 0.75f * smoothstep(0.72f, 1.08f, r);
    }

    const Glaze glaze;
    const QImage coin = drawPicture(iconPictures(), "icons/coin.png");
};

constexpr float shape = 460 / 640.0f;

QImage makeElephant(const Glaze& glaze, int wide = 880) {
    Camera lens{.eye = {-1.2f, -16, 4.4f},
                .target = {-0.14f, 0, 1.56f},
                .viewWidth = 0.335f,
                .lensRadius = 0.02f,
                .samplesPerPixel = 90};
    QImage picture = Elephant(glaze).render(wide, int(wide * shape), lens);
    // Adds the lamp's reflection on the glass of the window.
    QPainter painter(&picture);
    painter.setRenderHint(QPainter::Antialiasing);
    painter.scale(wide / 640.0, wide / 640.0);
    painter.fillPath(arc(445, 266, 64, {.startAngle = 22, .sweepAngle = 46}, 13), QColor(255, 255, 255, 105));
    painter.fillPath(arc(445, 266, 64, {.startAngle = 84, .sweepAngle = 3}, 13), QColor(255, 255, 255, 105));
    painter.fillPath(arc(445, 266, 68, {.startAngle = 205, .sweepAngle = 30}, 6), QColor(255, 255, 255, 50));
    return picture;
}

/// Draws the coins behind the window. Nearer coins cover the coins behind them.
QImage makeHeap() {
    constexpr int wide = 320, tall = 360, coin = 78, step = 26;
    QImage one = drawPicture(iconPictures(), "icons/coin.png");
    QImage heap(wide, tall, QImage::Format_ARGB32_Premultiplied);
    heap.fill(Qt::transparent);
    QPainter painter(&heap);
    painter.setRenderHints(QPainter::Antialiasing | QPainter::SmoothPixmapTransform);
    for (int row = 0; row * step < tall + coin; ++row)
        for (int i = -1; i * 52 < wide + coin; ++i) {
            float x = i * 52 + 26 * (row % 2) + 16 * (randomAt(i, row, 1) - 0.5f);
            // The height varies, so that the top of the heap isn't a straight line.
            float y = row * step + coin * 0.5f + 12 * (randomAt(i, row, 2) - 0.5f) + 10 * std::cos(x / 50);
            painter.save();
            painter.translate(x, y);
            painter.rotate(70 * (randomAt(i, row, 3) - 0.5f));
            painter.scale(1, 0.62f + 0.38f * randomAt(i, row, 4));
            painter.drawImage(QRectF(-coin / 2.0, -coin / 2.0, coin, coin), one);
            painter.restore();
        }
    return heap.scaledToWidth(240, Qt::SmoothTransformation);
}

/// Draws the piggy bank as a small icon, with some coins inside.
QImage makeIcon(const Glaze& glaze) {
    constexpr int wide = 256;
    QImage icon(wide, int(wide * shape), QImage::Format_ARGB32_Premultiplied);
    icon.fill(Qt::transparent);
    QPainter painter(&icon);
    painter.setRenderHints(QPainter::Antialiasing | QPainter::SmoothPixmapTransform);
    painter.save();
    painter.scale(wide / 640.0, wide / 640.0);
    painter.setClipPath(circle(445, 266, 92));
    painter.fillRect(340, 160, 210, 210, QColor(0x24120a));
    painter.drawImage(QRectF(345, 215, 200, 225), makeHeap());
    painter.restore();
    painter.drawImage(0, 0, makeElephant(glaze, wide));
    return icon;
}

/// Draws a shard of the broken piggy bank.
QImage makeShard(uint32_t rgb, int shape) {
    const Path shapes[] = {polygon({{8, 20}, {62, 6}, {94, 58}, {40, 92}}),
                           polygon({{20, 10}, {90, 34}, {52, 92}}),
                           polygon({{6, 44}, {50, 12}, {94, 30}, {80, 74}, {30, 86}})};
    return renderIcon(
        {{shapes[shape], {.thickness = 5, .dome = 12, .bevel = 3, .bevelHeight = 3}, enamel(rgb)}},
        {.size = 96});
}

} // namespace

Pictures piggyPictures() {
    static constexpr std::pair<const char*, Glaze> boxes[] = {{"first", {0x4fb9c9, 0xff9fa8, 0xc2203a}},
                                                              {"second", {0xf0746c, 0xffc9a8, 0x3b2a9a}}};
    Pictures all{{"piggy/heap.png", makeHeap}};
    for (auto& [name, glaze] : boxes) {
        all.push_back({QString("piggy/%1.png").arg(name), [&glaze] { return makeElephant(glaze); }});
        all.push_back({QString("piggy/%1-icon.png").arg(name), [&glaze] { return makeIcon(glaze); }});
        for (int i = 0; i < 3; ++i)
            all.push_back({QString("piggy/%1-shard-%2.png").arg(name).arg(i + 1),
                           [&glaze, i] { return makeShard(glaze.body, i); }});
    }
    return all;
}
