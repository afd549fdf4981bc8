#include "Game.h"
#include "app/AudioOutput.h"
#include "app/FramePace.h"
#include "app/GameFiles.h"
#include "app/GameWindow.h"
#include "app/Machine.h"
#include "app/Measure.h"
#include "app/Options.h"
#include "app/SecondStart.h"
#include "app/voice/VoiceCalls.h"
#include "app/wire/Sockets.h"
#include "app/wire/WebSocketConnector.h"
#include "backend/links/DeepLinks.h"
#include "platform/App.h"
#include "platform/FolderLock.h"
#include "platform/Scenes.h"
#include "shared/OwnStoreKey.h"
#include "shared/session/UserPrefs.h"
#include "shell/developer/DeveloperAccess.h"
#include "shell/popups/PopupManager.h"

#include <QCommandLineParser>
#include <QElapsedTimer>
#include <QFile>
#include <QGuiApplication>
#include <QIcon>
#include <QScreen>
#include <QStandardPaths>
#include <QThread>

#include <cstdio>
#include <optional>

namespace {

/// Runs one frame of the game for each frame of the window.
class Loop : public QObject {
public:
    Loop(App& app, GameWindow& window) : app(app), window(window) {
        frameTimer.start();
        // The window emits this signal once for each frame, before it draws.
        connect(&window, &QQuickWindow::afterAnimating, this, [this] { step(); });
        window.installEventFilter(this);
        connect(qApp, &QGuiApplication::applicationStateChanged, this, [this](Qt::ApplicationState state) {
            updateVisibility();
            this->app.focus(state == Qt::ApplicationActive);
        });
    }

    /// Notifies the game once when it is no longer visible, and once when it is visible again.
    void setPaused(bool on) {
        if (on == isPaused) return;
        isPaused = on;
        if (!on) readZone(app.device()); // the time zone may have changed during the pause
        // If the device slept during the pause, `step` must not detect this sleep and pause the game again.
        lastUtc = QDateTime::currentMSecsSinceEpoch();
        app.pause(on);
    }

private:
    /// Pauses the game while it isn't visible, because no frames are drawn then. Phones report that the whole
    /// program is hidden. Desktops report that its window is hidden, for example when it is minimized.
    void updateVisibility() {
        auto state = QGuiApplication::applicationState();
        setPaused(state == Qt::ApplicationSuspended || state == Qt::ApplicationHidden || !window.isExposed());
    }
    bool eventFilter(QObject*, QEvent* event) override {
        if (event->type() == QEvent::Expose) updateVisibility();
        return false; // the window handles the event, too
    }
    void step() {
        constexpr int64_t SleepThreshold = 5000; // in milliseconds
        auto passedNs = frameTimer.nsecsElapsed(), utc = QDateTime::currentMSecsSinceEpoch();
        // The timer `frameTimer` stops while a laptop sleeps, but the system's clock continues. So if the
        // clock is ahead, the laptop was asleep. Qt doesn't report this, so pause and resume the game now.
        bool hasSlept = utc - lastUtc - passedNs / 1'000'000 > SleepThreshold;
        if (hasSlept) {
            setPaused(true);
            setPaused(false);
        }
        lastUtc = utc;
        app.tick(double(passedNs) * 1e-9, utc);
        frameTimer.start();
        window.refresh();
        window.update();
    }

    App& app;
    GameWindow& window;
    QElapsedTimer frameTimer;
    int64_t lastUtc = QDateTime::currentMSecsSinceEpoch(); ///< system time at the last `step` or `setPaused`
    bool isPaused = false;
};

/// Selects Qt's software renderer if there is no graphics card. The processor would otherwise have to compute
/// OpenGL, which is several times slower and uses twice the memory.
void chooseRenderer() {
#if defined(Q_OS_LINUX) && !defined(Q_OS_ANDROID)
    bool hasCard = QFile::exists("/dev/dri") || QFile::exists("/dev/nvidiactl");
    if (hasCard || qEnvironmentVariableIsSet("QT_QUICK_BACKEND")) return;
    qputenv("QT_QUICK_BACKEND", "software");
    // The software renderer doesn't wait for the display. Without a pause after each frame, it would draw
    // more frames than the display can show.
    qputenv("QT_QPA_UPDATE_IDLE_TIME", "12");
#endif
}

/// Returns the usual size of the window, or a smaller one if the screen has no room for it and its frame.
QSize sizeForScreen() {
    constexpr QSize Usual(540, 960);
    constexpr int Frame = 40;
    auto room = QGuiApplication::primaryScreen()->availableSize() - QSize(0, Frame);
    return Usual.scaled(room.boundedTo(Usual), Qt::KeepAspectRatio);
}

/// Shows a window that explains why the game can't start. Players who start the game from the desktop don't
/// see a terminal.
void showStartError(const FolderLock& lock, const std::string& assets) {
    App app({.assets = assets});
    readDevice(app.device());
    GameWindow window(app, sizeForScreen());
    App::Enter in(app);
    auto& popups = app.make<PopupManager>();
    // Ends the program when the player has read the message.
    Reply<int> onRead(&popups, [](int) { QCoreApplication::quit(); });
    // Either another copy of the game is running, or a file in the data folder can't be read or written.
    popups.ShowOneBtnPopup("cant_start", lock.isTaken ? "already_running" : "saved_game_closed", "ok", onRead,
                           {{"X", lock.inaccessiblePath}}); // replaces "X" in the message
    Loop loop(app, window);
    window.show();
    QCoreApplication::exec();
}

} // namespace

int main(int argc, char** argv) try {
    chooseRenderer();
    AnimationClock::instance(); // creates the clock, which Qt only accepts before the first window opens
    QGuiApplication program(argc, argv);
    program.setApplicationName("carrom");
    program.setDesktopFileName("carrom"); // the desktop entry with the window's icon and name

    QCommandLineParser arguments;
    arguments.addHelpOption();
    arguments.addOptions(
        {{"data", "Folder for everything that is stored.", "folder",
          QStandardPaths::writableLocation(QStandardPaths::AppDataLocation)},
         {"assets", "Folder of pictures, sounds and texts.", "folder", gameFiles("assets")},
         {"size", "Size of the window. Default: 540x960, or less on a small screen.", "WxH"},
         {"scene", "Scene to start with.", "name"},
         {"page", "Page of the home screen to start with, 0 to 5.", "number"},
         {"server", "A carrom-server to play on, instead of the one inside the game.", "ws://host:port"},
         {"link", "Invite link to follow.", "address"},
         {"measure", "Ends after this number of frames, and prints how long they took.", "pictures"},
         {"swipe", "Swipes left and right during the measurement."},
         {"scroll", "Scrolls down during the measurement."}});
    arguments.process(program);
    refuseOtherWords(arguments);
    QSize size = arguments.isSet("size") ? sizeOf(arguments) : sizeForScreen();
    int page = arguments.isSet("page") ? numberBetween(0, 5, arguments, "page") : 0;
    int frameCount = arguments.isSet("measure") ? numberBetween(1, 1'000'000, arguments, "measure") : 0;

    auto assets = arguments.value("assets");
    QIcon icon;
    for (int side : {16, 32, 48, 64, 128}) // X11 doesn't use the icon of the desktop entry
        icon.addFile(assets + QString("/art/emblem/%1.png").arg(side));
    program.setWindowIcon(icon);

    auto data = arguments.value("data");
    std::optional<FolderLock> lock(data.toStdString()); // only one process may use the folder
    // If the game is already running with this data folder, pass the invitation link to that process. If the
    // process doesn't answer, it might be starting or ending, so try again.
    for (QDeadlineTimer timeout(5000); lock->isTaken && !timeout.hasExpired();) {
        if (SecondStarts::passLink(data, arguments.value("link"), timeout)) return 0;
        QThread::msleep(100);
        lock.emplace(data.toStdString());
    }
    if (!lock->refusal.empty()) {
        std::fprintf(stderr, "%s\n", lock->refusal.c_str());
        showStartError(*lock, assets.toStdString());
        return 1;
    }
    SecondStarts starts(data);

    Sockets sockets; // must outlive the game, in order to send its last messages
    App app({.data = data.toStdString(),
             .assets = assets.toStdString(),
             .seed = uint64_t(QDateTime::currentMSecsSinceEpoch()),
             .utc = QDateTime::currentMSecsSinceEpoch()});
    readDevice(app.device());
    app.singleton<OwnStoreKey>().environmentKey = qEnvironmentVariable("CARROM_STORE_KEY").toStdString();
    installGame(app);
    WebSocketConnector* connector = nullptr;
    if (arguments.isSet("server"))
        connector = &app.make<WebSocketConnector>(
            sockets, WebSocketConnector::parseAddress(arguments.value("server")));
    else {
        constexpr bool WaitsForStorage = false; // only needed if the game's time is simulated
        installServer(app, gameFiles("server/data").toStdString(), WaitsForStorage);
        inviteAutomaticPlayers(app);
    }
    GameWindow window(app, size);
    App::Enter in(app);
    developerAccess().code = qEnvironmentVariable("CARROM_DEVELOPER_CODE").toStdString();
    app.make<Machine>(window);
    auto& audio = app.make<AudioOutput>(app.options().assets + "/sounds");
    if (connector) app.make<VoiceCalls>(audio, *connector); // no one to call on the server inside the game
    app.find<DeepLinks>()->open(arguments.value("link").toStdString());
    if (arguments.isSet("page")) userPrefs().TabNumber = page;
    startGame(app, arguments.value("scene").toStdString());
    Loop loop(app, window);
    std::optional<Measure> measure;
    bool isScrolling = arguments.isSet("scroll"), isSwiping = isScrolling || arguments.isSet("swipe");
    if (frameCount) measure.emplace(app, window, frameCount, isSwiping, isScrolling);
    FramePace pace(window); // created last, so that other event filters don't see frames that it delays
    window.show();
    starts.handleStarts(window, [&](auto& link) { app.find<DeepLinks>()->open(link); });
    int result = program.exec();
    loop.setPaused(true); // lets the game store its data, as if the player had only left it
    return result;
} catch (const std::runtime_error& refusal) {
    std::fprintf(stderr, "%s\n", refusal.what());
    return 1;
}
