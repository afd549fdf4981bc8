// Draws landscapes. Shapes are painted on top of each other, from far to near, in the light of one sun.
//
// Lengths are in pixels of the final image. y points down, except in normals.
#pragma once

#include "Relief.h"
#include "Shapes.h"

/// A single opacity, or a function that returns the opacity at a position. 0 is transparent, and 1 is opaque.
class Opacity {
public:
    Opacity(float value) : opacityAt([value](float, float) { return value; }) {}
    template <class Function>
    requires std::is_invocable_r_v<float, Function, float, float> Opacity(Function opacityAt)
        : opacityAt(std::move(opacityAt)) {}

    float operator()(float x, float y) const { return opacityAt(x, y); }

private:
    std::function<float(float x, float y)> opacityAt;
};

struct PaintStyle {
    Opacity opacity = 1;
    float blur = 0;
};

class Scenery {
public:
    struct Light {
        Vec3 sunDirection;
        Vec3 sunlight;              ///< colour of the sunlight; can be brighter than 1
        Vec3 skylight, groundLight; ///< light that falls on a shape from above, and from below
    };

    Scenery(int width, int height, const Light& light);

    /// Paints the whole image.
    void fill(const Texture& texture, const Opacity& opacity = 1);
    /// Paints a shape without shading, for lamps, clouds and distant objects.
    void paint(const Path& path, const Texture& texture, const PaintStyle& style);
    void paint(const Path& path, const Texture& texture, const Opacity& opacity = 1) {
        paint(path, texture, PaintStyle{.opacity = opacity});
    }
    /// Paints a flat wall that faces in the direction of `normal`.
    void paintWall(const Path& path, const Texture& texture, Vec3 normal = {0, 0, 1});
    /// Paints a shape that is round when seen from above, such as a dome or a column.
    void paintRound(const Path& path, const Texture& texture);
    /// Paints a shape with a rounded edge. `bevelWidth` is the approximate width of the rounding.
    void paintBeveled(const Path& path, const Texture& texture, float bevelWidth);
    /// Paints a shadow on the shapes below. If `clip` isn't empty, the shadow falls only inside `clip`.
    void paintShadow(const Path& path, const PaintStyle& style, const Path& clip = {});
    /// Adds light to the shapes below.
    void paintGlow(const Path& path, const Texture& light, const PaintStyle& style);
    /// Paints water below the line `shoreY`. The water reflects the scenery above, distorted by waves.
    void paintWater(const Path& water, float shoreY, const Texture& waterColour, const Opacity& reflection,
                    float waveHeight);

    /// Returns the colour of a surface in the light of this scenery.
    Vec3 shade(Vec3 surfaceColour, Vec3 normal) const;
    /// Returns what has been painted at a position.
    Vec3 colourAt(float x, float y) const;

    /// Returns the finished image. `bloom` is the part of the light that spreads round bright areas.
    QImage render(float exposure = 1, float bloom = 0.12f) const;

private:
    /// The part of the image that a shape covers.
    struct Mask {
        int left = 0, top = 0; ///< position in the image, in samples
        FloatImage coverage;
    };
    struct Sample {
        Vec3& colour;
        float coverage;  ///< how much of the sample the shape covers, from 0 to 1
        float x, y;      ///< position in the image, in pixels
        int column, row; ///< position in the mask
    };
    static constexpr int scale = 2; ///< samples for each pixel, in each direction

    Mask mask(const Path& path, float margin = 0) const;
    Mask blurredMask(const Path& path, float blur) const;
    /// Calls `work` for each sample that the mask covers.
    void forEachSample(const Mask& mask, const std::function<void(const Sample&)>& work);

    int w, h; // in samples
    Light light;
    std::vector<Vec3> samples;
};
