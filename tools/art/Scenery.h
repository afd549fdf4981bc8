// Draws landscapes. Shapes are painted on top of each other, from far to near, in the light of one sun.
//
// Lengths are in pixels of the final image. y points down, except in normals.
#pragma once

#include "Relief.h"
#include "Shapes.h"

class Scenery {
public:
    struct Light {
        Vec3 sunDirection;          ///< direction to the sun
        Vec3 sunlight;              ///< colour of the sunlight; can be brighter than 1
        Vec3 skylight, groundLight; ///< light that falls on a shape from above, and from below
    };
    /// A single colour, or a function that returns the colour at a position.
    struct Texture {
        Texture(uint32_t rgb) : Texture(colour(rgb)) {}
        Texture(Vec3 c) : at([c](float, float) { return c; }) {}
        template <class F>
        requires std::is_invocable_r_v<Vec3, F, float, float> Texture(F f) : at(std::move(f)) {}
        std::function<Vec3(float x, float y)> at;
    };
    using Opacity = std::function<float(float x, float y)>;

    Scenery(int width, int height, const Light& light);

    /// Paints the whole image. `part` returns the opacity at each position.
    void fill(const Texture& texture, const Opacity& part = {});
    /// Paints a shape without shading, for lamps, clouds and distant objects.
    void paint(const QPainterPath& path, const Texture& texture, float strength = 1, float blur = 0);
    void paint(const QPainterPath& path, const Texture& texture, const Opacity& part, float blur = 0);
    /// Paints a flat wall that faces in the direction of `normal`.
    void paintWall(const QPainterPath& path, const Texture& texture, Vec3 normal = {0, 0, 1});
    /// Paints a shape that is round when seen from above, such as a dome or a column.
    void paintRound(const QPainterPath& path, const Texture& texture);
    /// Paints a shape with a rounded edge. `soft` is the approximate width of the rounding.
    void paintBeveled(const QPainterPath& path, const Texture& texture, float soft);
    /// Paints a shadow on the shapes below. If `on` isn't empty, the shadow falls only inside `on`.
    void paintShadow(const QPainterPath& path, float strength, float blur, const QPainterPath& on = {});
    void paintGlow(const QPainterPath& path, const Texture& light, float blur);
    /// Paints water below the line `shore`. The water reflects the scenery above, distorted by waves. `clear`
    /// returns the strength of the reflection.
    void paintWater(const QPainterPath& water, float shore, const Texture& deep, const Opacity& clear,
                    float waves);

    Vec3 shade(Vec3 matter, Vec3 normal) const;
    Vec3 colourAt(float x, float y) const;

    /// Returns the finished image. `bloom` is the part of the light that spreads round bright areas.
    QImage render(float exposure = 1, float bloom = 0.12f) const;

private:
    struct Mask {
        int left = 0, top = 0; ///< in samples
        FloatImage map;
    };
    static constexpr int s = 2; ///< samples for each pixel, in each direction
    Mask mask(const QPainterPath& path, float spare = 0) const;
    void forEachSample(const Mask& cover,
                       const std::function<void(Vec3& to, float part, int x, int y, int u, int v)>& work);

    int w, h; // in samples
    Light light;
    std::vector<Vec3> samples;
};
