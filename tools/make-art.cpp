// Makes the game's pictures: make-art FOLDER [PART OF A FILE NAME ...]
#include "art/Art.h"

#include <QDir>
#include <QFileInfo>
#include <QGuiApplication>

#include <cstdio>

int main(int argc, char** argv) {
    qputenv("QT_QPA_PLATFORM", "offscreen");
    QGuiApplication app(argc, argv);
    QStringList wanted = app.arguments().mid(2);
    if (argc < 2) {
        std::puts("make-art FOLDER [PART OF A FILE NAME ...]: makes the game's pictures, or some of them");
        return 2;
    }
    QDir folder(argv[1]);
    int failed = 0;
    for (auto maker : {boardPictures, discPictures, aimPictures, platePictures, iconPictures, avatarPictures, framePictures, backgroundPictures})
        for (const Picture& picture : maker()) {
            bool asked = wanted.isEmpty();
            for (const QString& part : wanted) asked = asked || picture.file.contains(part);
            if (!asked) continue;
            QString path = folder.filePath(picture.file);
            QDir().mkpath(QFileInfo(path).path());
            bool saved = picture.make().save(path, nullptr, path.endsWith(".jpg") ? 90 : 0);
            std::printf("%-34s %s %lld KB\n", qPrintable(picture.file), saved ? "" : "FAILED",
                        static_cast<long long>(QFileInfo(path).size() / 1024));
            std::fflush(stdout);
            failed += !saved;
        }
    return failed ? 1 : 0;
}
