#include "Cities.h"

#include "Art.h"
#include "records/BetRoomItemList.h"

using namespace city;

namespace {

QImage makeCard(const CityDesign& city) {
    Scenery scenery(imageWidth, imageHeight, city.light);
    city.drawBackground(scenery);
    city.drawLandmark(scenery);
    city.drawForeground(scenery);
    return scenery.render();
}

/// Draws only the landmark of a city, as if burnt into wood.
QImage makeMark(const CityDesign& city) {
    constexpr int width = 336, height = 240, samplesPerPixel = 3;
    // Draws the landmark on black and on white. The difference shows where the landmark is opaque.
    Scenery onBlack(imageWidth, imageHeight, city.light), onWhite(imageWidth, imageHeight, city.light);
    onWhite.fill(0xffffff);
    city.drawLandmark(onBlack);
    city.drawLandmark(onWhite);

    const float step = (city.landmarkBottom - city.landmarkTop) / (height * samplesPerPixel);
    FloatImage opacity(width * samplesPerPixel, height * samplesPerPixel), brightness = opacity;
    opacity.fill([&](int column, int row) {
        float x = city.landmarkX + (column + 0.5f - width * samplesPerPixel / 2) * step;
        float y = city.landmarkTop + (row + 0.5f) * step;
        if (x < 0 || x >= imageWidth) return 0.0f;
        Vec3 c = onBlack.colourAt(x, y);
        float opaque = clamp01(1 - (onWhite.colourAt(x, y).y - c.y));
        float grey = linearToSrgb(0.3f * c.x + 0.6f * c.y + 0.1f * c.z);
        brightness.at(column, row) = grey / std::max(opaque, 0.05f);
        return opaque;
    });

    // Parts that are darker than the average are burnt deeper.
    double sum = 0, weight = 0;
    for (int row = 0; row < opacity.height(); ++row)
        for (int column = 0; column < opacity.width(); ++column) {
            sum += brightness.at(column, row) * opacity.at(column, row);
            weight += opacity.at(column, row);
        }
    const float average = float(sum / weight);
    opacity.replaceEach([&](float opaque, int column, int row) {
        float isBright = smoothstep(average * 0.45f, average * 1.35f, brightness.at(column, row));
        return opaque * mix(0.95f, 0.38f, isBright);
    });
    return singleColourImage(opacity.resized(width, height), 0x45200c);
}

} // namespace

// The order is the same as in `BetRoomItemList::BetRoomItems`.
const CityDesign* const cities[] = {&india, &singapore, &france, &london, &usa};
static_assert(std::size(cities) == std::size(BetRoomItemList::BetRoomItems), "a city has no images");

Pictures cityPictures() {
    Pictures all;
    for (size_t i = 0; i < std::size(cities); ++i) {
        const CityDesign& city = *cities[i];
        const QString name = QString::fromStdString(BetRoomItemList::BetRoomItems[i].fileName());
        all.push_back({"cities/" + name + ".jpg", [&] { return makeCard(city); }});
        all.push_back({"cities/" + name + "-mark.png", [&] { return makeMark(city); }});
        all.push_back({"back/felt-" + name + ".jpg", [&] { return renderTableCloth(city.cloth); }});
    }
    return all;
}
