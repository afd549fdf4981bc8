#include "Palette.h"

#include "Relief.h"

#include <array>
#include <unordered_map>

namespace {

// Red, green, blue and opacity, from 0 to 255. The colours are multiplied by the opacity, so that nearly
// invisible pixels have little influence on the palette.
using Colour = std::array<float, 4>;

// A group of similar pixels.
struct ColourGroup {
    std::array<double, 4> sum{}; // `double`, because the sum of many equal pixels is too large for floats
    double count = 0;

    Colour average() const {
        return {float(sum[0] / count), float(sum[1] / count), float(sum[2] / count), float(sum[3] / count)};
    }
    void add(const ColourGroup& other) {
        for (int channel = 0; channel < 4; ++channel) sum[channel] += other.sum[channel];
        count += other.count;
    }
};

Colour premultiplied(QRgb pixel) {
    QRgb p = qPremultiply(pixel);
    return {float(qRed(p)), float(qGreen(p)), float(qBlue(p)), float(qAlpha(p))};
}

// Returns the squared difference. The weights of the channels show how well the eye sees them.
float difference(const Colour& a, const Colour& b) {
    float red = a[0] - b[0], green = a[1] - b[1], blue = a[2] - b[2], opacity = a[3] - b[3];
    return 2 * red * red + 4 * green * green + blue * blue + 3 * opacity * opacity;
}

int nearestIndex(const std::vector<Colour>& palette, const Colour& c) {
    int nearest = 0;
    for (int i = 1; i < int(palette.size()); ++i)
        if (difference(palette[i], c) < difference(palette[nearest], c)) nearest = i;
    return nearest;
}

// Divides the pixels into groups of nearly the same colour. In a group, channels differ by less than 4.
std::vector<ColourGroup> groupPixels(const QImage& image) {
    std::unordered_map<uint32_t, ColourGroup> groups;
    for (int y = 0; y < image.height(); ++y)
        for (int x = 0; x < image.width(); ++x) {
            const Colour c = premultiplied(image.pixel(x, y));
            const uint32_t key = uint32_t(c[0] / 4) << 18 | uint32_t(c[1] / 4) << 12 |
                                 uint32_t(c[2] / 4) << 6 | uint32_t(c[3] / 4);
            groups[key].add({.sum = {c[0], c[1], c[2], c[3]}, .count = 1});
        }
    // Sorted, because the order in an unordered map could differ between two runs.
    std::vector<std::pair<uint32_t, ColourGroup>> sorted(groups.begin(), groups.end());
    std::sort(sorted.begin(), sorted.end(), [](auto& a, auto& b) { return a.first < b.first; });
    std::vector<ColourGroup> result;
    for (auto& [key, group] : sorted) result.push_back(group);
    return result;
}

// Returns a palette of `size` colours for these groups, by the median cut method. All groups begin in one
// box. The box with the largest differences is split in two, until there are `size` boxes. The colours of the
// palette are the averages of the boxes.
std::vector<Colour> medianCut(std::vector<ColourGroup> groups, size_t size) {
    struct Box {
        size_t from, to;  // the groups in this box
        int channel = 0;  // the channel with the largest differences
        float spread = 0; // how large these differences are
    };
    auto makeBox = [&](size_t from, size_t to) {
        Box box{from, to};
        for (int channel = 0; channel < 4; ++channel) {
            double count = 0, sum = 0, squares = 0;
            for (size_t i = from; i < to; ++i) {
                double value = groups[i].average()[channel];
                count += groups[i].count;
                sum += value * groups[i].count;
                squares += value * value * groups[i].count;
            }
            if (float spread = float(squares - sum * sum / count); spread > box.spread)
                box.channel = channel, box.spread = spread;
        }
        return box;
    };

    std::vector<Box> boxes{makeBox(0, groups.size())};
    while (boxes.size() < size) {
        auto widest = std::max_element(boxes.begin(), boxes.end(),
                                       [](auto& a, auto& b) { return a.spread < b.spread; });
        const Box box = *widest;
        if (box.to - box.from < 2 || box.spread <= 0) break;
        std::sort(groups.begin() + box.from, groups.begin() + box.to,
                  [&](const ColourGroup& a, const ColourGroup& b) {
                      return a.average()[box.channel] < b.average()[box.channel];
                  });
        ColourGroup all;
        for (size_t i = box.from; i < box.to; ++i) all.add(groups[i]);
        const double middle = all.sum[box.channel] / all.count;
        size_t cut = box.from + 1;
        while (cut + 1 < box.to && groups[cut].average()[box.channel] < middle) ++cut;
        *widest = makeBox(box.from, cut);
        boxes.push_back(makeBox(cut, box.to));
    }

    std::vector<Colour> palette;
    for (const Box& box : boxes) {
        ColourGroup all;
        for (size_t i = box.from; i < box.to; ++i) all.add(groups[i]);
        palette.push_back(all.average());
    }
    return palette;
}

// Moves each colour of the palette to the average of the pixels that use it. Repeats this, because the pixels
// may then use another colour.
void improvePalette(std::vector<Colour>& palette, const std::vector<ColourGroup>& groups) {
    for (int round = 0; round < 6; ++round) {
        std::vector<int> index(groups.size());
        parallelFor(int(groups.size()),
                    [&](int i) { index[i] = nearestIndex(palette, groups[i].average()); });
        std::vector<ColourGroup> users(palette.size());
        for (size_t i = 0; i < groups.size(); ++i) users[index[i]].add(groups[i]);
        for (size_t i = 0; i < palette.size(); ++i)
            if (users[i].count > 0) palette[i] = users[i].average();
    }
}

} // namespace

QImage reduceColours(const QImage& original) {
    const QImage image = original.convertToFormat(QImage::Format_ARGB32);
    const int width = image.width(), height = image.height();
    const std::vector<ColourGroup> groups = groupPixels(image);
    std::vector<Colour> palette = medianCut(groups, 255);
    improvePalette(palette, groups);
    const uchar transparent = uchar(palette.size());
    palette.push_back({0, 0, 0, 0});

    QImage result(width, height, QImage::Format_Indexed8);
    QList<QRgb> table;
    for (const Colour& c : palette)
        table.push_back(
            qUnpremultiply(qRgba(int(c[0] + 0.5f), int(c[1] + 0.5f), int(c[2] + 0.5f), int(c[3] + 0.5f))));
    result.setColorTable(table);

    // Spreads the colour error of each pixel over its neighbours (error diffusion). The errors of column x
    // are at index x + 1, so that the columns at the edges have neighbours, too.
    std::vector<Colour> errors(width + 2), errorsBelow(width + 2);
    for (int y = 0; y < height; ++y) {
        for (int x = 0; x < width; ++x) {
            Colour wanted = premultiplied(image.pixel(x, y));
            if (wanted[3] == 0) {
                result.scanLine(y)[x] = transparent;
                continue;
            }
            for (int channel = 0; channel < 4; ++channel) wanted[channel] += errors[x + 1][channel];
            const int chosen = nearestIndex(palette, wanted);
            result.scanLine(y)[x] = uchar(chosen);
            for (int channel = 0; channel < 4; ++channel) {
                // Limits the error, and spreads only 80 % of it. This reduces noise.
                float error = std::clamp(wanted[channel] - palette[chosen][channel], -24.0f, 24.0f);
                float part = error * 0.8f / 16;
                errors[x + 2][channel] += part * 7;
                errorsBelow[x][channel] += part * 3;
                errorsBelow[x + 1][channel] += part * 5;
                errorsBelow[x + 2][channel] += part;
            }
        }
        errors.swap(errorsBelow);
        errorsBelow.assign(width + 2, {});
    }
    return result;
}
