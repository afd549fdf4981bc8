#include "Scenery.h"

Scenery::Scenery(int width, int height, const Light& given)
    : w(width * s), h(height * s), light(given), samples(size_t(w) * h) {
    light.sunDirection = normalized(light.sunDirection);
}

Scenery::Mask Scenery::mask(const QPainterPath& path, float spare) const {
    QRectF r = path.boundingRect().adjusted(-spare - 1, -spare - 1, spare + 1, spare + 1);
    int left = std::clamp(int(std::floor(r.left() * s)), 0, w),
        top = std::clamp(int(std::floor(r.top() * s)), 0, h);
    int right = std::clamp(int(std::ceil(r.right() * s)), left, w),
        bottom = std::clamp(int(std::ceil(r.bottom() * s)), top, h);
    if (right == left || bottom == top) return {};
    Mask result{left, top, FloatImage(right - left, bottom - top)};
    QImage image(right - left, bottom - top, QImage::Format_Grayscale8);
    image.fill(0);
    QPainter painter(&image);
    painter.setRenderHint(QPainter::Antialiasing);
    painter.translate(-left, -top);
    painter.scale(s, s);
    painter.fillPath(path, Qt::white);
    painter.end();
    result.map.replaceEach([&](float, int x, int y) { return float(image.constScanLine(y)[x]) / 255; });
    return result;
}

void Scenery::forEachSample(
    const Mask& cover, const std::function<void(Vec3& to, float part, int x, int y, int u, int v)>& work) {
    parallelFor(cover.map.height(), [&](int v) {
        for (int u = 0; u < cover.map.width(); ++u)
            if (float part = cover.map.at(u, v); part > 0) {
                int x = cover.left + u, y = cover.top + v;
                work(samples[size_t(y) * w + x], part, x, y, u, v);
            }
    });
}

Vec3 Scenery::shade(Vec3 matter, Vec3 normal) const {
    float direct = std::max(0.0f, dot(normal, light.sunDirection));
    return matter *
           (light.sunlight * direct + mix(light.groundLight, light.skylight, 0.5f + 0.5f * normal.y));
}

Vec3 Scenery::colourAt(float x, float y) const {
    return samples[size_t(std::clamp(int(y * s), 0, h - 1)) * w + std::clamp(int(x * s), 0, w - 1)];
}

void Scenery::fill(const Texture& texture, const Opacity& part) {
    QPainterPath all;
    all.addRect(0, 0, w / s, h / s);
    paint(
        all, texture, part ? part : [](float, float) { return 1.0f; });
}

void Scenery::paint(const QPainterPath& path, const Texture& texture, float strength, float blur) {
    paint(
        path, texture, [strength](float, float) { return strength; }, blur);
}

void Scenery::paint(const QPainterPath& path, const Texture& texture, const Opacity& part, float blur) {
    Mask c = mask(path, 3 * blur);
    if (blur > 0) c.map = c.map.blurred(blur * s);
    forEachSample(c, [&](Vec3& to, float covered, int x, int y, int, int) {
        float px = (x + 0.5f) / s, py = (y + 0.5f) / s;
        to = mix(to, texture.at(px, py), clamp01(covered * part(px, py)));
    });
}

void Scenery::paintWall(const QPainterPath& path, const Texture& texture, Vec3 normal) {
    normal = normalized(normal);
    paint(path, [&](float x, float y) { return shade(texture.at(x, y), normal); });
}

void Scenery::paintRound(const QPainterPath& path, const Texture& texture) {
    Mask c = mask(path);
    const int rows = c.map.height(), columns = c.map.width();
    std::vector<float> middle(rows, columns / 2.0f), reach(rows, 0);
    for (int v = 0; v < rows; ++v) {
        int first = columns, last = -1;
        for (int u = 0; u < columns; ++u)
            if (c.map.at(u, v) > 0.3f) first = std::min(first, u), last = u;
        if (last >= first) middle[v] = (first + last + 1) / 2.0f, reach[v] = (last - first + 1) / 2.0f;
    }
    forEachSample(c, [&](Vec3& to, float covered, int x, int y, int u, int v) {
        int above = std::max(0, v - 2), below = std::min(rows - 1, v + 2);
        float side = std::clamp((u + 0.5f - middle[v]) / std::max(reach[v], 0.5f), -1.0f, 1.0f);
        float slope = (reach[below] - reach[above]) / float(std::max(1, below - above));
        Vec3 n = normalized({side, std::clamp(slope, -1.5f, 1.5f), std::sqrt(1 - side * side)});
        to = mix(to, shade(texture.at((x + 0.5f) / s, (y + 0.5f) / s), n), covered);
    });
}

void Scenery::paintBeveled(const QPainterPath& path, const Texture& texture, float soft) {
    Mask c = mask(path, 1);
    FloatImage height = c.map.blurred(soft * s / 2);
    float steep = soft * s * 1.1f;
    forEachSample(c, [&](Vec3& to, float covered, int x, int y, int u, int v) {
        float dx = height.clampedAt(u + 1, v) - height.clampedAt(u - 1, v),
              dy = height.clampedAt(u, v + 1) - height.clampedAt(u, v - 1);
        Vec3 n = normalized({-dx * steep, dy * steep, 0.7f});
        to = mix(to, shade(texture.at((x + 0.5f) / s, (y + 0.5f) / s), n), covered);
    });
}

void Scenery::paintShadow(const QPainterPath& path, float strength, float blur, const QPainterPath& on) {
    Mask c = mask(path, 3 * blur);
    c.map = c.map.blurred(blur * s);
    if (!on.isEmpty()) {
        Mask ground = mask(on);
        c.map.replaceEach([&](float v, int x, int y) {
            int u = x + c.left - ground.left, t = y + c.top - ground.top;
            bool inside = u >= 0 && t >= 0 && u < ground.map.width() && t < ground.map.height();
            return inside ? v * ground.map.at(u, t) : 0;
        });
    }
    forEachSample(c,
                  [&](Vec3& to, float covered, int, int, int, int) { to = to * (1 - strength * covered); });
}

void Scenery::paintGlow(const QPainterPath& path, const Texture& texture, float blur) {
    Mask c = mask(path, 3 * blur);
    c.map = c.map.blurred(blur * s);
    forEachSample(c, [&](Vec3& to, float covered, int x, int y, int, int) {
        to = to + texture.at((x + 0.5f) / s, (y + 0.5f) / s) * covered;
    });
}

void Scenery::paintWater(const QPainterPath& water, float shore, const Texture& deep, const Opacity& clear,
                         float waves) {
    const std::vector<Vec3> above = samples;
    forEachSample(mask(water), [&](Vec3& to, float covered, int x, int y, int, int) {
        float px = (x + 0.5f) / s, py = (y + 0.5f) / s, down = std::max(0.0f, py - shore);
        // Nearer waves look longer and higher.
        float near = 2 + down * 0.09f;
        float swell = layeredNoise(px / (near * 9), 46 * std::log(1 + down * 0.055f), 2, 7) - 0.5f;
        Vec3 sum;
        constexpr int taps = 7;
        for (int i = 0; i < taps; ++i) {
            float away = (i - taps / 2) * near * 0.28f * waves;
            float sx = px + swell * near * 0.9f * waves,
                  sy = shore - down * 0.94f + away + swell * near * 3 * waves;
            int row = std::clamp(int(std::min(sy, shore) * s), 0, h - 1),
                column = std::clamp(int(sx * s), 0, w - 1);
            sum = sum + above[size_t(row) * w + column];
        }
        to = mix(
            to,
            mix(deep.at(px, py), sum * (1.0f / taps), clamp01(clear(px, py) * (1 + swell * 0.5f * waves))),
            covered);
    });
}

QImage Scenery::render(float exposure, float bloom) const {
    FloatImage bright[3];
    for (FloatImage& m : bright) m = FloatImage(w / s, h / s);
    std::vector<Vec3> small(size_t(w / s) * (h / s));
    parallelFor(h / s, [&](int y) {
        for (int x = 0; x < w / s; ++x) {
            Vec3 sum;
            for (int j = 0; j < s; ++j)
                for (int i = 0; i < s; ++i) {
                    Vec3 c = samples[size_t(y * s + j) * w + x * s + i] * exposure;
                    sum = sum + Vec3{std::min(c.x, 4.0f), std::min(c.y, 4.0f), std::min(c.z, 4.0f)};
                }
            sum = sum * (1.0f / (s * s));
            small[size_t(y) * (w / s) + x] = sum;
            float over = smoothstep(0.45f, 1.1f, std::max({sum.x, sum.y, sum.z}));
            bright[0].at(x, y) = sum.x * over, bright[1].at(x, y) = sum.y * over,
                            bright[2].at(x, y) = sum.z * over;
        }
    });
    FloatImage near[3], far[3];
    for (int i = 0; i < 3; ++i) near[i] = bright[i].blurred(5), far[i] = bright[i].blurred(30);
    QImage picture(w / s, h / s, QImage::Format_RGB32);
    parallelFor(h / s, [&](int y) {
        auto* line = reinterpret_cast<QRgb*>(picture.scanLine(y));
        for (int x = 0; x < w / s; ++x) {
            Vec3 c = small[size_t(y) * (w / s) + x];
            c = c + Vec3{near[0].at(x, y), near[1].at(x, y), near[2].at(x, y)} * bloom +
                Vec3{far[0].at(x, y), far[1].at(x, y), far[2].at(x, y)} * bloom;
            auto byte = [&](float v, int k) {
                v = v < 0.6f ? v : 0.6f + 0.4f * (1 - std::exp((0.6f - v) / 0.4f));
                return int(clamp01(linearToSrgb(v) + (randomAt(x, y, k) - 0.5f) * 0.012f) * 255 + 0.5f);
            };
            line[x] = qRgb(byte(c.x, 1), byte(c.y, 1), byte(c.z, 1));
        }
    });
    return picture;
}
