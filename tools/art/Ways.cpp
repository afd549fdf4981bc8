// Draws the cards of the game modes on the home page. Each mode has its own colour and object, so that
// players recognise the mode before they read its name.
//
// Each image is 800 pixels wide and 600 high. Cards may hide the lower 240 pixels, and 100 on each side.
#include "Art.h"
#include "Maths.h"
#include "Shapes.h"

#include <QPainter>

namespace {

constexpr int imageWidth = 800, imageHeight = 600, sideMargin = 100;

/// Position of an object on a card. The origin is the upper left corner of the part that is always visible.
/// This part is 600 wide and 360 high.
struct Placement {
    double x, y, width; ///< `x` and `y` are the middle of the object
    double degrees = 0; ///< clockwise rotation
};

/// A card with objects in front of a background in one colour. Rays of light start behind the objects.
class Card {
public:
    struct Background {
        uint32_t middle, edge; ///< colours
    };
    explicit Card(const Background& background) {
        painter.setRenderHints(QPainter::Antialiasing | QPainter::SmoothPixmapTransform);
        const int x = imageWidth / 2, y = 190; // middle of the light
        QRadialGradient light(x, y, 540);
        light.setColorAt(0, QColor(background.middle));
        light.setColorAt(1, QColor(background.edge));
        painter.fillRect(image.rect(), light);

        const int rayCount = 16, rayLength = 620;
        QLinearGradient fading(0, 0, 0, -rayLength);
        fading.setColorAt(0, QColor(255, 255, 255, 46));
        fading.setColorAt(1, QColor(255, 255, 255, 0));
        painter.translate(x, y);
        for (int i = 0; i < rayCount; ++i) {
            painter.fillPath(polygon({{0, 0}, {-60, -rayLength}, {60, -rayLength}}), fading);
            painter.rotate(360.0 / rayCount);
        }
        painter.resetTransform();
        painter.translate(sideMargin, 0);
    }

    /// Draws an object over its soft shadow.
    void draw(const QImage& object, const Placement& at) {
        QImage shadow = object;
        QPainter shadowPainter(&shadow);
        shadowPainter.setCompositionMode(QPainter::CompositionMode_SourceIn);
        shadowPainter.fillRect(shadow.rect(), QColor(0, 0, 0));
        shadowPainter.end();
        // Many faint copies along a spiral make the shadow soft.
        for (int i = 0; i < 24; ++i) {
            const double angle = i * 2.4, radius = 2.6 * std::sqrt(i);
            const double x = at.x + 8 + radius * std::cos(angle), y = at.y + 16 + radius * std::sin(angle);
            drawImage(shadow, {.x = x, .y = y, .width = at.width, .degrees = at.degrees}, 0.03);
        }
        drawImage(object, at);
    }

    /// Draws a portrait in a round metal frame.
    void drawPortrait(const QImage& portrait, const Placement& at, uint32_t frameColour) {
        const int size = 300, middle = size / 2;
        QImage framed(size, size, QImage::Format_ARGB32);
        framed.fill(Qt::transparent);
        QPainter framePainter(&framed);
        framePainter.setRenderHints(QPainter::Antialiasing | QPainter::SmoothPixmapTransform);
        QLinearGradient metal(0, 0, 0, size);
        metal.setColorAt(0, QColor(frameColour).lighter(150));
        metal.setColorAt(1, QColor(frameColour).darker(130));
        framePainter.fillPath(circle(middle, middle, 148), metal);
        framePainter.setClipPath(circle(middle, middle, 130));
        framePainter.drawImage(QRectF(18, 18, 264, 264), portrait);
        framePainter.end();
        draw(framed, at);
    }

    QImage image{imageWidth, imageHeight, QImage::Format_ARGB32};
    QPainter painter{&image};

private:
    void drawImage(const QImage& object, const Placement& at, double opacity = 1) {
        const double height = at.width * object.height() / object.width();
        painter.save();
        painter.setOpacity(opacity);
        painter.translate(at.x, at.y);
        painter.rotate(at.degrees);
        painter.drawImage(QRectF(-at.width / 2, -height / 2, at.width, height), object);
        painter.restore();
    }
};

QImage makeComputer() {
    Card card({.middle = 0x35c3e8, .edge = 0x0a3a78});
    card.draw(drawPicture(iconPictures(), "icons/robot.png"), {.x = 300, .y = 188, .width = 322});
    return card.image;
}

/// Draws the card of the levels: a road that leads from star to star, up to the boss.
QImage makeLevels() {
    Card card({.middle = 0x4fd08a, .edge = 0x0b4f3c});
    Path road(QPointF(-100, 330));
    road.cubicTo(150, 400, 110, 250, 290, 230);
    road.cubicTo(470, 210, 400, 110, 700, 70);
    card.painter.fillPath(stroked(road, 96), QColor(0x5a2a14)); // edge of the road
    card.painter.fillPath(stroked(road, 74), QColor(0xe8c48c));

    const Pictures icons = iconPictures(), map = journeyPictures();
    const QImage level = drawPicture(map, "map/level-green.png");
    const QImage star = drawPicture(icons, "icons/star-gold.png");
    for (auto [x, y] : {std::pair{72.0, 296.0}, {262.0, 216.0}}) {
        const double width = 176;
        card.draw(level, {.x = x, .y = y, .width = width});
        card.draw(star, {.x = x, .y = y - width * 0.08, .width = width * 0.54});
    }
    card.draw(drawPicture(map, "map/level-boss.png"), {.x = 470, .y = 138, .width = 212});
    card.draw(drawPicture(icons, "icons/crown.png"), {.x = 470, .y = 118, .width = 138});
    return card.image;
}

QImage makeFriends() {
    Card card({.middle = 0xff8ab4, .edge = 0x7c1650});
    const Pictures avatars = avatarPictures();
    const uint32_t gold = 0xf4c566;
    card.drawPortrait(drawPicture(avatars, "avatars/meera.png"), {.x = 186, .y = 174, .width = 262}, gold);
    card.drawPortrait(drawPicture(avatars, "avatars/leo.png"), {.x = 414, .y = 174, .width = 262}, gold);
    card.draw(drawPicture(giftPictures(), "gifts/thumbs-up.png"), {.x = 300, .y = 268, .width = 130});
    return card.image;
}

QImage makeGoldRoom() {
    Card card({.middle = 0xe0503c, .edge = 0x560a18});
    const Pictures icons = iconPictures();
    const QImage coin = drawPicture(icons, "icons/coin.png");
    card.draw(coin, {.x = 108, .y = 150, .width = 164});
    card.draw(coin, {.x = 492, .y = 150, .width = 164});
    card.draw(drawPicture(icons, "icons/cup.png"), {.x = 300, .y = 176, .width = 306});
    card.draw(coin, {.x = 180, .y = 262, .width = 132});
    card.draw(coin, {.x = 420, .y = 262, .width = 132});
    return card.image;
}

/// Draws the card for two players: a board with a hand on each side.
QImage makeTwo() {
    Card card({.middle = 0xffb85a, .edge = 0x9a3c0c});
    const QImage board = drawPicture(collectionPictures(), "board/small.png");
    const QImage leftHand = drawPicture(iconPictures(), "icons/hand.png");
    const QImage rightHand = leftHand.mirrored(true, false);
    card.draw(board, {.x = 300, .y = 184, .width = 300});
    card.draw(leftHand, {.x = 92, .y = 214, .width = 190, .degrees = 80});
    card.draw(rightHand, {.x = 508, .y = 158, .width = 190, .degrees = -80});
    return card.image;
}

QImage makeTeams() {
    Card card({.middle = 0xa98aff, .edge = 0x32167c});
    const Pictures avatars = avatarPictures();
    const uint32_t blue = 0x3f8cff, red = 0xff4a4a;
    card.drawPortrait(drawPicture(avatars, "avatars/fox.png"), {.x = 84, .y = 104, .width = 172}, blue);
    card.drawPortrait(drawPicture(avatars, "avatars/tiger.png"), {.x = 172, .y = 248, .width = 172}, blue);
    card.drawPortrait(drawPicture(avatars, "avatars/owl.png"), {.x = 516, .y = 104, .width = 172}, red);
    card.drawPortrait(drawPicture(avatars, "avatars/panda.png"), {.x = 428, .y = 248, .width = 172}, red);
    const Pictures letters = versusPictures();
    card.draw(drawPicture(letters, "versus/v.png"), {.x = 258, .y = 116, .width = 112});
    card.draw(drawPicture(letters, "versus/s.png"), {.x = 344, .y = 116, .width = 112});
    return card.image;
}

} // namespace

Pictures gameModePictures() {
    return {{"home/computer.jpg", makeComputer}, {"home/levels.jpg", makeLevels},
            {"home/friends.jpg", makeFriends},   {"home/gold-room.jpg", makeGoldRoom},
            {"home/two.jpg", makeTwo},           {"home/teams.jpg", makeTeams}};
}
