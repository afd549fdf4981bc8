#include "app/GameFiles.h"
#include "app/GameWindow.h"
#include "app/Options.h"
#include "app/wire/Sockets.h"
#include "app/wire/WebSocketConnector.h"
#include "drive/Games.h"
#include "partner/PartnerNearby.h"
#include "platform/Device.h"
#include "platform/Json.h"
#include "shared/OwnStoreKey.h"
#include "shared/prefs/CompetitionPrefs.h"
#include "shared/prefs/PrefsDefaults.h"
#include "shared/prefs/PrefsTables.h"
#include "shell/developer/DeveloperAccess.h"
#include "touch/Glass.h"

#include <QCommandLineParser>
#include <QDateTime>
#include <QFile>
#include <QGuiApplication>
#include <QQuickItem>

#include <iostream>

namespace {

int64_t startTime(const QCommandLineParser& arguments) {
    constexpr int64_t EndOfYear9999 = 253'402'300'799'999;
    auto date = QDateTime::fromString(arguments.value("clock"), Qt::ISODate);
    return date.isValid() ? date.toMSecsSinceEpoch()
                          : numberBetween<int64_t>(0, EndOfYear9999, arguments, "clock");
}

/// A connector for apps whose game time waits for the server, see `ServerWait`.
class PatientConnector : public WebSocketConnector {
public:
    PatientConnector(Sockets& sockets, const QUrl& url, ServerWait& serverWait,
                     BadConnection::Faults& network)
        : WebSocketConnector(sockets, url), serverWait(serverWait), network(network) {}
    std::unique_ptr<Connection> openConnection() override {
        return std::make_unique<BadConnection>(serverWait.wrap(WebSocketConnector::openConnection(), app()),
                                               network);
    }

private:
    ServerWait& serverWait;
    BadConnection::Faults& network;
};

/// Draws an app in a window, for screenshots and touches. Only one app can have a window at a time, because
/// there is only one animation clock.
class AppWindow {
public:
    bool save(App& app, const std::string& file) {
        if (!shows(app)) open(app);
        return window->save(QString::fromStdString(file));
    }
    void touch(App& app, const std::string& phase, int finger, Vec2 at) {
        drawNow(app);
        QPoint position = QPointF(at.x, at.z).toPoint();
        if (phase == "down")
            glass->down(position, finger);
        else if (phase == "move")
            glass->move(position, finger);
        else
            glass->up(position, finger);
    }
    std::optional<Vec2> positionOf(App& app, const Node& control) {
        drawNow(app);
        auto* item =
            itemOf(QVariant::fromValue(static_cast<NodeObject*>(control.view)), *window->contentItem());
        if (!item) return {};
        auto middle = item->mapToScene(item->boundingRect().center());
        return Vec2{float(middle.x()), float(middle.y())};
    }
    void refresh(App& app) {
        if (!shows(app)) return;
        window->refresh();
        processEvents();
    }
    /// Closes the window if it shows this app. Must be called before the app is destroyed.
    void close(App& app) {
        if (shows(app)) window.reset();
    }

private:
    static void processEvents() {
        QCoreApplication::processEvents();
        // Deletes Qt Quick items that are no longer drawn. Qt itself would do this only in a running event
        // loop.
        QCoreApplication::sendPostedEvents(nullptr, QEvent::DeferredDelete);
    }
    /// Returns the visible item inside `item` that draws this control, or null. QML items store the control
    /// in the property `control` or `node`.
    static QQuickItem* itemOf(const QVariant& control, QQuickItem& item) {
        if (!item.isVisible()) return nullptr;
        if (item.property("control") == control || item.property("node") == control) return &item;
        for (auto* inner : item.childItems())
            if (auto* found = itemOf(control, *inner)) return found;
        return nullptr;
    }
    /// Draws the window now, because Qt places items only when it draws, and it draws by the wall clock.
    void drawNow(App& app) {
        if (!shows(app)) open(app);
        QEvent request(QEvent::UpdateRequest);
        QCoreApplication::sendEvent(&*window, &request);
    }
    bool shows(App& app) const { return window && &window->stage().app() == &app; }
    void open(App& app) {
        window.reset();
        AnimationClock::instance().moveTo(0);
        window = std::make_unique<GameWindow>(app, QSize(app.device().width, app.device().height));
        glass.emplace(*window);
        window->show();
        // Let three seconds of animation pass, so that the opening animations of all screens have ended.
        for (int ago = 3; ago > 0; --ago) {
            AnimationClock::instance().moveTo(app.screenTime() - ago);
            processEvents();
        }
        refresh(app);
    }

    std::unique_ptr<GameWindow> window;
    std::optional<Glass> glass;
};

/// Connects the app to a simulated partner company, which offers tournaments.
void connectPartner(App& app, SmallPartner& partner) {
    App::Enter in(app);
    auto settings = Json::parse(DefaultKestroConfig);
    settings["KESTRO_URL"] = "https://partner.example";
    settings["KESTRO_API_KEY"] = SmallPartner::Options{}.key;
    prefsTables().setOverride(Prefs::KestroConfig.row, jsonText(settings));
    app.make<PartnerNearby>(partner);
}

} // namespace

// carrom-drive: runs the whole app without a display. It reads commands from standard input, and answers each
// with a line of JSON.
int main(int argc, char** argv) try {
    qputenv("QT_QPA_PLATFORM", "offscreen");
    qputenv("QT_QUICK_BACKEND", "software");
    AnimationClock::instance(); // creates the clock, which Qt only accepts before the first window opens
    QGuiApplication program(argc, argv);

    QCommandLineParser arguments;
    arguments.addHelpOption();
    arguments.addOptions(
        {{"data", "Folder for all data. Without this option, nothing is stored.", "folder"},
         {"assets", "Folder of pictures, sounds and texts.", "folder", gameFiles("assets")},
         {"size", "Size of the screen.", "WxH", "1080x1920"},
         {"language", "Language of the device.", "code", "en"},
         {"server", "A carrom-server to play on, instead of the one inside the game.", "ws://host:port"},
         {"partner", "Enables a partner company's tournaments. Each lasts N minutes.", "N"},
         {"alone", "No automatic players come to the server inside the game."},
         {"voice", "The games can call each other."},
         {"seed", "Seed of all random numbers.", "N", "1"},
         {"link", "Invite link to follow.", "address"},
         {"clock", "Wall clock at the start: Unix milliseconds, or as 2026-01-01T00:00:00Z.", "UTC",
          "1767225600000"}});
    arguments.process(program);
    refuseOtherWords(arguments);
    QSize screen = sizeOf(arguments);
    if (auto texts = arguments.value("assets") + "/texts/" + arguments.value("language") + ".json";
        !QFile::exists(texts))
        refuseOption("there is no such --language: " + texts);
    int64_t minutes = arguments.isSet("partner") ? numberBetween(1, 100'000, arguments, "partner") : 1;

    Sockets sockets;
    ServerWait serverWait(Sockets::processEvents);
    AppWindow appWindow;
    SmallPartner partner({.duration = minutes * 60'000});
    Games::Options options{.game = {.data = arguments.value("data").toStdString(),
                                    .assets = arguments.value("assets").toStdString(),
                                    .seed = numberBetween<uint64_t>(0, UINT64_MAX, arguments, "seed"),
                                    .utc = startTime(arguments)},
                           .serverData = gameFiles("server/data").toStdString(),
                           .hasAutomaticPlayers = !arguments.isSet("alone"),
                           .hasVoice = arguments.isSet("voice"),
                           .link = arguments.value("link").toStdString()};
    options.prepare = [&](App& app) {
        app.device().width = screen.width();
        app.device().height = screen.height();
        app.device().language = arguments.value("language").toStdString();
        app.singleton<DeveloperAccess>().code = qEnvironmentVariable("CARROM_DEVELOPER_CODE").toStdString();
        app.singleton<OwnStoreKey>().environmentKey = qEnvironmentVariable("CARROM_STORE_KEY").toStdString();
        if (arguments.isSet("partner")) connectPartner(app, partner);
    };
    options.saveScreenshot = [&](App& app, const std::string& file) { return appWindow.save(app, file); };
    options.touch = [&](App& app, auto& phase, int finger, Vec2 at) {
        appWindow.touch(app, phase, finger, at);
    };
    options.positionOf = [&](App& app, auto& control) { return appWindow.positionOf(app, control); };
    options.onFrame = [&](App& app) { appWindow.refresh(app); };
    options.onEnd = [&](App& app) { appWindow.close(app); };
    if (arguments.isSet("server")) {
        options.serverWait = &serverWait;
        options.connect =
            [&, url = WebSocketConnector::parseAddress(arguments.value("server"))](App& app, auto& network) {
                app.make<PatientConnector>(sockets, url, serverWait, network);
            };
    }

    Games games(std::move(options));
    for (std::string command; std::getline(std::cin, command);) {
        auto answer = games.run(command);
        if (arguments.isSet("server"))
            Sockets::processEvents(); // sends waiting messages now, not with the next command
        std::cout << jsonText(answer) << std::endl;
    }
    return 0;
} catch (const std::runtime_error& refusal) {
    std::cerr << refusal.what() << "\n";
    return 1;
}
