#include "Palette.h"

#include "Relief.h"

#include <array>
#include <unordered_map>

namespace {

// Red, green, blue and opacity. The colours are multiplied by the opacity, so that nearly invisible pixels
// have little influence on the palette.
using Colour = std::array<float, 4>;

struct Bin {
    std::array<double, 4> sum{}; // `double`, because the sum of many equal pixels is too large for floats
    double count = 0;
    Colour mean() const {
        return {float(sum[0] / count), float(sum[1] / count), float(sum[2] / count), float(sum[3] / count)};
    }
};

Colour seen(QRgb pixel) {
    QRgb p = qPremultiply(pixel);
    return {float(qRed(p)), float(qGreen(p)), float(qBlue(p)), float(qAlpha(p))};
}

float distance(const Colour& a, const Colour& b) {
    float r = a[0] - b[0], g = a[1] - b[1], blue = a[2] - b[2], o = a[3] - b[3];
    return 2 * r * r + 4 * g * g + blue * blue + 3 * o * o;
}

int nearest(const std::vector<Colour>& palette, const Colour& c) {
    int best = 0;
    for (int i = 1; i < int(palette.size()); ++i)
        if (distance(palette[i], c) < distance(palette[best], c)) best = i;
    return best;
}

// Chooses the palette. The group of colours with the largest differences is split in two, until there are
// `count` groups.
std::vector<Colour> choose(std::vector<Bin> bins, size_t count) {
    struct Box {
        size_t from, to;
        int axis;
        float spread;
    };
    auto measure = [&](size_t from, size_t to) {
        Box box{from, to, 0, 0};
        for (int axis = 0; axis < 4; ++axis) {
            double n = 0, sum = 0, squares = 0;
            for (size_t i = from; i < to; ++i) {
                double v = bins[i].mean()[axis];
                n += bins[i].count, sum += v * bins[i].count, squares += v * v * bins[i].count;
            }
            if (float spread = float(squares - sum * sum / n); spread > box.spread)
                box.axis = axis, box.spread = spread;
        }
        return box;
    };
    std::vector<Box> boxes{measure(0, bins.size())};
    while (boxes.size() < count) {
        auto widest = std::max_element(boxes.begin(), boxes.end(),
                                       [](auto& a, auto& b) { return a.spread < b.spread; });
        Box box = *widest;
        if (box.to - box.from < 2 || box.spread <= 0) break;
        std::sort(bins.begin() + box.from, bins.begin() + box.to,
                  [&](const Bin& a, const Bin& b) { return a.mean()[box.axis] < b.mean()[box.axis]; });
        double n = 0, sum = 0;
        for (size_t i = box.from; i < box.to; ++i) n += bins[i].count, sum += bins[i].sum[box.axis];
        size_t cut = box.from + 1;
        while (cut + 1 < box.to && bins[cut].mean()[box.axis] < sum / n) ++cut;
        *widest = measure(box.from, cut);
        boxes.push_back(measure(cut, box.to));
    }
    std::vector<Colour> palette;
    for (const Box& box : boxes) {
        Bin all;
        for (size_t i = box.from; i < box.to; ++i) {
            for (int k = 0; k < 4; ++k) all.sum[k] += bins[i].sum[k];
            all.count += bins[i].count;
        }
        palette.push_back(all.mean());
    }
    // Moves each colour of the palette to the average of the pixels that use it. Repeats this to improve the
    // palette.
    for (int round = 0; round < 6; ++round) {
        std::vector<int> owner(bins.size());
        parallelFor(int(bins.size()), [&](int i) { owner[i] = nearest(palette, bins[i].mean()); });
        std::vector<Bin> owned(palette.size());
        for (size_t i = 0; i < bins.size(); ++i) {
            for (int k = 0; k < 4; ++k) owned[owner[i]].sum[k] += bins[i].sum[k];
            owned[owner[i]].count += bins[i].count;
        }
        for (size_t i = 0; i < palette.size(); ++i)
            if (owned[i].count > 0) palette[i] = owned[i].mean();
    }
    return palette;
}

} // namespace

QImage reduceColours(const QImage& original) {
    const QImage picture = original.convertToFormat(QImage::Format_ARGB32);
    const int w = picture.width(), h = picture.height();
    std::unordered_map<uint32_t, Bin> found;
    for (int y = 0; y < h; ++y)
        for (int x = 0; x < w; ++x) {
            Colour c = seen(picture.pixel(x, y));
            uint32_t key = uint32_t(c[0] / 4) << 18 | uint32_t(c[1] / 4) << 12 | uint32_t(c[2] / 4) << 6 |
                           uint32_t(c[3] / 4);
            Bin& bin = found[key];
            for (int k = 0; k < 4; ++k) bin.sum[k] += c[k];
            ++bin.count;
        }
    std::vector<std::pair<uint32_t, Bin>> ordered(found.begin(),
                                                  found.end()); // sorted for the same result in each run
    std::sort(ordered.begin(), ordered.end(), [](auto& a, auto& b) { return a.first < b.first; });
    std::vector<Bin> bins;
    for (auto& [key, bin] : ordered) bins.push_back(bin);
    std::vector<Colour> palette = choose(bins, 255);
    palette.push_back({0, 0, 0, 0});

    QImage result(w, h, QImage::Format_Indexed8);
    QList<QRgb> table;
    for (const Colour& c : palette)
        table.push_back(
            qUnpremultiply(qRgba(int(c[0] + 0.5f), int(c[1] + 0.5f), int(c[2] + 0.5f), int(c[3] + 0.5f))));
    result.setColorTable(table);
    // Spreads the colour error of each pixel over its neighbours (error diffusion).
    std::vector<Colour> now(w + 2), next(w + 2);
    for (int y = 0; y < h; ++y) {
        for (int x = 0; x < w; ++x) {
            Colour wanted = seen(picture.pixel(x, y));
            if (wanted[3] == 0) {
                result.scanLine(y)[x] = uchar(palette.size() - 1);
                continue;
            }
            for (int k = 0; k < 4; ++k) wanted[k] += now[x + 1][k];
            int chosen = nearest(palette, wanted);
            result.scanLine(y)[x] = uchar(chosen);
            for (int k = 0; k < 4; ++k) {
                float off = std::clamp(wanted[k] - palette[chosen][k], -24.0f, 24.0f) * 0.8f / 16;
                now[x + 2][k] += off * 7;
                next[x][k] += off * 3;
                next[x + 1][k] += off * 5;
                next[x + 2][k] += off;
            }
        }
        now.swap(next);
        next.assign(w + 2, {});
    }
    return result;
}
