#include "Relief.h"

#include <atomic>
#include <thread>

void parallelFor(int rows, const std::function<void(int)>& work) {
    std::atomic<int> next = 0;
    std::vector<std::jthread> hands;
    for (unsigned i = 0; i < std::max(1u, std::thread::hardware_concurrency()); ++i)
        hands.emplace_back([&] {
            for (int from; (from = next.fetch_add(16)) < rows;)
                for (int row = from; row < std::min(from + 16, rows); ++row) work(row);
        });
}

float FloatImage::interpolatedAt(float x, float y) const {
    float fx = std::floor(x), fy = std::floor(y);
    int ix = int(fx), iy = int(fy);
    return mix(mix(clampedAt(ix, iy), clampedAt(ix + 1, iy), x - fx),
               mix(clampedAt(ix, iy + 1), clampedAt(ix + 1, iy + 1), x - fx), y - fy);
}

FloatImage& FloatImage::replaceEach(const std::function<float(float, int, int)>& change) {
    parallelFor(h, [&](int y) {
        for (int x = 0; x < w; ++x) at(x, y) = change(at(x, y), x, y);
    });
    return *this;
}

// Three box blurs look like a Gaussian blur, but their cost doesn't depend on the width of the blur.
FloatImage FloatImage::blurred(float sigma) const {
    if (sigma < 0.3f) return *this;
    FloatImage result = *this;
    int box = std::max(1, int(std::lround(std::sqrt(sigma * sigma * 4 + 1))) / 2 * 2 + 1), half = box / 2;
    for (int pass = 0; pass < 3; ++pass) {
        FloatImage across(w, h), down(w, h);
        parallelFor(h, [&](int y) {
            double sum = 0;
            for (int x = -half; x <= half; ++x) sum += result.clampedAt(x, y);
            for (int x = 0; x < w; ++x) {
                across.at(x, y) = float(sum / box);
                sum += result.clampedAt(x + half + 1, y) - result.clampedAt(x - half, y);
            }
        });
        parallelFor(w, [&](int x) {
            double sum = 0;
            for (int y = -half; y <= half; ++y) sum += across.clampedAt(x, y);
            for (int y = 0; y < h; ++y) {
                down.at(x, y) = float(sum / box);
                sum += across.clampedAt(x, y + half + 1) - across.clampedAt(x, y - half);
            }
        });
        result = std::move(down);
    }
    return result;
}

FloatImage FloatImage::resized(int width, int height) const {
    FloatImage result(width, height);
    float fx = float(w) / width, fy = float(h) / height;
    bool shrink = fx > 1.5f;
    return result.replaceEach([&](float, int x, int y) {
        if (!shrink) return interpolatedAt((x + 0.5f) * fx - 0.5f, (y + 0.5f) * fy - 0.5f);
        float sum = 0;
        int count = 0;
        for (int v = int(y * fy); v < std::min(h, int((y + 1) * fy)); ++v)
            for (int u = int(x * fx); u < std::min(w, int((x + 1) * fx)); ++u) sum += at(u, v), ++count;
        return count ? sum / count : 0;
    });
}

namespace {

// Computes the squared distance transform of one row or column, as the lower envelope of parabolas.
void distances(const std::vector<float>& f, std::vector<float>& d, std::vector<int>& v,
               std::vector<float>& z) {
    int n = int(f.size()), k = 0;
    v[0] = 0;
    z[0] = -1e20f;
    z[1] = 1e20f;
    for (int q = 1; q < n; ++q) {
        float s;
        while ((s = ((f[q] + float(q) * q) - (f[v[k]] + float(v[k]) * v[k])) / (2.0f * (q - v[k]))) <= z[k])
            --k;
        v[++k] = q;
        z[k] = s;
        z[k + 1] = 1e20f;
    }
    k = 0;
    for (int q = 0; q < n; ++q) {
        while (z[k + 1] < q) ++k;
        d[q] = float(q - v[k]) * (q - v[k]) + f[v[k]];
    }
}

} // namespace

FloatImage distanceToEdge(const FloatImage& cover) {
    int w = cover.width(), h = cover.height();
    FloatImage columns(w, h), result(w, h);
    auto line = [](int n, auto read, auto write) {
        std::vector<float> f(n), d(n), z(n + 1);
        std::vector<int> v(n);
        for (int i = 0; i < n; ++i) f[i] = read(i);
        distances(f, d, v, z);
        for (int i = 0; i < n; ++i) write(i, d[i]);
    };
    parallelFor(w, [&](int x) {
        line(
            h, [&](int y) { return cover.at(x, y) < 0.5f ? 0.0f : 1e10f; },
            [&](int y, float d) { columns.at(x, y) = d; });
    });
    parallelFor(h, [&](int y) {
        line(
            w, [&](int x) { return columns.at(x, y); },
            [&](int x, float d) { result.at(x, y) = std::sqrt(std::min(d, 1e9f)); });
    });
    return result;
}

Vec3 lampDirection() { return normalized({-0.50f, -0.66f, 0.80f}); }

Vec3 environmentLight(Vec3 r, float gloss, float side) {
    float soft = mix(0.9f, 0.05f, std::sqrt(gloss));
    Vec3 sky = mix(colour(0x241a14), colour(0x8d95a3), smoothstep(-0.4f, 1.0f, r.z)) * 0.55f;
    if (side > 0) {
        float ring = smoothstep(0.55f - soft * 0.4f, 0.75f + soft * 0.2f, std::sqrt(r.x * r.x + r.y * r.y));
        return sky + Vec3{1, 0.97f, 0.92f} * (ring * 0.9f * (1 - soft * 0.6f));
    }
    // Adds the reflection of the lamp, which is a softbox: a rounded rectangle of light.
    Vec3 to = lampDirection(), across = normalized({-to.y, to.x, 0});
    Vec3 up = {to.y * across.z - to.z * across.y, to.z * across.x - to.x * across.z,
               to.x * across.y - to.y * across.x};
    float a = std::abs(dot(r, across)) - 0.34f, b = std::abs(dot(r, up)) - 0.20f;
    float outside = std::sqrt(std::max(a, 0.0f) * std::max(a, 0.0f) + std::max(b, 0.0f) * std::max(b, 0.0f)) +
                    std::min(std::max(a, b), 0.0f);
    float key = dot(r, to) > 0 ? 1 - smoothstep(-soft, soft, outside) : 0;
    // Adds a weak, cool light on the opposite side, so that dark objects have a visible edge.
    Vec3 back = normalized({0.62f, 0.66f, 0.34f});
    float rim = smoothstep(0.92f - soft * 0.8f, 1.0f, dot(r, back));
    return sky + Vec3{1, 0.96f, 0.88f} * (key * mix(0.8f, 3.2f, gloss)) +
           Vec3{0.55f, 0.72f, 1.0f} * (rim * 0.75f);
}

Relief::Relief(int width, int height, int scale)
    : w(width * scale), h(height * scale), s(scale), heights(w, h), alpha(w, h), materials(size_t(w) * h) {}

FloatImage Relief::mask(const DrawFunction& paint) const {
    QImage image(w, h, QImage::Format_Grayscale8);
    image.fill(Qt::black);
    QPainter painter(&image);
    painter.setRenderHint(QPainter::Antialiasing);
    painter.scale(s, s);
    painter.setPen(Qt::NoPen);
    painter.setBrush(Qt::white);
    paint(painter);
    painter.end();
    FloatImage result(w, h);
    return result.replaceEach([&](float, int x, int y) { return image.constScanLine(y)[x] / 255.0f; });
}

FloatImage Relief::mask(const QPainterPath& path) const {
    return mask([&](QPainter& p) { p.drawPath(path); });
}

// Returns the heights of a pillow with this outline. Begins on a coarse grid and refines it, because this is
// faster.
FloatImage Relief::domeHeights(const FloatImage& cover) const {
    FloatImage skin;
    for (int size : {32, 64, 128, 256}) {
        int gw = size, gh = std::max(8, size * h / w);
        FloatImage inside = cover.resized(gw, gh);
        skin = skin.width() ? skin.resized(gw, gh) : FloatImage(gw, gh);
        float push = 4.0f / (size * size) * 16;
        for (int round = 0; round < 160; ++round)
            for (int odd = 0; odd < 2; ++odd)
                for (int y = 0; y < gh; ++y)
                    for (int x = (y + odd) & 1; x < gw; x += 2) {
                        if (inside.at(x, y) < 0.5f) {
                            skin.at(x, y) = 0;
                            continue;
                        }
                        auto side = [&](int u, int v) {
                            return u < 0 || v < 0 || u >= gw || v >= gh ? 0 : skin.at(u, v);
                        };
                        float mean = (side(x - 1, y) + side(x + 1, y) + side(x, y - 1) + side(x, y + 1)) / 4 +
                                     push / 4;
                        skin.at(x, y) += 1.6f * (mean - skin.at(x, y));
                    }
    }
    float top = 1e-6f;
    for (int y = 0; y < skin.height(); ++y)
        for (int x = 0; x < skin.width(); ++x) top = std::max(top, skin.at(x, y));
    skin = skin.resized(w, h);
    return skin.replaceEach([&](float v, int, int) { return std::sqrt(std::max(v, 0.0f) / top); })
        .blurred(s * 0.8f);
}

void Relief::addLayer(const FloatImage& cover, const Profile& rise, const MaterialTexture& texture) {
    // Processes only the area round the shape, because most shapes are small. The margin of 8 pixels is wide
    // enough for the blur.
    const int margin = 8 * s;
    int left = w, right = 0, above = h, below = 0;
    for (int y = 0; y < h; ++y)
        for (int x = 0; x < w; ++x)
            if (cover.at(x, y) > 0)
                left = std::min(left, x), right = std::max(right, x), above = std::min(above, y), below = y;
    if (left > right) return;
    left = std::max(left - margin, 0), right = std::min(right + margin + 1, w);
    above = std::max(above - margin, 0), below = std::min(below + margin + 1, h);
    auto part = [&](const FloatImage& whole) {
        return FloatImage(right - left, below - above).replaceEach([&](float, int x, int y) {
            return whole.at(x + left, y + above);
        });
    };

    FloatImage dome = rise.dome != 0 ? domeHeights(cover) : FloatImage();
    FloatImage depth = rise.bevel > 0 ? distanceToEdge(part(cover)) : FloatImage();
    FloatImage ground =
        rise.followsSurface ? part(heights).blurred(s * 1.0f) : FloatImage(right - left, below - above);
    parallelFor(below - above, [&](int row) {
        const int y = row + above;
        for (int x = left; x < right; ++x) {
            float c = cover.at(x, y);
            if (c <= 0) continue;
            float top = ground.at(x - left, row) + rise.thickness * s;
            if (rise.dome != 0) top += dome.at(x, y) * rise.dome * s;
            if (rise.bevel > 0) {
                float t = 1 - clamp01((depth.at(x - left, row) - 0.5f) / (rise.bevel * s));
                top += (std::sqrt(1 - t * t) - 1) * rise.bevelHeight * s + rise.bevelHeight * s;
            }
            heights.at(x, y) = mix(heights.at(x, y), top, c);
            Material m = texture((x + 0.5f) / s, (y + 0.5f) / s);
            Material& old = materials[size_t(y) * w + x];
            float covers = alpha.at(x, y) > 0 ? c : 1;
            old = {.colour = mix(old.colour, m.colour, covers),
                   .gloss = mix(old.gloss, m.gloss, covers),
                   .metal = mix(old.metal, m.metal, covers),
                   .glow = mix(old.glow, m.glow, covers)};
            alpha.at(x, y) = std::max(alpha.at(x, y), c);
        }
    });
}

void Relief::addLayer(const FloatImage& cover, const Profile& rise, const Material& material) {
    addLayer(cover, rise, [&](float, float) { return material; });
}

void Relief::paint(const FloatImage& cover, const Material& m) {
    parallelFor(h, [&](int y) {
        for (int x = 0; x < w; ++x) {
            float c = cover.at(x, y);
            Material& old = materials[size_t(y) * w + x];
            old = {.colour = mix(old.colour, m.colour, c),
                   .gloss = mix(old.gloss, m.gloss, c),
                   .metal = mix(old.metal, m.metal, c),
                   .glow = mix(old.glow, m.glow, c)};
        }
    });
}

void Relief::tint(const FloatImage& cover, Vec3 tint) {
    parallelFor(h, [&](int y) {
        for (int x = 0; x < w; ++x) {
            Vec3& c = materials[size_t(y) * w + x].colour;
            c = mix(c, c * tint, cover.at(x, y));
        }
    });
}

void Relief::setHeights(const std::function<float(float, float, float)>& height) {
    heights.replaceEach(
        [&](float v, int x, int y) { return height((x + 0.5f) / s, (y + 0.5f) / s, v / s) * s; });
}

QImage Relief::render(const Lighting& light) const {
    const Vec3 lamp = light.lightFromAllSides > 0 ? Vec3{0, 0, 1} : lampDirection();
    FloatImage smooth = heights.blurred(s * 0.35f);
    FloatImage wide = smooth.blurred(light.occlusionWidth * s);
    float run = std::sqrt(lamp.x * lamp.x + lamp.y * lamp.y) + 1e-6f;
    float dx = lamp.x / run, dy = lamp.y / run;

    std::vector<Vec3> shaded(size_t(w) * h);
    parallelFor(h, [&](int y) {
        for (int x = 0; x < w; ++x) {
            if (alpha.at(x, y) <= 0) continue;
            const Material& m = materials[size_t(y) * w + x];
            float here = smooth.at(x, y);
            Vec3 n = normalized({(smooth.clampedAt(x - 1, y) - smooth.clampedAt(x + 1, y)) / 2,
                                 (smooth.clampedAt(x, y - 1) - smooth.clampedAt(x, y + 1)) / 2, 1});

            float open = 1; // part of the lamp that is visible from here
            if (light.lightFromAllSides == 0 && light.shadow > 0)
                for (float t = 1.5f * s; t < light.shadowLength * s; t *= 1.18f) {
                    float above =
                        smooth.interpolatedAt(x + dx * t, y + dy * t) - here - t * light.slope * 0.55f;
                    open = std::min(open, 1 - clamp01(above / (0.18f * t + s * 0.5f) + 0.15f));
                    if (open <= 0) break;
                }
            open = mix(1, open, light.shadow);
            float crease = 1 - light.ambientOcclusion *
                                   clamp01((wide.at(x, y) - here) / (light.occlusionWidth * s) * 1.6f);

            float direct = std::max(0.0f, dot(n, lamp)) * open;
            Vec3 sky = mix(Vec3{0.30f, 0.30f, 0.36f}, Vec3{0.50f, 0.49f, 0.48f}, 0.5f - 0.5f * n.y) * crease;
            Vec3 diffuse = m.colour * (sky + Vec3{1.0f, 0.95f, 0.86f} * (direct * 0.86f));

            Vec3 r = {2 * n.z * n.x, 2 * n.z * n.y, 2 * n.z * n.z - 1};
            float edge = std::pow(1 - n.z, 5.0f);
            Vec3 mirror = mix(Vec3{0.045f, 0.045f, 0.045f}, m.colour, m.metal);
            mirror = mirror + (Vec3{1, 1, 1} - mirror) * edge;
            Vec3 gloss = environmentLight(r, m.gloss, light.lightFromAllSides) * mirror *
                         (light.reflections * mix(0.25f, 1.0f, m.gloss) * mix(crease, 1.0f, 0.3f) *
                          mix(0.35f, 1.0f, open));
            Vec3 c = diffuse * (1 - 0.85f * m.metal) + gloss * mix(1.0f, 1.5f, m.metal) + m.colour * m.glow;
            shaded[size_t(y) * w + x] = c * light.exposure;
        }
    });

    // Averages the samples of each pixel. Very bright samples are dimmed first, because they would make edges
    // jagged.
    int fw = w / s, fh = h / s;
    QImage picture(fw, fh, QImage::Format_ARGB32);
    parallelFor(fh, [&](int y) {
        auto* line = reinterpret_cast<QRgb*>(picture.scanLine(y));
        for (int x = 0; x < fw; ++x) {
            Vec3 sum;
            float a = 0;
            for (int v = y * s; v < (y + 1) * s; ++v)
                for (int u = x * s; u < (x + 1) * s; ++u) {
                    Vec3 c = shaded[size_t(v) * w + u];
                    auto tame = [](float value) {
                        return value < 0.7f ? value : 0.7f + 0.3f * (1 - std::exp(-(value - 0.7f) / 0.3f));
                    };
                    sum = sum + Vec3{tame(c.x), tame(c.y), tame(c.z)} * alpha.at(u, v);
                    a += alpha.at(u, v);
                }
            if (a <= 0) {
                line[x] = 0;
                continue;
            }
            sum = sum * (1 / a);
            float grain = light.dithering * (randomAt(x, y, 99) - 0.5f) / 255;
            auto byte = [&](float value) { return int(clamp01(linearToSrgb(value) + grain) * 255 + 0.5f); };
            line[x] = qRgba(byte(sum.x), byte(sum.y), byte(sum.z), int(a / float(s * s) * 255 + 0.5f));
        }
    });
    return picture;
}

QImage singleColourImage(const FloatImage& alpha, uint32_t rgb) {
    QImage picture(alpha.width(), alpha.height(), QImage::Format_ARGB32);
    for (int y = 0; y < alpha.height(); ++y) {
        auto* line = reinterpret_cast<QRgb*>(picture.scanLine(y));
        for (int x = 0; x < alpha.width(); ++x) {
            line[x] = (rgb & 0xffffff) | uint32_t(clamp01(alpha.at(x, y)) * 255 + 0.5f) << 24;
        }
    }
    return picture;
}
