#include "Scenery.h"

#include <array>

Scenery::Scenery(int width, int height, const Light& given)
    : w(width * scale), h(height * scale), light(given), samples(size_t(w) * h) {
    light.sunDirection = normalized(light.sunDirection);
}

Scenery::Mask Scenery::mask(const Path& path, float margin) const {
    const QRectF area = path.boundingRect().adjusted(-margin - 1, -margin - 1, margin + 1, margin + 1);
    const int left = std::clamp(int(std::floor(area.left() * scale)), 0, w),
              top = std::clamp(int(std::floor(area.top() * scale)), 0, h),
              right = std::clamp(int(std::ceil(area.right() * scale)), left, w),
              bottom = std::clamp(int(std::ceil(area.bottom() * scale)), top, h);
    if (right == left || bottom == top) return {}; // the shape is outside the image
    QImage image(right - left, bottom - top, QImage::Format_Grayscale8);
    image.fill(0);
    QPainter painter(&image);
    painter.setRenderHint(QPainter::Antialiasing);
    painter.translate(-left, -top);
    painter.scale(scale, scale);
    painter.fillPath(path, Qt::white);
    painter.end();
    FloatImage coverage(image.width(), image.height());
    coverage.fill([&](int x, int y) { return float(image.constScanLine(y)[x]) / 255; });
    return {left, top, std::move(coverage)};
}

Scenery::Mask Scenery::blurredMask(const Path& path, float blur) const {
    Mask result = mask(path, 3 * blur);
    result.coverage = result.coverage.blurred(blur * scale);
    return result;
}

void Scenery::forEachSample(const Mask& mask, const std::function<void(const Sample&)>& work) {
    parallelFor(mask.coverage.height(), [&](int row) {
        for (int column = 0; column < mask.coverage.width(); ++column)
            if (float coverage = mask.coverage.at(column, row); coverage > 0) {
                int x = mask.left + column, y = mask.top + row;
                work({.colour = samples[size_t(y) * w + x],
                      .coverage = coverage,
                      .x = (x + 0.5f) / scale,
                      .y = (y + 0.5f) / scale,
                      .column = column,
                      .row = row});
            }
    });
}

Vec3 Scenery::shade(Vec3 surfaceColour, Vec3 normal) const {
    float direct = std::max(0.0f, dot(normal, light.sunDirection));
    Vec3 indirect = mix(light.groundLight, light.skylight, 0.5f + 0.5f * normal.y);
    return surfaceColour * (light.sunlight * direct + indirect);
}

Vec3 Scenery::colourAt(float x, float y) const {
    int column = std::clamp(int(x * scale), 0, w - 1), row = std::clamp(int(y * scale), 0, h - 1);
    return samples[size_t(row) * w + column];
}

void Scenery::fill(const Texture& texture, const Opacity& opacity) {
    paint(rect(0, 0, w / scale, h / scale), texture, opacity);
}

void Scenery::paint(const Path& path, const Texture& texture, const PaintStyle& style) {
    forEachSample(blurredMask(path, style.blur), [&](const Sample& s) {
        s.colour = mix(s.colour, texture(s.x, s.y), clamp01(s.coverage * style.opacity(s.x, s.y)));
    });
}

void Scenery::paintWall(const Path& path, const Texture& texture, Vec3 normal) {
    normal = normalized(normal);
    paint(path, [&](float x, float y) { return shade(texture(x, y), normal); });
}

void Scenery::paintRound(const Path& path, const Texture& texture) {
    const Mask body = mask(path);
    const int rows = body.coverage.height(), columns = body.coverage.width();
    // Each row is a horizontal slice of the body: a circle with this centre and radius.
    std::vector<float> centre(rows, columns / 2.0f), radius(rows, 0);
    for (int row = 0; row < rows; ++row) {
        int first = columns, last = -1;
        for (int column = 0; column < columns; ++column)
            if (body.coverage.at(column, row) > 0.3f) first = std::min(first, column), last = column;
        if (last < first) continue;
        centre[row] = (first + last + 1) / 2.0f;
        radius[row] = (last - first + 1) / 2.0f;
    }
    forEachSample(body, [&](const Sample& s) {
        float side = (s.column + 0.5f - centre[s.row]) / std::max(radius[s.row], 0.5f); // -1 at the left edge
        side = std::clamp(side, -1.0f, 1.0f);
        // Where the body gets wider towards its foot, the surface faces up.
        int above = std::max(0, s.row - 2), below = std::min(rows - 1, s.row + 2);
        float slope = (radius[below] - radius[above]) / float(std::max(1, below - above));
        Vec3 normal = normalized({side, std::clamp(slope, -1.5f, 1.5f), std::sqrt(1 - side * side)});
        s.colour = mix(s.colour, shade(texture(s.x, s.y), normal), s.coverage);
    });
}

void Scenery::paintBeveled(const Path& path, const Texture& texture, float bevelWidth) {
    const Mask body = mask(path, 1);
    const FloatImage height = body.coverage.blurred(bevelWidth * scale / 2);
    const float steepness = bevelWidth * scale * 1.1f;
    forEachSample(body, [&](const Sample& s) {
        float dx = height.clampedAt(s.column + 1, s.row) - height.clampedAt(s.column - 1, s.row),
              dy = height.clampedAt(s.column, s.row + 1) - height.clampedAt(s.column, s.row - 1);
        Vec3 normal = normalized({-dx * steepness, dy * steepness, 0.7f});
        s.colour = mix(s.colour, shade(texture(s.x, s.y), normal), s.coverage);
    });
}

void Scenery::paintShadow(const Path& path, const PaintStyle& style, const Path& clip) {
    Mask shadow = blurredMask(path, style.blur);
    if (!clip.isEmpty()) {
        const Mask allowed = mask(clip);
        shadow.coverage.replaceEach([&](float coverage, int column, int row) {
            int x = column + shadow.left - allowed.left, y = row + shadow.top - allowed.top;
            bool isInside = x >= 0 && y >= 0 && x < allowed.coverage.width() && y < allowed.coverage.height();
            return isInside ? coverage * allowed.coverage.at(x, y) : 0;
        });
    }
    forEachSample(shadow,
                  [&](const Sample& s) { s.colour = s.colour * (1 - style.opacity(s.x, s.y) * s.coverage); });
}

void Scenery::paintGlow(const Path& path, const Texture& light, const PaintStyle& style) {
    forEachSample(blurredMask(path, style.blur), [&](const Sample& s) {
        s.colour = s.colour + light(s.x, s.y) * (s.coverage * style.opacity(s.x, s.y));
    });
}

void Scenery::paintWater(const Path& water, float shoreY, const Texture& waterColour,
                         const Opacity& reflection, float waveHeight) {
    const std::vector<Vec3> scenery = samples; // a copy, because the loop changes `samples`
    forEachSample(mask(water), [&](const Sample& s) {
        const float belowShore = std::max(0.0f, s.y - shoreY);
        const float waveLength = 2 + belowShore * 0.09f; // nearer waves look longer and higher
        const float wave =
            layeredNoise(s.x / (waveLength * 9), 46 * std::log(1 + belowShore * 0.055f), 2, 7) - 0.5f;
        // Averages several points above each other, because small waves blur the reflection vertically.
        constexpr int points = 7;
        Vec3 sum;
        for (int i = 0; i < points; ++i) {
            float offset = (i - points / 2) * waveLength * 0.28f * waveHeight;
            float x = s.x + wave * waveLength * 0.9f * waveHeight,
                  y = shoreY - belowShore * 0.94f + offset + wave * waveLength * 3 * waveHeight;
            int row = std::clamp(int(std::min(y, shoreY) * scale), 0, h - 1),
                column = std::clamp(int(x * scale), 0, w - 1);
            sum = sum + scenery[size_t(row) * w + column];
        }
        float strength = clamp01(reflection(s.x, s.y) * (1 + wave * 0.5f * waveHeight));
        s.colour = mix(s.colour, mix(waterColour(s.x, s.y), sum * (1.0f / points), strength), s.coverage);
    });
}

QImage Scenery::render(float exposure, float bloom) const {
    const int width = w / scale, height = h / scale;
    // Red, green and blue of an image.
    using Channels = std::array<FloatImage, 3>;
    const FloatImage black(width, height);
    Channels image{black, black, black}, brightAreas = image;
    parallelFor(height, [&](int y) {
        for (int x = 0; x < width; ++x) {
            Vec3 sum;
            for (int row = y * scale; row < (y + 1) * scale; ++row)
                for (int column = x * scale; column < (x + 1) * scale; ++column) {
                    Vec3 c = samples[size_t(row) * w + column] * exposure;
                    sum = sum + Vec3{std::min(c.x, 4.0f), std::min(c.y, 4.0f), std::min(c.z, 4.0f)};
                }
            const Vec3 c = sum * (1.0f / (scale * scale));
            const float brightness = smoothstep(0.45f, 1.1f, std::max({c.x, c.y, c.z}));
            image[0].at(x, y) = c.x, image[1].at(x, y) = c.y, image[2].at(x, y) = c.z;
            for (int i = 0; i < 3; ++i) brightAreas[i].at(x, y) = image[i].at(x, y) * brightness;
        }
    });
    Channels narrowBloom, wideBloom;
    for (int i = 0; i < 3; ++i)
        narrowBloom[i] = brightAreas[i].blurred(5), wideBloom[i] = brightAreas[i].blurred(30);
    QImage result(width, height, QImage::Format_RGB32);
    parallelFor(height, [&](int y) {
        auto* line = reinterpret_cast<QRgb*>(result.scanLine(y));
        for (int x = 0; x < width; ++x) {
            const float dither = (randomAt(x, y, 1) - 0.5f) * 0.012f;
            auto byte = [&](int i) {
                float light =
                    image[i].at(x, y) + narrowBloom[i].at(x, y) * bloom + wideBloom[i].at(x, y) * bloom;
                return toByte(compressHighlights(light, 0.6f, 0.4f), dither);
            };
            line[x] = qRgb(byte(0), byte(1), byte(2));
        }
    });
    return result;
}
