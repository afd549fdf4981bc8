#include "app/GameFiles.h"
#include "platform/FolderLock.h"
#include "serve/Service.h"
#include "server/ServerData.h"

#include <QCommandLineParser>
#include <QCoreApplication>
#include <QSocketNotifier>
#include <QStandardPaths>

#include <csignal>
#include <iostream>
#include <sys/signalfd.h>

namespace {

/// A file that can be read once the program is asked to end. Threads made later leave these signals to it.
int endingSignals() {
    sigset_t signals;
    sigemptyset(&signals);
    sigaddset(&signals, SIGTERM);
    sigaddset(&signals, SIGINT);
    sigprocmask(SIG_BLOCK, &signals, nullptr);
    return signalfd(-1, &signals, SFD_CLOEXEC);
}

} // namespace

// The server on its own, for players on several devices.
int main(int argc, char** argv) try {
    int ending = endingSignals();
    // GLib's loop takes hundreds of times longer to get round a thousand sockets.
    qputenv("QT_NO_GLIB", "1");
    QCoreApplication program(argc, argv);
    program.setApplicationName("carrom-server");

    QCommandLineParser line;
    line.addHelpOption();
    line.addOptions({{"port", "Port to listen on; 0 picks a free one.", "N", "7420"},
                     {"data", "Folder for everything that is stored.", "folder",
                      QStandardPaths::writableLocation(QStandardPaths::AppDataLocation)},
                     {"listen", "Address to listen on; any but the loopback address needs a certificate.",
                      "address", "127.0.0.1"},
                     {"certificate", "PEM file with a certificate's chain and its private key.", "file"}});
    line.process(program);
    bool isPort = false;
    Service::Options options{.folder = line.value("data").toStdString(),
                             .address = QHostAddress(line.value("listen")),
                             .port = line.value("port").toUShort(&isPort),
                             .certificate = line.value("certificate")};
    if (!isPort || options.address.isNull() || options.folder.empty() ||
        !line.positionalArguments().empty()) {
        std::cerr << "use: carrom-server [--port 0..65535] [--data DIR] [--listen IP-ADDRESS] "
                     "[--certificate FILE]\n";
        return 2;
    }

    auto data = std::make_shared<ServerData>(ServerData::read(gameFiles("server/data").toStdString()));
    // Anybody may use the test accounts.
    if (!options.address.isLoopback()) data->social.clear();
    data->testStoreKey = qEnvironmentVariable("CARROM_STORE_KEY").toStdString();
    FolderLock lock(options.folder);
    if (!lock.refusal.empty()) throw std::runtime_error(lock.refusal);
    raiseFileLimit();
    Service service(data, options);

    QSocketNotifier asked(ending, QSocketNotifier::Read);
    QObject::connect(&asked, &QSocketNotifier::activated, &program, &QCoreApplication::quit);
    std::cout << "Listening on " << service.url().toString().toStdString() << std::endl;
    return program.exec();
} catch (const std::exception& refusal) {
    std::cerr << refusal.what() << "\n";
    return 1;
}
