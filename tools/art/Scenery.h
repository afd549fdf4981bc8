// Landscapes: shapes laid over each other from far to near, each shaded as a wall, a turned or a swollen body
// in the light of one sun and one sky. What is bright shines beyond its edge, and water mirrors what stands
// above it. Lengths are final pixels; y points down, but a normal's y up.
#pragma once

#include "Relief.h"
#include "Shapes.h"

class Scenery {
public:
    struct Light {
        Vec3 from;        ///< to the sun
        Vec3 sun;         ///< may be brighter than 1
        Vec3 sky, ground; ///< what falls on a shape from above and from below
    };
    /// A colour, or one for each place.
    struct Paint {
        Paint(uint32_t rgb) : Paint(colour(rgb)) {}
        Paint(Vec3 c) : at([c](float, float) { return c; }) {}
        template <class F>
        requires std::is_invocable_r_v<Vec3, F, float, float> Paint(F f) : at(std::move(f)) {}
        std::function<Vec3(float x, float y)> at;
    };
    using Part = std::function<float(float x, float y)>;

    Scenery(int width, int height, const Light& light);

    /// All of the picture; `part` says how much of it at each place.
    void fill(const Paint& paint, const Part& part = {});
    /// In its own light, as lamps, clouds and what is far away.
    void lay(const QPainterPath& path, const Paint& paint, float strength = 1, float blur = 0);
    void lay(const QPainterPath& path, const Paint& paint, const Part& part, float blur = 0);
    /// A flat side that looks along `normal`.
    void wall(const QPainterPath& path, const Paint& paint, Vec3 normal = {0, 0, 1});
    /// Round about an upright axis, as a dome or a column.
    void turned(const QPainterPath& path, const Paint& paint);
    /// Rounded towards its edge, over a width of about `soft`.
    void swollen(const QPainterPath& path, const Paint& paint, float soft);
    /// A shadow on what is there, only within `on` if that isn't empty.
    void shadow(const QPainterPath& path, float strength, float blur, const QPainterPath& on = {});
    void shine(const QPainterPath& path, const Paint& light, float blur);
    /// Water below the line `shore`: it shows what is above, `clear` of it, drawn out by waves.
    void mirror(const QPainterPath& water, float shore, const Paint& deep, const Part& clear, float waves);

    Vec3 lit(Vec3 matter, Vec3 normal) const;
    Vec3 seen(float x, float y) const;

    /// `bloom`: how much of the light spreads.
    QImage finish(float exposure = 1, float bloom = 0.12f) const;

private:
    struct Cover {
        int left = 0, top = 0; ///< samples
        Map map;
    };
    static constexpr int s = 2; ///< samples a side for each pixel
    Cover cover(const QPainterPath& path, float spare = 0) const;
    void each(const Cover& cover,
              const std::function<void(Vec3& to, float part, int x, int y, int u, int v)>& work);

    int w, h; // samples
    Light light;
    std::vector<Vec3> samples;
};
