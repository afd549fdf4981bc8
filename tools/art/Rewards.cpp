// Draws the images of the rewards page: medals that show coins or gems, and the wheels and gifts beside them.
#include "Art.h"
#include "IconRenderer.h"

#include <QPainter>

namespace {

// A square section of an image from the shop.
struct Cut {
    const char* photo;
    int x, y, size;
};

// Returns a hexagon with rounded corners in a square of 100 x 100. The hexagon stands on one of its corners.
Path hexagon(float radius) {
    constexpr float round = 12;
    Path sharp = star(3, radius - round, radius - round);
    return moved(sharp.united(stroked(sharp, 2 * round)), 50, 50);
}

QImage makeMedal(const Cut& cut) {
    constexpr int size = 288;
    constexpr float outside = 49, inside = 42;
    constexpr float scale = size / 112.0f; // the scale that `renderIcon` uses
    QImage photo =
        drawPicture(shopPictures(), cut.photo)
            .copy(cut.x, cut.y, cut.size, cut.size)
            .scaled(int(100 * scale), int(100 * scale), Qt::IgnoreAspectRatio, Qt::SmoothTransformation);
    Path window = hexagon(inside + 1);
    QImage result = renderIcon({{hexagon(outside), {.bevel = 3}, metal(0xc98a34)}}, {.size = size});
    QPainter painter(&result);
    painter.setRenderHint(QPainter::Antialiasing);
    painter.save();
    painter.translate(6 * scale, 4 * scale);
    painter.setClipPath(QTransform::fromScale(scale, scale).map(window));
    painter.drawImage(0, 0, photo);
    // Draws the shadow that the medal's rim throws on the image inside.
    for (int width = 1; width <= 14; ++width) {
        painter.setPen(QPen(QColor(4, 10, 24, 16), width * scale));
        painter.drawPath(QTransform::fromScale(scale, scale).map(window));
    }
    painter.restore();
    Path rim = hexagon(outside).subtracted(hexagon(inside));
    painter.drawImage(0, 0,
                      renderIcon({{rim, {.bevel = 3.4f, .bevelHeight = 3.4f}, metal(0xf0b34a)}},
                                 {.exposure = 1.05f, .size = size}));
    return result;
}

// Draws a wheel with eight fields in two colours, a golden rim with lamps, and a pointer.
QImage makeWheel(uint32_t one, uint32_t other) {
    constexpr float outside = 46, inside = 38;
    Path fields[2];
    for (int i = 0; i < 8; ++i) {
        Path field(QPointF(50, 50));
        field.arcTo(50 - inside, 50 - inside, 2 * inside, 2 * inside, i * 45 + 22.5, 45);
        field.closeSubpath();
        fields[i % 2].addPath(field);
    }
    Path hand = polygon({{41, 1}, {59, 1}, {50, 22}});
    return renderIcon({{circle(50, 52, outside), {.bevel = 5, .bevelHeight = 5}, metal(0xf0ae3a)},
                       {moved(circle(50, 50, inside), 0, 2), {.thickness = -3}, metal(0x8a5418)},
                       {moved(fields[0], 0, 2), {.bevel = 2, .bevelHeight = 1.6f}, enamel(one)},
                       {moved(fields[1], 0, 2), {.bevel = 2, .bevelHeight = 1.6f}, enamel(other)},
                       {moved(rotatedCopies(circle(42, 0, 2.2f), 16, HalfStep), 50, 52),
                        {.dome = 2},
                        {.colour = colour(0xfff6d0), .gloss = 0.6f, .glow = 0.7f}},
                       {circle(50, 52, 11), {.thickness = 2, .dome = 7}, metal(0xffd36a)},
                       {hand.united(stroked(hand, 5)), {.thickness = 4, .dome = 6}, enamel(0xe8322a)}},
                      {.exposure = 1.05f, .size = 224});
}

QImage makeGift() {
    Path loops = ellipse(35, 18, 15, 9, {.degrees = 28}).united(ellipse(65, 18, 15, 9, {.degrees = -28}));
    Path holes =
        ellipse(34, 17.5f, 7, 3.2f, {.degrees = 28}).united(ellipse(66, 17.5f, 7, 3.2f, {.degrees = -28}));
    Path bow = loops.subtracted(holes).united(circle(50, 25, 7));
    Material ribbon = metal(0xffc648), box1 = enamel(0xd8283a), lid = enamel(0xf04a50);
    return renderIcon(
        {{roundedRect(15, 44, 70, 49, 5), {.bevel = 5, .bevelHeight = 5}, box1},
         {roundedRect(42, 44, 16, 49, 1), {.thickness = 1.5f, .bevel = 2, .bevelHeight = 1}, ribbon},
         {roundedRect(9, 30, 82, 20, 5), {.thickness = 4, .bevel = 4, .bevelHeight = 4}, lid},
         {roundedRect(41, 30, 18, 20, 1), {.thickness = 1.5f, .bevel = 2, .bevelHeight = 1}, ribbon},
         {bow, {.thickness = 3, .bevel = 5, .bevelHeight = 5}, ribbon}},
        {.exposure = 1.05f, .size = 224});
}

} // namespace

Pictures rewardPictures() {
    static constexpr Cut coins[] = {
        {"shop/coins-1.jpg", 66, 212, 268}, {"shop/coins-2.jpg", 130, 140, 290},
        {"shop/coins-1.jpg", 20, 0, 430},   {"shop/coins-2.jpg", 10, 0, 430},
        {"shop/coins-3.jpg", 10, 30, 430},  {"shop/coins-5.jpg", 90, 0, 480},
    };
    static constexpr Cut gems[] = {
        {"shop/gems-1.jpg", 90, 0, 460},
        {"shop/gems-2.jpg", 110, 0, 480},
        {"shop/gems-3.jpg", 90, 0, 480},
        {"shop/gems-4.jpg", 90, 0, 480},
    };
    Pictures all{{"rewards/wheel-daily.png", [] { return makeWheel(0x2f7df0, 0xfff0d2); }},
                 {"rewards/wheel-lucky.png", [] { return makeWheel(0x1fa866, 0xffd24a); }},
                 {"rewards/wheel-bumper.png", [] { return makeWheel(0xd92f6a, 0x6a35c8); }},
                 {"rewards/wheel-hot.png", [] { return makeWheel(0x8a2fd0, 0xffa526); }},
                 {"rewards/bonus.png", makeGift}};
    for (size_t i = 0; i < std::size(coins); ++i)
        all.push_back({QString("rewards/coins-%1.png").arg(i + 1), [i] { return makeMedal(coins[i]); }});
    for (size_t i = 0; i < std::size(gems); ++i)
        all.push_back({QString("rewards/gems-%1.png").arg(i + 1), [i] { return makeMedal(gems[i]); }});
    return all;
}
