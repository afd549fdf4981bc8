// Helpers to draw boards of all designs: a field with ink, stain and inlays, and rails with bands and
// ornaments. All lengths are board units.
#pragma once

#include "BoardParts.h"
#include "Wood.h"

using Path = QPainterPath;
using Paint = std::function<Vec3(float x, float y)>;

inline constexpr uint32_t gold = 0xf0bc58, brass = 0xd9a24a, silver = 0xdfe6ee, copper = 0xd98a58;
// Distance of a rail's middle from the board's centre.
inline constexpr float middle = (plan.rail + plan.frame) / 2;

inline Path turned(const Path& p, float degrees) { return QTransform().rotate(degrees).map(p); }
inline Path mirrored(const Path& p) { return QTransform::fromScale(-1, 1).map(p).toReversed(); }
inline Path both(const Path& right) {
    Path all = right;
    all.setFillRule(Qt::WindingFill);
    all.addPath(mirrored(right));
    return all;
}

// --- The field

class BoardField {
public:
    explicit BoardField(const Paint& ground, float gloss = 0.75f) : relief(size, size, 2) {
        Path all;
        all.addRect(0, 0, size, size);
        relief.lay(relief.cover(all), {}, [&](float px, float py) {
            float x = unit(px), y = unit(py), worn = smoothstep(1.2f, 3.6f, std::hypot(x, y));
            return Material{ground(x, y) * mix(1.0f, 0.82f, worn), gloss};
        });
    }

    void ink(const Path& path, uint32_t rgb, float strength = 1) {
        relief.ink(shape(path).each([=](float v, int, int) { return v * strength; }), {colour(rgb), 0.8f});
    }
    void stain(const Path& path, Vec3 tint) { relief.stain(shape(path), tint); }
    // Adds an inlay of another material. `seam` is the colour of its outline; 0 draws no outline.
    void inlay(const Path& path, const Paint& stuff, uint32_t seam = 0, float width = 0.012f) {
        relief.lay(shape(path), {}, [&](float px, float py) {
            return Material{stuff(unit(px), unit(py)), 0.8f};
        });
        if (seam) ink(stroked(path, width), seam, 0.9f);
    }
    void inlay(const Path& path, uint32_t rgb, uint32_t seam = 0, float width = 0.012f) {
        inlay(
            path, [c = colour(rgb)](float x, float y) { return c * (0.9f + 0.2f * noise(x * 3, y * 60, 8)); },
            seam, width);
    }

    // Draws the printed lines that the rules need: the base lines, the base circles and the arrows. `spots`
    // is the colour inside the base circles.
    void lines(uint32_t dark, const Paint& spots, uint32_t accent) {
        ink(baseLines(), dark);
        inlay(baseCircles(plan.baseCircle * 0.72f), spots);
        ink(baseRings(plan.baseCircle + 0.005f, 0.024f), dark);
        ink(baseRings(plan.baseCircle * 0.72f, 0.010f), accent);
        ink(arrows(), dark);
    }

    QImage picture(const Pockets& pockets) const {
        QImage picture = relief.lit({.shadow = 0, .crease = 0, .sparkle = 0.5f, .grain = 0});
        lightField(picture, pockets);
        return picture;
    }

private:
    static constexpr int size = int(2 * plan.field * boardPixels);
    static float unit(float px) { return (px - size / 2.0f) / boardPixels; }
    Map shape(const Path& path) const {
        return relief.cover(
            QTransform().translate(size / 2.0, size / 2.0).scale(boardPixels, boardPixels).map(path));
    }
    Relief relief;
};

inline Paint wood(const Wood& kind, float turn = 0, float scale = 0.55f) {
    return [=](float x, float y) {
        float c = std::cos(turn), s = std::sin(turn);
        return grain(kind, (y * c + x * s) * scale + 3, (x * c - y * s) * scale, 5);
    };
}
inline Paint plainly(uint32_t rgb) {
    return [=](float, float) { return colour(rgb); };
}
inline Paint pearl(uint32_t rgb = 0xf4efe8) {
    return [=](float x, float y) {
        float band = layeredNoise(x * 3, y * 3, 3, 9) * 16;
        return colour(rgb) * (0.92f + 0.06f * std::sin(band)) +
               Vec3{0.05f * std::sin(band), 0.04f * std::sin(band + 2), 0.06f * std::sin(band + 4)};
    };
}
inline Paint leafOf(uint32_t metal) { // metal leaf with a worn surface
    return
        [=](float x, float y) { return colour(metal) * (0.82f + 0.36f * layeredNoise(x * 9, y * 9, 3, 4)); };
}

// Returns a row of motifs along each side of the field. `off` is the distance from the row to the middle of
// the board, and `reach` is half the row's length.
inline Path alongSides(const Path& motif, int count, float off, float reach = 1.95f) {
    Path side;
    for (int i = 0; i < count; ++i)
        side.addPath(motif.translated(count > 1 ? mix(-reach, reach, float(i) / (count - 1)) : 0, off));
    return fourfold(side);
}
inline Path frameLine(float off, float reach, float width) {
    return fourfold(line({-reach, off}, {reach, off}, width));
}

// --- The rails

struct RailLook {
    Paint stuff; // colour at a position along the rail and across it
    float gloss = 0.5f;
    uint32_t string = brass; // colour of the inlaid line
    float stringAt = 0.60f, stringWidth = 0.008f;
    // An optional band of another material along each rail. Its edges are positions across the rail, from 0
    // to 1.
    float bandFrom = 0, bandTo = 0;
    std::function<Material(float along, float t)> band = {}; // `t` is -1 at `bandFrom`, and 1 at `bandTo`
};

inline Paint railWood(const Wood& kind) {
    return [=](float along, float across) { return grain(kind, along * 0.30f, across * 0.66f, 63); };
}

inline QImage makeRails(const RailLook& r, const std::vector<Carving>& ornaments) {
    return joinRails(
        [&](const RailSpot& at) {
            Material m{r.stuff(at.along + at.rail * 23, at.across + at.rail * 5) * at.mitre, r.gloss};
            if (r.band && at.across > r.bandFrom && at.across < r.bandTo) {
                m = r.band(at.along, (at.across - r.bandFrom) / (r.bandTo - r.bandFrom) * 2 - 1);
                m.colour = m.colour * at.mitre;
            }
            const float width = plan.frame - plan.rail;
            auto string = [&](float where) {
                return 1 - smoothstep(r.stringWidth * 0.75f, r.stringWidth * 1.1f,
                                      std::abs(at.across - where) * width);
            };
            float metal = r.band ? std::max(string(r.bandFrom), string(r.bandTo)) : string(r.stringAt);
            return metal > 0 ? Material{mix(m.colour, colour(r.string), metal), mix(m.gloss, 0.75f, metal),
                                        metal, 0.1f * metal}
                             : m;
        },
        ornaments, r.band ? -1 : r.stringAt);
}

// Returns a row of motifs along each of the four rails. In `motif`, x points along the rail, and y points
// outwards.
inline Path onRails(const Path& motif, int count, float reach = 2.5f, float at = middle) {
    return alongSides(motif, count, at, reach);
}
// Repeats a motif at all four corners. In `motif`, (0, 0) is the middle of the corner, and x points outwards.
inline Path onCorners(const Path& motif) { // a motif with the radius 0.23 just fits on the rails
    return fourfold(
        QTransform().translate(middle - 0.03, middle - 0.03).rotate(45).scale(0.86, 0.86).map(motif));
}
inline Carving chased(const Path& path, uint32_t rgb, float height = 4) {
    return {path, {.bevel = 5, .bevelHeight = height}, {colour(rgb), 0.7f, 0.6f, 0.16f}};
}
// Returns a large metal ornament. Its surface is curved, because a flat surface would look like paper.
inline Carving plate(const Path& path, uint32_t rgb) {
    return {
        path, {.thickness = 1, .dome = 10, .bevel = 6, .bevelHeight = 4}, {colour(rgb), 0.65f, 0.6f, 0.08f}};
}
inline Carving cut(const Path& path, uint32_t rgb) { // a cut gemstone
    return {path, {.thickness = 1, .dome = 7}, {colour(rgb), 0.95f, 0, 0.22f}};
}
inline Carving painted(const Path& path, uint32_t rgb) {
    return {path, {.bevel = 2, .bevelHeight = 0.8f}, {colour(rgb), 0.55f, 0, 0.10f}};
}
// Returns the L-shaped metal plates that hold the corners of the frame together.
inline Path cornerPlate(float length, float width) {
    Path p = polygon({{-length, -width},
                      {-length * 0.86, 0},
                      {-length, width},
                      {0, width},
                      {width, width},
                      {width, -length},
                      {0, -length * 0.86},
                      {-width, -length},
                      {-width, -width}});
    return fourfold(p.translated(middle, middle));
}

// Returns the brightness of a braid at a point, or 0 between its strands. `t` is the position across the
// braid, from -1 to 1.
inline float braid(float along, float t, float turns) {
    float best = -2, light = 0;
    for (int i = 0; i < 3; ++i) {
        float phase = along * turns + i * 2 * float(M_PI) / 3,
              off = std::abs(t - 0.58f * std::sin(phase)) / 0.30f;
        float over = std::cos(2 * phase + 0.6f);
        if (off < 1 && over > best) best = over, light = mix(0.35f, 1.0f, std::sqrt(1 - off * off));
    }
    return light;
}
