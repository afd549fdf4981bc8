// Draws an overview of everything that players can collect: collection-sheet ASSETS FILE
#include <QDir>
#include <QFontDatabase>
#include <QGuiApplication>
#include <QImage>
#include <QJsonDocument>
#include <QJsonObject>
#include <QPainter>
#include <QPainterPath>

#include <cmath>
#include <cstdio>

namespace {

constexpr int pageWidth = 2000, margin = 50;

struct Design {
    int id;
    QString name;
};

class Page {
public:
    Page(const QString& assets, int height)
        : art(assets + "/art/"), image(pageWidth, height, QImage::Format_RGB32), painter(&image) {
        painter.setRenderHints(QPainter::Antialiasing | QPainter::SmoothPixmapTransform);
        painter.drawImage(image.rect(), QImage(art + "back/night.jpg"), QRect(0, 200, 1080, 1500));
        int font = QFontDatabase::addApplicationFont(assets + "/fonts/Poppins-SemiBold.ttf");
        family = QFontDatabase::applicationFontFamilies(font).value(0);
    }

    void drawPicture(const QString& file, QPointF middle, double width) {
        QImage picture(art + file);
        if (picture.isNull()) missing << file;
        // Scales the image before it is drawn, because `QPainter` would skip pixels.
        QImage small = picture.convertToFormat(QImage::Format_ARGB32_Premultiplied)
                           .scaledToWidth(int(width + 0.5), Qt::SmoothTransformation);
        painter.drawImage(QPointF(std::round(middle.x() - small.width() / 2.0),
                                  std::round(middle.y() - small.height() / 2.0)),
                          small);
    }
    void drawText(QPointF middle, const QString& text, int size, QColor colour) {
        QFont font(family);
        font.setPixelSize(size);
        painter.setFont(font);
        painter.setPen(colour);
        painter.drawText(QRectF(middle.x() - 400, middle.y() - size, 800, 2 * size), Qt::AlignCenter, text);
    }
    void drawHeading(int y, const QString& words) {
        drawText(QPointF(pageWidth / 2.0, y), words, 38, QColor(0xf2c766));
        painter.setPen(QPen(QColor(0x8a6a34), 2));
        double half = painter.fontMetrics().horizontalAdvance(words) / 2.0 + 30;
        painter.drawLine(QPointF(margin, y), QPointF(pageWidth / 2.0 - half, y));
        painter.drawLine(QPointF(pageWidth / 2.0 + half, y), QPointF(pageWidth - margin, y));
    }

    void drawDisc(const QString& file, QPointF at, double diameter) {
        drawPicture("discs/shadow.png", at, diameter * 1.6);
        drawPicture(file, at, diameter);
    }
    void drawStriker(const QString& name, QPointF at, double diameter) {
        drawDisc("strikers/" + name + ".png", at, diameter);
        drawPicture("strikers/gloss.png", at, diameter);
    }
    // Draws a board. `tokens` is the name of the tokens' design, and `strikerName` is the name of the
    // striker.
    void drawBoard(const QString& name, QPointF at, double width, const QString& tokens,
                   const QString& strikerName) {
        const double unit = width / 6.12; // a board unit: the frame is 6.12 units wide
        const QString folder = name.isEmpty() ? "board/" : "board/" + name + "/",
                      set = tokens.isEmpty() ? "discs/" : "discs/" + tokens + "/";
        drawPicture("board/shadow.png", at, unit * 8);
        drawPicture(folder + "field.jpg", at, unit * 5.6);
        auto on = [&](double x, double y) { return at + QPointF(x * unit, y * unit); }; // from the centre
        for (auto [x, y] : {std::pair{-1.1, -1.2}, {1.95, 0.75}, {0.62, 2.05}, {-2.15, 1.25}})
            drawDisc(set + "black.png", on(x, y), unit * 0.36);
        for (auto [x, y] : {std::pair{1.2, -0.95}, {-2.2, -0.7}, {-0.9, 1.3}, {2.2, -1.6}})
            drawDisc(set + "white.png", on(x, y), unit * 0.36);
        drawDisc(set + "queen.png", on(1.05, 1.0), unit * 0.36);
        drawStriker(strikerName, on(0.35, 1.75), unit * 0.46);
        drawPicture(folder + "frame.png", at, width);
    }

    bool save(const QString& file) {
        painter.end();
        image = image.scaledToWidth(1500, Qt::SmoothTransformation);
        for (const QString& file : missing) std::fprintf(stderr, "missing: %s\n", qPrintable(file));
        // The image is for web pages, so its file must be smaller than half a megabyte. The loop uses the
        // highest quality that is small enough.
        for (int quality = 92; missing.isEmpty() && quality > 50; quality -= 3)
            if (image.save(file, "jpg", quality) && QFileInfo(file).size() < 490'000) return true;
        return false;
    }

private:
    QString art, family;
    QImage image;
    QPainter painter;
    QStringList missing;
};

QString title(QString name) {
    name[0] = name[0].toUpper();
    return name.replace('-', ' ');
}

} // namespace

int main(int argc, char** argv) {
    qputenv("QT_QPA_PLATFORM", "offscreen");
    QGuiApplication app(argc, argv);
    if (argc != 3) return std::puts("collection-sheet ASSETS FILE: draws an overview of all designs"), 2;
    QFile file(QString(argv[1]) + "/art/collection.json");
    if (!file.open(QFile::ReadOnly)) return std::puts("can't open collection.json"), 1;
    const QJsonObject collection = QJsonDocument::fromJson(file.readAll()).object();

    // Groups the designs by kind, without duplicates. In each group, the designs for offline matches come
    // last.
    QMap<QString, QList<Design>> designs;
    for (const char* part : {"assets", "offline"}) {
        const QJsonObject assets = collection[part].toObject();
        QList<int> ids;
        for (const QString& id : assets.keys()) ids << id.toInt();
        auto free = [](int id) { return id >= 73 && id <= 78; }; // free designs are last
        std::sort(ids.begin(), ids.end(),
                  [&](int a, int b) { return std::pair(free(a), a) < std::pair(free(b), b); });
        for (int id : ids) {
            QJsonObject asset = assets[QString::number(id)].toObject();
            QList<Design>& sameKind = designs[asset["kind"].toString()];
            QString name = asset["name"].toString();
            if (std::none_of(sameKind.begin(), sameKind.end(),
                             [&](const Design& look) { return look.name == name; }))
                sameKind << Design{id, name};
        }
    }
    auto titleOf = [](const Design& look) {
        return look.name.isEmpty() ? QString("Classic") : title(look.name);
    };

    Page page(argv[1], 2660);
    int y = 50;
    // Draws all designs of a kind in rows. Calls `draw(look, middle)` for each design.
    auto drawRows = [&](const char* heading, const char* kind, int columns, int height, auto draw) {
        page.drawHeading(y, heading);
        y += 45;
        const QList<Design>& shown = designs[kind];
        for (int i = 0; i < shown.size(); i += columns) {
            int count = std::min<int>(columns, int(shown.size()) - i);
            double step = double(pageWidth - 2 * margin) / columns;
            for (int column = 0; column < count; ++column) {
                double fromMiddle = column - (count - 1) / 2.0; // an incomplete row is centred
                QPointF at(pageWidth / 2.0 + fromMiddle * step, y + height / 2.0 - 14);
                draw(shown[i + column], at);
                page.drawText(QPointF(at.x(), y + height - 16), titleOf(shown[i + column]), 21,
                              QColor(0xdfe6f4));
            }
            y += height;
        }
        y += 40;
    };
    const QList<Design>&sets = designs["tokens"], &strikers = designs["striker"], &faces = designs["avatar"];
    int number = 0;
    drawRows("Boards", "board", 5, 415, [&](const Design& look, QPointF at) {
        page.drawBoard(look.name, at, 350, sets[number % sets.size()].name,
                       strikers[number % strikers.size()].name);
        ++number;
    });
    drawRows("Strikers", "striker", 11, 205,
             [&](const Design& look, QPointF at) { page.drawStriker(look.name, at, 148); });
    drawRows("Tokens", "tokens", 7, 185, [&](const Design& look, QPointF at) {
        QString set = look.name.isEmpty() ? "discs/" : "discs/" + look.name + "/";
        page.drawDisc(set + "queen.png", at + QPointF(0, -28), 88);
        page.drawDisc(set + "black.png", at + QPointF(-58, 14), 88);
        page.drawDisc(set + "white.png", at + QPointF(58, 14), 88);
    });
    number = 0;
    drawRows("Frames", "frame", 11, 205, [&](const Design& look, QPointF at) {
        // Draw a different portrait into each frame.
        page.drawPicture("avatars/" + faces[(number++ * 4 + 1) % faces.size()].name + ".png", at, 160 * 0.7);
        page.drawPicture("frames/" + look.name + ".png", at, 160);
    });
    drawRows("Portraits", "avatar", 15, 165, [&](const Design& look, QPointF at) {
        page.drawPicture("avatars/" + look.name + ".png", at, 116);
    });

    return page.save(argv[2]) ? 0 : 1;
}
