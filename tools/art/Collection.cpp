#include "Collection.h"

#include "Palette.h"

#include <QPainter>

namespace {

// Draws a small image of a whole board from its large images in `folder`.
QImage drawSmallBoard(const Pictures& boards, const QString& folder) {
    constexpr int Size = 384;
    constexpr double PixelsPerBoardUnit = Size / 6.5; // the image is 6.5 units wide
    struct Part {
        QString file;
        double width; // in board units
    };
    QImage board(Size, Size, QImage::Format_ARGB32_Premultiplied);
    board.fill(Qt::transparent);
    QPainter painter(&board);
    for (const Part& part :
         {Part{"board/shadow.png", 8.0}, Part{folder + "field.jpg", 5.6}, Part{folder + "frame.png", 6.12}}) {
        const QImage image =
            drawPicture(boards, part.file)
                .convertToFormat(QImage::Format_ARGB32_Premultiplied)
                .scaledToWidth(int(part.width * PixelsPerBoardUnit), Qt::SmoothTransformation);
        const int margin = (Size - image.width()) / 2; // negative for the shadow, whose edges are cut off
        painter.drawImage(margin, margin, image);
    }
    return board;
}

// Returns a small image for each board, so that lists of boards needn't load the large images.
Pictures smallBoards() {
    Pictures boards = boardPictures();
    for (const Picture& picture : collectionBoards()) boards.push_back(picture);
    Pictures all;
    for (const Picture& picture : boards) {
        const QString fieldFile = "field.jpg"; // each board has one
        if (!picture.file.endsWith(fieldFile)) continue;
        const QString folder = picture.file.chopped(fieldFile.size());
        all.push_back({folder + "small.png", [boards, folder] { return drawSmallBoard(boards, folder); }});
    }
    return all;
}

} // namespace

Pictures collectionPictures() {
    Pictures all;
    for (auto pictures : {collectionStrikers, collectionTokens, collectionBoards, smallBoards,
                          collectionFrames, collectionAvatars})
        for (Picture& picture : pictures()) {
            const bool isPng = picture.file.endsWith(".png"), isAvatar = picture.file.startsWith("avatars/");
            // Fewer colours make PNG files smaller. Avatars need all colours.
            if (isPng && !isAvatar) picture.draw = [draw = picture.draw] { return reduceColours(draw()); };
            all.push_back(std::move(picture));
        }
    return all;
}
