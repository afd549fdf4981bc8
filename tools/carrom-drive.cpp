#include "Game.h"
#include "app/GameWindow.h"
#include "backend/links/DeepLinks.h"
#include "drive/Driver.h"
#include "platform/Device.h"
#include "platform/FolderLock.h"
#include "platform/PreferenceStore.h"

#include <QCommandLineParser>
#include <QDateTime>
#include <QGuiApplication>

#include <cstdlib>
#include <iostream>

namespace {

/// A mistyped option must not start another game than the one asked for.
qint64 number(const QString& text) {
    bool isNumber = false;
    auto value = text.toLongLong(&isNumber);
    if (isNumber) return value;
    std::cerr << '"' << text.toStdString() << "\" is no whole number\n";
    std::exit(2);
}

qint64 instant(const QString& text) {
    auto date = QDateTime::fromString(text, Qt::ISODate);
    return date.isValid() ? date.toMSecsSinceEpoch() : number(text);
}

} // namespace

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
         {"language", "Language of the device.", "code", "en"},
         {"seed", "Seed of all chance.", "N", "1"},
         {"link", "Invite link to follow.", "address"},
         {"clock", "Wall clock at the start: Unix milliseconds, or as 2026-01-01T00:00:00Z.", "UTC",
          "1767225600000"}});
    line.process(program);
    auto size = line.value("size").split('x');
    FolderLock lock(line.value("data").toStdString());
    if (!lock.refusal.empty()) {
        std::cerr << lock.refusal << "\n";
        return 1;
    }

    App app({.data = line.value("data").toStdString(),
             .assets = line.value("assets").toStdString(),
             .seed = uint64_t(number(line.value("seed"))),
             .utc = instant(line.value("clock"))});
    app.device().width = int(number(size.value(0)));
    app.device().height = int(number(size.value(1)));
    app.device().language = line.value("language").toStdString();
    installGame(app);
    installServer(app, SOURCE_DIR "/server/data");
    app.find<DeepLinks>()->open(line.value("link").toStdString());

    std::unique_ptr<GameWindow> window;
    Driver driver(app);
    driver.begin = [&] { startGame(app); };
    driver.save = [&](const std::string& file) {
        if (!window) {
            window = std::make_unique<GameWindow>(app, QSize(app.device().width, app.device().height));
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
    for (std::string command; std::getline(std::cin, command);) {
        auto answer = driver.run(command);
        // Time stands still between commands, so the store would wait for the next one.
        app.preferences().flush();
        std::cout << answer.dump(-1, ' ', false, Json::error_handler_t::replace) << std::endl;
    }
    return 0;
}
