#include "Game.h"
#include "app/GameWindow.h"
#include "drive/Driver.h"
#include "platform/Device.h"

#include <QCommandLineParser>
#include <QDir>
#include <QGuiApplication>

#include <iostream>

// The whole game without a display: commands on standard input, a line of JSON for each on standard output.
int main(int argc, char** argv) {
    qputenv("QT_QPA_PLATFORM", "offscreen");
    qputenv("QT_QUICK_BACKEND", "software");
    AnimationClock::instance();
    QGuiApplication program(argc, argv);

    QCommandLineParser line;
    line.addHelpOption();
    line.addOptions(
        {{"data", "Folder for everything that is stored; nothing is when it is missing.", "folder"},
         {"assets", "Folder of pictures, sounds and texts.", "folder", SOURCE_DIR "/assets"},
         {"size", "Size of the screen.", "WxH", "1080x1920"},
         {"seed", "Seed of all chance.", "N", "1"},
         {"clock", "Wall clock at the start, Unix milliseconds.", "UTC", "1767225600000"}});
    line.process(program);
    auto size = line.value("size").split('x');
    if (line.isSet("data")) QDir().mkpath(line.value("data"));

    App app({.data = line.value("data").toStdString(),
             .assets = line.value("assets").toStdString(),
             .seed = line.value("seed").toULongLong(),
             .utc = line.value("clock").toLongLong()});
    app.device().width = size.value(0).toInt();
    app.device().height = size.value(1).toInt();
    installGame(app);

    std::unique_ptr<GameWindow> window;
    Driver driver(app);
    driver.save = [&](const std::string& file) {
        if (!window) {
            window = std::make_unique<GameWindow>(app);
            window->resize(app.device().width, app.device().height);
            window->show();
            // What is open has arrived by now.
            for (int ago = 3; ago > 0; --ago) {
                AnimationClock::instance().moveTo(app.screenTime() - ago);
                QCoreApplication::processEvents();
            }
        }
        return window->save(QString::fromStdString(file));
    };
    driver.onFrame = [&] {
        if (!window) return;
        window->refresh();
        QCoreApplication::processEvents();
    };
    for (std::string command; std::getline(std::cin, command);) std::cout << driver.run(command) << std::endl;
    return 0;
}
