/*
 * Pairs each room in `BetRoomItems` with a design and lists three pictures for it: the full city
 * view, a wood-burn mark of its landmark, and the table cloth. The list holds functions, so
 * nothing is drawn until a caller runs them. The view and the mark share the same `drawLandmark`,
 * so a change to a landmark alters both.
 */
#include "Cities.h"

#include "Art.h"
#include "records/BetRoomItemList.h"

using namespace city;

namespace {

QImage makeCityImage(const CityDesign& city) {
    Scenery scenery(imageWidth, imageHeight, city.light);
    city.drawBackground(scenery);
    city.drawLandmark(scenery);
    city.drawForeground(scenery);
    return scenery.render();
}

// The weights must not add up to zero, because the sum is divided by their total.
float weightedAverage(const FloatImage& values, const FloatImage& weights) {
    double sum = 0, totalWeight = 0;
    for (int y = 0; y < values.height(); ++y)
        for (int x = 0; x < values.width(); ++x) {
            sum += values.at(x, y) * weights.at(x, y);
            totalWeight += weights.at(x, y);
        }
    return float(sum / totalWeight);
}

/// Draws only the landmark of a city, as if burnt into wood.
QImage makeBurntLandmark(const CityDesign& city) {
    constexpr int width = 336, height = 240, samplesPerPixel = 3;
    constexpr int columns = width * samplesPerPixel, rows = height * samplesPerPixel;
    // Draws the landmark on black and on white. The difference shows where the landmark is opaque.
    Scenery onBlack(imageWidth, imageHeight, city.light), onWhite(imageWidth, imageHeight, city.light);
    onWhite.fill(0xffffff);
    // Both calls must draw exactly the same thing, since any difference between the two images is
    // taken for transparency.
    city.drawLandmark(onBlack);
    city.drawLandmark(onWhite);

    // The landmark's height fills all 720 rows. If it is 360 pixels high, a sample is 0.5 pixels
    // wide, and the 1008 columns span 504 pixels centred on `landmarkX`.
    const float sampleSize = (city.landmarkBottom - city.landmarkTop) / rows; // in pixels of the city's image
    FloatImage opacity(columns, rows), brightness(columns, rows);
    opacity.fill([&](int column, int row) {
        const float x = city.landmarkX + (column + 0.5f - columns / 2) * sampleSize;
        const float y = city.landmarkTop + (row + 0.5f) * sampleSize;
        const bool isOutside = x < 0 || x >= imageWidth;
        // Brightness is not set here, but the zero opacity gives the sample no weight in the
        // average.
        if (isOutside) return 0.0f;
        const Vec3 c = onBlack.colourAt(x, y);
        // Green of 0.2 on black and 0.5 on white differs by 0.3, so the opacity is 0.7.
        const float opaque = clamp01(1 - (onWhite.colourAt(x, y).y - c.y));
        const float grey = linearToSrgb(0.3f * c.x + 0.6f * c.y + 0.1f * c.z);
        // Black showing through darkens a sample, and the division roughly undoes this. The lower
        // limit avoids dividing by zero.
        brightness.at(column, row) = grey / std::max(opaque, 0.05f);
        return opaque;
    });

    // Parts that are darker than the average are burnt deeper.
    const float average = weightedAverage(brightness, opacity);
    // This overwrites the opacities, so the average that uses them as weights has to be computed
    // first. With an average of 0.4, samples of 0.18 or darker keep 0.95 of their opacity, and
    // those of 0.54 or brighter keep 0.38.
    opacity.replaceEach([&](float opaque, int column, int row) {
        const float relativeBrightness =
            smoothstep(average * 0.45f, average * 1.35f, brightness.at(column, row));
        return opaque * mix(0.95f, 0.38f, relativeBrightness);
    });
    return singleColourImage(opacity.resized(width, height), 0x45200c);
}

} // namespace

// The order is the same as in `BetRoomItemList::BetRoomItems`.
const CityDesign* const cities[] = {&india, &singapore, &france, &london, &usa};
// Compares only the lengths; a wrong order would still compile and give rooms the wrong pictures.
static_assert(std::size(cities) == std::size(BetRoomItemList::BetRoomItems), "a city has no images");

Pictures cityPictures() {
    Pictures all;
    for (size_t i = 0; i < std::size(cities); ++i) {
        const CityDesign& city = *cities[i];
        const QString name = QString::fromStdString(BetRoomItemList::BetRoomItems[i].fileName());
        // The functions run after the loop has ended, so they may use `city`, which refers to a
        // lasting design, but not `name` or `i`.
        all.push_back({"cities/" + name + ".jpg", [&] { return makeCityImage(city); }});
        all.push_back({"cities/" + name + "-mark.png", [&] { return makeBurntLandmark(city); }});
        all.push_back({"back/felt-" + name + ".jpg", [&] { return renderTableCloth(city.cloth); }});
    }
    return all;
}
