#include "Treasure.h"

QImage makeTreasure(const std::vector<Piece>& pieces, float exposure, int size) {
    Relief relief(size, size, 4);
    const float scale = size / 112.0f, grown = float(size) / treasure;
    QTransform place = QTransform().translate(6 * scale, 4 * scale).scale(scale, scale);
    QPainterPath all;
    all.setFillRule(Qt::WindingFill);
    for (const Piece& piece : pieces) {
        Rise r = piece.rise;
        relief.lay(relief.cover(place.map(piece.path)),
                   {r.thickness * scale, r.dome * scale, r.bevel * scale, r.bevelHeight * scale, r.follow},
                   piece.material);
        all = all.united(piece.path);
    }
    QImage face = relief.lit(
        {.exposure = exposure, .shadow = 0.45f, .reach = 20, .crease = 0.5f, .sparkle = 1.3f, .grain = 0});
    Map body = relief.cover(place.map(all)).resized(size, size), soft = body.blurred(4 * grown),
        under(size, size);
    under.each(
        [&](float, int x, int y) { return 0.55f * soft.near(x - int(2 * grown), y - int(6 * grown)); });
    QImage result(size, size, QImage::Format_ARGB32_Premultiplied);
    result.fill(Qt::transparent);
    QPainter painter(&result);
    painter.drawImage(0, 0, stencil(under, 0x06091a));
    painter.drawImage(0, 0, face);
    return result;
}
