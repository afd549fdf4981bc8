#include "Rays.h"

float Dice::next() {
    // The steps between samples: fractional parts of the square roots of primes. They spread the samples
    // evenly.
    static constexpr double steps[] = {0.41421356, 0.73205081, 0.23606798, 0.64575131, 0.31662479, 0.60555128,
                                       0.12310563, 0.35889894, 0.79583152, 0.38516481, 0.56776436, 0.08276253,
                                       0.40312424, 0.55743852, 0.85565460, 0.28010989};
    uint32_t v = pixel * 16 + choice;
    v = (v ^ v >> 16) * 0x7feb352du;
    v = (v ^ v >> 15) * 0x846ca68bu;
    v ^= v >> 16;
    double at = v / 4294967296.0 + sample * steps[choice % 16];
    ++choice;
    return float(at - std::floor(at));
}

QImage Photograph::taken(int w, int h, const Lens& lens) const {
    Vec3 ahead = lens.target - lens.eye;
    float focus = std::sqrt(dot(ahead, ahead));
    ahead = normalized(ahead);
    Vec3 right = normalized(cross(ahead, {0, 0, 1})), up = cross(right, ahead);
    QImage picture(w, h, isCutOut() ? QImage::Format_ARGB32 : QImage::Format_RGB32);
    eachRow(h, [&](int y) {
        auto* line = reinterpret_cast<QRgb*>(picture.scanLine(y));
        for (int x = 0; x < w; ++x) {
            Vec3 sum;
            float solid = 0, shadow = 0;
            for (int i = 0; i < lens.samples; ++i) {
                Dice dice{uint32_t(y * w + x), uint32_t(i)};
                float px = (x + dice.next() - w / 2.0f) / w * lens.view;
                float py = (h / 2.0f - y - dice.next()) / w * lens.view;
                Vec3 to = lens.eye + (ahead + right * px + up * py) * focus;
                float a = dice.next() * 2 * float(M_PI), r = std::sqrt(dice.next()) * lens.wide;
                Vec3 from = lens.eye + right * (r * std::cos(a)) + up * (r * std::sin(a));
                Vec3 way = normalized(to - from);
                if (isCutOut())
                    if (float dark = shadowOnly(meet(from, way)); dark >= 0) {
                        // The shadow fades out before the image's edge.
                        float inside = float(std::min({x, y, w - 1 - x, h - 1 - y})) / w;
                        shadow += dark * smoothstep(0, 0.05f, inside);
                        continue;
                    }
                ++solid;
                Vec3 c = seen(from, way, dice);
                auto tame = [](float v) {
                    return v < 0.7f ? v : 0.7f + 0.3f * (1 - std::exp(-(v - 0.7f) / 0.3f));
                };
                sum = sum + Vec3{tame(c.x), tame(c.y), tame(c.z)};
            }
            sum = sum * (1 / std::max(solid + shadow, 1e-3f));
            auto byte = [](float v) { return int(clamp01(toScreen(v)) * 255 + 0.5f); };
            line[x] = qRgba(byte(sum.x), byte(sum.y), byte(sum.z),
                            int((solid + shadow) / lens.samples * 255 + 0.5f));
        }
    });
    return picture;
}

Vec3 Photograph::around(Vec3 n, float wide, Dice& dice) {
    float a = dice.next() * 2 * float(M_PI), z = 2 * dice.next() - 1, r = std::sqrt(1 - z * z);
    return normalized(n + Vec3{r * std::cos(a), r * std::sin(a), z} * wide);
}

Vec3 Photograph::lit(const Hit& hit, Dice& dice) const {
    Vec3 n = hit.normal, from = hit.at + n * 0.002f, lamp = lampDirection();
    Vec3 to = around(normalized({lamp.x, -lamp.y, lamp.z}), 0.17f, dice);
    float direct = std::max(0.0f, dot(n, to));
    if (direct > 0 && meet(from, to, 4).t < 4) direct = 0;
    Vec3 sky{0.30f, 0.31f, 0.37f};
    Vec3 open = around(n, 0.98f, dice);
    if (Hit near = meet(from, open, 0.8f); near.t < 0.8f) sky = near.matter.colour * 0.16f;
    float light = hood(hit.at);
    return hit.matter.colour *
           (sky * mix(0.45f, 0.85f, light) + Vec3{1.10f, 0.97f, 0.78f} * (direct * 1.35f * light));
}

Vec3 Photograph::seen(Vec3 from, Vec3 way, Dice& dice) const {
    Hit hit = meet(from, way);
    if (hit.t >= 1e9f) return colour(0x070d1e);
    const Material& m = hit.matter;
    Vec3 n = hit.normal;
    float facing = std::max(0.0f, -dot(way, n));
    Vec3 mirror = mix(Vec3{0.045f, 0.045f, 0.045f}, m.colour, m.metal);
    mirror = mirror + (Vec3{1, 1, 1} - mirror) * (std::pow(1 - facing, 5.0f) * m.gloss);
    Vec3 r = around(way + n * (2 * facing), 0.20f * (1 - m.gloss) + 0.02f, dice);
    Vec3 shine;
    if (m.gloss > 0.1f) {
        Hit other = meet(hit.at + n * 0.003f, r, 6);
        shine = other.t < 6 ? lit(other, dice) : room({r.x, -r.y, r.z}, m.gloss);
        shine = shine * mirror * mix(0.4f, 1.0f, m.gloss);
    }
    return lit(hit, dice) * (1 - 0.8f * m.metal) + shine;
}
