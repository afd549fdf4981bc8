// Draws the images of the rewards page: medals that show coins or gems, and the wheels and gifts beside them.
// All are drawn in a square of 100 x 100. Its top left corner is the origin, and y points down.
#include "Art.h"
#include "IconRenderer.h"

#include <QPainter>

namespace {

// A square section of an image from the shop, in pixels of this image.
struct Section {
    const char* image;
    int x, y, size;
};

// Returns a hexagon with rounded corners. The hexagon stands on one of its corners.
Path hexagon(float radius) {
    constexpr float cornerRadius = 12;
    const Path sharp = star(3, radius - cornerRadius, radius - cornerRadius);
    return moved(widened(sharp, 2 * cornerRadius), 50, 50);
}

// Draws a hexagonal medal with a section of a shop image inside.
QImage makeMedal(const Section& section) {
    constexpr int size = 288;
    constexpr float outerRadius = 49, innerRadius = 42;

    const Path ground = hexagon(outerRadius);
    QImage medal = renderIcon({{ground, {.bevel = 3}, metal(0xc98a34)}}, {.size = size});
    QPainter painter(&medal);
    painter.setRenderHint(QPainter::Antialiasing);

    constexpr float scale = size / 112.0f; // the same scale and margins as in `renderIcon`
    const int imageSize = int(100 * scale);
    const QImage image = drawPicture(shopPictures(), section.image)
                             .copy(section.x, section.y, section.size, section.size)
                             .scaled(imageSize, imageSize, Qt::IgnoreAspectRatio, Qt::SmoothTransformation);
    // The image reaches a little under the rim, so that there is no gap.
    const Path window = QTransform::fromScale(scale, scale).map(hexagon(innerRadius + 1));
    painter.save();
    painter.translate(6 * scale, 4 * scale);
    painter.setClipPath(window);
    painter.drawImage(0, 0, image);
    // Draws the shadow that the rim throws on the image. Many thin layers give the shadow a soft edge.
    for (int width = 1; width <= 14; ++width) {
        painter.setPen(QPen(QColor(4, 10, 24, 16), width * scale));
        painter.drawPath(window);
    }
    painter.restore();

    const Path rim = hexagon(outerRadius).subtracted(hexagon(innerRadius));
    painter.drawImage(0, 0,
                      renderIcon({{rim, {.bevel = 3.4f, .bevelHeight = 3.4f}, metal(0xf0b34a)}},
                                 {.exposure = 1.05f, .size = size}));
    return medal;
}

struct FieldColours {
    uint32_t even, odd;
};
// Draws a wheel with eight fields in two colours, a golden rim with lamps, and a pointer.
QImage makeWheel(const FieldColours& colours) {
    constexpr float x = 50, y = 52, rimRadius = 46, faceRadius = 38;
    Path evenFields, oddFields;
    for (int i = 0; i < 8; ++i) {
        const float startAngle = i * 45 + 22.5f, sweepAngle = 45;
        Path field(QPointF(x, y));
        field.arcTo(x - faceRadius, y - faceRadius, 2 * faceRadius, 2 * faceRadius, startAngle, sweepAngle);
        field.closeSubpath();
        (i % 2 ? oddFields : evenFields).addPath(field);
    }
    const Path lamps = moved(rotatedCopies(circle(42, 0, 2.2f), 16, HalfStep), x, y);
    const Path hub = circle(x, y, 11), pointer = polygon({{41, 1}, {59, 1}, {50, 22}});
    const Profile raised{.bevel = 2, .bevelHeight = 1.6f};
    return renderIcon({{circle(x, y, rimRadius), {.bevel = 5, .bevelHeight = 5}, metal(0xf0ae3a)},
                       {circle(x, y, faceRadius), {.thickness = -3}, metal(0x8a5418)},
                       {evenFields, raised, enamel(colours.even)},
                       {oddFields, raised, enamel(colours.odd)},
                       {lamps, {.dome = 2}, {.colour = colour(0xfff6d0), .gloss = 0.6f, .glow = 0.7f}},
                       {hub, {.thickness = 2, .dome = 7}, metal(0xffd36a)},
                       {widened(pointer, 5), {.thickness = 4, .dome = 6}, enamel(0xe8322a)}},
                      {.exposure = 1.05f, .size = 224});
}

QImage makeGift() {
    const Path box = roundedRect(15, 44, 70, 49, 5), ribbonOnBox = roundedRect(42, 44, 16, 49, 1);
    const Path lid = roundedRect(9, 30, 82, 20, 5), ribbonOnLid = roundedRect(41, 30, 18, 20, 1);
    const Path loops =
        ellipse(35, 18, 15, 9, {.degrees = 28}).united(ellipse(65, 18, 15, 9, {.degrees = -28}));
    const Path holesInLoops =
        ellipse(34, 17.5f, 7, 3.2f, {.degrees = 28}).united(ellipse(66, 17.5f, 7, 3.2f, {.degrees = -28}));
    const Path knot = circle(50, 25, 7), bow = loops.subtracted(holesInLoops).united(knot);

    const Material gold = metal(0xffc648);
    const Profile flatRibbon{.thickness = 1.5f, .bevel = 2, .bevelHeight = 1};
    return renderIcon({{box, {.bevel = 5, .bevelHeight = 5}, enamel(0xd8283a)},
                       {ribbonOnBox, flatRibbon, gold},
                       {lid, {.thickness = 4, .bevel = 4, .bevelHeight = 4}, enamel(0xf04a50)},
                       {ribbonOnLid, flatRibbon, gold},
                       {bow, {.thickness = 3, .bevel = 5, .bevelHeight = 5}, gold}},
                      {.exposure = 1.05f, .size = 224});
}

} // namespace

Pictures rewardPictures() {
    static constexpr Section coins[] = {
        {.image = "shop/coins-1.jpg", .x = 66, .y = 212, .size = 268},
        {.image = "shop/coins-2.jpg", .x = 130, .y = 140, .size = 290},
        {.image = "shop/coins-1.jpg", .x = 20, .y = 0, .size = 430},
        {.image = "shop/coins-2.jpg", .x = 10, .y = 0, .size = 430},
        {.image = "shop/coins-3.jpg", .x = 10, .y = 30, .size = 430},
        {.image = "shop/coins-5.jpg", .x = 90, .y = 0, .size = 480},
    };
    static constexpr Section gems[] = {
        {.image = "shop/gems-1.jpg", .x = 90, .y = 0, .size = 460},
        {.image = "shop/gems-2.jpg", .x = 110, .y = 0, .size = 480},
        {.image = "shop/gems-3.jpg", .x = 90, .y = 0, .size = 480},
        {.image = "shop/gems-4.jpg", .x = 90, .y = 0, .size = 480},
    };
    Pictures all{{"rewards/wheel-daily.png", [] { return makeWheel({.even = 0x2f7df0, .odd = 0xfff0d2}); }},
                 {"rewards/wheel-lucky.png", [] { return makeWheel({.even = 0x1fa866, .odd = 0xffd24a}); }},
                 {"rewards/wheel-bumper.png", [] { return makeWheel({.even = 0xd92f6a, .odd = 0x6a35c8}); }},
                 {"rewards/wheel-hot.png", [] { return makeWheel({.even = 0x8a2fd0, .odd = 0xffa526}); }},
                 {"rewards/bonus.png", makeGift}};
    int number = 1;
    for (const Section& section : coins)
        all.push_back(
            {QString("rewards/coins-%1.png").arg(number++), [&section] { return makeMedal(section); }});
    number = 1;
    for (const Section& section : gems)
        all.push_back(
            {QString("rewards/gems-%1.png").arg(number++), [&section] { return makeMedal(section); }});
    return all;
}
