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

// Calls `work(index)` for every index from 0 to `count` - 1, on all CPU cores.
void parallelFor(int count, const std::function<void(int index)>& work);

// An image with one number for each pixel, such as an opacity or a height.
class FloatImage {
public:
    FloatImage() = default;
    FloatImage(int width, int height) : w(width), h(height), values(size_t(width) * height) {}

    int width() const { return w; }
    int height() const { return h; }
    float& at(int x, int y) { return values[size_t(y) * w + x]; }
    float at(int x, int y) const { return values[size_t(y) * w + x]; }
    // Returns the value of a pixel, or of the nearest pixel if the position is outside the image.
    float clampedAt(int x, int y) const { return at(std::clamp(x, 0, w - 1), std::clamp(y, 0, h - 1)); }
    // Returns the interpolated value at a position between pixels.
    float interpolatedAt(float x, float y) const;

    FloatImage blurred(float sigma) const;
    FloatImage resized(int width, int height) const;
    FloatImage operator*(float factor) const;

    // Sets each pixel to `value(x, y)`.
    FloatImage& fill(const std::function<float(int x, int y)>& value);
    // Replaces the value of each pixel with `change(value, x, y)`.
    FloatImage& replaceEach(const std::function<float(float value, int x, int y)>& change);

private:
    int w = 0, h = 0;
    std::vector<float> values;
};

// A single colour, or a function that returns the colour at a position.
class Texture {
public:
    Texture(uint32_t rgb) : Texture(colour(rgb)) {}
    Texture(Vec3 c) : colourAt([c](float, float) { return c; }) {}
    template <class Function>
    requires std::is_invocable_r_v<Vec3, Function, float, float> Texture(Function colourAt)
        : colourAt(std::move(colourAt)) {}

    Vec3 operator()(float x, float y) const { return colourAt(x, y); }

private:
    std::function<Vec3(float x, float y)> colourAt;
};

struct Material {
    Vec3 colour;
    float gloss = 0.5f; // 0 for chalk, 1 for a mirror
    float metal = 0;    // if 1, reflections have the colour of the material
    float glow = 0;     // light that the material itself emits
};
Material mix(const Material& a, const Material& b, float t);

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
    Profile profile;
    Material material;
};

struct Lighting {
    float exposure = 1;
    float shadow = 0.75f;           // darkness of cast shadows
    float shadowLength = 24;        // length of the longest cast shadow, in pixels of the final image
    float ambientOcclusion = 0.6f;  // darkness of the line where two shapes meet
    float occlusionWidth = 5;       // width of that line, in pixels of the final image
    float reflections = 1;          // strength of reflections
    bool lightFromAllSides = false; // true: the light is even; false: the light comes from the lamp
    bool dithering = true;          // noise that hides steps in wide dark gradients, but makes files larger
};

// Returns the light that comes from a direction, as seen in a reflection. A low `gloss` blurs the reflection.
Vec3 environmentLight(Vec3 direction, float gloss, bool lightFromAllSides = false);
Vec3 lampDirection();

class Relief {
public:
    // x and y are pixels of the final image.
    using MaterialTexture = std::function<Material(float x, float y)>;

    // `samplesPerPixel` is the number of samples for each pixel in each direction.
    Relief(int width, int height, int samplesPerPixel = 4);

    // Returns how much of each sample a shape covers, from 0 to 1. `draw` draws the shape in white. Its
    // coordinates are pixels of the final image.
    FloatImage mask(const std::function<void(QPainter&)>& draw) const;
    FloatImage mask(const QPainterPath& path) const;

    void addLayer(const FloatImage& mask, const Profile& profile, const MaterialTexture& texture);
    void addLayer(const FloatImage& mask, const Profile& profile, const Material& material);
    void addLayer(const QPainterPath& path, const Profile& profile, const Material& material) {
        addLayer(mask(path), profile, material);
    }
    // Replaces the material without a change of the height, as ink does.
    void paint(const FloatImage& mask, const Material& material);
    void paint(const QPainterPath& path, const Material& material) { paint(mask(path), material); }
    // Adds a transparent colour, like stain on wood. The material below stays visible.
    void tint(const FloatImage& mask, Vec3 colour);
    // Replaces all heights with `height(x, y)`. All lengths are in pixels of the final image.
    void setHeights(const std::function<float(float x, float y)>& height);

    QImage render(const Lighting& lighting = {}) const;

    int samplesPerPixel() const { return scale; }

private:
    FloatImage domeHeights(const FloatImage& mask) const;
    // Returns the light that each sample reflects to the viewer.
    std::vector<Vec3> shade(const Lighting& lighting) const;

    int w, h, scale; // the size is in samples; `scale` converts lengths from pixels to samples
    FloatImage heights, alpha;
    std::vector<Material> materials;
};

// Returns the distance from each pixel to the nearest pixel outside the shape.
FloatImage distanceToEdge(const FloatImage& mask);

// Returns an image in a single colour, with `alpha` as its opacity.
QImage singleColourImage(const FloatImage& alpha, uint32_t rgb);

// Lengths are in pixels of the image.
struct DropShadow {
    float right = 0, down = 0; // distance between the image and its shadow
    float blur = 0;
    float opacity = 1;
    uint32_t rgb = 0x030610;
};
// Draws an image on top of a soft shadow. The shadow has the shape of `mask`.
QImage withShadow(const QImage& image, const FloatImage& mask, const DropShadow& shadow);
