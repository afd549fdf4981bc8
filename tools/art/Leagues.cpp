// Draws the badges of the league tiers: a shield. Higher tiers add wings, a gemstone and finally a crown.
#include "Art.h"
#include "IconRenderer.h"

namespace {

struct Tier {
    uint32_t metal, light; // colours of the rim, and of the ornaments on the rim
    uint32_t field;        // colour inside the rim
    int feathers;          // number of feathers on each side
    uint32_t stone;        // colour of the gemstone; 0 for a star instead
    bool crowned;
};
constexpr Tier tiers[] = {
    {0xb8703c, 0xe8a468, 0x5a2c18, 0, 0, false},        {0xaebbd0, 0xf0f5ff, 0x3a4a6c, 1, 0, false},
    {0xf0ac34, 0xffdf86, 0x7c2418, 2, 0, false},        {0xf0ac34, 0xffdf86, 0x0c4436, 2, 0x20c478, false},
    {0xdfe8f6, 0xffffff, 0x14386c, 3, 0x46b4ff, false}, {0xffc24a, 0xffeaa8, 0x3a1668, 3, 0xc458ff, true},
};

Path shield(float scale) {
    Path path(QPointF(0, -36));
    path.cubicTo(9, -29, 20, -27, 29, -28);
    path.cubicTo(31, 4, 20, 26, 0, 38);
    path.cubicTo(-20, 26, -31, 4, -29, -28);
    path.cubicTo(-20, -27, -9, -29, 0, -36);
    return moved(path, 50, 55, {.scale = scale});
}

Path both(const Path& left) { return left.united(QTransform(-1, 0, 0, 1, 100, 0).map(left)); }

// Adds a cut gemstone, seen from above. Each facet reflects the light differently.
void addStone(std::vector<Layer>& pieces, uint32_t rgb) {
    const QPointF top[] = {{41, 40}, {59, 40}, {68, 50}, {50, 72}, {32, 50}};
    auto add = [&](const Path& path, Vec3 light, float glow) {
        pieces.push_back({path, {}, {.colour = light, .gloss = 0.95f, .glow = glow}});
    };
    Path whole = polygon({top[0], top[1], top[2], top[3], top[4]});
    Vec3 stone = colour(rgb), white{1, 1, 1};
    pieces.push_back(
        {whole.united(stroked(whole, 4)), {.thickness = 2, .bevel = 3, .bevelHeight = 3}, metal(0xffe6a4)});
    pieces.push_back({whole,
                      {.thickness = 1, .bevel = 2, .bevelHeight = 2},
                      {.colour = stone, .gloss = 0.9f, .glow = 0.2f}});
    add(polygon({{41, 40}, {59, 40}, {56, 50}, {44, 50}}), mix(stone, white, 0.65f), 0.35f);
    add(polygon({{41, 40}, {44, 50}, {32, 50}}), mix(stone, white, 0.4f), 0.3f);
    add(polygon({{59, 40}, {68, 50}, {56, 50}}), stone * 0.75f, 0.2f);
    add(polygon({{32, 50}, {44, 50}, {50, 72}}), mix(stone, white, 0.15f), 0.25f);
    add(polygon({{56, 50}, {68, 50}, {50, 72}}), stone * 0.5f, 0.15f);
}

QImage makeBadge(const Tier& tier) {
    std::vector<Layer> pieces;
    for (int i = 0; i < tier.feathers; ++i) {
        Path feather = moved(petal(0, 40 - 4 * i, 9, 0.6f), 33, 44 + 12 * i, {.degrees = 212.f - 15 * i});
        pieces.push_back(
            {both(feather), {.thickness = 1, .dome = 5, .bevel = 2, .bevelHeight = 2}, metal(tier.metal)});
    }
    pieces.push_back({shield(1.16f),
                      {.thickness = 12, .bevel = 6, .bevelHeight = 6, .followsSurface = false},
                      metal(tier.metal)});
    pieces.push_back({shield(0.95f), {.thickness = -2, .bevel = 2, .bevelHeight = -1}, metal(tier.light)});
    pieces.push_back({shield(0.88f), {.dome = 8}, enamel(tier.field, 0.9f)});
    if (tier.stone)
        addStone(pieces, tier.stone);
    else
        pieces.push_back({moved(star(5, 21, 9.5f), 50, 55),
                          {.thickness = 1, .bevel = 5, .bevelHeight = 5},
                          metal(tier.light)});
    if (tier.crowned) {
        Path crown = polygon({{34, 21}, {30, 2}, {41, 11}, {50, -2}, {59, 11}, {70, 2}, {66, 21}});
        pieces.push_back({crown.united(stroked(crown, 3)),
                          {.thickness = 14, .bevel = 4, .bevelHeight = 4, .followsSurface = false},
                          metal(tier.metal)});
        pieces.push_back({circle(50, 14, 3.4f), {.dome = 3}, enamel(0xe02a3a, 0.95f)});
    }
    return renderIcon(pieces, {.size = 448});
}

} // namespace

Pictures leaguePictures() {
    Pictures all;
    for (const Tier& tier : tiers)
        all.push_back({QString("league/%1.png").arg(&tier - tiers + 1), [&tier] { return makeBadge(tier); }});
    return all;
}
