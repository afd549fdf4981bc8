#include "Cities.h"

#include "Art.h"
#include "BoardParts.h"
#include "records/BetRoomItemList.h"

using namespace city;

namespace {

QImage makeCard(const CityDesign& sight) {
    Scenery s(imageWidth, imageHeight, sight.light);
    sight.drawBackground(s), sight.drawLandmark(s), sight.drawForeground(s);
    return s.render();
}

/// Draws only the landmark of a city, as if burnt into wood.
QImage makeMark(const CityDesign& sight) {
    constexpr int across = 336, high = 240, samples = 3;
    Scenery dark(imageWidth, imageHeight, sight.light), bright(imageWidth, imageHeight, sight.light);
    bright.fill(0xffffff);
    sight.drawLandmark(dark), sight.drawLandmark(bright);
    const float step = (sight.landmarkBottom - sight.landmarkTop) / (high * samples);
    FloatImage there(across * samples, high * samples), tone = there;
    there.replaceEach([&](float, int u, int v) {
        float x = sight.landmarkX + (u + 0.5f - across * samples / 2) * step,
              y = sight.landmarkTop + (v + 0.5f) * step;
        if (x < 0 || x >= imageWidth) return 0.0f;
        Vec3 c = dark.colourAt(x, y);
        float part = clamp01(1 - (bright.colourAt(x, y).y - c.y));
        tone.at(u, v) = linearToSrgb(0.3f * c.x + 0.6f * c.y + 0.1f * c.z) / std::max(part, 0.05f);
        return part;
    });
    // Parts that are darker than the average are burnt deeper.
    double sum = 0, all = 0;
    for (int v = 0; v < there.height(); ++v)
        for (int u = 0; u < there.width(); ++u) sum += tone.at(u, v) * there.at(u, v), all += there.at(u, v);
    const float middle = float(sum / all);
    FloatImage burnt = there.replaceEach([&](float part, int u, int v) {
        return part * mix(0.95f, 0.38f, smoothstep(middle * 0.45f, middle * 1.35f, tone.at(u, v)));
    });
    return singleColourImage(burnt.resized(across, high), 0x45200c);
}

} // namespace

// The order is the same as in `BetRoomItemList::BetRoomItems`.
const CityDesign* const sights[] = {&india, &singapore, &france, &london, &usa};
static_assert(std::size(sights) == std::size(BetRoomItemList::BetRoomItems), "a city has no images");

Pictures cityPictures() {
    Pictures all;
    for (size_t i = 0; i < std::size(sights); ++i) {
        auto& sight = *sights[i];
        auto name = QString::fromStdString(BetRoomItemList::BetRoomItems[i].fileName());
        all.push_back({"cities/" + name + ".jpg", [&] { return makeCard(sight); }});
        all.push_back({"cities/" + name + "-mark.png", [&] { return makeMark(sight); }});
        auto& cloth = sight.cloth;
        all.push_back({"back/felt-" + name + ".jpg",
                       [&] { return renderTableCloth(cloth.shade, cloth.ground, cloth.pattern); }});
    }
    return all;
}
