#include "Cities.h"

#include "Art.h"
#include "BoardParts.h"
#include "records/BetRoomItemList.h"

using namespace city;

namespace {

QImage makeCard(const Sight& sight) {
    Scenery s(wide, tall, sight.light);
    sight.behind(s), sight.landmark(s), sight.before(s);
    return s.finish();
}

/// Draws only the landmark of a city, as if burnt into wood.
QImage makeMark(const Sight& sight) {
    constexpr int across = 336, high = 240, samples = 3;
    Scenery dark(wide, tall, sight.light), bright(wide, tall, sight.light);
    bright.fill(0xffffff);
    sight.landmark(dark), sight.landmark(bright);
    const float step = (sight.foot - sight.top) / (high * samples);
    Map there(across * samples, high * samples), tone = there;
    there.each([&](float, int u, int v) {
        float x = sight.x + (u + 0.5f - across * samples / 2) * step, y = sight.top + (v + 0.5f) * step;
        if (x < 0 || x >= wide) return 0.0f;
        Vec3 c = dark.seen(x, y);
        float part = clamp01(1 - (bright.seen(x, y).y - c.y));
        tone.at(u, v) = toScreen(0.3f * c.x + 0.6f * c.y + 0.1f * c.z) / std::max(part, 0.05f);
        return part;
    });
    // Parts that are darker than the average are burnt deeper.
    double sum = 0, all = 0;
    for (int v = 0; v < there.height(); ++v)
        for (int u = 0; u < there.width(); ++u) sum += tone.at(u, v) * there.at(u, v), all += there.at(u, v);
    const float middle = float(sum / all);
    Map burnt = there.each([&](float part, int u, int v) {
        return part * mix(0.95f, 0.38f, smoothstep(middle * 0.45f, middle * 1.35f, tone.at(u, v)));
    });
    return stencil(burnt.resized(across, high), 0x45200c);
}

} // namespace

// The order is the same as in `BetRoomItemList::BetRoomItems`.
const Sight* const sights[] = {&india, &singapore, &france, &london, &usa};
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
                       [&] { return makeFelt(cloth.shade, cloth.ground, cloth.pattern); }});
    }
    return all;
}
