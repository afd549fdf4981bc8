// Draws the frames of portraits: two rings of metal, and ornaments round them. The groove between the rings
// shows the remaining time of a turn. The image is 2 units wide, and the portrait has the radius 0.70.
#include "Art.h"
#include "Relief.h"
#include "Shapes.h"

namespace {

constexpr int size = 320;

struct FrameLook {
    const char* file;
    uint32_t metal, groove;
    void (*adorn)(std::vector<std::pair<Path, Material>>& parts);
};

using Parts = std::vector<std::pair<Path, Material>>;

Material metal(uint32_t rgb) { return {.colour = colour(rgb), .gloss = 0.75f, .metal = 0.6f, .glow = 0.2f}; }
Material stone(uint32_t rgb) { return {.colour = colour(rgb), .gloss = 0.95f, .glow = 0.12f}; }

constexpr uint32_t gold = 0xeebb58, silver = 0xd5deea, bronze = 0xd08a58;

const FrameLook frames[] = {
    {"brass", gold, 0x0b1430, [](Parts&) {}},
    {"silver", silver, 0x0b1430,
     [](Parts& parts) {
         parts.push_back({rotatedCopies(circle(0.905f, 0, 0.022f), 24), metal(0xffffff)});
     }},
    {"ruby", gold, 0x2a0810,
     [](Parts& parts) {
         parts.push_back({rotatedCopies(circle(0.90f, 0, 0.075f), 8), metal(0xffd989)});
         parts.push_back({rotatedCopies(circle(0.90f, 0, 0.052f), 8), stone(0xe0203a)});
     }},
    {"laurel", bronze, 0x08231a,
     [](Parts& parts) {
         Path leaves;
         leaves.setFillRule(Qt::WindingFill);
         for (int side : {-1, 1})
             for (int i = 0; i < 9; ++i) {
                 Path leaf =
                     QTransform().translate(0.90, 0).rotate(side * 62).map(petal(-0.02f, 0.18f, 0.045f));
                 leaves.addPath(QTransform().rotate(90 - side * (12 + i * 16.5f)).map(leaf));
             }
         parts.push_back({leaves, stone(0x2fb36c)});
         parts.push_back({QTransform().translate(0, 0.90).map(circle(0, 0, 0.075f)), metal(0xffd989)});
     }},
    {"lotus", 0xf0b49a, 0x2c0f2c,
     [](Parts& parts) {
         parts.push_back({rotatedCopies(petal(0.84f, 1.0f, 0.075f, 0.4f), 16), stone(0xf08aa8)});
         parts.push_back({rotatedCopies(petal(0.84f, 0.95f, 0.04f, 0.4f), 16, HalfStep), stone(0xffd7e0)});
     }},
    {"royal", gold, 0x120a3c,
     [](Parts& parts) {
         Path crown;
         crown.addPolygon(QPolygonF(QList<QPointF>{{-0.20, -0.865},
                                                   {-0.25, -0.975},
                                                   {-0.12, -0.915},
                                                   {0, -0.98},
                                                   {0.12, -0.915},
                                                   {0.25, -0.975},
                                                   {0.20, -0.865}}));
         crown.closeSubpath();
         parts.push_back(
             {rotatedCopies(star(4, 0.06f, 0.022f).translated(0.90f, 0), 12, HalfStep), metal(0xfff0c4)});
         parts.push_back({crown.united(stroked(crown, 0.03f)), metal(0xffd36a)});
     }},
};

QImage makeFrame(const FrameLook& look) {
    Relief relief(size, size, 4);
    QTransform place = QTransform().translate(size / 2.0, size / 2.0).scale(size / 2.0, size / 2.0);
    auto lay = [&](const Path& path, const Material& m, float height) {
        relief.addLayer(relief.mask(place.map(path)), {.thickness = height, .bevel = 3.5f, .bevelHeight = 3},
                        m);
    };
    Parts parts;
    look.adorn(parts);
    lay(ring(0, 0, 0.80f, 0.22f), {.colour = colour(look.groove), .gloss = 0.6f}, 0);
    lay(ring(0, 0, 0.885f, 0.055f), metal(look.metal), 2);
    lay(ring(0, 0, 0.715f, 0.050f), metal(look.metal), 2);
    for (const auto& [path, material] : parts) lay(path, material, 1.5f);
    return relief.render({.shadow = 0.6f,
                          .shadowLength = 12,
                          .ambientOcclusion = 0.6f,
                          .occlusionWidth = 4,
                          .reflections = 1.2f,
                          .dithering = false});
}

} // namespace

Pictures framePictures() {
    Pictures all;
    for (const FrameLook& look : frames)
        all.push_back({QString("frames/%1.png").arg(look.file), [&look] { return makeFrame(look); }});
    return all;
}
