// Pictures made the way light makes them: shapes are laid over each other as a relief of heights and
// materials, then lit by one lamp at the top left, with a softbox for gloss, shadows and dark corners.
#pragma once

#include "Maths.h"

#include <QImage>
#include <QPainter>
#include <QPainterPath>

#include <functional>
#include <vector>

// Runs `work(row)` for every row, on all cores.
void eachRow(int rows, const std::function<void(int)>& work);

// A grid of values over a picture.
class Map {
public:
    Map() = default;
    Map(int width, int height, float value = 0)
        : w(width), h(height), values(size_t(width) * height, value) {}

    int width() const { return w; }
    int height() const { return h; }
    float& at(int x, int y) { return values[size_t(y) * w + x]; }
    float at(int x, int y) const { return values[size_t(y) * w + x]; }
    // The value at the nearest place inside.
    float near(int x, int y) const { return at(std::clamp(x, 0, w - 1), std::clamp(y, 0, h - 1)); }
    // The value between pixels.
    float between(float x, float y) const;

    Map blurred(float sigma) const;
    Map resized(int width, int height) const;
    // Each value replaced by `change(value, x, y)`.
    Map& each(const std::function<float(float, int, int)>& change);

private:
    int w = 0, h = 0;
    std::vector<float> values;
};

struct Material {
    Vec3 colour;
    float gloss = 0.5f; // 0 chalk, 1 mirror
    float metal = 0;    // 1: reflections take the colour
    float glow = 0;     // light of its own
};

// How a shape rises from what lies under it. Lengths are final pixels.
struct Rise {
    float thickness = 0; // a step at its edge
    float dome = 0;      // height of the middle of a pillow over the whole shape
    float bevel = 0;     // width of a rounded edge
    float bevelHeight = 0;
    bool follow = true; // lies on the relief beneath; false: on the ground
};

// A shape to lay on others.
struct Carving {
    QPainterPath path;
    Rise rise;
    Material material;
};

struct Lighting {
    float exposure = 1;
    float shadow = 0.75f;  // how dark cast shadows are
    float reach = 24;      // longest cast shadow, final pixels
    float crease = 0.6f;   // darkness where two shapes meet
    float creaseWidth = 5; // final pixels
    float sparkle = 1;     // strength of reflections
    float slope = 0.9f;    // light's rise per pixel: low lamp, long shadows
    float side = 0;        // 1: lit evenly all round instead of by the lamp
    float grain = 1;       // hides the steps of wide dark gradients, but makes large files
};

// What a mirror sees in direction `r` of the room: a warm softbox at the top left, a cool strip opposite.
Vec3 room(Vec3 r, float gloss, float side = 0);
Vec3 lampDirection();

class Relief {
public:
    using Paint = std::function<void(QPainter&)>;
    using Texture = std::function<Material(float x, float y)>; // final pixels

    // `scale`: samples a side for each final pixel.
    Relief(int width, int height, int scale = 4);

    // Coverage of what `paint` draws in white, final pixels as coordinates.
    Map cover(const Paint& paint) const;
    Map cover(const QPainterPath& path) const;

    void lay(const Map& cover, const Rise& rise, const Texture& texture);
    void lay(const Map& cover, const Rise& rise, const Material& material);
    void lay(const QPainterPath& path, const Rise& rise, const Material& material) {
        lay(cover(path), rise, material);
    }
    // Colour without height, as ink or inlay.
    void ink(const Map& cover, const Material& material);
    void ink(const QPainterPath& path, const Material& material) { ink(cover(path), material); }
    // Colour that lets what lies beneath show through, as stain does on wood.
    void stain(const Map& cover, Vec3 tint);
    // Heights set directly, final pixels.
    void shape(const std::function<float(float x, float y, float height)>& height);

    QImage lit(const Lighting& lighting = {}) const;

    int samples() const { return s; }

private:
    Map pillow(const Map& cover) const;

    int w, h, s;
    Map heights, alpha;
    std::vector<Material> materials;
};

// Distance to the nearest pixel outside the shape.
Map depthInside(const Map& cover);

// A picture of one colour whose opacity is `alpha`, in screen terms.
QImage stencil(const Map& alpha, uint32_t rgb);
