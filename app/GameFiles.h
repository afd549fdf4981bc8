#pragma once

#include <QCoreApplication>
#include <QFile>

/// Returns the path of a folder that is installed with the programs: "assets" or "server/data". The path is
/// relative to the running program, so everything can be installed anywhere. A build folder has links to
/// these folders.
inline QString gameFiles(const QString& folder) {
    QString programFolder = QCoreApplication::applicationDirPath(), files = "/share/games/carrom/" + folder;
    return programFolder + (QFile::exists(programFolder + files) ? "" : "/..") + files;
}
