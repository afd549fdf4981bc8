/*
 * Turns a stack of shapes into one finished picture. The pieces become layers of a single relief
 * in the order given, while their united outline is blurred and shifted into a common shadow,
 * which is painted first so that the relief covers it.
 */
#include "Treasure.h"

QImage renderIcon(const std::vector<Layer>& pieces, float exposure, int size) {
    Relief relief(size, size, 4);
    // The square of 100 units gets margins of 6 units at the sides, 4 above and 8 below. With a
    // size of 224, `scale` is 2 and the square's corner lands on pixel (12, 8).
    const float scale = size / 112.0f, grown = float(size) / iconSize;
    QTransform place = QTransform().translate(6 * scale, 4 * scale).scale(scale, scale);
    QPainterPath all;
    all.setFillRule(Qt::WindingFill);
    for (const Layer& piece : pieces) {
        Profile r = piece.rise;
        relief.addLayer(relief.mask(place.map(piece.path)),
                        {.thickness = r.thickness * scale,
                         .dome = r.dome * scale,
                         .bevel = r.bevel * scale,
                         .bevelHeight = r.bevelHeight * scale,
                         .followsSurface = r.followsSurface},
                        piece.material);
        all = all.united(piece.path);
    }
    QImage face = relief.render({.exposure = exposure,
                                 .shadow = 0.45f,
                                 .shadowLength = 20,
                                 .ambientOcclusion = 0.5f,
                                 .reflections = 1.3f,
                                 .dithering = 0});
    FloatImage body = relief.mask(place.map(all)).resized(size, size), soft = body.blurred(4 * grown),
               under(size, size);
    // Reading up and to the left moves the shadow down and to the right.
    under.replaceEach(
        [&](float, int x, int y) { return 0.55f * soft.clampedAt(x - int(2 * grown), y - int(6 * grown)); });
    QImage result(size, size, QImage::Format_ARGB32_Premultiplied);
    result.fill(Qt::transparent);
    QPainter painter(&result);
    painter.drawImage(0, 0, singleColourImage(under, 0x06091a));
    painter.drawImage(0, 0, face);
    return result;
}
