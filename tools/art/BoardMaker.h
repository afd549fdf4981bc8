// Helpers to draw boards of all designs: a field with ink, stain and inlays, and rails with bands and
// ornaments. All lengths are board units.
#pragma once

#include "BoardParts.h"
#include "Wood.h"

using Path = QPainterPath;
using Texture = std::function<Vec3(float x, float y)>;

inline constexpr uint32_t gold = 0xf0bc58, brass = 0xd9a24a, silver = 0xdfe6ee, copper = 0xd98a58;
// Distance of a rail's middle from the board's centre.
inline constexpr float railMiddle = (boardPlan.fieldHalfWidth + boardPlan.frameHalfWidth) / 2;

inline Path rotated(const Path& p, float degrees) { return QTransform().rotate(degrees).map(p); }
inline Path mirrored(const Path& p) { return QTransform::fromScale(-1, 1).map(p).toReversed(); }
inline Path withMirrorImage(const Path& right) {
    Path all = right;
    all.setFillRule(Qt::WindingFill);
    all.addPath(mirrored(right));
    return all;
}

// --- The field

class BoardField {
public:
    explicit BoardField(const Texture& ground, float gloss = 0.75f) : relief(size, size, 2) {
        Path all;
        all.addRect(0, 0, size, size);
        relief.addLayer(relief.mask(all), {}, [&](float px, float py) {
            float x = toBoardUnits(px), y = toBoardUnits(py), worn = smoothstep(1.2f, 3.6f, std::hypot(x, y));
            return Material{.colour = ground(x, y) * mix(1.0f, 0.82f, worn), .gloss = gloss};
        });
    }

    void paint(const Path& path, uint32_t rgb, float strength = 1) {
        relief.paint(mask(path).replaceEach([=](float v, int, int) { return v * strength; }),
                     {.colour = colour(rgb), .gloss = 0.8f});
    }
    void tint(const Path& path, Vec3 tint) { relief.tint(mask(path), tint); }
    // Adds an inlay of another material. `seam` is the colour of its outline; 0 draws no outline.
    void inlay(const Path& path, const Texture& stuff, uint32_t seam = 0, float width = 0.012f) {
        relief.addLayer(mask(path), {}, [&](float px, float py) {
            return Material{.colour = stuff(toBoardUnits(px), toBoardUnits(py)), .gloss = 0.8f};
        });
        if (seam) paint(stroked(path, width), seam, 0.9f);
    }
    void inlay(const Path& path, uint32_t rgb, uint32_t seam = 0, float width = 0.012f) {
        inlay(
            path, [c = colour(rgb)](float x, float y) { return c * (0.9f + 0.2f * noise(x * 3, y * 60, 8)); },
            seam, width);
    }

    // Draws the printed lines that the rules need: the base lines, the base circles and the arrows. `spots`
    // is the colour inside the base circles.
    void paintGameLines(uint32_t dark, const Texture& spots, uint32_t accent) {
        paint(baseLines(), dark);
        inlay(baseCircles(boardPlan.baseCircleRadius * 0.72f), spots);
        paint(baseRings(boardPlan.baseCircleRadius + 0.005f, 0.024f), dark);
        paint(baseRings(boardPlan.baseCircleRadius * 0.72f, 0.010f), accent);
        paint(cornerArrows(), dark);
    }

    QImage render(const Pockets& pockets) const {
        QImage picture =
            relief.render({.shadow = 0, .ambientOcclusion = 0, .reflections = 0.5f, .dithering = 0});
        drawLightAndPockets(picture, pockets);
        return picture;
    }

private:
    static constexpr int size = int(2 * boardPlan.fieldImageHalfWidth * boardPixels);
    static float toBoardUnits(float px) { return (px - size / 2.0f) / boardPixels; }
    FloatImage mask(const Path& path) const {
        return relief.mask(
            QTransform().translate(size / 2.0, size / 2.0).scale(boardPixels, boardPixels).map(path));
    }
    Relief relief;
};

inline Texture woodTexture(const Wood& kind, float turn = 0, float scale = 0.55f) {
    return [=](float x, float y) {
        float c = std::cos(turn), s = std::sin(turn);
        return woodColour(kind, (y * c + x * s) * scale + 3, (x * c - y * s) * scale, 5);
    };
}
inline Texture plainColour(uint32_t rgb) {
    return [=](float, float) { return colour(rgb); };
}
inline Texture pearlTexture(uint32_t rgb = 0xf4efe8) {
    return [=](float x, float y) {
        float band = layeredNoise(x * 3, y * 3, 3, 9) * 16;
        return colour(rgb) * (0.92f + 0.06f * std::sin(band)) +
               Vec3{0.05f * std::sin(band), 0.04f * std::sin(band + 2), 0.06f * std::sin(band + 4)};
    };
}
inline Texture metalLeafTexture(uint32_t metal) { // metal leaf with a worn surface
    return
        [=](float x, float y) { return colour(metal) * (0.82f + 0.36f * layeredNoise(x * 9, y * 9, 3, 4)); };
}

// Returns a row of motifs along each side of the field. `off` is the distance from the row to the middle of
// the board, and `reach` is half the row's length.
inline Path alongSides(const Path& motif, int count, float off, float reach = 1.95f) {
    Path side;
    for (int i = 0; i < count; ++i)
        side.addPath(motif.translated(count > 1 ? mix(-reach, reach, float(i) / (count - 1)) : 0, off));
    return onFourSides(side);
}
inline Path linesAlongSides(float off, float reach, float width) {
    return onFourSides(line({-reach, off}, {reach, off}, width));
}

// --- The rails

struct RailDesign {
    Texture texture; // colour at a position along the rail and across it
    float gloss = 0.5f;
    uint32_t lineColour = brass; // colour of the inlaid line
    float linePosition = 0.60f, lineWidth = 0.008f;
    // An optional band of another material along each rail. Its edges are positions across the rail, from 0
    // to 1.
    float bandFrom = 0, bandTo = 0;
    std::function<Material(float along, float t)> bandMaterial =
        {}; // `t` is -1 at `bandFrom`, and 1 at `bandTo`
};

inline Texture railWoodTexture(const Wood& kind) {
    return [=](float along, float across) { return woodColour(kind, along * 0.30f, across * 0.66f, 63); };
}

inline QImage renderRails(const RailDesign& r, const std::vector<Layer>& ornaments) {
    return renderRails(
        [&](const RailPoint& at) {
            Material m{.colour = r.texture(at.along + at.railNumber * 23, at.across + at.railNumber * 5) *
                                 at.brightness,
                       .gloss = r.gloss};
            if (r.bandMaterial && at.across > r.bandFrom && at.across < r.bandTo) {
                m = r.bandMaterial(at.along, (at.across - r.bandFrom) / (r.bandTo - r.bandFrom) * 2 - 1);
                m.colour = m.colour * at.brightness;
            }
            const float width = boardPlan.frameHalfWidth - boardPlan.fieldHalfWidth;
            auto string = [&](float where) {
                return 1 - smoothstep(r.lineWidth * 0.75f, r.lineWidth * 1.1f,
                                      std::abs(at.across - where) * width);
            };
            float metal =
                r.bandMaterial ? std::max(string(r.bandFrom), string(r.bandTo)) : string(r.linePosition);
            return metal > 0 ? Material{.colour = mix(m.colour, colour(r.lineColour), metal),
                                        .gloss = mix(m.gloss, 0.75f, metal),
                                        .metal = metal,
                                        .glow = 0.1f * metal}
                             : m;
        },
        ornaments, r.bandMaterial ? -1 : r.linePosition);
}

// Returns a row of motifs along each of the four rails. In `motif`, x points along the rail, and y points
// outwards.
inline Path onRails(const Path& motif, int count, float reach = 2.5f, float at = railMiddle) {
    return alongSides(motif, count, at, reach);
}
// Repeats a motif at all four corners. In `motif`, (0, 0) is the middle of the corner, and x points outwards.
inline Path onCorners(const Path& motif) { // a motif with the radius 0.23 just fits on the rails
    return onFourSides(
        QTransform().translate(railMiddle - 0.03, railMiddle - 0.03).rotate(45).scale(0.86, 0.86).map(motif));
}
inline Layer metalOrnament(const Path& path, uint32_t rgb, float height = 4) {
    return {path,
            {.bevel = 5, .bevelHeight = height},
            {.colour = colour(rgb), .gloss = 0.7f, .metal = 0.6f, .glow = 0.16f}};
}
// Returns a large metal ornament. Its surface is curved, because a flat surface would look like paper.
inline Layer metalPlate(const Path& path, uint32_t rgb) {
    return {path,
            {.thickness = 1, .dome = 10, .bevel = 6, .bevelHeight = 4},
            {.colour = colour(rgb), .gloss = 0.65f, .metal = 0.6f, .glow = 0.08f}};
}
inline Layer gemOrnament(const Path& path, uint32_t rgb) { // a cut gemstone
    return {path, {.thickness = 1, .dome = 7}, {.colour = colour(rgb), .gloss = 0.95f, .glow = 0.22f}};
}
inline Layer paintedOrnament(const Path& path, uint32_t rgb) {
    return {path, {.bevel = 2, .bevelHeight = 0.8f}, {.colour = colour(rgb), .gloss = 0.55f, .glow = 0.10f}};
}
// Returns the L-shaped metal plates that hold the corners of the frame together.
inline Path cornerPlates(float length, float width) {
    Path p = polygon({{-length, -width},
                      {-length * 0.86, 0},
                      {-length, width},
                      {0, width},
                      {width, width},
                      {width, -length},
                      {0, -length * 0.86},
                      {-width, -length},
                      {-width, -width}});
    return onFourSides(p.translated(railMiddle, railMiddle));
}

// Returns the brightness of a braid at a point, or 0 between its strands. `t` is the position across the
// braid, from -1 to 1.
inline float braidBrightness(float along, float t, float turns) {
    float best = -2, light = 0;
    for (int i = 0; i < 3; ++i) {
        float phase = along * turns + i * 2 * float(M_PI) / 3,
              off = std::abs(t - 0.58f * std::sin(phase)) / 0.30f;
        float over = std::cos(2 * phase + 0.6f);
        if (off < 1 && over > best) best = over, light = mix(0.35f, 1.0f, std::sqrt(1 - off * off));
    }
    return light;
}
