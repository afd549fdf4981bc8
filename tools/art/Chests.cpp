// Draws the chests that players win in matches. Rarer chests look more precious. Each chest is rendered in
// four steps from closed to open. The camera position is always the same, so that the images can be played as
// an animation.
#include "Art.h"
#include "Palette.h"
#include "TreasureScene.h"
#include "Wood.h"

#include <QPainter>

namespace {

struct ChestDesign {
    const char* type; ///< as in the names of the image files
    Wood planks;
    Material metal, jewel;
    Vec3 lining;
    uint32_t enamel = 0; ///< colour of painted planks; 0 for bare wood
    int gems = 0;        ///< number of gems among the coins
    bool hasFeet = false, hasCrown = false;
};

const Wood paintedWood{.lightColour = colour(0xffffff),
                       .darkColour = colour(0x8c8c8c),
                       .veinColour = colour(0xb8b8b8),
                       .veinStrength = 0.6f,
                       .fibreStrength = 0.45f,
                       .poreStrength = 0.3f};

const ChestDesign woodenChest{.type = "p",
                              .planks = {.lightColour = colour(0xb87840),
                                         .darkColour = colour(0x4a2810),
                                         .veinColour = colour(0x8a5226),
                                         .veinStrength = 0.8f},
                              .metal = {.colour = colour(0x7d8794), .gloss = 0.6f, .metal = 0.6f},
                              .jewel = {.colour = colour(0x3c434d), .gloss = 0.5f, .metal = 0.6f},
                              .lining = colour(0x6a3a1c)};
const ChestDesign blueChest{.type = "e",
                            .planks = paintedWood,
                            .metal = {.colour = colour(0xdfe8f2), .gloss = 0.82f, .metal = 0.4f},
                            .jewel = {.colour = colour(0x35d0ff), .gloss = 0.95f},
                            .lining = colour(0x1c3f8a),
                            .enamel = 0x1d63d8,
                            .gems = 6};
const ChestDesign purpleChest{.type = "m",
                              .planks = paintedWood,
                              .metal = {.colour = colour(0xffc048), .gloss = 0.8f, .metal = 0.35f},
                              .jewel = {.colour = colour(0x30e070), .gloss = 0.95f},
                              .lining = colour(0x5a1a8a),
                              .enamel = 0x7a22c8,
                              .gems = 8,
                              .hasFeet = true};
const ChestDesign redChest{.type = "gm",
                           .planks = paintedWood,
                           .metal = {.colour = colour(0xffc848), .gloss = 0.85f, .metal = 0.35f},
                           .jewel = {.colour = colour(0xff2440), .gloss = 0.95f},
                           .lining = colour(0xa01020),
                           .enamel = 0xd01228,
                           .gems = 10,
                           .hasFeet = true,
                           .hasCrown = true};

/// A chest as a 3D shape. The origin is the middle of its body, which is a box. The lid is half a cylinder.
///
/// Functions with "distance" in their name return the distance to the surface of a part. It is negative
/// inside the part. Parts on the lid use the coordinates of the lid.
struct Chest : Solid {
    static constexpr float halfWidth = 3.05f, halfDepth = 1.95f, halfHeight = 1.3f; // of the body
    static constexpr float fittingHeight = 0.09f; ///< how far the metal fittings stand out from the planks
    static constexpr float bandX = 1.75f;         ///< distance of the metal bands from the middle
    const ChestDesign& design;
    const float lidCosine, lidSine;

    Chest(const ChestDesign& design, float lidAngle)
        : design(design), lidCosine(std::cos(lidAngle)), lidSine(std::sin(lidAngle)) {
        boundingRadius = 7.4f; // large enough for an open lid and its ornaments
    }
    /// Converts a point to the coordinates of the lid. There, the lid is closed, and z is 0 at its lower
    /// edge.
    Vec3 toLid(Vec3 p) const {
        const float y = p.y - halfDepth, z = p.z - halfHeight; // relative to the hinge
        return {p.x, y * lidCosine - z * lidSine + halfDepth, y * lidSine + z * lidCosine};
    }

    /// Returns 1 on the chest's metal fittings, and 0 on its planks. `depth` is the distance to the front or
    /// the back of the chest. `edge` is the distance to the nearest horizontal edge.
    static float fittings(float x, float depth, float edge) {
        const float side = halfWidth - std::abs(x);
        const bool isSideWall = side < depth;
        const float corner = std::max(side, depth) - 0.30f;
        const float band = isSideWall ? 1 : std::abs(std::abs(x) - bandX) - 0.27f; // side walls have no bands
        return smoothstep(0.03f, -0.03f, std::min({band, corner, edge - 0.26f}));
    }
    struct RivetRow { // positions along a metal band
        float first, last;
    };
    /// `height` is the distance of the point from the metal band, and `along` its position along the band.
    static float distanceToRivet(float x, float height, float along, const RivetRow& row) {
        const float gap = 0.62f; // between two rivets
        const float nearestRivet = std::clamp(std::round(along / gap) * gap, row.first, row.last);
        const float fromRivet = nearestRivet - along, fromBand = std::abs(x) - bandX;
        return std::sqrt(fromBand * fromBand + fromRivet * fromRivet + height * height) - 0.11f;
    }
    static float edgeDistanceOnBody(Vec3 p) { return std::min(halfHeight - p.z, p.z + halfHeight); }

    float distanceToBody(Vec3 p) const {
        const float outside = distanceToBox(p, {halfWidth, halfDepth, halfHeight}, 0.14f) -
                              fittingHeight * fittings(p.x, halfDepth - std::abs(p.y), edgeDistanceOnBody(p));
        const float hollow = distanceToBox(p - Vec3{0, 0, 0.5f},
                                           {halfWidth - 0.28f, halfDepth - 0.28f, halfHeight + 0.3f}, 0.05f);
        const float rivet = distanceToRivet(p.x, p.y + halfDepth + fittingHeight, p.z, {-0.62f, 0.62f});
        return std::min(std::max(outside, -hollow), rivet);
    }
    float distanceToLid(Vec3 inLid) const {
        const float radius = length(inLid.y, inLid.z), side = std::abs(inLid.x);
        const float outside = std::max({radius - halfDepth, side - halfWidth, -inLid.z + 0.02f}) -
                              fittingHeight * fittings(inLid.x, halfDepth - radius, inLid.z);
        const float hollow = std::max(radius - halfDepth + 0.24f, side - halfWidth + 0.24f);
        const float alongArch = std::atan2(inLid.z, -inLid.y) * halfDepth; // 0 at the front edge
        const float rivet =
            distanceToRivet(inLid.x, radius - halfDepth - fittingHeight, alongArch, {0.62f, 4.96f});
        return std::min(std::max(outside, -hollow), rivet);
    }
    /// The lock has two parts: the lock itself on the chest's body, and the hasp on its lid.
    float distanceToLock(Vec3 p) const {
        return distanceToBox(p - Vec3{0, -halfDepth - 0.1f, 0.45f}, {0.62f, 0.16f, 0.68f}, 0.14f);
    }
    float distanceToHasp(Vec3 inLid) const {
        return distanceToBox(inLid - Vec3{0, -halfDepth - 0.06f, 0.3f}, {0.36f, 0.2f, 0.42f}, 0.12f);
    }
    float distanceToJewel(Vec3 p) const { // an octahedron on the lock
        const Vec3 d = p - Vec3{0, -halfDepth - 0.22f, 0.45f};
        return (std::abs(d.x) * 0.707f + std::abs(d.z) * 0.707f + std::abs(d.y) * 0.9f - 0.40f) * 0.8f;
    }
    float distanceToFeet(Vec3 p) const { // a ball under each corner
        const Vec3 d{std::abs(p.x) - halfWidth + 0.3f, std::abs(p.y) - halfDepth + 0.3f,
                     p.z + halfHeight + 0.12f};
        return length(d) - 0.46f;
    }
    float distanceToCrown(Vec3 inLid) const { // the crown on top of the lid
        const Vec3 d = inLid - Vec3{0, -0.3f, halfDepth};
        const float radius = length(d.x, d.y), height = d.z;
        constexpr float spikeAngle = 2 * float(M_PI) / 5; // between two spikes
        const float fromSpike = std::remainder(std::atan2(d.y, d.x) + float(M_PI) / 2, spikeAngle);

        // The wall leans outwards, and its upper edge rises to the spikes.
        const float wallRadius = 0.76f + 0.2f * height;
        const float wallTop = 1.25f - 0.85f * std::abs(fromSpike) / (spikeAngle / 2);
        const float wall =
            std::max({std::abs(radius - wallRadius) - 0.09f, (height - wallTop) * 0.6f, -height - 0.3f});
        const Vec3 toBall{radius * std::cos(fromSpike) - 1.02f, radius * std::sin(fromSpike), height - 1.32f};
        const float ballOnSpike = length(toBall) - 0.16f;
        const float band = length(radius - 0.8f, height - 0.12f) - 0.15f;

        const float insideLid = halfDepth - 0.1f - length(inLid.y, inLid.z); // this part is cut off
        return std::max(std::min({wall * 0.8f, band, ballOnSpike}), insideLid);
    }
    float signedDistance(Vec3 p) const override {
        const Vec3 inLid = toLid(p);
        // Far from the chest, returns the distance to its bounding boxes, which is faster to compute.
        const float boxes = std::min(
            distanceToBox(p, {halfWidth, halfDepth, halfHeight}, 0),
            distanceToBox(inLid - Vec3{0, 0, halfDepth / 2}, {halfWidth, halfDepth, halfDepth / 2}, 0));
        const float ornamentHeight = design.hasCrown ? 1.7f : 0.7f;
        if (boxes - ornamentHeight > 0.1f) return boxes - ornamentHeight;

        // The fittings make the distances to body and lid inexact. The factor keeps them short enough.
        float distance = std::min({distanceToBody(p) * 0.7f, distanceToLid(inLid) * 0.7f, distanceToLock(p),
                                   distanceToHasp(inLid), distanceToJewel(p)});
        if (design.hasFeet) distance = std::min(distance, distanceToFeet(p));
        if (design.hasCrown) distance = std::min(distance, distanceToCrown(inLid));
        return distance;
    }

    Material material(Vec3 p, Vec3 normal) const override {
        const Vec3 inLid = toLid(p);
        if (distanceToJewel(p) < 0.01f) return design.jewel;
        if (distanceToLock(p) < 0.01f || distanceToHasp(inLid) < 0.01f) return design.metal;
        if (design.hasFeet && distanceToFeet(p) < 0.01f) return design.metal;
        if (design.hasCrown && distanceToCrown(inLid) < 0.01f) return design.metal;

        const bool isLid = distanceToLid(inLid) < distanceToBody(p);
        const float radius = length(inLid.y, inLid.z); // only for the lid
        const float edge = isLid ? inLid.z : edgeDistanceOnBody(p);
        const bool isInside = isLid ? radius < halfDepth - 0.12f && std::abs(inLid.x) < halfWidth - 0.12f
                                    : std::abs(p.x) < halfWidth - 0.16f && std::abs(p.y) < halfDepth - 0.16f;
        if (isInside && edge > 0.1f) {
            const Vec3 fromTreasure = (p - Vec3{0, 0, halfHeight}) * 0.42f;
            const Vec3 light = colour(0xffb040) * (1.6f * std::exp(-dot(fromTreasure, fromTreasure)));
            return {.colour = design.lining + light, .gloss = 0.15f};
        }
        const float depth = halfDepth - (isLid ? radius : std::abs(p.y));
        const bool isRivet = depth < -0.02f;
        if (fittings(isLid ? inLid.x : p.x, depth, edge) > 0.4f || isRivet) return design.metal;

        // Horizontal planks. `across` is the position across the planks, also round the curved lid.
        const bool isTopOfWall = std::abs(normal.z) > 0.5f;
        const float across =
            isLid ? std::atan2(inLid.z, -inLid.y) * 1.9f : p.z + halfHeight + (isTopOfWall ? p.y : 0);
        const float plankNumber = std::floor(across * 1.35f), inPlank = across * 1.35f - plankNumber;
        const float seam = smoothstep(0, 0.07f, std::min(inPlank, 1 - inPlank));
        Vec3 wood = woodColour(design.planks, p.x * 0.2f + plankNumber * 3, across * 0.4f, 31);
        if (design.enamel) wood = wood * colour(design.enamel) * 1.5f;
        return {.colour = wood * mix(0.3f, 1.15f, seam), .gloss = design.enamel ? 0.85f : 0.45f};
    }
};

/// Renders a chest with its shadow on a transparent background.
class ChestScene : public TreasureScene {
protected:
    Hit intersect(Vec3 origin, Vec3 direction, float maxDistance) const override {
        Hit hit = TreasureScene::intersect(origin, direction, maxDistance);
        if (hit.distance < maxDistance && isGround(hit))
            hit.material = {.colour = colour(0xc8b8a8), .gloss = 0.1f};
        // Adds the light of a second lamp next to the camera.
        hit.material.colour = hit.material.colour * (1 + 0.9f * std::max(0.0f, -hit.normal.y));
        return hit;
    }
    bool hasTransparentBackground() const override { return true; }
    float backgroundShadow(const Hit& hit) const override {
        if (hit.distance >= Infinity) return 0;
        if (!isGround(hit)) return -1;
        // The shadow is darkest under the chest, and falls a little to the lower right.
        const float x = std::max(0.0f, std::abs(hit.position.x - 0.2f) - Chest::halfWidth + 0.3f);
        const float y = std::max(0.0f, std::abs(hit.position.y + 0.1f) - Chest::halfDepth + 0.3f);
        return 0.75f * std::exp(-(x * x + y * y) * 2.2f);
    }

private:
    static bool isGround(const Hit& hit) { return hit.position.z <= 0.001f; }
};

constexpr float closedLid = 0, openLid = 1.75f; // angles in radians

QImage makeChest(const ChestDesign& design, float lidAngle) {
    const Chest chest(design, lidAngle);
    const Coin coin;
    const Gem gem;
    const Material darkGold{.colour = colour(0xb06a14), .gloss = 0.5f, .metal = 0.5f};
    const Ellipsoid fillingUnderCoins(darkGold, {2.7f, 1.6f, 0.8f});

    ChestScene scene;
    const float middleHeight = Chest::halfHeight + (design.hasFeet ? 0.42f : 0); // of the chest's body
    scene.add(chest, {0, 0, middleHeight});
    if (lidAngle > closedLid) {
        scene.add(fillingUnderCoins, {0, 0, middleHeight + 0.45f});
        scene.addHeap(
            coin, {0, 0, middleHeight + 0.7f},
            {.halfSize = {2.1f, 1.0f, 0.95f}, .count = 52, .objectSize = 0.9f, .seed = 5, .tilt = 0.3f});
        for (int i = 0; i < design.gems; ++i) { // spread over the heap of coins
            const float angle = i * 2.4f, radius = 0.35f + 0.6f * randomAt(i, 4);
            const Vec3 position{radius * 2.1f * std::cos(angle), radius * std::sin(angle) - 0.2f,
                                middleHeight + 1.75f - radius * radius * 0.8f};
            scene.add(gem, position,
                      {.rotation = angle, .up = {std::cos(angle) * 0.6f, -0.7f, 0.8f}, .size = 0.55f});
        }
    }
    const Vec3 target{0, 0, 3.35f};
    const Camera camera{.eye = target + Vec3{-6.5f, -17, 7},
                        .target = target,
                        .viewWidth = 0.43f,
                        .lensRadius = 0.05f,
                        .samplesPerPixel = 18};
    return reduceColours(scene.render(560, 700, camera));
}

/// Draws three chests under a light, with the most precious chest open in front.
QImage makeAllChests() {
    constexpr int width = 800, height = 600;
    QImage image(width, height, QImage::Format_RGB32);
    QPainter painter(&image);
    painter.setRenderHint(QPainter::SmoothPixmapTransform);
    QRadialGradient light(width / 2, height * 0.42, width * 0.62);
    light.setColorAt(0, QColor(0x8a5a2a));
    light.setColorAt(0.5, QColor(0x4c2a14));
    light.setColorAt(1, QColor(0x1c0e08));
    painter.fillRect(image.rect(), light);

    // Position and width are fractions of the image's size.
    struct Placement {
        float x, bottom, width;
    };
    auto draw = [&](const QImage& chest, const Placement& at) {
        const float chestWidth = at.width * width, chestHeight = chestWidth * chest.height() / chest.width();
        painter.drawImage(
            QRectF(at.x * width - chestWidth / 2, at.bottom * height - chestHeight, chestWidth, chestHeight),
            chest);
    };
    draw(makeChest(woodenChest, closedLid), {.x = 0.20f, .bottom = 0.74f, .width = 0.40f});
    draw(makeChest(purpleChest, closedLid), {.x = 0.80f, .bottom = 0.74f, .width = 0.40f});
    draw(makeChest(redChest, openLid), {.x = 0.5f, .bottom = 0.98f, .width = 0.58f});
    return image;
}

} // namespace

Pictures chestPictures() {
    Pictures all;
    for (const ChestDesign* design : {&woodenChest, &blueChest, &purpleChest, &redChest}) {
        int step = 0;
        for (float lidAngle : {closedLid, 0.45f, 1.05f, openLid})
            all.push_back({QString("chests/%1-%2.png").arg(design->type).arg(step++),
                           [=] { return makeChest(*design, lidAngle); }});
    }
    all.push_back({"home/chests.jpg", makeAllChests});
    return all;
}
