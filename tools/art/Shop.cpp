// Draws what the shop sells: coins and gems on green cloth. Larger amounts have larger containers.
//
// Solids are distance functions in their own coordinates: x points right, y away from the viewer, and z up.
// Details such as bands make the distances inexact. Factors below 1 keep them shorter than the real distance.
#include "Art.h"
#include "TreasureScene.h"
#include "Wood.h"

namespace {

// --- Boosters: bolts of blue enamel in gold, one for each day of the booster

struct Bolt : Solid {
    static constexpr float halfThickness = 0.26f, rimWidth = 0.15f, edgeRadius = 0.06f;
    Bolt() { boundingRadius = 2.1f; }

    /// Returns the distance to the bolt's outline, seen from the front. It is negative inside the outline.
    static float distanceToOutline(float x, float z) {
        static constexpr struct {
            float x, z;
        } corners[] = {{0.20f, 1.80f},   {-1.22f, -0.16f}, {-0.34f, -0.16f},
                       {-0.62f, -1.80f}, {1.14f, 0.44f},   {0.22f, 0.44f}};
        float distance = 1e9f;
        bool isInside = false;
        for (size_t i = 0; i < std::size(corners); ++i) {
            const auto from = corners[i], to = corners[(i + std::size(corners) - 1) % std::size(corners)];
            const float edgeX = to.x - from.x, edgeZ = to.z - from.z;
            const float dx = x - from.x, dz = z - from.z;
            // Position of the nearest point on the edge: 0 at `from`, 1 at `to`
            const float position = clamp01((dx * edgeX + dz * edgeZ) / (edgeX * edgeX + edgeZ * edgeZ));
            distance = std::min(distance, length(dx - edgeX * position, dz - edgeZ * position));

            // A horizontal line from a point inside crosses an odd number of edges.
            const bool isLeft = edgeX * dz > edgeZ * dx;
            const bool crossesUpwards = z >= from.z && z < to.z && isLeft;
            const bool crossesDownwards = z < from.z && z >= to.z && !isLeft;
            if (crossesUpwards || crossesDownwards) isInside = !isInside;
        }
        return (isInside ? -distance : distance) - 0.12f; // 0.12 farther out, which rounds the corners
    }
    float signedDistance(Vec3 p) const override {
        const float outline = distanceToOutline(p.x, p.z);
        const float recess = outline < -rimWidth ? 0.05f : 0; // the enamel is lower than its golden rim
        // A prism with rounded edges
        const float side = outline + edgeRadius, front = std::abs(p.y) - halfThickness + recess + edgeRadius;
        const float outside = length(std::max(side, 0.0f), std::max(front, 0.0f));
        const float inside = std::min(std::max(side, front), 0.0f);
        return (outside + inside - edgeRadius) * 0.8f;
    }
    Material material(Vec3 p, Vec3) const override {
        if (distanceToOutline(p.x, p.z) > -rimWidth) return gold;
        return {.colour = mix(colour(0x2f8cff), colour(0x9aeaff), smoothstep(-1.5f, 1.5f, p.z)),
                .gloss = 0.9f};
    }
};

// --- Containers

/// A bag of leather or velvet, tied with a cord. The bag is 3.4 high.
struct Bag : Solid {
    uint32_t rgb;
    explicit Bag(uint32_t rgb) : rgb(rgb) { boundingRadius = 2.6f; }

    static constexpr float middleHeight = 1.8f; // of the solid's origin above the table
    static constexpr float cordHeight = 2.42f;

    static float radiusAt(float height) {
        const float widest = 0.95f;
        const float fromWidest = (height - widest) / (height < widest ? 1.1f : 1.75f);
        const float belly = 1.75f * std::sqrt(std::max(0.0f, 1 - fromWidest * fromWidest));
        const float aboveCord = clamp01((height - 2.2f) / 1.2f);
        const float neck = 0.58f + 0.68f * aboveCord * aboveCord;
        return mix(belly, neck, smoothstep(1.75f, 2.5f, height));
    }
    static float distanceToMiddleOfCord(float x, float y, float height) {
        return length(length(x, y) - 0.74f, height - cordHeight);
    }
    float signedDistance(Vec3 p) const override {
        const float height = p.z + middleHeight, angle = std::atan2(p.y, p.x);
        // The cloth has narrow folds at the cord, and a few wide folds elsewhere.
        const float atCord = std::exp(-(height - cordHeight) * (height - cordHeight) / 0.9f);
        const float folds = 0.10f * atCord * std::sin(angle * 9 + 0.6f * std::sin(angle * 2)) +
                            0.04f * std::sin(angle * 3 + height * 2) * (1 - atCord);
        const float side = length(p.x, p.y) - radiusAt(std::clamp(height, 0.0f, 3.4f)) - folds;
        // The bag is flat at the bottom, where it lies on the table, and wavy at the top.
        const float bottom = 0.05f - height, top = height - 3.3f - 0.10f * std::sin(angle * 9);
        const float cord = distanceToMiddleOfCord(p.x, p.y, height) - 0.10f;
        return std::min(std::max({side, bottom, top}) * 0.38f, cord * 0.9f);
    }
    Material material(Vec3 p, Vec3) const override {
        const float height = p.z + middleHeight;
        if (distanceToMiddleOfCord(p.x, p.y, height) < 0.125f)
            return {.colour = colour(0xf0bf62), .gloss = 0.6f, .metal = 0.4f};
        const float wear = layeredNoise(p.x * 3, p.y * 3 + height * 3, 3, 4);
        return {.colour = colour(rgb) * mix(0.75f, 1.2f, wear), .gloss = 0.35f};
    }
};

/// A wooden bowl with a brass rim.
struct Bowl : Solid {
    Bowl() { boundingRadius = 3.3f; }

    static constexpr float middleHeight = 1.1f; // of the solid's origin above the table
    static constexpr float rimHeight = 1.5f;

    static float distanceToMiddleOfRim(float x, float y, float height) {
        return length(length(x, y) - 2.83f, height - rimHeight);
    }
    float signedDistance(Vec3 p) const override {
        const float height = p.z + middleHeight;
        const Vec3 fromCentre{p.x, p.y, (height - 2.1f) * 1.45f}; // the bowl is part of a flattened sphere
        const float shell = std::abs(length(fromCentre) - 2.95f) - 0.13f;
        const float aboveRim = height - rimHeight;
        const float foot = std::max(length(p.x, p.y) - 1.5f, std::abs(height - 0.06f) - 0.10f);
        const float rim = distanceToMiddleOfRim(p.x, p.y, height) - 0.15f;
        return std::min({std::max(shell, aboveRim) * 0.66f, foot, rim});
    }
    Material material(Vec3 p, Vec3) const override {
        const float height = p.z + middleHeight;
        if (distanceToMiddleOfRim(p.x, p.y, height) < 0.16f) return brass;
        return {.colour = woodColour(rosewood, p.x * 0.25f + 3, height * 0.7f + p.y * 0.2f, 21) * 1.5f,
                .gloss = 0.85f};
    }
};

/// A wooden chest with an open lid. Its body is a box, and the lid is half a cylinder.
struct Chest : Solid {
    Chest() { boundingRadius = 5.6f; }

    static constexpr float halfWidth = 3.3f, halfDepth = 2.1f, halfHeight = 1.25f; // of the body
    static constexpr float lidAngle = 1.75f;                                       // in radians; 0 is closed

    /// Converts a point to the coordinates of the lid. There, the lid is closed, and z is 0 at its lower
    /// edge.
    static Vec3 toLid(Vec3 p) {
        const float y = p.y - halfDepth, z = p.z - halfHeight; // relative to the hinge
        const float cosine = std::cos(lidAngle), sine = std::sin(lidAngle);
        return {p.x, y * cosine - z * sine + halfDepth, y * sine + z * cosine};
    }
    static float distanceToLid(Vec3 inLid) {
        const float radius = length(inLid.y, inLid.z), side = std::abs(inLid.x);
        const float outside = std::max({radius - halfDepth, side - halfWidth, -inLid.z});
        const float hollow = std::max({radius - halfDepth + 0.22f, side - halfWidth + 0.22f});
        return std::max(outside, -hollow);
    }
    static float distanceToLock(Vec3 p) {
        return distanceToBox(p - Vec3{0, -halfDepth - 0.05f, 0.55f}, {0.52f, 0.12f, 0.62f}, 0.10f);
    }
    static bool isBand(float x) { return std::abs(std::abs(x) - 2.05f) < 0.26f; }

    float signedDistance(Vec3 p) const override {
        const Vec3 inLid = toLid(p);
        const float bandHeight = 0.05f;
        const float outside =
            distanceToBox(p, {halfWidth, halfDepth, halfHeight}, 0.12f) - (isBand(p.x) ? bandHeight : 0);
        const float hollow = distanceToBox(p - Vec3{0, 0, 0.5f},
                                           {halfWidth - 0.24f, halfDepth - 0.24f, halfHeight + 0.3f}, 0.05f);
        const float body = std::max(outside, -hollow);
        const float lid = distanceToLid(inLid) - (isBand(inLid.x) ? bandHeight : 0);
        return std::min({body * 0.8f, distanceToLock(p), lid * 0.8f});
    }
    Material material(Vec3 p, Vec3 normal) const override {
        if (distanceToLock(p) < 0.02f) {
            const bool isKeyhole =
                length(p.x, p.z - 0.65f) < 0.13f || (std::abs(p.x) < 0.06f && p.z < 0.65f && p.z > 0.3f);
            return isKeyhole ? Material{.colour = colour(0x1a0c06), .gloss = 0.2f} : brass;
        }

        const Vec3 inLid = toLid(p);
        const bool isLid = distanceToLid(inLid) < 0.08f;
        const float edgeDistance = isLid ? inLid.z : halfHeight - p.z; // to the edge where body and lid meet
        const bool isInside = isLid ? length(inLid.y, inLid.z) < halfDepth - 0.1f
                                    : std::abs(p.x) < halfWidth - 0.1f && std::abs(p.y) < halfDepth - 0.1f;
        if (isInside && edgeDistance > 0.12f) return {.colour = colour(0x8c1420), .gloss = 0.15f}; // lining

        const float x = isLid ? inLid.x : p.x;
        const bool isCorner = halfWidth - std::abs(x) < 0.20f;
        if (isBand(x) || edgeDistance < 0.24f || isCorner) return brass;

        // Horizontal planks. `across` is the position across the planks, also round the curved lid.
        const bool isTopOfWall = std::abs(normal.z) > 0.5f;
        const float across = isLid ? std::atan2(inLid.z, inLid.y) * 2 : p.z + (isTopOfWall ? p.y : 0);
        const float plankNumber = std::floor(across * 1.6f), inPlank = across * 1.6f - plankNumber;
        const float seam = smoothstep(0, 0.05f, std::min(inPlank, 1 - inPlank));
        return {.colour = woodColour(walnut, p.x * 0.22f + plankNumber * 3, across * 0.5f, 31) *
                          mix(0.35f, 1.5f, seam),
                .gloss = 0.7f};
    }
};

// --- Arrangements. Positions are on the cloth, whose height is 0.

struct Solids {
    const Coin coin;
    const Gem gem;
    const Bolt bolt;
    const Bag leatherBag{0x9a5426}, velvetBag{0x3a2a8c};
    const Bowl bowl;
    const Chest chest;
    const Material darkGold{.colour = colour(0x9a5a12), .gloss = 0.5f, .metal = 0.5f};
    const Material darkBlue{.colour = colour(0x0a3a78), .gloss = 0.6f};
    const Ellipsoid coinsInBowl{darkGold, {2.4f, 2.4f, 1.2f}}, gemsInBowl{darkBlue, {2.4f, 2.4f, 1.2f}};
    const Ellipsoid coinsInChest{darkGold, {3.0f, 1.85f, 0.7f}}, gemsInChest{darkBlue, {3.0f, 1.85f, 0.7f}};
};

struct Position {
    float x, y;
};

/// Adds a stack of coins. The coins don't lie exactly on top of each other.
void addStack(TreasureScene& scene, const Coin& coin, Position at, int count) {
    for (int i = 0; i < count; ++i) {
        const float x = at.x + 0.14f * (randomAt(i, 1, int(at.x * 9)) - 0.5f);
        const float y = at.y + 0.14f * (randomAt(i, 2, int(at.y * 9)) - 0.5f);
        const float height = Coin::halfThickness * float(2 * i + 1);
        scene.add(coin, {x, y, height}, {.rotation = 0.5f * (randomAt(i, 3) - 0.5f)});
    }
}

void addSingleCoins(TreasureScene& scene, const Coin& coin, std::initializer_list<Position> positions) {
    for (Position at : positions) addStack(scene, coin, at, 1);
}

/// Adds gems on the cloth. Each gem lies on one of its lower facets.
void addSingleGems(TreasureScene& scene, const Gem& gem, std::initializer_list<Position> positions,
                   float size) {
    int number = 0;
    for (auto [x, y] : positions) {
        ++number;
        const float angle = number * 2.1f - 2.6f; // the direction in which the gem is tilted
        const Vec3 up = normalized({std::sin(angle) * 0.9f, -std::abs(std::cos(angle)) * 0.9f - 0.2f, 0.75f});
        scene.add(gem, {x, y, 0.70f * size}, {.rotation = number * 1.3f, .up = up, .size = size});
    }
}

constexpr int normalWidth = 660;
constexpr int narrowWidth = 460; // for the small packs, because the shop shows three of them in a row

struct View {
    Vec3 target; ///< the point in the middle of the image
    float width; ///< as in `Camera`
    int imageWidth = normalWidth;
};
QImage render(const TreasureScene& scene, const View& view) {
    const Camera camera{.eye = view.target + Vec3{-2.5f, -17, 11},
                        .target = view.target,
                        .viewWidth = view.width,
                        .lensRadius = 0.10f,
                        .samplesPerPixel = 48};
    return scene.render(view.imageWidth, 480, camera);
}

// --- The images

/// Draws one of the five packs of coins. Pack 1 is the smallest.
QImage makeCoins(int pack) {
    const Solids solids;
    const Coin& coin = solids.coin;
    TreasureScene scene;
    switch (pack) {
    case 1: // a small bag
        scene.add(solids.leatherBag, {0.3f, 0.9f, 1.8f}, {.rotation = 0.5f});
        addSingleCoins(scene, coin, {{-1.7f, -0.9f}, {0.4f, -1.9f}});
        return render(scene, {.target = {0, 0, 0.9f}, .width = 0.33f, .imageWidth = narrowWidth});
    case 2: // a larger bag and stacks of coins
        scene.add(solids.leatherBag, {-0.9f, 1.6f, 2.1f}, {.rotation = 0.2f, .size = 1.16f});
        addStack(scene, coin, {1.9f, 1.0f}, 9);
        addStack(scene, coin, {1.7f, -1.2f}, 5);
        addStack(scene, coin, {-0.5f, -1.6f}, 3);
        addSingleCoins(scene, coin, {{-2.2f, -0.9f}});
        return render(scene, {.target = {0.1f, 0, 1.3f}, .width = 0.37f, .imageWidth = narrowWidth});
    case 3: // a full bowl
        scene.add(solids.bowl, {0, 0.6f, 1.1f});
        scene.add(solids.coinsInBowl, {0, 0.6f, 1.35f});
        scene.addHeap(coin, {0, 0.6f, 1.5f}, {.halfSize = {1.85f, 1.85f, 1.3f}, .count = 44, .seed = 3});
        addStack(scene, coin, {2.2f, -2.5f}, 4);
        addSingleCoins(scene, coin, {{-2.5f, -2.3f}, {-0.2f, -3.3f}});
        return render(scene, {.target = {0, 0, 0.9f}, .width = 0.41f, .imageWidth = narrowWidth});
    case 4: // a full chest
        scene.add(solids.chest, {0, 1.2f, 1.25f});
        scene.add(solids.coinsInChest, {0, 1.2f, 1.85f});
        scene.addHeap(coin, {0, 1.2f, 2.1f},
                      {.halfSize = {2.4f, 1.1f, 1.25f}, .count = 66, .seed = 5, .tilt = 0.3f});
        addStack(scene, coin, {4.4f, -1.2f}, 6);
        addSingleCoins(scene, coin, {{-3.6f, -2.0f}, {-1.4f, -2.6f}, {2.3f, -2.7f}});
        return render(scene, {.target = {0.2f, 0.4f, 2.2f}, .width = 0.68f});
    default: // a large chest, and a heap of coins in front of it
        scene.add(solids.chest, {0, 1.8f, 1.5f}, {.size = 1.2f});
        scene.add(solids.coinsInChest, {0, 1.8f, 2.3f}, {.size = 1.2f});
        scene.addHeap(coin, {0, 1.8f, 2.6f},
                      {.halfSize = {3.1f, 1.5f, 1.8f}, .count = 90, .seed = 5, .tilt = 0.3f});
        scene.addHeap(coin, {-0.3f, -1.9f, 0}, {.halfSize = {3.9f, 1.7f, 1.2f}, .count = 60, .seed = 8});
        addStack(scene, coin, {5.5f, -0.8f}, 11);
        addStack(scene, coin, {4.9f, -2.8f}, 6);
        addStack(scene, coin, {-5.3f, -0.6f}, 7);
        return render(scene, {.target = {0.1f, 0.4f, 2.3f}, .width = 0.82f});
    }
}

/// Draws one of the four packs of gems. Pack 1 is the smallest.
QImage makeGems(int pack) {
    const float smallSize = 0.9f, largeSize = 1.1f;
    const Solids solids;
    const Gem& gem = solids.gem;
    TreasureScene scene;
    switch (pack) {
    case 1: // three gems
        addSingleGems(scene, gem, {{-1.3f, 0.3f}, {0.5f, 1.2f}, {0.9f, -0.9f}}, largeSize);
        return render(scene, {.target = {0, 0, 0.5f}, .width = 0.34f});
    case 2: // a bag
        scene.add(solids.velvetBag, {0.7f, 1.0f, 1.8f}, {.rotation = 0.5f});
        addSingleGems(scene, gem, {{-2.0f, 0.3f}, {-1.3f, -1.5f}, {0.6f, -1.7f}, {2.3f, -1.0f}}, smallSize);
        return render(scene, {.target = {0.1f, 0, 1.0f}, .width = 0.46f});
    case 3: // a full bowl
        scene.add(solids.bowl, {0, 0.6f, 1.1f});
        scene.add(solids.gemsInBowl, {0, 0.6f, 1.3f});
        scene.addHeap(gem, {0, 0.6f, 1.4f},
                      {.halfSize = {1.9f, 1.9f, 1.3f}, .count = 34, .objectSize = 0.9f, .seed = 3});
        addSingleGems(scene, gem, {{-3.3f, -1.8f}, {-1.2f, -3.0f}, {2.2f, -2.9f}}, smallSize);
        return render(scene, {.target = {0.1f, 0, 0.9f}, .width = 0.56f});
    default: // a full chest
        scene.add(solids.chest, {0, 1.2f, 1.25f});
        scene.add(solids.gemsInChest, {0, 1.2f, 1.85f});
        scene.addHeap(gem, {0, 1.2f, 2.1f},
                      {.halfSize = {2.4f, 1.15f, 1.25f}, .count = 60, .objectSize = 0.9f, .seed = 5});
        addSingleGems(scene, gem,
                      {{-3.7f, -1.7f}, {-1.7f, -2.6f}, {0.4f, -3.1f}, {2.4f, -2.5f}, {4.2f, -1.5f}},
                      smallSize);
        return render(scene, {.target = {0.2f, 0.4f, 2.2f}, .width = 0.68f});
    }
}

/// Draws a bolt for each day of a booster, which lasts for 1, 3 or 7 days.
QImage makeBoosters(int days) {
    const Solids solids;
    TreasureScene scene;
    auto addBolt = [&](Position at, float rotation = 0.3f) {
        const Vec3 up{0.10f * std::sin(at.x * 3), 0.12f, 1}; // each bolt leans a little differently
        scene.add(solids.bolt, {at.x, at.y, 1.86f}, {.rotation = rotation, .up = up});
    };
    float viewWidth = 0.42f;
    switch (days) {
    case 1:
        addBolt({0, 0}, 0.35f);
        viewWidth = 0.30f;
        break;
    case 3:
        for (Position at : {Position{-1.7f, 1}, {0, -0.8f}, {1.7f, 1}}) addBolt(at);
        viewWidth = 0.34f;
        break;
    case 7:
        for (float x : {-2.0f, 0.0f, 2.0f}) addBolt({x, 2.4f});
        for (float x : {-2.0f, 0.0f, 2.0f}) addBolt({x, 2.4f - 2.2f});
        addBolt({0, 2.4f - 4.4f});
        break;
    }
    return render(scene, {.target = {0, 0, 1.3f}, .width = viewWidth, .imageWidth = narrowWidth});
}

} // namespace

Pictures shopPictures() {
    Pictures all;
    for (int pack = 1; pack <= 5; ++pack)
        all.push_back({QString("shop/coins-%1.jpg").arg(pack), [pack] { return makeCoins(pack); }});
    for (int pack = 1; pack <= 4; ++pack)
        all.push_back({QString("shop/gems-%1.jpg").arg(pack), [pack] { return makeGems(pack); }});
    for (int days : {1, 3, 7})
        all.push_back({QString("shop/boosters-%1.jpg").arg(days), [days] { return makeBoosters(days); }});
    return all;
}
