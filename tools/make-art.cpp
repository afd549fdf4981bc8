// Draws the game's images: make-art FOLDER [PART OF A FILE NAME ...]
//
// Images that the app downloads from the server are only drawn by: make-art . server/
#include "art/Art.h"

#include <QDir>
#include <QFileInfo>
#include <QGuiApplication>

#include <atomic>
#include <cstdio>
#include <thread>

namespace {

bool make(const Picture& picture, const QDir& folder) try {
    QString path = folder.filePath(picture.file);
    QDir().mkpath(QFileInfo(path).path());
    // The last argument is the quality of a JPEG file. For a PNG file, 0 means the strongest compression.
    bool saved = picture.draw().save(path, nullptr, path.endsWith(".jpg") ? 90 : 0);
    std::printf("%-28s %s\n", qPrintable(picture.file),
                saved ? qPrintable(QString("%1 KB").arg(QFileInfo(path).size() / 1024)) : "FAILED");
    std::fflush(stdout);
    return saved;
} catch (const std::exception& failure) {
    std::printf("%-28s FAILED: %s\n", qPrintable(picture.file), failure.what());
    return false;
}

} // namespace

int main(int argc, char** argv) {
    qputenv("QT_QPA_PLATFORM", "offscreen");
    QGuiApplication app(argc, argv);
    if (argc < 2) {
        std::puts("make-art FOLDER [PART OF A FILE NAME ...]: draws the game's images, or some of them");
        return 2;
    }
    const QStringList wanted = app.arguments().mid(2);
    Pictures selected;
    for (auto pictures :
         {boardPictures,      discPictures,  boosterPictures,    aimPictures,       platePictures,
          iconPictures,       emojiPictures, giftPictures,       avatarPictures,    framePictures,
          backgroundPictures, tablePictures, shopPictures,       journeyPictures,   versusPictures,
          cityPictures,       storePictures, collectionPictures, wheelPictures,     chestPictures,
          chestNichePictures, piggyPictures, rewardPictures,     firstWeekPictures, gameModePictures,
          trickShotPictures,  leaguePictures})
        for (Picture& picture : pictures())
            if (picture.file.startsWith("server/") && !wanted.contains("server/"))
                continue; // the app downloads these images from the server, so draw them only on request
            else if (wanted.isEmpty() || std::any_of(wanted.begin(), wanted.end(), [&](const QString& part) {
                         return picture.file.contains(part);
                     }))
                selected.push_back(std::move(picture));

    // Draws four images at a time, because a single image doesn't keep all CPU cores busy. More images at a
    // time would need too much memory.
    std::atomic<size_t> next = 0, failed = 0;
    std::vector<std::jthread> workers;
    for (int i = 0; i < 4; ++i)
        workers.emplace_back([&] {
            for (size_t at; (at = next++) < selected.size();)
                if (!make(selected[at], QDir(argv[1]))) ++failed;
        });
    workers.clear();
    return failed ? 1 : 0;
}
