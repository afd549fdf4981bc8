// Declares the functions that draw all images of the game.
#pragma once

#include <QImage>
#include <QString>

#include <functional>
#include <vector>

struct Picture {
    QString file; // the extension sets the format: .jpg for large opaque images
    std::function<QImage()> draw;
};

using Pictures = std::vector<Picture>;

// Draws the picture with the file name `file`. Returns a null image if `pictures` has no such picture.
inline QImage drawPicture(const Pictures& pictures, const QString& file) {
    for (const Picture& picture : pictures)
        if (picture.file == file) return picture.draw().convertToFormat(QImage::Format_ARGB32);
    return {};
}

Pictures boardPictures();
Pictures discPictures();
Pictures boosterPictures();
Pictures aimPictures();
Pictures platePictures();
Pictures iconPictures();
Pictures emojiPictures();
Pictures giftPictures();
Pictures avatarPictures();
Pictures framePictures();
Pictures backgroundPictures();
Pictures tablePictures();
Pictures shopPictures();
Pictures journeyPictures();
Pictures versusPictures();
Pictures cityPictures();
Pictures storePictures();
Pictures collectionPictures();
Pictures wheelPictures();
Pictures chestPictures();
Pictures chestNichePictures();
Pictures piggyPictures();
Pictures rewardPictures();
Pictures firstWeekPictures();
Pictures gameModePictures();
Pictures trickShotPictures();
Pictures leaguePictures();
