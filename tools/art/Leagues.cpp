// Draws the badges of the league tiers: a shield. Higher tiers add wings, a gemstone and finally a crown. All
// are drawn in a square of 100 x 100. Its top left corner is the origin, and y points down.
#include "Art.h"
#include "IconRenderer.h"

namespace {

struct Tier {
    uint32_t rim, ornaments; // `ornaments` is the colour of the inner rim and of the star
    uint32_t field;          // colour inside the rim
    int feathers = 0;        // number of feathers on each side
    uint32_t gem = 0;        // colour of the gemstone; 0 for a star instead
    bool hasCrown = false;
};
constexpr Tier tiers[] = {
    {.rim = 0xb8703c, .ornaments = 0xe8a468, .field = 0x5a2c18},
    {.rim = 0xaebbd0, .ornaments = 0xf0f5ff, .field = 0x3a4a6c, .feathers = 1},
    {.rim = 0xf0ac34, .ornaments = 0xffdf86, .field = 0x7c2418, .feathers = 2},
    {.rim = 0xf0ac34, .ornaments = 0xffdf86, .field = 0x0c4436, .feathers = 2, .gem = 0x20c478},
    {.rim = 0xdfe8f6, .ornaments = 0xffffff, .field = 0x14386c, .feathers = 3, .gem = 0x46b4ff},
    {.rim = 0xffc24a,
     .ornaments = 0xffeaa8,
     .field = 0x3a1668,
     .feathers = 3,
     .gem = 0xc458ff,
     .hasCrown = true},
};

Path shield(float scale) {
    Path path(QPointF(0, -36));
    path.cubicTo(9, -29, 20, -27, 29, -28);
    path.cubicTo(31, 4, 20, 26, 0, 38);
    path.cubicTo(-20, 26, -31, 4, -29, -28);
    path.cubicTo(-20, -27, -9, -29, 0, -36);
    return moved(path, 50, 55, {.scale = scale});
}

// Adds a cut gemstone in a golden setting, seen from the side. Each facet reflects the light differently.
void addGem(std::vector<Layer>& layers, uint32_t rgb) {
    // The corners of the outline, and two points inside where facets meet
    const QPointF topLeft(41, 40), topRight(59, 40), left(32, 50), right(68, 50), tip(50, 72);
    const QPointF innerLeft(44, 50), innerRight(56, 50);
    const Path outline = polygon({topLeft, topRight, right, tip, left});
    const Vec3 gem = colour(rgb), white{1, 1, 1};
    layers.push_back({widened(outline, 4), {.thickness = 2, .bevel = 3, .bevelHeight = 3}, metal(0xffe6a4)});
    layers.push_back({outline,
                      {.thickness = 1, .bevel = 2, .bevelHeight = 2},
                      {.colour = gem, .gloss = 0.9f, .glow = 0.2f}});

    struct FacetLight {
        Vec3 colour;
        float glow;
    };
    auto addFacet = [&](std::initializer_list<QPointF> corners, const FacetLight& light) {
        layers.push_back(
            {polygon(corners), {}, {.colour = light.colour, .gloss = 0.95f, .glow = light.glow}});
    };
    addFacet({topLeft, topRight, innerRight, innerLeft}, {.colour = mix(gem, white, 0.65f), .glow = 0.35f});
    addFacet({topLeft, innerLeft, left}, {.colour = mix(gem, white, 0.4f), .glow = 0.3f});
    addFacet({topRight, right, innerRight}, {.colour = gem * 0.75f, .glow = 0.2f});
    addFacet({left, innerLeft, tip}, {.colour = mix(gem, white, 0.15f), .glow = 0.25f});
    addFacet({innerRight, right, tip}, {.colour = gem * 0.5f, .glow = 0.15f});
}

QImage makeBadge(const Tier& tier) {
    std::vector<Layer> layers;
    for (int i = 0; i < tier.feathers; ++i) { // from the top; lower feathers are shorter, and less steep
        const float length = 40 - 4 * i, degrees = 212.f - 15 * i;
        const Path leftFeather = moved(petal(0, length, 9, 0.6f), 33, 44 + 12 * i, {.degrees = degrees});
        layers.push_back({leftFeather.united(mirrored(leftFeather)),
                          {.thickness = 1, .dome = 5, .bevel = 2, .bevelHeight = 2},
                          metal(tier.rim)});
    }

    const Path rim = shield(1.16f), innerRim = shield(0.95f), field = shield(0.88f);
    layers.push_back(
        {rim, {.thickness = 12, .bevel = 6, .bevelHeight = 6, .followsSurface = false}, metal(tier.rim)});
    layers.push_back({innerRim, {.thickness = -2, .bevel = 2, .bevelHeight = -1}, metal(tier.ornaments)});
    layers.push_back({field, {.dome = 8}, enamel(tier.field, 0.9f)});
    if (tier.gem)
        addGem(layers, tier.gem);
    else
        layers.push_back({moved(star(5, 21, 9.5f), 50, 55),
                          {.thickness = 1, .bevel = 5, .bevelHeight = 5},
                          metal(tier.ornaments)});

    if (tier.hasCrown) {
        const Path crown = polygon({{34, 21}, {30, 2}, {41, 11}, {50, -2}, {59, 11}, {70, 2}, {66, 21}});
        const Path ruby = circle(50, 14, 3.4f);
        const float jewelGloss = 0.95f;
        layers.push_back({widened(crown, 3),
                          {.thickness = 14, .bevel = 4, .bevelHeight = 4, .followsSurface = false},
                          metal(tier.rim)});
        layers.push_back({ruby, {.dome = 3}, enamel(0xe02a3a, jewelGloss)});
    }
    return renderIcon(layers, {.size = 448});
}

} // namespace

Pictures leaguePictures() {
    Pictures all;
    int number = 1;
    for (const Tier& tier : tiers)
        all.push_back({QString("league/%1.png").arg(number++), [&tier] { return makeBadge(tier); }});
    return all;
}
