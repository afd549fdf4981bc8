#include "Game.h"
#include "app/AudioOutput.h"
#include "app/FramePace.h"
#include "app/GameWindow.h"
#include "app/Machine.h"
#include "app/wire/Sockets.h"
#include "app/wire/WebSocketLines.h"
#include "backend/links/DeepLinks.h"
#include "home/developer/DeveloperAccess.h"
#include "platform/App.h"
#include "platform/FolderLock.h"
#include "platform/Scenes.h"

#include <QCommandLineParser>
#include <QElapsedTimer>
#include <QFile>
#include <QGuiApplication>
#include <QStandardPaths>

#include <algorithm>
#include <cstdio>
#include <unistd.h>

namespace {

/// What a run of so many pictures cost, as a line of JSON: for tools that watch over speed.
class Measure {
public:
    explicit Measure(int pictures) : left(pictures) { frames.reserve(size_t(pictures)); }

    /// A picture was drawn, `seconds` after the one before.
    void add(double seconds) {
        if (left <= 0) return;
        if (frames.empty()) firstPicture = sinceProcessStart();
        frames.push_back(seconds);
        if (--left > 0) return;
        std::sort(frames.begin() + 1, frames.end());
        auto at = [&](double part) { return frames[size_t(double(frames.size() - 1) * part)] * 1000; };
        std::printf("{\"firstPicture\":%.3f,\"medianFrameMs\":%.2f,\"frame99Ms\":%.2f,\"worstFrameMs\":%.2f,"
                    "\"residentMb\":%.1f}\n",
                    firstPicture, at(0.5), at(0.99), at(1), residentMb());
        QCoreApplication::quit();
    }

private:
    static double sinceProcessStart() {
        QFile stat("/proc/self/stat"), uptime("/proc/uptime");
        if (!stat.open(QFile::ReadOnly) || !uptime.open(QFile::ReadOnly)) return 0;
        auto fields = stat.readAll().split(')').last().trimmed().split(' ');
        return uptime.readAll().split(' ')[0].toDouble() -
               fields[19].toDouble() / double(sysconf(_SC_CLK_TCK));
    }
    static double residentMb() {
        QFile statm("/proc/self/statm");
        if (!statm.open(QFile::ReadOnly)) return 0;
        return statm.readAll().split(' ')[1].toDouble() * double(sysconf(_SC_PAGESIZE)) / 1e6;
    }

    int left;
    double firstPicture = 0;
    std::vector<double> frames;
};

/// Steps the game once for each picture that the screen takes.
class Loop : public QObject {
public:
    Loop(App& app, GameWindow& window, int measured) : app(app), window(window), measure(measured) {
        since.start();
        sincePicture.start();
        connect(&window, &QQuickWindow::afterAnimating, this, [this] { step(); });
        connect(&window, &QQuickWindow::frameSwapped, this, [this] {
            measure.add(double(sincePicture.nsecsElapsed()) * 1e-9);
            sincePicture.start();
        });
        window.installEventFilter(this);
        connect(qApp, &QGuiApplication::applicationStateChanged, this, [this](Qt::ApplicationState state) {
            lookAround();
            this->app.focus(state == Qt::ApplicationActive);
        });
    }

    /// Tells the game once that it leaves the screen, and once that it is back.
    void setAway(bool on) {
        if (on != std::exchange(away, on)) app.pause(on);
    }

private:
    /// Phones say that the whole program is hidden, desktops that its window is, when it is minimized. Either
    /// way no more pictures are drawn, and so the game stands still.
    void lookAround() {
        auto state = QGuiApplication::applicationState();
        setAway(state == Qt::ApplicationSuspended || state == Qt::ApplicationHidden || !window.isExposed());
    }
    bool eventFilter(QObject*, QEvent* event) override {
        if (event->type() == QEvent::Expose) lookAround();
        return false;
    }
    void step() {
        app.tick(double(since.nsecsElapsed()) * 1e-9, QDateTime::currentMSecsSinceEpoch());
        since.start();
        window.refresh();
        window.update();
    }

    App& app;
    GameWindow& window;
    Measure measure;
    QElapsedTimer since, sincePicture;
    bool away = false;
};

/// Without a graphics card the processor has to compute OpenGL. Qt's own renderer draws the same several
/// times faster and in half the memory.
void chooseRenderer() {
#if defined(Q_OS_LINUX) && !defined(Q_OS_ANDROID)
    bool hasCard = QFile::exists("/dev/dri") || QFile::exists("/dev/nvidiactl");
    if (hasCard || qEnvironmentVariableIsSet("QT_QUICK_BACKEND")) return;
    qputenv("QT_QUICK_BACKEND", "software");
    // It doesn't wait for the display: milliseconds between two pictures, so that no more are drawn than
    // seen.
    qputenv("QT_QPA_UPDATE_IDLE_TIME", "12");
#endif
}

} // namespace

int main(int argc, char** argv) try {
    chooseRenderer();
    AnimationClock::instance();
    QGuiApplication program(argc, argv);
    program.setApplicationName("carrom");

    QCommandLineParser line;
    line.addHelpOption();
    line.addOptions(
        {{"data", "Folder for everything that is stored.", "folder",
          QStandardPaths::writableLocation(QStandardPaths::AppDataLocation)},
         {"assets", "Folder of pictures, sounds and texts.", "folder", SOURCE_DIR "/assets"},
         {"size", "Size of the window.", "WxH", "540x960"},
         {"scene", "Scene to start with.", "name"},
         {"server", "A carrom-server to play on, instead of the one inside the game.", "ws://host:port"},
         {"link", "Invite link to follow.", "address"},
         {"measure", "Ends after so many pictures and says what they cost.", "pictures", "0"}});
    line.process(program);
    auto size = line.value("size").split('x');

    FolderLock lock(line.value("data").toStdString());
    if (!lock.refusal.empty()) {
        std::fprintf(stderr, "%s\n", lock.refusal.c_str());
        return 1;
    }

    Sockets sockets; // outlives the game, whose last words it sees off
    App app({.data = line.value("data").toStdString(),
             .assets = line.value("assets").toStdString(),
             .seed = uint64_t(QDateTime::currentMSecsSinceEpoch()),
             .utc = QDateTime::currentMSecsSinceEpoch()});
    readDevice(app.device());
    installGame(app);
    if (line.isSet("server"))
        app.make<WebSocketLines>(sockets, WebSocketLines::checked(line.value("server")));
    else
        installServer(app, SOURCE_DIR "/server/data", false);
    GameWindow window(app, {size.value(0).toInt(), size.value(1).toInt()});
    App::Enter in(app);
    developerAccess().code = qEnvironmentVariable("CARROM_DEVELOPER_CODE").toStdString();
    FramePace pace(window);
    app.make<Machine>(window);
    app.make<AudioOutput>(app.options().assets + "/sounds");
    app.find<DeepLinks>()->open(line.value("link").toStdString());
    startGame(app, line.value("scene").toStdString());
    Loop loop(app, window, line.value("measure").toInt());
    window.show();
    int result = program.exec();
    loop.setAway(true);
    return result;
} catch (const std::runtime_error& refusal) {
    std::fprintf(stderr, "%s\n", refusal.what());
    return 1;
}
