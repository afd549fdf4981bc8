#pragma once

#include <QCoreApplication>
#include <QFile>

/// A folder of what all programs read: "assets" or "server/data". They are found by the program's own place,
/// so that it may lie anywhere: installed in bin/, or in a build folder, which has links to them.
inline QString gameFiles(const QString& folder) {
    QString own = QCoreApplication::applicationDirPath(), files = "/share/games/carrom/" + folder;
    return own + (QFile::exists(own + files) ? "" : "/..") + files;
}
