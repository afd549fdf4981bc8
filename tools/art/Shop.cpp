// Draws what the shop sells: coins and gems on green cloth. Larger amounts have larger containers.
#include "Art.h"
#include "TreasureScene.h"
#include "Wood.h"

namespace {

// --- Boosters: bolts of blue enamel in gold, one for each day of the booster

struct Bolt : Solid {
    static constexpr float thick = 0.26f;
    Bolt() { boundingRadius = 2.1f; }

    static float inPlane(float x, float z) { // distance to the outline; positive outside
        static constexpr float corners[][2] = {{0.20f, 1.80f},   {-1.22f, -0.16f}, {-0.34f, -0.16f},
                                               {-0.62f, -1.80f}, {1.14f, 0.44f},   {0.22f, 0.44f}};
        float near = 1e9f, sign = 1;
        for (size_t i = 0, j = std::size(corners) - 1; i < std::size(corners); j = i++) {
            float ex = corners[j][0] - corners[i][0], ez = corners[j][1] - corners[i][1];
            float wx = x - corners[i][0], wz = z - corners[i][1];
            float along = clamp01((wx * ex + wz * ez) / (ex * ex + ez * ez));
            near = std::min(near, length(wx - ex * along, wz - ez * along));
            bool above = z >= corners[i][1], below = z<corners[j][1], left = ex * wz> ez * wx;
            if ((above && below && left) || (!above && !below && !left)) sign = -sign;
        }
        return sign * near - 0.12f;
    }
    float signedDistance(Vec3 p) const override {
        float plane = inPlane(p.x, p.z), depth = std::abs(p.y) - thick + (plane < -0.15f ? 0.05f : 0) + 0.06f;
        return (length(std::max(plane + 0.06f, 0.0f), std::max(depth, 0.0f)) +
                std::min(std::max(plane + 0.06f, depth), 0.0f) - 0.06f) *
               0.8f;
    }
    Material material(Vec3 p, Vec3) const override {
        if (inPlane(p.x, p.z) > -0.15f) return gold;
        return {.colour = mix(colour(0x2f8cff), colour(0x9aeaff), smoothstep(-1.5f, 1.5f, p.z)),
                .gloss = 0.9f};
    }
};

// --- Containers

/// A bag of leather or velvet, tied with a cord.
struct Purse : Solid {
    uint32_t rgb;
    explicit Purse(uint32_t rgb) : rgb(rgb) { boundingRadius = 2.6f; }

    static float width(float z) { // radius of the bag at a height of 0 to 3.4
        float t = (z - 0.95f) / (z < 0.95f ? 1.1f : 1.75f);
        float bag = 1.75f * std::sqrt(std::max(0.0f, 1 - t * t)), up = clamp01((z - 2.2f) / 1.2f);
        return mix(bag, 0.58f + 0.68f * up * up, smoothstep(1.75f, 2.5f, z));
    }
    float signedDistance(Vec3 p) const override {
        p.z += 1.8f;
        float r = length(p.x, p.y), a = std::atan2(p.y, p.x);
        float neck = std::exp(-(p.z - 2.42f) * (p.z - 2.42f) / 0.9f);
        float folds = 0.10f * neck * std::sin(a * 9 + 0.6f * std::sin(a * 2)) +
                      0.04f * std::sin(a * 3 + p.z * 2) * (1 - neck);
        // The bag is flat at the bottom, where it lies on the table, and round at the top.
        float below = 0.05f - p.z, above = p.z - 3.3f - 0.10f * std::sin(a * 9);
        float body = r - width(std::clamp(p.z, 0.0f, 3.4f)) - folds;
        float cord = length(length(p.x, p.y) - 0.74f, p.z - 2.42f) - 0.10f;
        return std::min(std::max({body, below, above}) * 0.38f, cord * 0.9f);
    }
    Material material(Vec3 p, Vec3) const override {
        p.z += 1.8f;
        if (length(length(p.x, p.y) - 0.74f, p.z - 2.42f) < 0.125f)
            return {.colour = colour(0xf0bf62), .gloss = 0.6f, .metal = 0.4f};
        float worn = layeredNoise(p.x * 3, p.y * 3 + p.z * 3, 3, 4);
        return {.colour = colour(rgb) * mix(0.75f, 1.2f, worn), .gloss = 0.35f};
    }
};

/// A wooden bowl with a brass rim.
struct Bowl : Solid {
    Bowl() { boundingRadius = 3.3f; }
    static constexpr float top = 1.5f;

    float signedDistance(Vec3 p) const override { // the foot of the bowl is 1.1 below its middle
        float z = p.z + 1.1f;
        Vec3 c{p.x, p.y, (z - 2.1f) * 1.45f};
        float shell = std::abs(std::sqrt(dot(c, c)) - 2.95f) - 0.13f;
        float cut = z - top, foot = std::max(length(p.x, p.y) - 1.5f, std::abs(z - 0.06f) - 0.10f);
        float rim = length(length(p.x, p.y) - 2.83f, z - top) - 0.15f;
        return std::min({std::max(shell, cut) * 0.66f, foot, rim});
    }
    Material material(Vec3 p, Vec3) const override {
        float z = p.z + 1.1f;
        if (length(length(p.x, p.y) - 2.83f, z - top) < 0.16f) return brass;
        return {.colour = woodColour(rosewood, p.x * 0.25f + 3, z * 0.7f + p.y * 0.2f, 21) * 1.5f,
                .gloss = 0.85f};
    }
};

/// A casket with an open lid.
struct Chest : Solid {
    Chest() { boundingRadius = 5.6f; }
    static constexpr float wide = 3.3f, deep = 2.1f, tall = 1.25f, lidTilt = 1.75f;

    static Vec3 onLid(Vec3 p) { // rotates a point about the hinge
        float y = p.y - deep, z = p.z - tall, c = std::cos(lidTilt), s = std::sin(lidTilt);
        return {p.x, y * c - z * s + deep, y * s + z * c};
    }
    static float lid(Vec3 q) {
        float round = length(q.y, q.z) - deep, side = std::abs(q.x) - wide;
        float full = std::max({round, side, -q.z}),
              hollow = std::max({length(q.y, q.z) - deep + 0.22f, std::abs(q.x) - wide + 0.22f});
        return std::max(full, -hollow);
    }
    static bool isBand(float x) { return std::abs(std::abs(x) - 2.05f) < 0.26f; }
    float signedDistance(Vec3 p) const override {
        float band = 0.05f;
        float out = distanceToBox(p, {wide, deep, tall}, 0.12f) - (isBand(p.x) ? band : 0);
        Vec3 in = p - Vec3{0, 0, 0.5f};
        float body = std::max(out, -distanceToBox(in, {wide - 0.24f, deep - 0.24f, tall + 0.3f}, 0.05f));
        float lock = distanceToBox(p - Vec3{0, -deep - 0.05f, 0.55f}, {0.52f, 0.12f, 0.62f}, 0.10f);
        Vec3 q = onLid(p);
        float cover = lid(q) - (isBand(q.x) ? band : 0);
        return std::min({body * 0.8f, lock, cover * 0.8f});
    }
    Material material(Vec3 p, Vec3 n) const override {
        Vec3 q = onLid(p);
        bool onCover = lid(q) < 0.08f;
        float edge = onCover ? q.z : tall - p.z;
        if (distanceToBox(p - Vec3{0, -deep - 0.05f, 0.55f}, {0.52f, 0.12f, 0.62f}, 0.10f) < 0.02f) {
            bool isHole =
                length(p.x, p.z - 0.65f) < 0.13f || (std::abs(p.x) < 0.06f && p.z < 0.65f && p.z > 0.3f);
            return isHole ? Material{.colour = colour(0x1a0c06), .gloss = 0.2f} : brass;
        }
        bool isInside = onCover ? length(q.y, q.z) < deep - 0.1f
                                : std::abs(p.x) < wide - 0.1f && std::abs(p.y) < deep - 0.1f;
        if (isInside && edge > 0.12f) return {.colour = colour(0x8c1420), .gloss = 0.15f};
        float corner = wide - std::abs(onCover ? q.x : p.x);
        if (isBand(onCover ? q.x : p.x) || edge < 0.24f || corner < 0.20f) return brass;
        float across = onCover ? std::atan2(q.z, q.y) * 2 : p.z + (std::abs(n.z) > 0.5f ? p.y : 0);
        float plank = across * 1.6f - std::floor(across * 1.6f),
              seam = smoothstep(0, 0.05f, std::min(plank, 1 - plank));
        return {.colour = woodColour(walnut, p.x * 0.22f + std::floor(across * 1.6f) * 3, across * 0.5f, 31) *
                          mix(0.35f, 1.5f, seam),
                .gloss = 0.7f};
    }
};

// --- The images

using Places = std::initializer_list<std::array<float, 2>>;

struct Goods {
    const Coin coin;
    const Gem gem;
    const Bolt bolt;
    const Purse leather{0x9a5426}, velvet{0x3a2a8c};
    const Bowl bowl;
    const Chest chest;
    const Material dullGold{.colour = colour(0x9a5a12), .gloss = 0.5f, .metal = 0.5f},
        deepBlue{.colour = colour(0x0a3a78), .gloss = 0.6f};
    const Ellipsoid coinsInBowl{dullGold, {2.4f, 2.4f, 1.2f}}, gemsInBowl{deepBlue, {2.4f, 2.4f, 1.2f}};
    const Ellipsoid coinsInChest{dullGold, {3.0f, 1.85f, 0.7f}}, gemsInChest{deepBlue, {3.0f, 1.85f, 0.7f}};
};

void stack(TreasureScene& hoard, const Coin& coin, float x, float y, int count) {
    for (int i = 0; i < count; ++i) {
        float dx = 0.14f * (randomAt(i, 1, int(x * 9)) - 0.5f),
              dy = 0.14f * (randomAt(i, 2, int(y * 9)) - 0.5f);
        hoard.add(coin, {x + dx, y + dy, Coin::halfThickness * float(2 * i + 1)},
                  {.rotation = 0.5f * (randomAt(i, 3) - 0.5f)});
    }
}

/// Places gems on the cloth. Each gem lies on one of its lower facets.
void strew(TreasureScene& hoard, const Gem& gem, Places places, float size) {
    int i = 0;
    for (auto [x, y] : places) {
        float a = ++i * 2.1f - 2.6f;
        Vec3 up = normalized({std::sin(a) * 0.9f, -std::abs(std::cos(a)) * 0.9f - 0.2f, 0.75f});
        hoard.add(gem, {x, y, 0.70f * size}, {.rotation = i * 1.3f, .up = up, .size = size});
    }
}

void lay(TreasureScene& hoard, const Coin& coin, Places places) {
    for (auto [x, y] : places) stack(hoard, coin, x, y, 1);
}

/// Renders an image for the shop. `isNarrow` is for the small packs, because the shop shows three of them in
/// a row.
QImage photographed(const TreasureScene& hoard, Vec3 target, float view, bool isNarrow = false) {
    Camera lens{.eye = target + Vec3{-2.5f, -17, 11},
                .target = target,
                .viewWidth = view,
                .lensRadius = 0.10f,
                .samplesPerPixel = 48};
    return hoard.render(isNarrow ? 460 : 660, 480, lens);
}

QImage makeCoins(int amount) {
    const Goods goods;
    auto& coin = goods.coin;
    TreasureScene hoard;
    switch (amount) {
    case 1:
        hoard.add(goods.leather, {0.3f, 0.9f, 1.8f}, {.rotation = 0.5f});
        lay(hoard, coin, {{-1.7f, -0.9f}, {0.4f, -1.9f}});
        return photographed(hoard, {0, 0, 0.9f}, 0.33f, true);
    case 2:
        hoard.add(goods.leather, {-0.9f, 1.6f, 2.1f}, {.rotation = 0.2f, .size = 1.16f});
        stack(hoard, coin, 1.9f, 1.0f, 9);
        stack(hoard, coin, 1.7f, -1.2f, 5);
        stack(hoard, coin, -0.5f, -1.6f, 3);
        lay(hoard, coin, {{-2.2f, -0.9f}});
        return photographed(hoard, {0.1f, 0, 1.3f}, 0.37f, true);
    case 3:
        hoard.add(goods.bowl, {0, 0.6f, 1.1f});
        hoard.add(goods.coinsInBowl, {0, 0.6f, 1.35f});
        hoard.addHeap(coin, {0, 0.6f, 1.5f}, {.halfSize = {1.85f, 1.85f, 1.3f}, .count = 44, .seed = 3});
        stack(hoard, coin, 2.2f, -2.5f, 4);
        lay(hoard, coin, {{-2.5f, -2.3f}, {-0.2f, -3.3f}});
        return photographed(hoard, {0, 0, 0.9f}, 0.41f, true);
    case 4:
        hoard.add(goods.chest, {0, 1.2f, 1.25f});
        hoard.add(goods.coinsInChest, {0, 1.2f, 1.85f});
        hoard.addHeap(coin, {0, 1.2f, 2.1f},
                      {.halfSize = {2.4f, 1.1f, 1.25f}, .count = 66, .seed = 5, .tilt = 0.3f});
        stack(hoard, coin, 4.4f, -1.2f, 6);
        lay(hoard, coin, {{-3.6f, -2.0f}, {-1.4f, -2.6f}, {2.3f, -2.7f}});
        return photographed(hoard, {0.2f, 0.4f, 2.2f}, 0.68f);
    default:
        hoard.add(goods.chest, {0, 1.8f, 1.5f}, {.size = 1.2f});
        hoard.add(goods.coinsInChest, {0, 1.8f, 2.3f}, {.size = 1.2f});
        hoard.addHeap(coin, {0, 1.8f, 2.6f},
                      {.halfSize = {3.1f, 1.5f, 1.8f}, .count = 90, .seed = 5, .tilt = 0.3f});
        hoard.addHeap(coin, {-0.3f, -1.9f, 0}, {.halfSize = {3.9f, 1.7f, 1.2f}, .count = 60, .seed = 8});
        stack(hoard, coin, 5.5f, -0.8f, 11);
        stack(hoard, coin, 4.9f, -2.8f, 6);
        stack(hoard, coin, -5.3f, -0.6f, 7);
        return photographed(hoard, {0.1f, 0.4f, 2.3f}, 0.82f);
    }
}

QImage makeGems(int amount) {
    const Goods goods;
    auto& gem = goods.gem;
    TreasureScene hoard;
    switch (amount) {
    case 1:
        strew(hoard, gem, {{-1.3f, 0.3f}, {0.5f, 1.2f}, {0.9f, -0.9f}}, 1.1f);
        return photographed(hoard, {0, 0, 0.5f}, 0.34f);
    case 2:
        hoard.add(goods.velvet, {0.7f, 1.0f, 1.8f}, {.rotation = 0.5f});
        strew(hoard, gem, {{-2.0f, 0.3f}, {-1.3f, -1.5f}, {0.6f, -1.7f}, {2.3f, -1.0f}}, 0.9f);
        return photographed(hoard, {0.1f, 0, 1.0f}, 0.46f);
    case 3:
        hoard.add(goods.bowl, {0, 0.6f, 1.1f});
        hoard.add(goods.gemsInBowl, {0, 0.6f, 1.3f});
        hoard.addHeap(gem, {0, 0.6f, 1.4f},
                      {.halfSize = {1.9f, 1.9f, 1.3f}, .count = 34, .objectSize = 0.9f, .seed = 3});
        strew(hoard, gem, {{-3.3f, -1.8f}, {-1.2f, -3.0f}, {2.2f, -2.9f}}, 0.9f);
        return photographed(hoard, {0.1f, 0, 0.9f}, 0.56f);
    default:
        hoard.add(goods.chest, {0, 1.2f, 1.25f});
        hoard.add(goods.gemsInChest, {0, 1.2f, 1.85f});
        hoard.addHeap(gem, {0, 1.2f, 2.1f},
                      {.halfSize = {2.4f, 1.15f, 1.25f}, .count = 60, .objectSize = 0.9f, .seed = 5});
        strew(hoard, gem, {{-3.7f, -1.7f}, {-1.7f, -2.6f}, {0.4f, -3.1f}, {2.4f, -2.5f}, {4.2f, -1.5f}},
              0.9f);
        return photographed(hoard, {0.2f, 0.4f, 2.2f}, 0.68f);
    }
}

QImage makeBoosters(int days) {
    const Goods goods;
    TreasureScene hoard;
    auto stand = [&](float x, float y, float turn) {
        hoard.add(goods.bolt, {x, y, 1.86f}, {.rotation = turn, .up = {0.10f * std::sin(x * 3), 0.12f, 1}});
    };
    if (days == 1) stand(0, 0, 0.35f);
    if (days == 3)
        for (int i = -1; i <= 1; ++i) stand(i * 1.7f, i ? 1.0f : -0.8f, 0.3f);
    if (days == 7)
        for (int i = 0; i < 7; ++i) stand((i % 3 - 1 + (i == 6)) * 2.0f, 2.4f - 2.2f * float(i / 3), 0.3f);
    return photographed(hoard, {0, 0, 1.3f}, days == 1 ? 0.30f : days == 3 ? 0.34f : 0.42f, true);
}

} // namespace

Pictures shopPictures() {
    Pictures all;
    for (int amount = 1; amount <= 5; ++amount)
        all.push_back({QString("shop/coins-%1.jpg").arg(amount), [amount] { return makeCoins(amount); }});
    for (int amount = 1; amount <= 4; ++amount)
        all.push_back({QString("shop/gems-%1.jpg").arg(amount), [amount] { return makeGems(amount); }});
    for (int days : {1, 3, 7})
        all.push_back({QString("shop/boosters-%1.jpg").arg(days), [days] { return makeBoosters(days); }});
    return all;
}
