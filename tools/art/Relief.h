// Draws images with simulated light. Shapes are laid on top of each other as a relief of heights and
// materials. A lamp at the top left lights the relief. This adds glossy reflections, shadows, and dark lines
// where shapes meet.
#pragma once

#include "Maths.h"

#include <QImage>
#include <QPainter>
#include <QPainterPath>

#include <functional>
#include <vector>

// Calls `work(row)` for every row, on all CPU cores.
void parallelFor(int rows, const std::function<void(int)>& work);

// A grid with a value for each pixel of an image.
class FloatImage {
public:
    FloatImage() = default;
    FloatImage(int width, int height, float value = 0)
        : w(width), h(height), values(size_t(width) * height, value) {}

    int width() const { return w; }
    int height() const { return h; }
    float& at(int x, int y) { return values[size_t(y) * w + x]; }
    float at(int x, int y) const { return values[size_t(y) * w + x]; }
    // Returns the value at a position, or the nearest value if the position is outside the grid.
    float clampedAt(int x, int y) const { return at(std::clamp(x, 0, w - 1), std::clamp(y, 0, h - 1)); }
    // Returns the interpolated value at a position between pixels.
    float interpolatedAt(float x, float y) const;

    FloatImage blurred(float sigma) const;
    FloatImage resized(int width, int height) const;
    // Replaces each value with `change(value, x, y)`.
    FloatImage& replaceEach(const std::function<float(float, int, int)>& change);

private:
    int w = 0, h = 0;
    std::vector<float> values;
};

struct Material {
    Vec3 colour;
    float gloss = 0.5f; // 0 for chalk, 1 for a mirror
    float metal = 0;    // if 1, reflections have the colour of the material
    float glow = 0;     // light that the material itself emits
};

// Describes how a shape rises above the shapes below it. Lengths are in pixels of the final image.
struct Profile {
    float thickness = 0; // height of the step at the shape's edge
    float dome = 0;      // extra height in the middle, as on a pillow
    float bevel = 0;     // width of the rounded edge
    float bevelHeight = 0;
    bool followsSurface = true; // true: lies on the relief below; false: lies on the flat ground
};

// A shape to lay on top of other shapes.
struct Layer {
    QPainterPath path;
    Profile rise;
    Material material;
};

struct Lighting {
    float exposure = 1;
    float shadow = 0.75f;          // darkness of cast shadows
    float shadowLength = 24;       // length of the longest cast shadow, in pixels of the final image
    float ambientOcclusion = 0.6f; // darkness of the line where two shapes meet
    float occlusionWidth = 5;      // in pixels of the final image
    float reflections = 1;         // strength of reflections
    float slope = 0.9f;            // how steeply the light falls; a low value gives long shadows
    float lightFromAllSides = 0;   // if 1, the light comes evenly from all sides instead of from the lamp
    float dithering = 1;           // noise that hides steps in wide dark gradients, but makes files larger
};

// Returns the light from the direction `r`, as seen in a reflection. A low `gloss` blurs the reflection.
Vec3 environmentLight(Vec3 r, float gloss, float side = 0);
Vec3 lampDirection();

class Relief {
public:
    using DrawFunction = std::function<void(QPainter&)>;
    using MaterialTexture =
        std::function<Material(float x, float y)>; // x and y are pixels of the final image

    // `scale` is the number of samples for each pixel, in each direction.
    Relief(int width, int height, int scale = 4);

    // Returns how much of each sample `paint` covers, from 0 to 1. `paint` draws in white, and its
    // coordinates are pixels of the final image.
    FloatImage mask(const DrawFunction& paint) const;
    FloatImage mask(const QPainterPath& path) const;

    void addLayer(const FloatImage& cover, const Profile& rise, const MaterialTexture& texture);
    void addLayer(const FloatImage& cover, const Profile& rise, const Material& material);
    void addLayer(const QPainterPath& path, const Profile& rise, const Material& material) {
        addLayer(mask(path), rise, material);
    }
    // Adds colour without height, such as ink or an inlay.
    void paint(const FloatImage& cover, const Material& material);
    void paint(const QPainterPath& path, const Material& material) { paint(mask(path), material); }
    // Adds a transparent colour, like stain on wood. The material below stays visible.
    void tint(const FloatImage& cover, Vec3 tint);
    // Replaces each height with `height(x, y, height)`. All lengths are in pixels of the final image.
    void setHeights(const std::function<float(float x, float y, float height)>& height);

    QImage render(const Lighting& lighting = {}) const;

    int samplesPerPixel() const { return s; }

private:
    FloatImage domeHeights(const FloatImage& cover) const;

    int w, h, s;
    FloatImage heights, alpha;
    std::vector<Material> materials;
};

// Returns the distance from each pixel to the nearest pixel outside the shape.
FloatImage distanceToEdge(const FloatImage& cover);

// Returns an image in a single colour, with `alpha` as its opacity.
QImage singleColourImage(const FloatImage& alpha, uint32_t rgb);
