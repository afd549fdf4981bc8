#include "load/ServerProcess.h"

#include <QCoreApplication>
#include <QDirIterator>
#include <QImage>
#include <QTemporaryDir>

#include <gmock/gmock.h>

using testing::HasSubstr;
using testing::Not;

namespace {

/// The files that `cmake --install` has installed, in a folder that was moved afterwards.
struct Installed : testing::Test {
    void SetUp() override {
        run("cmake",
            {"--install", QCoreApplication::applicationDirPath(), "--prefix", folder.filePath("first")});
        ASSERT_EQ(program.exitCode(), 0) << errors();
        ASSERT_TRUE(QDir(folder.path()).rename("first", "its place"));
    }
    void run(const QString& name, const QStringList& options) {
        program.setWorkingDirectory(folder.path());
        program.start(name, options);
        program.waitForFinished(-1);
    }
    /// Runs the installed game for 5 frames, as a player who has no data yet.
    void runGame() {
        run(place.filePath("bin/carrom"),
            {"--data", folder.filePath("data"), "--size", "270x480", "--measure", "5"});
    }
    std::string errors() { return program.readAllStandardError().toStdString(); }
    /// Returns all installed files, and when each was last written.
    std::map<QString, QDateTime> files() const {
        std::map<QString, QDateTime> all;
        QDirIterator each(place.path(), QDir::Files, QDirIterator::Subdirectories);
        while (each.hasNext()) {
            each.next();
            all[place.relativeFilePath(each.filePath())] = each.fileInfo().lastModified();
        }
        return all;
    }
    QTemporaryDir folder;
    QDir place{folder.filePath("its place")};
    QProcess program;
};

TEST_F(Installed, GameReadsOnlyInstalledFilesAndWritesNone) {
    auto before = files();
    runGame();
    EXPECT_EQ(program.exitCode(), 0);
    EXPECT_THAT(errors(), Not(HasSubstr(place.path().toStdString()))) << "a file is missing";
    EXPECT_EQ(files(), before);

    // Hides the installed data files. The game must then report an error, and not read the same files from
    // the project's folder.
    ASSERT_TRUE(place.rename("share/games", "share/away"));
    runGame();
    EXPECT_THAT(errors(), HasSubstr(place.path().toStdString()));
    EXPECT_NE(program.exitCode(), 0);
}

TEST_F(Installed, ServerReadsOnlyInstalledFilesAndWritesNone) {
    auto before = files();
    ServerProcess::Options options{.arguments = {"--data", folder.filePath("data")},
                                   .program = place.filePath("bin/carrom-server")};
    ServerProcess server(options);
    EXPECT_FALSE(server.url().isEmpty());
    EXPECT_EQ(server.end(), 0) << server.log();
    EXPECT_EQ(files(), before);

    ASSERT_TRUE(place.rename("share/games", "share/away"));
    ServerProcess refused(options);
    EXPECT_TRUE(refused.url().isEmpty());
    EXPECT_THAT(refused.log(), HasSubstr(place.path().toStdString()));
}

TEST_F(Installed, DesktopEntryNamesTheProgramAndItsIcon) {
    QFile entry(place.filePath("share/applications/carrom.desktop"));
    ASSERT_TRUE(entry.open(QFile::ReadOnly));
    std::map<QByteArray, QByteArray> values;
    for (auto& line : entry.readAll().split('\n')) values[line.split('=').first()] = line.split('=').last();
    EXPECT_TRUE(QFileInfo(place.filePath("bin/" + values["Exec"])).isExecutable());
    for (int size : {16, 24, 32, 48, 64, 128, 256, 512}) {
        auto file = QString("share/icons/hicolor/%1x%1/apps/%2.png").arg(size).arg(QString(values["Icon"]));
        EXPECT_EQ(QImage(place.filePath(file)).size(), QSize(size, size));
    }
}

} // namespace
