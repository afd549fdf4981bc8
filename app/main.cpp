#include "Game.h"
#include "app/GameWindow.h"
#include "app/Machine.h"
#include "platform/App.h"
#include "platform/Scenes.h"

#include <QCommandLineParser>
#include <QElapsedTimer>
#include <QGuiApplication>
#include <QStandardPaths>

namespace {

/// Steps the game once for each picture that the screen takes.
class Loop : public QObject {
public:
    Loop(App& app, GameWindow& window) : app(app), window(window) {
        since.start();
        connect(&window, &QQuickWindow::afterAnimating, this, [this] { step(); });
        connect(qApp, &QGuiApplication::applicationStateChanged, this, [this](Qt::ApplicationState state) {
            bool away = state == Qt::ApplicationSuspended || state == Qt::ApplicationHidden;
            if (away != std::exchange(hidden, away)) this->app.pause(away);
            this->app.focus(state == Qt::ApplicationActive);
        });
    }

private:
    void step() {
        app.tick(double(since.nsecsElapsed()) * 1e-9, QDateTime::currentMSecsSinceEpoch());
        since.start();
        window.refresh();
        window.update();
    }

    App& app;
    GameWindow& window;
    QElapsedTimer since;
    bool hidden = false;
};

} // namespace

int main(int argc, char** argv) {
    AnimationClock::instance();
    QGuiApplication program(argc, argv);
    program.setApplicationName("carrom");

    QCommandLineParser line;
    line.addHelpOption();
    line.addOptions({{"data", "Folder for everything that is stored.", "folder",
                      QStandardPaths::writableLocation(QStandardPaths::AppDataLocation)},
                     {"assets", "Folder of pictures, sounds and texts.", "folder", ASSETS_DIR},
                     {"size", "Size of the window.", "WxH", "540x960"},
                     {"scene", "Scene to start with.", "name"}});
    line.process(program);
    auto size = line.value("size").split('x');

    App app({.data = line.value("data").toStdString(),
             .assets = line.value("assets").toStdString(),
             .seed = uint64_t(QDateTime::currentMSecsSinceEpoch()),
             .utc = QDateTime::currentMSecsSinceEpoch()});
    readDevice(app.device());
    installGame(app);
    startGame(app, line.value("scene").toStdString());

    GameWindow window(app);
    App::Enter in(app);
    app.make<Machine>(window);
    Loop loop(app, window);
    window.resize(size.value(0).toInt(), size.value(1).toInt());
    window.show();
    int result = program.exec();
    app.pause(true);
    return result;
}
