#include "Scenery.h"

Scenery::Scenery(int width, int height, const Light& given)
    : w(width * s), h(height * s), light(given), samples(size_t(w) * h) {
    light.from = normalized(light.from);
}

Scenery::Cover Scenery::cover(const QPainterPath& path, float spare) const {
    QRectF r = path.boundingRect().adjusted(-spare - 1, -spare - 1, spare + 1, spare + 1);
    int left = std::clamp(int(std::floor(r.left() * s)), 0, w),
        top = std::clamp(int(std::floor(r.top() * s)), 0, h);
    int right = std::clamp(int(std::ceil(r.right() * s)), left, w),
        bottom = std::clamp(int(std::ceil(r.bottom() * s)), top, h);
    if (right == left || bottom == top) return {};
    Cover result{left, top, Map(right - left, bottom - top)};
    QImage image(right - left, bottom - top, QImage::Format_Grayscale8);
    image.fill(0);
    QPainter painter(&image);
    painter.setRenderHint(QPainter::Antialiasing);
    painter.translate(-left, -top);
    painter.scale(s, s);
    painter.fillPath(path, Qt::white);
    painter.end();
    result.map.each([&](float, int x, int y) { return float(image.constScanLine(y)[x]) / 255; });
    return result;
}

void Scenery::each(const Cover& cover,
                   const std::function<void(Vec3& to, float part, int x, int y, int u, int v)>& work) {
    eachRow(cover.map.height(), [&](int v) {
        for (int u = 0; u < cover.map.width(); ++u)
            if (float part = cover.map.at(u, v); part > 0) {
                int x = cover.left + u, y = cover.top + v;
                work(samples[size_t(y) * w + x], part, x, y, u, v);
            }
    });
}

Vec3 Scenery::lit(Vec3 matter, Vec3 normal) const {
    float direct = std::max(0.0f, dot(normal, light.from));
    return matter * (light.sun * direct + mix(light.ground, light.sky, 0.5f + 0.5f * normal.y));
}

Vec3 Scenery::seen(float x, float y) const {
    return samples[size_t(std::clamp(int(y * s), 0, h - 1)) * w + std::clamp(int(x * s), 0, w - 1)];
}

void Scenery::fill(const Paint& paint, const Part& part) {
    QPainterPath all;
    all.addRect(0, 0, w / s, h / s);
    lay(
        all, paint, part ? part : [](float, float) { return 1.0f; });
}

void Scenery::lay(const QPainterPath& path, const Paint& paint, float strength, float blur) {
    lay(
        path, paint, [strength](float, float) { return strength; }, blur);
}

void Scenery::lay(const QPainterPath& path, const Paint& paint, const Part& part, float blur) {
    Cover c = cover(path, 3 * blur);
    if (blur > 0) c.map = c.map.blurred(blur * s);
    each(c, [&](Vec3& to, float covered, int x, int y, int, int) {
        float px = (x + 0.5f) / s, py = (y + 0.5f) / s;
        to = mix(to, paint.at(px, py), clamp01(covered * part(px, py)));
    });
}

void Scenery::wall(const QPainterPath& path, const Paint& paint, Vec3 normal) {
    normal = normalized(normal);
    lay(path, [&](float x, float y) { return lit(paint.at(x, y), normal); });
}

void Scenery::turned(const QPainterPath& path, const Paint& paint) {
    Cover c = cover(path);
    const int rows = c.map.height(), columns = c.map.width();
    std::vector<float> middle(rows, columns / 2.0f), reach(rows, 0);
    for (int v = 0; v < rows; ++v) {
        int first = columns, last = -1;
        for (int u = 0; u < columns; ++u)
            if (c.map.at(u, v) > 0.3f) first = std::min(first, u), last = u;
        if (last >= first) middle[v] = (first + last + 1) / 2.0f, reach[v] = (last - first + 1) / 2.0f;
    }
    each(c, [&](Vec3& to, float covered, int x, int y, int u, int v) {
        int above = std::max(0, v - 2), below = std::min(rows - 1, v + 2);
        float side = std::clamp((u + 0.5f - middle[v]) / std::max(reach[v], 0.5f), -1.0f, 1.0f);
        float slope = (reach[below] - reach[above]) / float(std::max(1, below - above));
        Vec3 n = normalized({side, std::clamp(slope, -1.5f, 1.5f), std::sqrt(1 - side * side)});
        to = mix(to, lit(paint.at((x + 0.5f) / s, (y + 0.5f) / s), n), covered);
    });
}

void Scenery::swollen(const QPainterPath& path, const Paint& paint, float soft) {
    Cover c = cover(path, 1);
    Map height = c.map.blurred(soft * s / 2);
    float steep = soft * s * 1.1f;
    each(c, [&](Vec3& to, float covered, int x, int y, int u, int v) {
        float dx = height.near(u + 1, v) - height.near(u - 1, v),
              dy = height.near(u, v + 1) - height.near(u, v - 1);
        Vec3 n = normalized({-dx * steep, dy * steep, 0.7f});
        to = mix(to, lit(paint.at((x + 0.5f) / s, (y + 0.5f) / s), n), covered);
    });
}

void Scenery::shadow(const QPainterPath& path, float strength, float blur, const QPainterPath& on) {
    Cover c = cover(path, 3 * blur);
    c.map = c.map.blurred(blur * s);
    if (!on.isEmpty()) {
        Cover ground = cover(on);
        c.map.each([&](float v, int x, int y) {
            int u = x + c.left - ground.left, t = y + c.top - ground.top;
            bool inside = u >= 0 && t >= 0 && u < ground.map.width() && t < ground.map.height();
            return inside ? v * ground.map.at(u, t) : 0;
        });
    }
    each(c, [&](Vec3& to, float covered, int, int, int, int) { to = to * (1 - strength * covered); });
}

void Scenery::shine(const QPainterPath& path, const Paint& paint, float blur) {
    Cover c = cover(path, 3 * blur);
    c.map = c.map.blurred(blur * s);
    each(c, [&](Vec3& to, float covered, int x, int y, int, int) {
        to = to + paint.at((x + 0.5f) / s, (y + 0.5f) / s) * covered;
    });
}

void Scenery::mirror(const QPainterPath& water, float shore, const Paint& deep, const Part& clear,
                     float waves) {
    const std::vector<Vec3> above = samples;
    each(cover(water), [&](Vec3& to, float covered, int x, int y, int, int) {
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

QImage Scenery::finish(float exposure, float bloom) const {
    Map bright[3];
    for (Map& m : bright) m = Map(w / s, h / s);
    std::vector<Vec3> small(size_t(w / s) * (h / s));
    eachRow(h / s, [&](int y) {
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
    Map near[3], far[3];
    for (int i = 0; i < 3; ++i) near[i] = bright[i].blurred(5), far[i] = bright[i].blurred(30);
    QImage picture(w / s, h / s, QImage::Format_RGB32);
    eachRow(h / s, [&](int y) {
        auto* line = reinterpret_cast<QRgb*>(picture.scanLine(y));
        for (int x = 0; x < w / s; ++x) {
            Vec3 c = small[size_t(y) * (w / s) + x];
            c = c + Vec3{near[0].at(x, y), near[1].at(x, y), near[2].at(x, y)} * bloom +
                Vec3{far[0].at(x, y), far[1].at(x, y), far[2].at(x, y)} * bloom;
            auto byte = [&](float v, int k) {
                v = v < 0.6f ? v : 0.6f + 0.4f * (1 - std::exp((0.6f - v) / 0.4f));
                return int(clamp01(toScreen(v) + (hash(x, y, k) - 0.5f) * 0.012f) * 255 + 0.5f);
            };
            line[x] = qRgb(byte(c.x, 1), byte(c.y, 1), byte(c.z, 1));
        }
    });
    return picture;
}
