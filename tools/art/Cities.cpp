#include "Cities.h"

#include "Art.h"

using namespace city;

namespace {

QImage makeCard(const Sight& sight) {
    Scenery s(wide, tall, sight.light);
    sight.behind(s), sight.landmark(s), sight.before(s);
    return s.finish();
}

/// The landmark alone, as a hot iron draws it into wood.
QImage makeMark(const Sight& sight) {
    constexpr int high = 240;
    Scenery dark(wide, tall, sight.light), bright(wide, tall, sight.light);
    bright.fill(0xffffff);
    sight.landmark(dark), sight.landmark(bright);
    const QRectF& at = sight.place;
    const float step = float(at.height()) / high / 3;
    Map burnt(int(at.width() / at.height() * high) * 3, high * 3);
    burnt.each([&](float, int u, int v) {
        float x = float(at.left()) + (u + 0.5f) * step, y = float(at.top()) + (v + 0.5f) * step;
        Vec3 c = dark.seen(x, y);
        float there = clamp01(1 - (bright.seen(x, y).y - c.y));
        float tone = toScreen(0.3f * c.x + 0.6f * c.y + 0.1f * c.z) / std::max(there, 0.05f);
        return there * mix(0.95f, 0.25f, smoothstep(0.25f, 0.95f, tone));
    });
    return stencil(burnt.resized(burnt.width() / 3, high), 0x45200c);
}

} // namespace

Pictures cityPictures() {
    Pictures all;
    for (const Sight* sight : {&india, &singapore, &france, &london, &usa}) {
        all.push_back({QString("cities/%1.jpg").arg(sight->name), [sight] { return makeCard(*sight); }});
        all.push_back({QString("cities/%1-mark.png").arg(sight->name), [sight] { return makeMark(*sight); }});
    }
    return all;
}
