// Draws the piggy bank: a porcelain elephant with a window that shows the coins inside.
#include "Art.h"
#include "IconRenderer.h"
#include "RayTracer.h"
#include "Shapes.h"

#include <array>

namespace {

/// Returns the smaller of two distances, with a soft transition. This makes two shapes flow into each other.
float smoothMin(float a, float b, float transition) {
    const float overlap = std::max(transition - std::abs(a - b), 0.0f) / transition;
    return std::min(a, b) - overlap * overlap * transition / 4;
}
/// Returns about the distance from `p` to an ellipsoid whose middle is the origin.
float distanceToEllipsoid(Vec3 p, Vec3 radii) {
    const float scaled = length(Vec3{p.x / radii.x, p.y / radii.y, p.z / radii.z}); // 1 on the surface
    const float slope =
        length(Vec3{p.x / (radii.x * radii.x), p.y / (radii.y * radii.y), p.z / (radii.z * radii.z)});
    return scaled * (scaled - 1) / std::max(slope, 1e-4f);
}
struct Rod {
    Vec3 from, to;
    float fromRadius, toRadius;
};
float distanceToRod(Vec3 p, const Rod& rod) {
    const Vec3 axis = rod.to - rod.from;
    const float position = clamp01(dot(p - rod.from, axis) / dot(axis, axis)); // 0 at `from`, 1 at `to`
    return length(p - rod.from - axis * position) - mix(rod.fromRadius, rod.toRadius, position);
}
/// Returns a value on a smooth curve (a Catmull-Rom spline). At t = 0 the value is `b`, and at t = 1 it is
/// `c`.
float splineValue(float a, float b, float c, float d, float t) {
    return b + 0.5f * t * (c - a + t * (2 * a - 5 * b + 4 * c - d + t * (3 * (b - c) + d - a)));
}

struct Glaze {
    uint32_t skin, insideOfEars, cloth;
};

/// Renders the elephant. It stands on z = 0 and faces left, with its head turned to the viewer. x points
/// right, y away from the viewer, and z up.
///
/// Functions with "distance" in their name return the distance to the surface of a part. It is negative
/// inside the part.
class Elephant : public RayTracer {
public:
    explicit Elephant(const Glaze& glaze) : glaze(glaze) {}

private:
    enum Part { Skin, Ear, Gold, Jewel, Eye, White, Cloth, Window };

    static constexpr Vec3 bodyMiddle{0.56f, 0, 1.48f};
    static constexpr Vec3 coinMiddle{0.70f, -0.02f, 2.86f}; ///< a coin that is halfway in the slot
    static constexpr float coinRadius = 0.50f;
    static constexpr float windowX = 0.74f, windowZ = 1.42f, windowRadius = 0.80f;
    static float distanceFromWindowMiddle(Vec3 p) { return length(p.x - windowX, p.z - windowZ); }

    /// Converts a point to coordinates relative to the head: to the front, to the side, and up.
    static Vec3 toHead(Vec3 p) {
        constexpr float cosine = 0.75f, sine = 0.66f;
        const Vec3 d = p - Vec3{-1.00f, -0.42f, 2.16f};
        return {-cosine * d.x - sine * d.y, sine * d.x - cosine * d.y, d.z};
    }
    /// Returns points on the middle line of the elephant's trunk, in coordinates of the head. The trunk's end
    /// points up, which is a sign of good luck.
    static std::array<Vec3, 13> trunkLine() {
        static constexpr struct {
            float x, z;
        } bends[] = {{0.34f, 0.10f},  {0.60f, -0.10f}, {0.94f, -0.40f}, {1.20f, -0.72f}, {1.50f, -0.82f},
                     {1.76f, -0.60f}, {1.80f, -0.22f}, {1.66f, 0.08f},  {1.50f, 0.26f}};
        std::array<Vec3, 13> line;
        for (size_t i = 0; i < line.size(); ++i) { // two points from each bend to the next
            const size_t bend = std::min<size_t>(i / 2, 5);
            const float t = float(i) / 2 - float(bend);
            const auto &a = bends[bend], &b = bends[bend + 1], &c = bends[bend + 2], &d = bends[bend + 3];
            line[i] = {splineValue(a.x, b.x, c.x, d.x, t), 0, splineValue(a.z, b.z, c.z, d.z, t)};
        }
        return line;
    }

    float distanceToSkin(Vec3 p, Vec3 inHead) const {
        float body = distanceToEllipsoid(p - bodyMiddle, {1.46f, 1.18f, 1.16f});
        for (auto [x, y] : {std::pair{-0.34f, -0.56f}, {1.40f, -0.54f}, {-0.26f, 0.56f}, {1.44f, 0.54f}}) {
            const float leg = distanceToRod(
                p, {.from = {x, y, 0.22f}, .to = {x, y, 1.0f}, .fromRadius = 0.42f, .toRadius = 0.40f});
            const float flatFoot = std::max(leg, 0.03f - p.z);
            body = smoothMin(body, flatFoot, 0.16f);
        }

        float head = distanceToEllipsoid(inHead, {0.80f, 0.82f, 0.80f});
        const float forehead = distanceToEllipsoid(inHead - Vec3{0.22f, 0, 0.34f}, {0.56f, 0.58f, 0.52f});
        head = smoothMin(head, forehead, 0.2f);
        for (float side : {-1.0f, 1.0f}) {
            const float cheek = length(inHead - Vec3{0.46f, side * 0.36f, -0.28f}) - 0.30f;
            head = smoothMin(head, cheek, 0.2f);
        }
        if (inHead.x > 0.1f) // the trunk is in front of the head, so other points needn't be compared with it
            for (size_t i = 1; i < trunk.size(); ++i) {
                auto radius = [](size_t index) { return 0.33f - 0.015f * float(index); };
                const float piece = distanceToRod(inHead, {.from = trunk[i - 1],
                                                           .to = trunk[i],
                                                           .fromRadius = radius(i - 1),
                                                           .toRadius = radius(i)});
                const bool isAtHead = i == 1;
                head = smoothMin(head, piece, isAtHead ? 0.22f : 0.05f);
            }

        const float tail = distanceToRod(
            p,
            {.from = {1.94f, 0.05f, 1.62f}, .to = {2.24f, 0, 1.06f}, .fromRadius = 0.09f, .toRadius = 0.06f});
        return smoothMin(smoothMin(body, head, 0.12f), tail, 0.08f);
    }

    /// Converts a point to coordinates relative to the middle of the nearer ear.
    static Vec3 toEar(Vec3 inHead) { return Vec3{inHead.x, std::abs(inHead.y), inHead.z} - earMiddle; }
    static constexpr Vec3 earMiddle{-0.10f, 1.06f, 0.10f};
    static constexpr Vec3 earRadii{0.13f, 0.60f, 0.74f};
    static float distanceToEar(Vec3 inHead) {
        const Vec3 e = toEar(inHead);
        const float curvature = -0.35f * e.y + 0.18f * e.y * e.y; // the ear is curved like a cup
        return distanceToEllipsoid({e.x - curvature, e.y, e.z + 0.16f * e.y}, earRadii) * 0.7f;
    }

    struct Nearest {
        float distance;
        Part part;
    };
    Nearest nearestPart(Vec3 p) const {
        const Vec3 inHead = toHead(p);
        Nearest nearest{distanceToSkin(p, inHead), Skin};
        auto add = [&](float distance, Part part) {
            if (distance < nearest.distance) nearest = {distance, part};
        };

        const bool isFrontHalf = p.y < 0;
        if (isFrontHalf) {
            const float fromMiddle = distanceFromWindowMiddle(p);
            if (fromMiddle < windowRadius) nearest.part = Window;
            // Brass ring round the window, on the elephant's skin
            const float fromSkin = std::max(0.0f, std::abs(nearest.distance) - 0.01f);
            const float ring = length(fromMiddle - windowRadius - 0.02f, fromSkin) - 0.085f;
            add(ring * 0.9f, Gold);
        }
        add(distanceToEar(inHead), Ear);

        // Cloth with a golden hem over the elephant's back
        const Vec3 fromBody = p - bodyMiddle;
        const float aboveSkin = distanceToEllipsoid(fromBody, {1.50f, 1.22f, 1.20f});
        const float beyondHem = std::max(std::abs(fromBody.x - 0.14f) - 0.60f, 0.86f - fromBody.z);
        const float hem = length(std::max(aboveSkin, 0.0f), beyondHem) - 0.055f;
        add(std::max(aboveSkin, beyondHem), Cloth);
        add(hem * 0.9f, Gold);

        const Vec3 fromCoin = p - coinMiddle;
        add(std::max(length(fromCoin.x, fromCoin.z) - coinRadius, std::abs(fromCoin.y) - 0.09f), Gold);

        for (float side : {-1.0f, 1.0f}) {
            const Vec3 fromEye = inHead - Vec3{0.70f, side * 0.36f, 0.10f};
            const float highlight = length(fromEye - Vec3{0.095f, -0.045f, 0.065f}) - 0.042f;
            const float tusk = distanceToRod(inHead, {.from = {0.62f, side * 0.34f, -0.42f},
                                                      .to = {0.98f, side * 0.42f, -0.56f},
                                                      .fromRadius = 0.085f,
                                                      .toRadius = 0.03f});
            add(distanceToEllipsoid(fromEye, {0.11f, 0.13f, 0.16f}), Eye);
            add(highlight, White);
            add(tusk, White);
        }

        // Jewel on the elephant's forehead, in a golden setting
        const Vec3 fromSetting = inHead - Vec3{0.74f, 0, 0.46f}, fromJewel = fromSetting - Vec3{0.07f, 0, 0};
        add(distanceToEllipsoid(fromSetting, {0.09f, 0.17f, 0.21f}), Gold);
        add(distanceToEllipsoid(fromJewel, {0.07f, 0.09f, 0.12f}), Jewel);
        return nearest;
    }

    Material material(Part part, Vec3 p) const {
        switch (part) {
        case Gold:
            return goldMaterial(p);
        case Jewel:
            return {.colour = colour(0xd8152c), .gloss = 0.95f};
        case Eye:
            return {.colour = colour(0x150b12), .gloss = 0.95f};
        case White:
            return {.colour = colour(0xfff8ee), .gloss = 0.8f};
        case Cloth:
            return {.colour = colour(glaze.cloth), .gloss = 0.5f};
        case Ear:
            return earMaterial(toHead(p));
        default:
            return skinMaterial(p);
        }
    }
    Material goldMaterial(Vec3 p) const {
        const Vec3 onCoin = (p - coinMiddle) * (1 / coinRadius); // the coin's radius is 1
        const bool isCoin = std::abs(onCoin.y) <= 0.25f && length(onCoin.x, onCoin.z) <= 1.01f;
        if (!isCoin) return {.colour = colour(0xffc650), .gloss = 0.8f, .metal = 0.2f};
        const float middle = float(coinImage.width()) / 2;
        const QRgb pixel =
            coinImage.pixel(int(middle * (1 + 0.84f * onCoin.x)), int(middle * (1 - 0.84f * onCoin.z)));
        return {.colour = colour(pixel), .gloss = 0.7f, .metal = 0.1f};
    }
    Material earMaterial(Vec3 inHead) const {
        const Vec3 e = toEar(inHead);
        const bool isFront = inHead.x > earMiddle.x - 0.35f * e.y;
        const float fromMiddle = length(e.y / earRadii.y, (e.z + 0.16f * e.y) / earRadii.z);
        const float inside = isFront ? smoothstep(0.86f, 0.70f, fromMiddle) : 0;
        return {.colour = mix(colour(glaze.skin), colour(glaze.insideOfEars), inside), .gloss = 0.85f};
    }
    Material skinMaterial(Vec3 p) const {
        const bool canBeToenail = p.z < 0.24f && p.y < 0.1f;
        if (canBeToenail)
            for (auto [legX, legY] : {std::pair{-0.34f, -0.56f}, {1.40f, -0.54f}})
                for (float angle : {-2.45f, -1.75f, -1.05f}) {
                    const float x = legX + 0.42f * std::cos(angle), y = legY + 0.42f * std::sin(angle);
                    if (length(p.x - x, p.y - y) < 0.11f) return {.colour = colour(0xffe9c4), .gloss = 0.8f};
                }

        const Vec3 inHead = toHead(p);
        float blush = 0;
        for (float side : {-1.0f, 1.0f}) {
            const Vec3 fromCheek = inHead - Vec3{0.66f, side * 0.56f, -0.18f};
            blush = std::max(blush, smoothstep(0.26f, 0.08f, length(fromCheek)));
        }
        return {.colour = mix(colour(glaze.skin), colour(glaze.insideOfEars), 0.75f * blush), .gloss = 0.88f};
    }

    Hit intersect(Vec3 origin, Vec3 direction, float maxDistance) const override {
        Hit hit{.distance = maxDistance};
        if (direction.z < 0)
            if (const float t = -origin.z / direction.z; t < hit.distance) // the ground
                hit = {.distance = t,
                       .position = origin + direction * t,
                       .normal = {0, 0, 1},
                       .material = {.colour = colour(0x2a2a38), .gloss = 0}};

        // Finds the part of the ray inside a sphere that contains the elephant.
        const Vec3 toOrigin = origin - Vec3{0, 0, 1.6f};
        constexpr float radius = 3.4f;
        const float b = dot(toOrigin, direction);
        const float discriminant = b * b - dot(toOrigin, toOrigin) + radius * radius;
        if (discriminant <= 0) return hit; // the ray misses the sphere
        const float halfLength = std::sqrt(discriminant);
        float t = std::max(0.0f, -b - halfLength);
        const float end = std::min(-b + halfLength, hit.distance);

        // Follows the ray in steps that are shorter than the distance to the surface.
        for (int step = 0; t < end && step < 140; ++step) {
            const Vec3 p = origin + direction * t;
            const auto [distance, part] = nearestPart(p);
            if (distance <= 0.002f)
                return {.distance = t, .position = p, .normal = normal(p), .material = material(part, p)};
            t += distance * 0.9f;
        }
        return hit;
    }
    /// Returns the direction in which the distance to the surface grows fastest.
    Vec3 normal(Vec3 p) const {
        auto growthAlong = [&](Vec3 axis) {
            const Vec3 offset = axis * 0.006f;
            return nearestPart(p + offset).distance - nearestPart(p - offset).distance;
        };
        return normalized({growthAlong({1, 0, 0}), growthAlong({0, 1, 0}), growthAlong({0, 0, 1})});
    }

    float lampBrightness(Vec3) const override { return 1.9f; }
    bool hasTransparentBackground() const override { return true; }
    float backgroundShadow(const Hit& hit) const override {
        if (hit.distance >= Infinity) return 0;
        const Vec3 p = hit.position;
        const bool isGround = p.z < 0.001f;
        if (isGround) {
            const float fromMiddle = length((p.x - 0.50f) / 2.0f, (p.y - 0.05f) / 1.2f);
            return 0.75f * smoothstep(1.15f, 0.45f, fromMiddle);
        }
        // The window is transparent, too. The app shows the coins behind it.
        const bool isWindow =
            p.y <= 0 && distanceFromWindowMiddle(p) <= windowRadius && nearestPart(p).part == Window;
        if (!isWindow) return -1;
        // The edge of the window casts a shadow on the coins, to the lower right.
        const float fromLight = length(p.x - windowX - 0.05f, p.z - windowZ + 0.08f) / windowRadius;
        return 0.10f + 0.75f * smoothstep(0.72f, 1.08f, fromLight);
    }

    const Glaze glaze;
    const std::array<Vec3, 13> trunk = trunkLine();
    const QImage coinImage = drawPicture(iconPictures(), "icons/coin.png");
};

// Size of the elephant's image in the app's design. The window's middle is at (445, 266).
constexpr double designWidth = 640, designHeight = 460;

QImage makeElephant(const Glaze& glaze, int width = 880) {
    const Camera camera{.eye = {-1.2f, -16, 4.4f},
                        .target = {-0.14f, 0, 1.56f},
                        .viewWidth = 0.335f,
                        .lensRadius = 0.02f,
                        .samplesPerPixel = 90};
    QImage image = Elephant(glaze).render(width, int(width * (designHeight / designWidth)), camera);

    // Adds reflections on the glass of the window: a long and a short one at the top right, and a faint one
    // at the bottom left.
    QPainter painter(&image);
    painter.setRenderHint(QPainter::Antialiasing);
    painter.scale(width / designWidth, width / designWidth);
    const QColor bright(255, 255, 255, 105), faint(255, 255, 255, 50);
    painter.fillPath(arc(445, 266, 64, {.startAngle = 22, .sweepAngle = 46}, 13), bright);
    painter.fillPath(arc(445, 266, 64, {.startAngle = 84, .sweepAngle = 3}, 13), bright);
    painter.fillPath(arc(445, 266, 68, {.startAngle = 205, .sweepAngle = 30}, 6), faint);
    return image;
}

/// Draws the coins behind the window. Nearer coins cover the coins behind them.
QImage makeCoinHeap() {
    constexpr int width = 320, height = 360;
    constexpr int coinSize = 78, coinDistance = 52, rowDistance = 26;
    const QImage coin = drawPicture(iconPictures(), "icons/coin.png");
    QImage heap(width, height, QImage::Format_ARGB32_Premultiplied);
    heap.fill(Qt::transparent);
    QPainter painter(&heap);
    painter.setRenderHints(QPainter::Antialiasing | QPainter::SmoothPixmapTransform);
    for (int row = 0; row * rowDistance < height + coinSize; ++row)
        for (int i = -1; i * coinDistance < width + coinSize; ++i) {
            // Every second row is shifted by half a coin. Each coin has a random offset, rotation and tilt.
            const float x =
                i * coinDistance + coinDistance / 2 * (row % 2) + 16 * (randomAt(i, row, 1) - 0.5f);
            // The wave keeps the top of the heap from being a straight line.
            const float wave = 10 * std::cos(x / 50);
            const float y = row * rowDistance + coinSize * 0.5f + 12 * (randomAt(i, row, 2) - 0.5f) + wave;
            painter.save();
            painter.translate(x, y);
            painter.rotate(70 * (randomAt(i, row, 3) - 0.5f));
            painter.scale(1, 0.62f + 0.38f * randomAt(i, row, 4));
            painter.drawImage(QRectF(-coinSize / 2.0, -coinSize / 2.0, coinSize, coinSize), coin);
            painter.restore();
        }
    return heap.scaledToWidth(240, Qt::SmoothTransformation);
}

/// Draws the piggy bank as a small icon, with some coins inside.
QImage makeIcon(const Glaze& glaze) {
    constexpr int width = 256;
    QImage icon(width, int(width * (designHeight / designWidth)), QImage::Format_ARGB32_Premultiplied);
    icon.fill(Qt::transparent);
    QPainter painter(&icon);
    painter.setRenderHints(QPainter::Antialiasing | QPainter::SmoothPixmapTransform);

    painter.save();
    painter.scale(width / designWidth, width / designWidth);
    painter.setClipPath(circle(445, 266, 92)); // the window
    painter.fillRect(340, 160, 210, 210, QColor(0x24120a));
    painter.drawImage(QRectF(345, 215, 200, 225), makeCoinHeap());
    painter.restore();

    painter.drawImage(0, 0, makeElephant(glaze, width));
    return icon;
}

/// Draws a shard of the broken piggy bank.
QImage makeShard(uint32_t rgb, const Path& path) {
    return renderIcon({{path, {.thickness = 5, .dome = 12, .bevel = 3, .bevelHeight = 3}, enamel(rgb)}},
                      {.size = 96});
}

} // namespace

Pictures piggyPictures() {
    static constexpr struct {
        const char* name;
        Glaze glaze;
    } piggyBanks[] = {
        {.name = "first", .glaze = {.skin = 0x4fb9c9, .insideOfEars = 0xff9fa8, .cloth = 0xc2203a}},
        {.name = "second", .glaze = {.skin = 0xf0746c, .insideOfEars = 0xffc9a8, .cloth = 0x3b2a9a}}};
    const Path shards[] = {polygon({{8, 20}, {62, 6}, {94, 58}, {40, 92}}),
                           polygon({{20, 10}, {90, 34}, {52, 92}}),
                           polygon({{6, 44}, {50, 12}, {94, 30}, {80, 74}, {30, 86}})};

    Pictures all{{"piggy/heap.png", makeCoinHeap}};
    for (const auto& [name, glaze] : piggyBanks) {
        all.push_back({QString("piggy/%1.png").arg(name), [&glaze] { return makeElephant(glaze); }});
        all.push_back({QString("piggy/%1-icon.png").arg(name), [&glaze] { return makeIcon(glaze); }});
        int number = 1;
        for (const Path& shard : shards)
            all.push_back({QString("piggy/%1-shard-%2.png").arg(name).arg(number++),
                           [&glaze, shard] { return makeShard(glaze.skin, shard); }});
    }
    return all;
}
