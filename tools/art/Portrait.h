// Draws portraits that look like clay models. Soft coloured shapes are laid on top of each other in a square
// of 100 x 100, and cut to a circle.
#pragma once

#include "Relief.h"
#include "Shapes.h"

class Portrait {
public:
    // Begins with a round background. Its colour changes from `innerRgb` near the middle to `outerRgb`.
    explicit Portrait(uint32_t innerRgb, uint32_t outerRgb) : relief(pixels, pixels, 4) {
        frame = relief.mask(toPixels(circle(50, 50, 49.6f)));
        relief.addLayer(frame, {}, [=](float x, float y) {
            float distance = std::hypot(x / pixels - 0.38f, y / pixels - 0.32f);
            return Material{.colour =
                                mix(colour(innerRgb), colour(outerRgb), smoothstep(0.05f, 0.85f, distance)),
                            .gloss = 0.3f};
        });
    }

    // Adds a soft shape, such as a head. `dome` is the height of its middle.
    struct Shape {
        float dome = 6, gloss = 0.45f;
    };
    void addShape(const Path& path, uint32_t rgb, const Shape& shape) {
        relief.addLayer(mask(path), {.thickness = 1.5f, .dome = shape.dome * scale, .followsSurface = false},
                        {.colour = colour(rgb), .gloss = shape.gloss});
    }
    void addShape(const Path& path, uint32_t rgb) { addShape(path, rgb, Shape()); }
    // Adds a soft, flat shape on top of another shape, such as a nose.
    struct Detail {
        float dome = 2, gloss = 0.45f;
    };
    void addDetail(const Path& path, uint32_t rgb, const Detail& detail) {
        relief.addLayer(mask(path), {.thickness = 0.4f, .dome = detail.dome * scale},
                        {.colour = colour(rgb), .gloss = detail.gloss});
    }
    void addDetail(const Path& path, uint32_t rgb) { addDetail(path, rgb, Detail()); }
    void addMetal(const Path& path, uint32_t rgb, float dome = 2) {
        relief.addLayer(mask(path), {.thickness = 0.8f, .dome = dome * scale},
                        {.colour = colour(rgb), .gloss = 0.75f, .metal = 0.55f, .glow = 0.22f});
    }
    void paint(const Path& path, uint32_t rgb, float opacity = 1) {
        relief.paint(mask(path) * opacity, {.colour = colour(rgb), .gloss = 0.4f});
    }

    // Each of these functions adds a shape on the left half of the face, and its mirror image on the right.
    void addShapePair(const Path& left, uint32_t rgb, const Shape& shape) {
        addShape(left, rgb, shape);
        addShape(mirrored(left), rgb, shape);
    }
    void addShapePair(const Path& left, uint32_t rgb) { addShapePair(left, rgb, Shape()); }
    void addDetailPair(const Path& left, uint32_t rgb, const Detail& detail) {
        addDetail(left, rgb, detail);
        addDetail(mirrored(left), rgb, detail);
    }
    void addDetailPair(const Path& left, uint32_t rgb) { addDetailPair(left, rgb, Detail()); }
    void paintPair(const Path& left, uint32_t rgb, float opacity = 1) {
        paint(left, rgb, opacity);
        paint(mirrored(left), rgb, opacity);
    }

    void addEye(float x, float y, float radius, uint32_t rgb = 0x1c1210) {
        addDetail(ellipse(x, y, radius, radius * 1.18f), rgb, {.dome = 1.2f, .gloss = 0.9f});
        const Path largeHighlight = circle(x - radius * 0.32f, y - radius * 0.42f, radius * 0.34f),
                   smallHighlight = circle(x + radius * 0.30f, y + radius * 0.42f, radius * 0.17f);
        relief.paint(mask(largeHighlight), {.colour = {1, 1, 1}, .gloss = 0.5f, .glow = 0.4f});
        relief.paint(mask(smallHighlight), {.colour = {0.8f, 0.8f, 0.8f}, .gloss = 0.5f, .glow = 0.2f});
    }
    struct Eyes {
        float fromMiddle, y, radius; // `fromMiddle` is half the distance between the eyes
        uint32_t rgb = 0x1c1210;
    };
    void addEyes(const Eyes& eyes) {
        addEye(50 - eyes.fromMiddle, eyes.y, eyes.radius, eyes.rgb);
        addEye(50 + eyes.fromMiddle, eyes.y, eyes.radius, eyes.rgb);
    }
    struct Smile {
        float y, halfWidth, depth;
        uint32_t rgb = 0x4a1d16;
        float lineWidth = 1.7f;
    };
    void addSmile(const Smile& smile) {
        Path mouth(QPointF(50 - smile.halfWidth, smile.y));
        mouth.quadTo(50, smile.y + smile.depth * 2, 50 + smile.halfWidth, smile.y);
        paint(stroked(mouth, smile.lineWidth), smile.rgb);
    }
    // Adds a soft patch of colour, such as a red cheek.
    void addBlush(float x, float y, float radius, uint32_t rgb) {
        const FloatImage patch = mask(circle(x, y, radius)).blurred(radius * scale * 0.9f);
        relief.paint(patch * 0.55f, {.colour = colour(rgb), .gloss = 0.4f});
    }

    QImage render() const {
        return relief.render({.exposure = 1.02f,
                              .shadow = 0.55f,
                              .shadowLength = 26,
                              .ambientOcclusion = 0.55f,
                              .occlusionWidth = 7,
                              .reflections = 0.8f,
                              .dithering = false});
    }

private:
    static constexpr int pixels = 256;
    static constexpr float scale = pixels / 100.0f;
    static Path toPixels(const Path& path) { return QTransform::fromScale(scale, scale).map(path); }
    // Returns the part of the shape that is inside the round frame.
    FloatImage mask(const Path& path) const {
        return relief.mask(toPixels(path)).replaceEach([this](float covered, int x, int y) {
            return covered * frame.at(x, y);
        });
    }

    Relief relief;
    FloatImage frame;
};

// --- People

inline const Path neckline = smoothShape({{38, 80}, {50, 92}, {62, 80}, {58, 76}, {42, 76}});

struct UpperBody {
    uint32_t skin, shirt;
    float dome = 9;
};
inline void addUpperBody(Portrait& portrait, const UpperBody& body) {
    const Path neck = roundedRect(41, 64, 18, 26, 8);
    const Path shirt = smoothShape({{50, 80}, {70, 84}, {88, 94}, {92, 120}, {8, 120}, {12, 94}, {30, 84}});
    portrait.addShape(neck, body.skin, {.dome = 5});
    portrait.addShape(shirt, body.shirt, {.dome = body.dome});
    portrait.addDetail(neckline, body.skin, {.dome = 2});
}

inline const Path personHead =
    smoothShape({{50, 22}, {68, 30}, {71.5f, 48}, {66, 66}, {50, 76}, {34, 66}, {28.5f, 48}, {32, 30}});

struct Head {
    uint32_t skin;
    bool hasEars = true;
    uint32_t cheeks = 0xe8604a;
};
inline void addHead(Portrait& portrait, const Head& head) {
    const Path ear = ellipse(28, 51, 5.5f, 7.5f);
    if (head.hasEars) portrait.addShapePair(ear, head.skin, {.dome = 4});
    portrait.addShape(personHead, head.skin, {.dome = 13});
    portrait.addBlush(36, 59, 5, head.cheeks);
    portrait.addBlush(64, 59, 5, head.cheeks);
}

inline void addNose(Portrait& portrait, uint32_t skin) {
    portrait.addDetail(ellipse(50, 54, 3.6f, 3.0f), skin, {.dome = 2.4f});
}
