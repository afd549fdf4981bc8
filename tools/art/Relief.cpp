#include "Relief.h"

#include <atomic>
#include <thread>

void parallelFor(int count, const std::function<void(int)>& work) {
    constexpr int chunk = 16; // indices that a thread takes at a time
    std::atomic<int> next = 0;
    std::vector<std::jthread> threads;
    for (unsigned i = 0; i < std::max(1u, std::thread::hardware_concurrency()); ++i)
        threads.emplace_back([&] {
            for (int first; (first = next.fetch_add(chunk)) < count;)
                for (int index = first; index < std::min(first + chunk, count); ++index) work(index);
        });
}

// --- Images of numbers

float FloatImage::interpolatedAt(float x, float y) const {
    float left = std::floor(x), top = std::floor(y);
    int ix = int(left), iy = int(top);
    return mix(mix(clampedAt(ix, iy), clampedAt(ix + 1, iy), x - left),
               mix(clampedAt(ix, iy + 1), clampedAt(ix + 1, iy + 1), x - left), y - top);
}

FloatImage& FloatImage::fill(const std::function<float(int, int)>& value) {
    parallelFor(h, [&](int y) {
        for (int x = 0; x < w; ++x) at(x, y) = value(x, y);
    });
    return *this;
}

FloatImage& FloatImage::replaceEach(const std::function<float(float, int, int)>& change) {
    return fill([&](int x, int y) { return change(at(x, y), x, y); });
}

FloatImage FloatImage::operator*(float factor) const {
    FloatImage result(w, h);
    result.fill([&](int x, int y) { return at(x, y) * factor; });
    return result;
}

// Three box blurs look like a Gaussian blur, but their cost doesn't depend on the width of the blur.
FloatImage FloatImage::blurred(float sigma) const {
    if (sigma < 0.3f) return *this;
    FloatImage result = *this;
    // The width of the box is odd, so that a pixel is in its middle.
    int box = std::max(1, int(std::lround(std::sqrt(sigma * sigma * 4 + 1))) / 2 * 2 + 1), half = box / 2;
    for (int pass = 0; pass < 3; ++pass) {
        FloatImage blurredRows(w, h), blurredColumns(w, h);
        // `sum` is the sum of the values in the box. It is updated when the box moves by one pixel.
        parallelFor(h, [&](int y) {
            double sum = 0;
            for (int x = -half; x <= half; ++x) sum += result.clampedAt(x, y);
            for (int x = 0; x < w; ++x) {
                blurredRows.at(x, y) = float(sum / box);
                sum += result.clampedAt(x + half + 1, y) - result.clampedAt(x - half, y);
            }
        });
        parallelFor(w, [&](int x) {
            double sum = 0;
            for (int y = -half; y <= half; ++y) sum += blurredRows.clampedAt(x, y);
            for (int y = 0; y < h; ++y) {
                blurredColumns.at(x, y) = float(sum / box);
                sum += blurredRows.clampedAt(x, y + half + 1) - blurredRows.clampedAt(x, y - half);
            }
        });
        result = std::move(blurredColumns);
    }
    return result;
}

FloatImage FloatImage::resized(int width, int height) const {
    FloatImage result(width, height);
    const float stepX = float(w) / width, stepY = float(h) / height;
    const bool isMuchSmaller = stepX > 1.5f;
    if (!isMuchSmaller)
        return result.fill([&](int x, int y) {
            return interpolatedAt((x + 0.5f) * stepX - 0.5f, (y + 0.5f) * stepY - 0.5f);
        });
    return result.fill([&](int x, int y) { // the average of all pixels that the new pixel covers
        float sum = 0;
        int count = 0;
        for (int v = int(y * stepY); v < std::min(h, int((y + 1) * stepY)); ++v)
            for (int u = int(x * stepX); u < std::min(w, int((x + 1) * stepX)); ++u) sum += at(u, v), ++count;
        return count ? sum / count : 0;
    });
}

// --- Distances to the edge of a shape

namespace {

// Returns the minimum of `values[k] + (i - k)²` over all k, for each index i. If a value is 0 outside a shape
// and infinite inside, this is the squared distance to the shape's edge.
//
// Each k is a parabola, and the result is the lower envelope of all parabolas.
std::vector<float> squaredDistances(const std::vector<float>& values) {
    const int count = int(values.size());
    std::vector<int> lowest(count);      // the parabolas of the envelope, from left to right
    std::vector<float> start(count + 1); // the position where each of them begins to be the lowest
    std::vector<float> result(count);
    int last = 0;
    lowest[0] = 0;
    start[0] = -1e20f;
    start[1] = 1e20f;
    for (int i = 1; i < count; ++i) {
        auto intersection = [&](int k) {
            return ((values[i] + float(i) * i) - (values[k] + float(k) * k)) / (2.0f * (i - k));
        };
        // Removes the parabolas that the new one hides completely.
        while (intersection(lowest[last]) <= start[last]) --last;
        float from = intersection(lowest[last]);
        lowest[++last] = i;
        start[last] = from;
        start[last + 1] = 1e20f;
    }
    int current = 0;
    for (int i = 0; i < count; ++i) {
        while (start[current + 1] < i) ++current;
        int k = lowest[current];
        result[i] = float(i - k) * (i - k) + values[k];
    }
    return result;
}

} // namespace

FloatImage distanceToEdge(const FloatImage& mask) {
    const int w = mask.width(), h = mask.height();
    FloatImage inColumn(w, h), result(w, h);
    parallelFor(w, [&](int x) {
        std::vector<float> column(h);
        for (int y = 0; y < h; ++y) column[y] = mask.at(x, y) < 0.5f ? 0.0f : 1e10f;
        column = squaredDistances(column);
        for (int y = 0; y < h; ++y) inColumn.at(x, y) = column[y];
    });
    parallelFor(h, [&](int y) {
        std::vector<float> row(w);
        for (int x = 0; x < w; ++x) row[x] = inColumn.at(x, y);
        row = squaredDistances(row);
        for (int x = 0; x < w; ++x) result.at(x, y) = std::sqrt(std::min(row[x], 1e9f));
    });
    return result;
}

// --- Light

Vec3 lampDirection() { return normalized({-0.50f, -0.66f, 0.80f}); }

Vec3 environmentLight(Vec3 direction, float gloss, bool lightFromAllSides) {
    const float blur = mix(0.9f, 0.05f, std::sqrt(gloss));
    Vec3 sky = mix(colour(0x241a14), colour(0x8d95a3), smoothstep(-0.4f, 1.0f, direction.z)) * 0.55f;
    if (lightFromAllSides) {
        float ring = smoothstep(0.55f - blur * 0.4f, 0.75f + blur * 0.2f, length(direction.x, direction.y));
        return sky + Vec3{1, 0.97f, 0.92f} * (ring * 0.9f * (1 - blur * 0.6f));
    }
    // Adds the reflection of the lamp, which is a softbox: a rounded rectangle of light.
    const Vec3 lamp = lampDirection(), right = normalized({-lamp.y, lamp.x, 0}), up = cross(lamp, right);
    float besideX = std::abs(dot(direction, right)) - 0.34f, besideY = std::abs(dot(direction, up)) - 0.20f;
    float distanceToLamp =
        length(std::max(besideX, 0.0f), std::max(besideY, 0.0f)) + std::min(std::max(besideX, besideY), 0.0f);
    bool isLampSide = dot(direction, lamp) > 0;
    float lampLight = isLampSide ? 1 - smoothstep(-blur, blur, distanceToLamp) : 0;
    // Adds a weak, cool light on the opposite side, so that dark objects have a visible edge.
    const Vec3 opposite = normalized({0.62f, 0.66f, 0.34f});
    float rimLight = smoothstep(0.92f - blur * 0.8f, 1.0f, dot(direction, opposite));
    return sky + Vec3{1, 0.96f, 0.88f} * (lampLight * mix(0.8f, 3.2f, gloss)) +
           Vec3{0.55f, 0.72f, 1.0f} * (rimLight * 0.75f);
}

// --- Relief

Material mix(const Material& a, const Material& b, float t) {
    return {.colour = mix(a.colour, b.colour, t),
            .gloss = mix(a.gloss, b.gloss, t),
            .metal = mix(a.metal, b.metal, t),
            .glow = mix(a.glow, b.glow, t)};
}

Relief::Relief(int width, int height, int samplesPerPixel)
    : w(width * samplesPerPixel), h(height * samplesPerPixel), scale(samplesPerPixel), heights(w, h),
      alpha(w, h), materials(size_t(w) * h) {}

FloatImage Relief::mask(const std::function<void(QPainter&)>& draw) const {
    QImage image(w, h, QImage::Format_Grayscale8);
    image.fill(Qt::black);
    QPainter painter(&image);
    painter.setRenderHint(QPainter::Antialiasing);
    painter.scale(scale, scale);
    painter.setPen(Qt::NoPen);
    painter.setBrush(Qt::white);
    draw(painter);
    painter.end();
    return FloatImage(w, h).fill([&](int x, int y) { return image.constScanLine(y)[x] / 255.0f; });
}

FloatImage Relief::mask(const QPainterPath& path) const {
    return mask([&](QPainter& painter) { painter.drawPath(path); });
}

// Returns the heights of a pillow with this outline, from 0 to 1. A pillow has the shape of an inflated
// cloth: each point is a little higher than the average of its neighbours. Repeated averaging finds these
// heights. It begins on a coarse grid and refines it, because this is faster.
FloatImage Relief::domeHeights(const FloatImage& mask) const {
    FloatImage cloth;
    for (int width : {32, 64, 128, 256}) {
        const int height = std::max(8, width * h / w);
        const FloatImage inside = mask.resized(width, height);
        cloth = cloth.width() ? cloth.resized(width, height) : FloatImage(width, height);
        const float pressure = 4.0f / (width * width) * 16;
        auto heightAt = [&](int x, int y) {
            bool isOutside = x < 0 || y < 0 || x >= width || y >= height;
            return isOutside ? 0 : cloth.at(x, y);
        };
        // Updates the pixels in the order of a chessboard: first all white fields, then all black fields. So
        // the neighbours of a pixel don't change at the same time.
        for (int round = 0; round < 160; ++round)
            for (int odd = 0; odd < 2; ++odd)
                for (int y = 0; y < height; ++y)
                    for (int x = (y + odd) & 1; x < width; x += 2) {
                        if (inside.at(x, y) < 0.5f) {
                            cloth.at(x, y) = 0;
                            continue;
                        }
                        float average = (heightAt(x - 1, y) + heightAt(x + 1, y) + heightAt(x, y - 1) +
                                         heightAt(x, y + 1)) /
                                        4;
                        float wanted = average + pressure / 4;
                        cloth.at(x, y) += 1.6f * (wanted - cloth.at(x, y)); // more than 1 converges faster
                    }
    }
    float top = 1e-6f;
    for (int y = 0; y < cloth.height(); ++y)
        for (int x = 0; x < cloth.width(); ++x) top = std::max(top, cloth.at(x, y));
    // The square root makes the edge of the pillow steep, as on a ball.
    return cloth.resized(w, h)
        .replaceEach([&](float v, int, int) { return std::sqrt(std::max(v, 0.0f) / top); })
        .blurred(scale * 0.8f);
}

// Returns the smallest rectangle that contains the whole shape.
static QRect boundsOf(const FloatImage& mask) {
    QRect bounds;
    for (int y = 0; y < mask.height(); ++y)
        for (int x = 0; x < mask.width(); ++x)
            if (mask.at(x, y) > 0 && !bounds.contains(x, y)) bounds |= QRect(x, y, 1, 1);
    return bounds;
}

void Relief::addLayer(const FloatImage& mask, const Profile& profile, const MaterialTexture& texture) {
    // Processes only the area round the shape, because most shapes are small. The margin of 8 pixels is wide
    // enough for the blur.
    const QRect bounds = boundsOf(mask);
    if (bounds.isEmpty()) return;
    const int margin = 8 * scale;
    const QRect area = bounds.adjusted(-margin, -margin, margin, margin) & QRect(0, 0, w, h);
    auto cropped = [&](const FloatImage& image) {
        return FloatImage(area.width(), area.height()).fill([&](int x, int y) {
            return image.at(x + area.left(), y + area.top());
        });
    };

    const FloatImage dome = profile.dome != 0 ? domeHeights(mask) : FloatImage();
    const FloatImage edgeDistance = profile.bevel > 0 ? distanceToEdge(cropped(mask)) : FloatImage();
    const FloatImage ground = profile.followsSurface ? cropped(heights).blurred(scale * 1.0f)
                                                     : FloatImage(area.width(), area.height());
    parallelFor(area.height(), [&](int row) {
        for (int column = 0; column < area.width(); ++column) {
            const int x = area.left() + column, y = area.top() + row;
            const float covered = mask.at(x, y);
            if (covered <= 0) continue;
            float height = ground.at(column, row) + profile.thickness * scale;
            if (profile.dome != 0) height += dome.at(x, y) * profile.dome * scale;
            if (profile.bevel > 0) { // the bevel is a quarter of an ellipse
                float t = 1 - clamp01((edgeDistance.at(column, row) - 0.5f) / (profile.bevel * scale));
                height +=
                    (std::sqrt(1 - t * t) - 1) * profile.bevelHeight * scale + profile.bevelHeight * scale;
            }
            heights.at(x, y) = mix(heights.at(x, y), height, covered);

            Material& material = materials[size_t(y) * w + x];
            const Material added = texture((x + 0.5f) / scale, (y + 0.5f) / scale);
            const bool isFirstLayer = alpha.at(x, y) <= 0; // there is no material below to mix with
            material = mix(material, added, isFirstLayer ? 1 : covered);
            alpha.at(x, y) = std::max(alpha.at(x, y), covered);
        }
    });
}

void Relief::addLayer(const FloatImage& mask, const Profile& profile, const Material& material) {
    addLayer(mask, profile, [&](float, float) { return material; });
}

void Relief::paint(const FloatImage& mask, const Material& paint) {
    parallelFor(h, [&](int y) {
        for (int x = 0; x < w; ++x) {
            Material& material = materials[size_t(y) * w + x];
            material = mix(material, paint, mask.at(x, y));
        }
    });
}

void Relief::tint(const FloatImage& mask, Vec3 colour) {
    parallelFor(h, [&](int y) {
        for (int x = 0; x < w; ++x) {
            Vec3& c = materials[size_t(y) * w + x].colour;
            c = mix(c, c * colour, mask.at(x, y));
        }
    });
}

void Relief::setHeights(const std::function<float(float, float)>& height) {
    heights.fill([&](int x, int y) { return height((x + 0.5f) / scale, (y + 0.5f) / scale) * scale; });
}

std::vector<Vec3> Relief::shade(const Lighting& light) const {
    const Vec3 lamp = light.lightFromAllSides ? Vec3{0, 0, 1} : lampDirection();
    const FloatImage surface = heights.blurred(scale * 0.35f);
    const FloatImage surroundings = surface.blurred(light.occlusionWidth * scale);
    const float lampDistance = length(lamp.x, lamp.y) + 1e-6f;
    const float towardsLampX = lamp.x / lampDistance, towardsLampY = lamp.y / lampDistance;

    // Returns how much of the lamp is visible from a sample. Follows the ray to the lamp, and compares the
    // ray's height with the surface below it.
    auto visibleLamp = [&](int x, int y) {
        float visible = 1;
        for (float t = 1.5f * scale; t < light.shadowLength * scale; t *= 1.18f) {
            float obstacle = surface.interpolatedAt(x + towardsLampX * t, y + towardsLampY * t);
            float rayHeight = t * 0.9f * 0.55f; // above the sample
            float aboveRay = obstacle - surface.at(x, y) - rayHeight;
            visible = std::min(visible, 1 - clamp01(aboveRay / (0.18f * t + scale * 0.5f) + 0.15f));
            if (visible <= 0) break;
        }
        return visible;
    };

    std::vector<Vec3> shaded(size_t(w) * h);
    parallelFor(h, [&](int y) {
        for (int x = 0; x < w; ++x) {
            if (alpha.at(x, y) <= 0) continue;
            const Material& m = materials[size_t(y) * w + x];
            const Vec3 normal =
                normalized({(surface.clampedAt(x - 1, y) - surface.clampedAt(x + 1, y)) / 2,
                            (surface.clampedAt(x, y - 1) - surface.clampedAt(x, y + 1)) / 2, 1});

            const bool hasShadows = !light.lightFromAllSides && light.shadow > 0;
            const float lampLight = mix(1.0f, hasShadows ? visibleLamp(x, y) : 1, light.shadow);
            // A sample is in a corner if its surroundings are higher.
            const float cornerDepth =
                (surroundings.at(x, y) - surface.at(x, y)) / (light.occlusionWidth * scale);
            const float openSky = 1 - light.ambientOcclusion * clamp01(cornerDepth * 1.6f);

            float direct = std::max(0.0f, dot(normal, lamp)) * lampLight;
            Vec3 sky =
                mix(Vec3{0.30f, 0.30f, 0.36f}, Vec3{0.50f, 0.49f, 0.48f}, 0.5f - 0.5f * normal.y) * openSky;
            Vec3 diffuse = m.colour * (sky + Vec3{1.0f, 0.95f, 0.86f} * (direct * 0.86f));

            // The viewer looks straight down, so this is the direction of the reflected light.
            Vec3 reflected = {2 * normal.z * normal.x, 2 * normal.z * normal.y, 2 * normal.z * normal.z - 1};
            Vec3 reflectance = mix(Vec3{0.045f, 0.045f, 0.045f}, m.colour, m.metal);
            float grazing = std::pow(1 - normal.z, 5.0f); // steep surfaces reflect more light
            reflectance = reflectance + (Vec3{1, 1, 1} - reflectance) * grazing;
            Vec3 reflection = environmentLight(reflected, m.gloss, light.lightFromAllSides) * reflectance *
                              (light.reflections * mix(0.25f, 1.0f, m.gloss) * mix(openSky, 1.0f, 0.3f) *
                               mix(0.35f, 1.0f, lampLight));
            Vec3 c =
                diffuse * (1 - 0.85f * m.metal) + reflection * mix(1.0f, 1.5f, m.metal) + m.colour * m.glow;
            shaded[size_t(y) * w + x] = c * light.exposure;
        }
    });
    return shaded;
}

QImage Relief::render(const Lighting& light) const {
    const std::vector<Vec3> shaded = shade(light);
    const int width = w / scale, height = h / scale;
    QImage image(width, height, QImage::Format_ARGB32);
    parallelFor(height, [&](int y) {
        auto* line = reinterpret_cast<QRgb*>(image.scanLine(y));
        for (int x = 0; x < width; ++x) {
            // Averages the samples of the pixel. Very bright samples are dimmed first, because they would
            // make edges jagged.
            Vec3 sum;
            float opacity = 0;
            for (int v = y * scale; v < (y + 1) * scale; ++v)
                for (int u = x * scale; u < (x + 1) * scale; ++u) {
                    sum = sum + compressHighlights(shaded[size_t(v) * w + u]) * alpha.at(u, v);
                    opacity += alpha.at(u, v);
                }
            if (opacity <= 0) {
                line[x] = 0;
                continue;
            }
            Vec3 c = sum * (1 / opacity);
            float dither = light.dithering ? (randomAt(x, y, 99) - 0.5f) / 255 : 0;
            line[x] = qRgba(toByte(c.x, dither), toByte(c.y, dither), toByte(c.z, dither),
                            int(opacity / float(scale * scale) * 255 + 0.5f));
        }
    });
    return image;
}

QImage singleColourImage(const FloatImage& alpha, uint32_t rgb) {
    QImage image(alpha.width(), alpha.height(), QImage::Format_ARGB32);
    for (int y = 0; y < alpha.height(); ++y) {
        auto* line = reinterpret_cast<QRgb*>(image.scanLine(y));
        for (int x = 0; x < alpha.width(); ++x)
            line[x] = (rgb & 0xffffff) | uint32_t(clamp01(alpha.at(x, y)) * 255 + 0.5f) << 24;
    }
    return image;
}

QImage withShadow(const QImage& image, const FloatImage& mask, const DropShadow& shadow) {
    const int right = int(shadow.right), down = int(shadow.down);
    const FloatImage blurred = mask.blurred(shadow.blur);
    FloatImage alpha(image.width(), image.height());
    alpha.fill([&](int x, int y) { return shadow.opacity * blurred.clampedAt(x - right, y - down); });
    QImage result = singleColourImage(alpha, shadow.rgb).convertToFormat(QImage::Format_ARGB32_Premultiplied);
    QPainter(&result).drawImage(0, 0, image);
    return result;
}
