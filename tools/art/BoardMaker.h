// Helpers to draw boards of all designs: a field with ink, stain and inlays, and rails with bands and
// ornaments. All lengths are board units.
#pragma once

#include "BoardParts.h"
#include "Wood.h"

inline constexpr uint32_t gold = 0xf0bc58, brass = 0xd9a24a, silver = 0xdfe6ee, copper = 0xd98a58;
// Distance of a rail's middle from the board's centre.
inline constexpr float railMiddle = (boardPlan.fieldHalfWidth + boardPlan.frameHalfWidth) / 2;

// Returns a shape, and its mirror image on the other side of the y axis.
inline Path withMirrorImage(const Path& right) {
    Path both = right;
    both.setFillRule(Qt::WindingFill);
    both.addPath(QTransform::fromScale(-1, 1).map(right).toReversed());
    return both;
}

// --- Textures

inline Texture woodTexture(const Wood& wood, float angle = 0) {
    return [=](float x, float y) {
        constexpr float scale = 0.55f;
        float c = std::cos(angle), s = std::sin(angle);
        return woodColour(wood, (y * c + x * s) * scale + 3, (x * c - y * s) * scale, 5);
    };
}
inline Texture plainColour(uint32_t rgb) { return rgb; }
inline Texture pearlTexture(uint32_t rgb = 0xf4efe8) {
    return [=](float x, float y) {
        float band = layeredNoise(x * 3, y * 3, 3, 9) * 16;
        Vec3 shimmer{0.05f * std::sin(band), 0.04f * std::sin(band + 2), 0.06f * std::sin(band + 4)};
        return colour(rgb) * (0.92f + 0.06f * std::sin(band)) + shimmer;
    };
}
inline Texture metalLeafTexture(uint32_t rgb) { // metal leaf with a worn surface
    return [=](float x, float y) { return colour(rgb) * (0.82f + 0.36f * layeredNoise(x * 9, y * 9, 3, 4)); };
}
inline Texture railWoodTexture(const Wood& wood) {
    return [=](float along, float across) { return woodColour(wood, along * 0.30f, across * 0.66f, 63); };
}

// --- The field

class BoardField {
public:
    explicit BoardField(const Texture& ground, float gloss = 0.75f) : relief(size, size, 2) {
        relief.addLayer(relief.mask(rect(0, 0, size, size)), {}, [&](float px, float py) {
            float x = toBoardUnits(px), y = toBoardUnits(py);
            float worn = smoothstep(1.2f, 3.6f, std::hypot(x, y)); // darker towards the edges
            return Material{.colour = ground(x, y) * mix(1.0f, 0.82f, worn), .gloss = gloss};
        });
    }

    void paint(const Path& path, uint32_t rgb, float opacity = 1) {
        relief.paint(mask(path) * opacity, {.colour = colour(rgb), .gloss = 0.8f});
    }
    // Adds a transparent colour, like stain on wood.
    void tint(const Path& path, Vec3 colour) { relief.tint(mask(path), colour); }
    // Adds an inlay of another material. `outline` is the colour of its outline; 0 draws no outline.
    void inlay(const Path& path, const Texture& texture, uint32_t outline = 0, float outlineWidth = 0.012f) {
        relief.addLayer(mask(path), {}, [&](float px, float py) {
            return Material{.colour = texture(toBoardUnits(px), toBoardUnits(py)), .gloss = 0.8f};
        });
        if (outline) paint(stroked(path, outlineWidth), outline, 0.9f);
    }
    // Adds an inlay of coloured wood.
    void inlay(const Path& path, uint32_t rgb, uint32_t outline = 0, float outlineWidth = 0.012f) {
        Texture veneer = [c = colour(rgb)](float x, float y) {
            return c * (0.9f + 0.2f * noise(x * 3, y * 60, 8));
        };
        inlay(path, veneer, outline, outlineWidth);
    }

    // Draws the printed lines that the rules need: the base lines, the base circles and the arrows.
    // `insideCircles` is the colour inside the base circles.
    void paintGameLines(uint32_t dark, const Texture& insideCircles, uint32_t accent) {
        paint(baseLines(), dark);
        inlay(baseCircles(boardPlan.baseCircleRadius * 0.72f), insideCircles);
        paint(baseRings(boardPlan.baseCircleRadius + 0.005f, 0.024f), dark);
        paint(baseRings(boardPlan.baseCircleRadius * 0.72f, 0.010f), accent);
        paint(cornerArrows(), dark);
    }

    QImage render(const Pockets& pockets) const {
        QImage image =
            relief.render({.shadow = 0, .ambientOcclusion = 0, .reflections = 0.5f, .dithering = false});
        drawLightAndPockets(image, pockets);
        return image;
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

// Returns a row of motifs along each side of the field. `distance` is the distance from the row to the middle
// of the board.
inline Path alongSides(const Path& motif, int count, float distance, float halfLength = 1.95f) {
    Path side;
    for (int i = 0; i < count; ++i) {
        float x = count > 1 ? mix(-halfLength, halfLength, float(i) / (count - 1)) : 0;
        side.addPath(motif.translated(x, distance));
    }
    return onFourSides(side);
}
inline Path linesAlongSides(float distance, float halfLength, float width) {
    return onFourSides(line({-halfLength, distance}, {halfLength, distance}, width));
}

// --- The rails

// Positions across a rail are 0 at the field, and 1 at the outer edge.
struct RailDesign {
    Texture texture; // colour at a position along the rail and across it
    float gloss = 0.5f;
    uint32_t lineColour = brass; // colour of the inlaid metal line
    float linePosition = 0.60f, lineWidth = 0.008f;
    // An optional band of another material along each rail, between two metal lines. In `bandMaterial`,
    // `acrossBand` is -1 at `bandFrom`, and 1 at `bandTo`.
    float bandFrom = 0, bandTo = 0;
    std::function<Material(float along, float acrossBand)> bandMaterial = {};
};

inline QImage renderRails(const RailDesign& design, const std::vector<Layer>& ornaments) {
    const bool hasBand = bool(design.bandMaterial);
    // Returns how much of the point is covered by a metal line, from 0 to 1.
    auto lineAt = [&](float position, const RailPoint& point) {
        const float railWidth = boardPlan.frameHalfWidth - boardPlan.fieldHalfWidth;
        float distance = std::abs(point.across - position) * railWidth;
        return 1 - smoothstep(design.lineWidth * 0.75f, design.lineWidth * 1.1f, distance);
    };
    auto materialAt = [&](const RailPoint& point) {
        Material material;
        if (hasBand && point.across > design.bandFrom && point.across < design.bandTo) {
            float acrossBand = (point.across - design.bandFrom) / (design.bandTo - design.bandFrom) * 2 - 1;
            material = design.bandMaterial(point.along, acrossBand);
        } else { // the offsets give each rail a different part of the texture
            material = {.colour = design.texture(point.along + point.railNumber * 23,
                                                 point.across + point.railNumber * 5),
                        .gloss = design.gloss};
        }
        material.colour = material.colour * point.brightness;
        float line = hasBand ? std::max(lineAt(design.bandFrom, point), lineAt(design.bandTo, point))
                             : lineAt(design.linePosition, point);
        if (line <= 0) return material;
        return Material{.colour = mix(material.colour, colour(design.lineColour), line),
                        .gloss = mix(material.gloss, 0.75f, line),
                        .metal = line,
                        .glow = 0.1f * line};
    };
    return renderRails(materialAt, ornaments, hasBand ? -1 : design.linePosition);
}

// Returns a row of motifs along each of the four rails. In `motif`, x points along the rail, and y points
// outwards.
inline Path onRails(const Path& motif, int count, float halfLength = 2.5f, float distance = railMiddle) {
    return alongSides(motif, count, distance, halfLength);
}
// Repeats a motif at all four corners. In `motif`, (0, 0) is the middle of the corner, and x points outwards.
// A motif with the radius 0.23 just fits on the rails.
inline Path onCorners(const Path& motif) {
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
inline Layer gemOrnament(const Path& path, uint32_t rgb) {
    return {path, {.thickness = 1, .dome = 7}, {.colour = colour(rgb), .gloss = 0.95f, .glow = 0.22f}};
}
inline Layer paintedOrnament(const Path& path, uint32_t rgb) {
    return {path, {.bevel = 2, .bevelHeight = 0.8f}, {.colour = colour(rgb), .gloss = 0.55f, .glow = 0.10f}};
}
// Returns the L-shaped metal plates that hold the corners of the frame together.
inline Path cornerPlates(float length, float width) {
    Path plate = polygon({{-length, -width},
                          {-length * 0.86, 0},
                          {-length, width},
                          {0, width},
                          {width, width},
                          {width, -length},
                          {0, -length * 0.86},
                          {-width, -length},
                          {-width, -width}});
    return onFourSides(plate.translated(railMiddle, railMiddle));
}

// Returns the brightness of a braid at a point, or 0 between its strands. `t` is the position across the
// braid, from -1 to 1.
inline float braidBrightness(float along, float t, float turns) {
    float highest = -2, brightness = 0;
    for (int strand = 0; strand < 3; ++strand) {
        float phase = along * turns + strand * 2 * float(M_PI) / 3;
        float distance = std::abs(t - 0.58f * std::sin(phase)) / 0.30f; // 1 at the edge of the strand
        float height = std::cos(2 * phase + 0.6f);
        if (distance < 1 && height > highest) { // the highest strand hides the others
            highest = height;
            brightness = mix(0.35f, 1.0f, std::sqrt(1 - distance * distance));
        }
    }
    return brightness;
}
