#include "Collection.h"

#include "Palette.h"

#include <QPainter>

namespace {

// Draws a small image of each board, so that lists of boards needn't load the large images.
Pictures smallBoards() {
    Pictures all, boards = boardPictures();
    for (const Picture& picture : collectionBoards()) boards.push_back(picture);
    for (const Picture& field : boards) {
        if (!field.file.endsWith("field.jpg")) continue;
        QString folder = field.file.chopped(9);
        all.push_back({folder + "small.png", [boards, folder] {
                           constexpr int Size = 384;
                           // Pixels for each board unit. The image is 6.5 units wide.
                           constexpr double Unit = Size / 6.5;
                           QImage whole(Size, Size, QImage::Format_ARGB32_Premultiplied);
                           whole.fill(Qt::transparent);
                           QPainter painter(&whole);
                           for (auto [file, wide] : {std::pair{QString("board/shadow.png"), 8.0},
                                                     {folder + "field.jpg", 5.6},
                                                     {folder + "frame.png", 6.12}}) {
                               QImage part = drawPicture(boards, file)
                                                 .convertToFormat(QImage::Format_ARGB32_Premultiplied)
                                                 .scaledToWidth(int(wide * Unit), Qt::SmoothTransformation);
                               int at = (Size - part.width()) / 2;
                               painter.drawImage(at, at, part);
                           }
                           return whole;
                       }});
    }
    return all;
}

} // namespace

Pictures collectionPictures() {
    Pictures all;
    for (auto pictures : {collectionStrikers, collectionTokens, collectionBoards, smallBoards,
                          collectionFrames, collectionAvatars})
        for (Picture& picture : pictures()) {
            // Reduces the number of colours, so that the files are small. Avatars need all colours.
            if (picture.file.endsWith(".png") && !picture.file.startsWith("avatars/"))
                picture.draw = [make = picture.draw] { return reduceColours(make()); };
            all.push_back(std::move(picture));
        }
    return all;
}
