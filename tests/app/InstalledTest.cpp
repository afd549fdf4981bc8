#include "load/ServerProcess.h"

#include <QCoreApplication>
#include <QDirIterator>
#include <QImage>
#include <QTemporaryDir>

#include <gmock/gmock.h>

using testing::HasSubstr;
using testing::Not;

namespace {

/// The files that `cmake --install` has installed, in a folder that was moved afterwards. So the programs
/// must find their data relative to themselves.
struct Installed : testing::Test {
    static constexpr int Forever = -1; ///< a timeout for Qt

    void SetUp() override {
        run("cmake",
            {"--install", QCoreApplication::applicationDirPath(), "--prefix", folder.filePath("first")});
        ASSERT_EQ(program.exitCode(), 0) << errorOutput();
        ASSERT_TRUE(QDir(folder.path()).rename("first", "installed files"));
    }
    void run(const QString& name, const QStringList& options) {
        program.setWorkingDirectory(folder.path());
        program.start(name, options);
        program.waitForFinished(Forever);
    }
    /// Runs the installed game for 5 frames, as a player who has no data yet.
    void runGame() {
        run(installed.filePath("bin/carrom"),
            {"--data", folder.filePath("data"), "--size", "270x480", "--measure", "5"});
    }
    /// Hides the images, texts and other data that the programs read.
    bool hideInstalledData() { return installed.rename("share/games", "share/hidden"); }
    std::string errorOutput() { return program.readAllStandardError().toStdString(); }
    /// Returns when each installed file was last written.
    std::map<QString, QDateTime> writeTimes() const {
        std::map<QString, QDateTime> all;
        QDirIterator each(installed.path(), QDir::Files, QDirIterator::Subdirectories);
        while (each.hasNext()) {
            each.next();
            all[installed.relativeFilePath(each.filePath())] = each.fileInfo().lastModified();
        }
        return all;
    }
    QTemporaryDir folder;
    QDir installed{folder.filePath("installed files")};
    QProcess program;
};

// The installed game must find its images and texts in the folder `installed`.
TEST_F(Installed, GameReadsOnlyInstalledFilesAndWritesNone) {
    auto before = writeTimes();
    runGame();
    EXPECT_EQ(program.exitCode(), 0);
    EXPECT_THAT(errorOutput(), Not(HasSubstr(installed.path().toStdString()))) << "no file is missing";
    EXPECT_EQ(writeTimes(), before);

    // The game must now report a missing file, and not read the same file from the project's folder.
    ASSERT_TRUE(hideInstalledData());
    runGame();
    EXPECT_THAT(errorOutput(), HasSubstr(installed.path().toStdString()));
    EXPECT_NE(program.exitCode(), 0);
}

// The installed server must find its configuration in the folder `installed`.
TEST_F(Installed, ServerReadsOnlyInstalledFilesAndWritesNone) {
    auto before = writeTimes();
    ServerProcess::Options options{.arguments = {"--data", folder.filePath("data")},
                                   .program = installed.filePath("bin/carrom-server")};
    ServerProcess server(options);
    EXPECT_FALSE(server.url().isEmpty()) << "the server has started";
    EXPECT_EQ(server.end(), 0) << server.log();
    EXPECT_EQ(writeTimes(), before);

    // The server must now report a missing file, and not read the same file from the project's folder.
    ASSERT_TRUE(hideInstalledData());
    ServerProcess withoutData(options);
    EXPECT_TRUE(withoutData.url().isEmpty()) << "the server hasn't started";
    EXPECT_THAT(withoutData.log(), HasSubstr(installed.path().toStdString()));
}

// The desktop entry lists the game in the menu of a Linux desktop.
TEST_F(Installed, DesktopEntryNamesTheProgramAndItsIcon) {
    QFile entry(installed.filePath("share/applications/carrom.desktop"));
    ASSERT_TRUE(entry.open(QFile::ReadOnly));
    std::map<QByteArray, QByteArray> values; // from lines such as "Exec=carrom"
    for (auto& line : entry.readAll().split('\n')) values[line.split('=').first()] = line.split('=').last();
    EXPECT_TRUE(QFileInfo(installed.filePath("bin/" + values["Exec"])).isExecutable());
    for (int size : {16, 24, 32, 48, 64, 128, 256, 512}) {
        auto icon = QString("share/icons/hicolor/%1x%1/apps/%2.png").arg(size).arg(QString(values["Icon"]));
        EXPECT_EQ(QImage(installed.filePath(icon)).size(), QSize(size, size));
    }
}

} // namespace
