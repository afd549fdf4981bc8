// Draws the cards of the game modes on the home page. Each mode has its own colour and object, so that
// players recognise the mode before they read its name.
//
// Each image is 800 pixels wide and 600 high. Cards may hide the lower 240 pixels, and 100 on each side.
#include "Art.h"
#include "Maths.h"
#include "Shapes.h"

#include <QPainter>

namespace {

constexpr int wide = 800, high = 600;

/// A background in one colour, with light in its middle.
struct Stage {
    QImage image{wide, high, QImage::Format_ARGB32};
    QPainter paint{&image};

    Stage(uint32_t light, uint32_t dark) {
        paint.setRenderHints(QPainter::Antialiasing | QPainter::SmoothPixmapTransform);
        QRadialGradient lamp(wide / 2, 190, 540);
        lamp.setColorAt(0, QColor(light));
        lamp.setColorAt(1, QColor(dark));
        paint.fillRect(image.rect(), lamp);
        paint.translate(wide / 2, 190);
        for (int i = 0; i < 16; ++i) {
            QLinearGradient ray(0, 0, 0, -620);
            ray.setColorAt(0, QColor(255, 255, 255, 46));
            ray.setColorAt(1, QColor(255, 255, 255, 0));
            paint.fillPath(polygon({{0, 0}, {-60, -620}, {60, -620}}), ray);
            paint.rotate(360.0 / 16);
        }
        paint.resetTransform();
        paint.translate((wide - 600) / 2, 0);
    }
    /// Draws an object over its soft shadow. `x` and `y` are the middle of the object.
    void put(const QImage& thing, double x, double y, double width, double turn = 0) {
        QImage shadow = thing;
        QPainter dark(&shadow);
        dark.setCompositionMode(QPainter::CompositionMode_SourceIn);
        dark.fillRect(shadow.rect(), QColor(0, 0, 0));
        dark.end();
        double height = width * thing.height() / thing.width();
        QRectF place(-width / 2, -height / 2, width, height);
        for (int i = 0; i < 24; ++i) {
            double a = i * 2.4, r = 2.6 * std::sqrt(i);
            draw(shadow, place, x + 8 + r * std::cos(a), y + 16 + r * std::sin(a), turn, 0.03);
        }
        draw(thing, place, x, y, turn, 1);
    }
    /// Draws a portrait in a metal ring.
    void face(const QImage& portrait, double x, double y, double width, uint32_t ring) {
        QImage coin(300, 300, QImage::Format_ARGB32);
        coin.fill(Qt::transparent);
        QPainter on(&coin);
        on.setRenderHints(QPainter::Antialiasing | QPainter::SmoothPixmapTransform);
        QLinearGradient metal(0, 0, 0, 300);
        metal.setColorAt(0, QColor(ring).lighter(150));
        metal.setColorAt(1, QColor(ring).darker(130));
        on.fillPath(circle(150, 150, 148), metal);
        on.setClipPath(circle(150, 150, 130));
        on.drawImage(QRectF(18, 18, 264, 264), portrait);
        on.end();
        put(coin, x, y, width);
    }

private:
    void draw(const QImage& thing, const QRectF& place, double x, double y, double turn, double opacity) {
        paint.save();
        paint.setOpacity(opacity);
        paint.translate(x, y);
        paint.rotate(turn);
        paint.drawImage(place, thing);
        paint.restore();
    }
};

QImage makeComputer() {
    Stage stage(0x35c3e8, 0x0a3a78);
    stage.put(drawPicture(iconPictures(), "icons/robot.png"), 300, 188, 322);
    return stage.image;
}

/// Draws the card of the levels: a road that leads from star to star, up to the boss.
QImage makeLevels() {
    Stage stage(0x4fd08a, 0x0b4f3c);
    Path road(QPointF(-100, 330));
    road.cubicTo(150, 400, 110, 250, 290, 230);
    road.cubicTo(470, 210, 400, 110, 700, 70);
    stage.paint.fillPath(stroked(road, 96), QColor(0x5a2a14));
    stage.paint.fillPath(stroked(road, 74), QColor(0xe8c48c));
    auto journey = journeyPictures();
    auto token = drawPicture(journey, "map/level-green.png"),
         star = drawPicture(iconPictures(), "icons/star-gold.png");
    struct Step {
        double x, y, size;
    };
    for (auto [x, y, size] : {Step{72, 296, 176}, {262, 216, 176}}) {
        stage.put(token, x, y, size);
        stage.put(star, x, y - size * 0.08, size * 0.54);
    }
    stage.put(drawPicture(journey, "map/level-boss.png"), 470, 138, 212);
    stage.put(drawPicture(iconPictures(), "icons/crown.png"), 470, 118, 138);
    return stage.image;
}

QImage makeFriends() {
    Stage stage(0xff8ab4, 0x7c1650);
    auto faces = avatarPictures();
    stage.face(drawPicture(faces, "avatars/meera.png"), 186, 174, 262, 0xf4c566);
    stage.face(drawPicture(faces, "avatars/leo.png"), 414, 174, 262, 0xf4c566);
    stage.put(drawPicture(giftPictures(), "gifts/thumbs-up.png"), 300, 268, 130);
    return stage.image;
}

QImage makeGoldRoom() {
    Stage stage(0xe0503c, 0x560a18);
    auto icons = iconPictures();
    auto coin = drawPicture(icons, "icons/coin.png");
    for (double x : {108, 492}) stage.put(coin, x, 150, 164);
    stage.put(drawPicture(icons, "icons/cup.png"), 300, 176, 306);
    for (double x : {180, 420}) stage.put(coin, x, 262, 132);
    return stage.image;
}

/// Draws the card for two players: a board with a hand on each side.
QImage makeTwo() {
    Stage stage(0xffb85a, 0x9a3c0c);
    stage.put(drawPicture(collectionPictures(), "board/small.png"), 300, 184, 300);
    auto hand = drawPicture(iconPictures(), "icons/hand.png");
    stage.put(hand, 92, 214, 190, 80);
    stage.put(hand.mirrored(true, false), 508, 158, 190, -80);
    return stage.image;
}

QImage makeTeams() {
    Stage stage(0xa98aff, 0x32167c);
    auto faces = avatarPictures();
    constexpr uint32_t blue = 0x3f8cff, red = 0xff4a4a;
    stage.face(drawPicture(faces, "avatars/fox.png"), 84, 104, 172, blue);
    stage.face(drawPicture(faces, "avatars/tiger.png"), 172, 248, 172, blue);
    stage.face(drawPicture(faces, "avatars/owl.png"), 516, 104, 172, red);
    stage.face(drawPicture(faces, "avatars/panda.png"), 428, 248, 172, red);
    auto letters = versusPictures();
    stage.put(drawPicture(letters, "versus/v.png"), 258, 116, 112);
    stage.put(drawPicture(letters, "versus/s.png"), 344, 116, 112);
    return stage.image;
}

} // namespace

Pictures gameModePictures() {
    return {{"home/computer.jpg", makeComputer}, {"home/levels.jpg", makeLevels},
            {"home/friends.jpg", makeFriends},   {"home/gold-room.jpg", makeGoldRoom},
            {"home/two.jpg", makeTwo},           {"home/teams.jpg", makeTeams}};
}
