// Draws portraits that look like clay models. Soft coloured shapes are laid on top of each other in a square
// of 100 x 100, and cut to a circle.
#pragma once

#include "Relief.h"
#include "Shapes.h"

class Portrait {
public:
    explicit Portrait(uint32_t inner, uint32_t outer) : relief(pixels, pixels, 4) {
        frame = relief.mask(toPixels(circle(50, 50, 49.6f)));
        relief.addLayer(frame, {}, [=](float x, float y) {
            float d = std::hypot(x / pixels - 0.38f, y / pixels - 0.32f);
            return Material{.colour = mix(colour(inner), colour(outer), smoothstep(0.05f, 0.85f, d)),
                            .gloss = 0.3f};
        });
    }

    // Adds a soft shape. `dome` is the height of its middle.
    void addShape(const QPainterPath& path, uint32_t rgb, float dome = 6, float gloss = 0.45f) {
        FloatImage cover = mask(path);
        relief.addLayer(cover, {.thickness = 1.5f, .dome = dome * scale, .followsSurface = false},
                        {.colour = colour(rgb), .gloss = gloss});
    }
    // Adds a soft, flat shape on top of another shape.
    void addDetail(const QPainterPath& path, uint32_t rgb, float dome = 2, float gloss = 0.45f) {
        relief.addLayer(mask(path), {.thickness = 0.4f, .dome = dome * scale},
                        {.colour = colour(rgb), .gloss = gloss});
    }
    void addMetal(const QPainterPath& path, uint32_t rgb, float dome = 2) {
        relief.addLayer(mask(path), {.thickness = 0.8f, .dome = dome * scale},
                        {.colour = colour(rgb), .gloss = 0.75f, .metal = 0.55f, .glow = 0.22f});
    }
    void paint(const QPainterPath& path, uint32_t rgb, float strength = 1) {
        relief.paint(mask(path).replaceEach([=](float v, int, int) { return v * strength; }),
                     {.colour = colour(rgb), .gloss = 0.4f});
    }
    void addBlush(float x, float y, float r, uint32_t rgb) {
        relief.paint(mask(circle(x, y, r)).blurred(r * scale * 0.9f).replaceEach([](float v, int, int) {
            return v * 0.55f;
        }),
                     {.colour = colour(rgb), .gloss = 0.4f});
    }
    void addEye(float x, float y, float r, uint32_t rgb = 0x1c1210) {
        addDetail(ellipse(x, y, r, r * 1.18f), rgb, 1.2f, 0.9f);
        relief.paint(mask(circle(x - r * 0.32f, y - r * 0.42f, r * 0.34f)),
                     {.colour = {1, 1, 1}, .gloss = 0.5f, .glow = 0.4f});
        relief.paint(mask(circle(x + r * 0.30f, y + r * 0.42f, r * 0.17f)),
                     {.colour = {0.8f, 0.8f, 0.8f}, .gloss = 0.5f, .glow = 0.2f});
    }
    void addEyes(float apart, float y, float r, uint32_t rgb = 0x1c1210) {
        addEye(50 - apart, y, r, rgb);
        addEye(50 + apart, y, r, rgb);
    }
    // Adds a shape for the left half of the face, and its mirror image for the right half.
    void addShapePair(const QPainterPath& left, uint32_t rgb, float dome = 6, float gloss = 0.45f) {
        addShape(left, rgb, dome, gloss);
        addShape(mirrored(left), rgb, dome, gloss);
    }
    void addDetailPair(const QPainterPath& left, uint32_t rgb, float dome = 2, float gloss = 0.45f) {
        addDetail(left, rgb, dome, gloss);
        addDetail(mirrored(left), rgb, dome, gloss);
    }
    void paintPair(const QPainterPath& left, uint32_t rgb, float strength = 1) {
        paint(left, rgb, strength);
        paint(mirrored(left), rgb, strength);
    }
    void addSmile(float y, float width, float depth, uint32_t rgb = 0x4a1d16, float line = 1.7f) {
        QPainterPath p(QPointF(50 - width, y));
        p.quadTo(50, y + depth * 2, 50 + width, y);
        paint(stroked(p, line), rgb);
    }

    static QPainterPath mirrored(const QPainterPath& path) {
        return QTransform().translate(100, 0).scale(-1, 1).map(path);
    }

    QImage render() const {
        return relief.render({.exposure = 1.02f,
                              .shadow = 0.55f,
                              .shadowLength = 26,
                              .ambientOcclusion = 0.55f,
                              .occlusionWidth = 7,
                              .reflections = 0.8f,
                              .dithering = 0});
    }

private:
    static constexpr int pixels = 256;
    static constexpr float scale = pixels / 100.0f;
    static QPainterPath toPixels(const QPainterPath& path) {
        return QTransform::fromScale(scale, scale).map(path);
    }
    FloatImage mask(const QPainterPath& path) const {
        return relief.mask(toPixels(path)).replaceEach([this](float v, int x, int y) {
            return v * frame.at(x, y);
        });
    }

    Relief relief;
    FloatImage frame;
};
