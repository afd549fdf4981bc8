#include "app/GameFiles.h"
#include "app/Options.h"
#include "platform/Crypto.h"
#include "platform/FolderLock.h"
#include "serve/Service.h"
#include "server/numbers/ServerData.h"
#include "server/numbers/SocialAccount.h"
#include "server/storage/PostgresConnection.h"

#include <QCommandLineParser>
#include <QCoreApplication>
#include <QSocketNotifier>
#include <QStandardPaths>

#include <climits>
#include <csignal>
#include <iostream>
#include <sys/signalfd.h>

namespace {

/// Returns a file descriptor that becomes readable when the program receives SIGTERM or SIGINT. Must be
/// called before other threads start, so that they don't receive these signals.
int endingSignals() {
    sigset_t signals;
    sigemptyset(&signals);
    sigaddset(&signals, SIGTERM);
    sigaddset(&signals, SIGINT);
    sigprocmask(SIG_BLOCK, &signals, nullptr);
    return signalfd(-1, &signals, SFD_CLOEXEC);
}

} // namespace

// carrom-server: the server as a program of its own, for players on several devices.
int main(int argc, char** argv) try {
    int signalFile = endingSignals();
    // Use Qt's own event loop, because GLib's takes hundreds of times longer to check a thousand sockets.
    qputenv("QT_NO_GLIB", "1");
    QCoreApplication program(argc, argv);
    program.setApplicationName("carrom-server");

    QCommandLineParser arguments;
    arguments.addHelpOption();
    arguments.addOptions(
        {{"port", "Port to listen on; 0 picks a free one.", "N", "7420"},
         {"data", "Folder for everything that is stored.", "folder",
          QStandardPaths::writableLocation(QStandardPaths::AppDataLocation)},
         {"postgres", "Database that several servers share: \"host=... dbname=...\".", "address"},
         {"number", "This server's number among the servers of the database, from 1.", "N", "1"},
         {"listen", "Address to listen on; any but the loopback address needs a certificate.", "address",
          "127.0.0.1"},
         {"balancer", "Address of a load balancer that forwards players' connections; can be repeated.",
          "address"},
         {"certificate", "PEM file with a certificate's chain and its private key.", "file"}});
    arguments.process(program);
    refuseOtherWords(arguments);
    auto address = [](const QString& option, const QString& text) {
        QHostAddress address(text);
        if (address.isNull()) refuseOption(QString("--%1 is an IP address, not \"%2\"").arg(option, text));
        return address;
    };
    Service::Options options{.folder = arguments.value("data").toStdString(),
                             .postgres = arguments.value("postgres").toStdString(),
                             .number = numberBetween(1, INT_MAX, arguments, "number"),
                             .address = address("listen", arguments.value("listen")),
                             .port = numberBetween<quint16>(0, 65535, arguments, "port"),
                             .certificate = arguments.value("certificate")};
    for (auto& balancer : arguments.values("balancer"))
        options.balancers.push_back(address("balancer", balancer));
    if (options.folder.empty()) refuseOption("--data is a folder");
    // Without this check, the server would start with an empty database on the disk.
    if (arguments.isSet("postgres") && options.postgres.empty())
        refuseOption("--postgres is the address of a database");

    if (PostgresConnection::containsPassword(options.postgres))
        throw std::runtime_error(
            "Everybody on this machine can read a password in --postgres: keep it in the "
            "file that PGPASSFILE names.");

    std::filesystem::path configFolder = gameFiles("server/data").toStdString();
    auto data = std::make_shared<ServerData>(ServerData::read(configFolder));
    // Other machines can reach this server, so remove the test accounts: anybody could sign in to them.
    if (!options.address.isLoopback() || !options.balancers.empty()) data->social.clear();
    data->testStoreKey = qEnvironmentVariable("CARROM_STORE_KEY").toStdString();
    // Servers with a common database must have the same configuration and store key. They compare only this
    // hash, because the key is secret.
    options.configHash = keyedHash(data->testStoreKey, hashOfFolder(configFolder));
    std::optional<FolderLock> lock;
    if (options.postgres.empty() && !lock.emplace(options.folder).refusal.empty())
        throw std::runtime_error(lock->refusal);
    raiseFileLimit();
    constexpr size_t LargeFile = 100'000'000;
    std::error_code isMissing;
    auto records = options.folder / "server.db";
    if (auto size = file_size(records, isMissing); lock && !isMissing && size > LargeFile)
        std::cerr << "Checking each record in " << records.string() << ": that takes some seconds\n";
    bool isNewFile = lock && isMissing;
    Service service(data, options);

    QSocketNotifier signalNotifier(signalFile, QSocketNotifier::Read);
    QObject::connect(&signalNotifier, &QSocketNotifier::activated, &program, &QCoreApplication::quit);
    std::cout << "Listening on " << service.url().toString().toStdString() << std::endl;
    // With a wrong folder or an unmounted disk, all players would start from nothing.
    if (isNewFile || service.isSharedDatabaseNew())
        std::cout << "New database in " << (lock ? options.folder.string() : options.postgres) << std::endl;
    return program.exec();
} catch (const std::exception& refusal) {
    std::cerr << refusal.what() << "\n";
    return 1;
}
