// Draws the chests that players win in matches. Rarer chests look more precious. Each chest is rendered in
// four steps from closed to open. The camera position is always the same, so that the images can be played as
// an animation.
#include "Art.h"
#include "Palette.h"
#include "TreasureScene.h"
#include "Wood.h"

#include <QPainter>

namespace {

struct Make {
    const char* type;
    Wood planks;
    Material metal, jewel;
    Vec3 lining;
    uint32_t enamel = 0; ///< colour of painted planks; 0 for bare wood
    int gems = 0;        ///< number of gems among the coins
    bool hasFeet = false, hasCrown = false;
};

const Wood lacquer{.lightColour = colour(0xffffff),
                   .darkColour = colour(0x8c8c8c),
                   .veinColour = colour(0xb8b8b8),
                   .veinStrength = 0.6f,
                   .fibreStrength = 0.45f,
                   .poreStrength = 0.3f};

const Make makes[] = {{.type = "p",
                       .planks = {.lightColour = colour(0xb87840),
                                  .darkColour = colour(0x4a2810),
                                  .veinColour = colour(0x8a5226),
                                  .veinStrength = 0.8f},
                       .metal = {.colour = colour(0x7d8794), .gloss = 0.6f, .metal = 0.6f},
                       .jewel = {.colour = colour(0x3c434d), .gloss = 0.5f, .metal = 0.6f},
                       .lining = colour(0x6a3a1c)},
                      {.type = "e",
                       .planks = lacquer,
                       .metal = {.colour = colour(0xdfe8f2), .gloss = 0.82f, .metal = 0.4f},
                       .jewel = {.colour = colour(0x35d0ff), .gloss = 0.95f},
                       .lining = colour(0x1c3f8a),
                       .enamel = 0x1d63d8,
                       .gems = 6},
                      {.type = "m",
                       .planks = lacquer,
                       .metal = {.colour = colour(0xffc048), .gloss = 0.8f, .metal = 0.35f},
                       .jewel = {.colour = colour(0x30e070), .gloss = 0.95f},
                       .lining = colour(0x5a1a8a),
                       .enamel = 0x7a22c8,
                       .gems = 8,
                       .hasFeet = true},
                      {.type = "gm",
                       .planks = lacquer,
                       .metal = {.colour = colour(0xffc848), .gloss = 0.85f, .metal = 0.35f},
                       .jewel = {.colour = colour(0xff2440), .gloss = 0.95f},
                       .lining = colour(0xa01020),
                       .enamel = 0xd01228,
                       .gems = 10,
                       .hasFeet = true,
                       .hasCrown = true}};

/// A chest as a 3D shape. The origin is the middle of its body.
struct Chest : Solid {
    static constexpr float wide = 3.05f, deep = 1.95f, tall = 1.3f, raise = 0.09f;
    const Make& make;
    const float c, s;

    Chest(const Make& make, float lidTilt) : make(make), c(std::cos(lidTilt)), s(std::sin(lidTilt)) {
        boundingRadius = 7.4f; // large enough for an open lid and its ornaments
    }
    Vec3 onLid(Vec3 p) const { // rotates a point about the hinge
        float y = p.y - deep, z = p.z - tall;
        return {p.x, y * c - z * s + deep, y * s + z * c};
    }
    /// Returns 1 on the chest's metal fittings, and 0 on its planks. `depth` is the distance to the front or
    /// the back of the chest. `edge` is the distance to the nearest horizontal edge.
    static float fitting(float x, float depth, float edge) {
        float side = wide - std::abs(x), corner = (side < depth ? depth : side) - 0.30f;
        float band = side < depth ? 1 : std::abs(std::abs(x) - 1.75f) - 0.27f;
        return smoothstep(0.03f, -0.03f, std::min({band, corner, edge - 0.26f}));
    }
    /// Returns the distance to the nearest rivet on a metal band. `up` is the position along the band. The
    /// first and the last rivet are at `from` and `to`.
    static float rivets(float x, float y, float up, float from, float to) {
        float nearest = std::clamp(std::round(up / 0.62f) * 0.62f, from, to) - up, side = std::abs(x) - 1.75f;
        return std::sqrt(side * side + nearest * nearest + y * y) - 0.11f;
    }
    float body(Vec3 p) const {
        float edge = std::min(tall - p.z, p.z + tall);
        float out =
            distanceToBox(p, {wide, deep, tall}, 0.14f) - raise * fitting(p.x, deep - std::abs(p.y), edge);
        float in = distanceToBox(p - Vec3{0, 0, 0.5f}, {wide - 0.28f, deep - 0.28f, tall + 0.3f}, 0.05f);
        return std::min(std::max(out, -in), rivets(p.x, p.y + deep + raise, p.z, -0.62f, 0.62f));
    }
    float lid(Vec3 q) const {
        float r = length(q.y, q.z);
        float full = std::max({r - deep, std::abs(q.x) - wide, -q.z + 0.02f});
        float hollow = std::max(r - deep + 0.24f, std::abs(q.x) - wide + 0.24f);
        float shell = std::max(full - raise * fitting(q.x, deep - r, q.z), -hollow);
        return std::min(shell, rivets(q.x, r - deep - raise, std::atan2(q.z, -q.y) * deep, 0.62f, 4.96f));
    }
    /// Return the distance to the two parts of the lock: `lock` on the chest's body, and `hasp` on its lid.
    float lock(Vec3 p) const {
        return distanceToBox(p - Vec3{0, -deep - 0.1f, 0.45f}, {0.62f, 0.16f, 0.68f}, 0.14f);
    }
    float hasp(Vec3 q) const {
        return distanceToBox(q - Vec3{0, -deep - 0.06f, 0.3f}, {0.36f, 0.2f, 0.42f}, 0.12f);
    }
    float jewel(Vec3 p) const {
        Vec3 d = p - Vec3{0, -deep - 0.22f, 0.45f};
        return (std::abs(d.x) * 0.707f + std::abs(d.z) * 0.707f + std::abs(d.y) * 0.9f - 0.40f) * 0.8f;
    }
    float feet(Vec3 p) const {
        Vec3 d{std::abs(p.x) - wide + 0.3f, std::abs(p.y) - deep + 0.3f, p.z + tall + 0.12f};
        return std::sqrt(dot(d, d)) - 0.46f;
    }
    float crown(Vec3 q) const { // the crown on top of the lid
        constexpr float fifth = 2 * float(M_PI) / 5;
        Vec3 d = q - Vec3{0, -0.3f, deep};
        float r = length(d.x, d.y), up = d.z;
        float a = std::remainder(std::atan2(d.y, d.x) + float(M_PI) / 2, fifth); // angle to nearest spike
        float tip = 1.25f - 0.85f * std::abs(a) / (fifth / 2), wide = 0.76f + 0.2f * up;
        float wall = std::max({std::abs(r - wide) - 0.09f, (up - tip) * 0.6f, -up - 0.3f});
        Vec3 ball{r * std::cos(a) - 1.02f, r * std::sin(a), up - 1.32f};
        float band = length(r - 0.8f, up - 0.12f) - 0.15f;
        float all = std::min({wall * 0.8f, band, std::sqrt(dot(ball, ball)) - 0.16f});
        return std::max(all, deep - 0.1f - length(q.y, q.z)); // cuts off the part of the crown inside the lid
    }
    float signedDistance(Vec3 p) const override {
        Vec3 q = onLid(p);
        // Far from the chest, returns the distance to its bounding boxes, which is faster to compute.
        float hull = std::min(distanceToBox(p, {wide, deep, tall}, 0),
                              distanceToBox(q - Vec3{0, 0, deep / 2}, {wide, deep, deep / 2}, 0));
        if (float gap = hull - (make.hasCrown ? 1.7f : 0.7f); gap > 0.1f) return gap;
        float d = std::min({body(p) * 0.7f, lid(q) * 0.7f, lock(p), hasp(q), jewel(p)});
        if (make.hasFeet) d = std::min(d, feet(p));
        if (make.hasCrown) d = std::min(d, crown(q));
        return d;
    }
    Material material(Vec3 p, Vec3 n) const override {
        Vec3 q = onLid(p);
        if (jewel(p) < 0.01f) return make.jewel;
        if (lock(p) < 0.01f || hasp(q) < 0.01f) return make.metal;
        if (make.hasFeet && feet(p) < 0.01f) return make.metal;
        if (make.hasCrown && crown(q) < 0.01f) return make.metal;
        bool onCover = lid(q) < body(p);
        float r = length(q.y, q.z);
        bool isInside = onCover ? r < deep - 0.12f && std::abs(q.x) < wide - 0.12f
                                : std::abs(p.x) < wide - 0.16f && std::abs(p.y) < deep - 0.16f;
        float edge = onCover ? q.z : std::min(tall - p.z, p.z + tall), x = onCover ? q.x : p.x;
        if (isInside && edge > 0.1f) { // the treasure lights up the lining
            Vec3 d = (p - Vec3{0, 0, tall}) * 0.42f;
            return {.colour = make.lining + colour(0xffb040) * (1.6f * std::exp(-dot(d, d))), .gloss = 0.15f};
        }
        float depth = deep - (onCover ? r : std::abs(p.y));
        if (fitting(x, depth, edge) > 0.4f || depth < -0.02f) return make.metal;
        float across = onCover ? std::atan2(q.z, -q.y) * 1.9f : p.z + tall + (std::abs(n.z) > 0.5f ? p.y : 0);
        float plank = across * 1.35f - std::floor(across * 1.35f);
        float seam = smoothstep(0, 0.07f, std::min(plank, 1 - plank));
        Vec3 wood = woodColour(make.planks, p.x * 0.2f + std::floor(across * 1.35f) * 3, across * 0.4f, 31);
        if (make.enamel) wood = wood * colour(make.enamel) * 1.5f;
        return {.colour = wood * mix(0.3f, 1.15f, seam), .gloss = make.enamel ? 0.85f : 0.45f};
    }
};

class Portrait : public TreasureScene {
protected:
    Hit intersect(Vec3 from, Vec3 way, float far) const override {
        Hit hit = TreasureScene::intersect(from, way, far);
        if (hit.distance < far && hit.position.z < 0.001f)
            hit.material = {.colour = colour(0xc8b8a8), .gloss = 0.1f};
        // Adds the light of a second lamp next to the camera.
        hit.material.colour = hit.material.colour * (1 + 0.9f * std::max(0.0f, -hit.normal.y));
        return hit;
    }
    bool hasTransparentBackground() const override { return true; }
    float backgroundShadow(const Hit& hit) const override {
        if (hit.distance >= Infinity) return 0;
        if (hit.position.z > 0.001f) return -1;
        float x = std::max(0.0f, std::abs(hit.position.x - 0.2f) - Chest::wide + 0.3f),
              y = std::max(0.0f, std::abs(hit.position.y + 0.1f) - Chest::deep + 0.3f);
        return 0.75f * std::exp(-(x * x + y * y) * 2.2f);
    }
};

constexpr int width = 560, height = 700;

/// Draws a chest. `lidTilt` is the angle of the open lid, in radians; 0 is closed.
QImage makeChest(const Make& make, float lidTilt) {
    const Chest chest(make, lidTilt);
    const Coin coin;
    const Gem gem;
    const Ellipsoid within({.colour = colour(0xb06a14), .gloss = 0.5f, .metal = 0.5f}, {2.7f, 1.6f, 0.8f});
    Portrait portrait;
    float up = Chest::tall + (make.hasFeet ? 0.42f : 0);
    portrait.add(chest, {0, 0, up});
    if (lidTilt > 0) {
        portrait.add(within, {0, 0, up + 0.45f});
        portrait.addHeap(
            coin, {0, 0, up + 0.7f},
            {.halfSize = {2.1f, 1.0f, 0.95f}, .count = 52, .objectSize = 0.9f, .seed = 5, .tilt = 0.3f});
        for (int i = 0; i < make.gems; ++i) {
            float a = i * 2.4f, r = 0.35f + 0.6f * randomAt(i, 4);
            portrait.add(gem, {r * 2.1f * std::cos(a), r * std::sin(a) - 0.2f, up + 1.75f - r * r * 0.8f},
                         {.rotation = a, .up = {std::cos(a) * 0.6f, -0.7f, 0.8f}, .size = 0.55f});
        }
    }
    Vec3 target{0, 0, 3.35f};
    Camera lens{.eye = target + Vec3{-6.5f, -17, 7},
                .target = target,
                .viewWidth = 0.43f,
                .lensRadius = 0.05f,
                .samplesPerPixel = 18};
    return reduceColours(portrait.render(width, height, lens));
}

/// Draws three chests under a light, with the most precious chest open in front.
QImage makeFamily() {
    constexpr int w = 800, h = 600;
    QImage picture(w, h, QImage::Format_RGB32);
    QPainter painter(&picture);
    painter.setRenderHint(QPainter::SmoothPixmapTransform);
    QRadialGradient light(w / 2, h * 0.42, w * 0.62);
    light.setColorAt(0, QColor(0x8a5a2a));
    light.setColorAt(0.5, QColor(0x4c2a14));
    light.setColorAt(1, QColor(0x1c0e08));
    painter.fillRect(picture.rect(), light);
    const struct {
        int make;
        /// Angle of the chest's lid; position and width of the chest, as fractions of the image's size.
        float tilt, x, foot, wide;
    } places[] = {{0, 0, 0.20f, 0.74f, 0.40f}, {2, 0, 0.80f, 0.74f, 0.40f}, {3, 1.75f, 0.5f, 0.98f, 0.58f}};
    for (auto& place : places) {
        QImage chest = makeChest(makes[place.make], place.tilt);
        float wide = place.wide * w, tall = wide * chest.height() / chest.width();
        painter.drawImage(QRectF(place.x * w - wide / 2, place.foot * h - tall, wide, tall), chest);
    }
    return picture;
}

} // namespace

Pictures chestPictures() {
    Pictures all;
    for (auto& make : makes) {
        int step = 0;
        for (float tilt : {0.0f, 0.45f, 1.05f, 1.75f})
            all.push_back({QString("chests/%1-%2.png").arg(make.type).arg(step++),
                           [&make, tilt] { return makeChest(make, tilt); }});
    }
    all.push_back({"home/chests.jpg", makeFamily});
    return all;
}
