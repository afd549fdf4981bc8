#pragma once

#include "app/wire/Sockets.h"
#include "serve/CallService.h"
#include "server/Server.h"

#include <QDateTime>
#include <QElapsedTimer>
#include <QSslConfiguration>
#include <QTimer>
#include <QUrl>
#include <QWebSocketServer>

#include <atomic>
#include <filesystem>
#include <set>

class PostgresStorage;

/// Runs a `Server` in Qt's event loop. Its records are in a folder or a database, and players' apps connect
/// to it by WebSocket.
class Service : public QObject {
public:
    struct Options {
        std::filesystem::path folder;
        std::string postgres = {}; ///< address of a database that several servers share; replaces the folder
        int number = 1;            ///< this server's number, which is unique among the servers of a database
        /// A hash of the settings that must be the same on all servers of a database.
        std::string configHash = {};
        QHostAddress address;
        quint16 port;
        std::vector<QHostAddress> balancers = {}; ///< load balancers that forward players' connections
        QString certificate = {};                 ///< PEM file with the chain and the key; empty for no TLS
    };

    /// Throws a `std::runtime_error` with the reason if the server can't start.
    Service(std::shared_ptr<const ServerData> data, const Options& options);
    /// Processes all requests that have arrived, and stores their changes.
    ~Service() override;

    QUrl url() const;
    /// Returns whether the servers' common database was empty at the start.
    bool isSharedDatabaseNew() const;

private:
    /// Returns Unix milliseconds. Can be called from any thread.
    int64_t now() const;
    /// Runs `step` soon, after all events that are already waiting in Qt's event loop. Can be called from any
    /// thread.
    void wake();
    void step();
    void refuseUnknownBalancer(QWebSocket* socket);
    void answerDatabaseCheck(QWebSocket* socket);
    void renewCertificate(const QString& name);

    const bool isShared;
    const int64_t startedAt; ///< system time at the start, in Unix milliseconds
    QElapsedTimer uptime;
    std::atomic<bool> isWoken = false;
    Sockets sockets;
    QWebSocketServer socketServer;
    QTimer clock, certificateClock;
    QDateTime certificateChangedAt; ///< last change of the certificate's file
    std::string certificateProblem; ///< why the changed file can't be used; empty if it can
    std::set<std::string> reportedBalancers;
    PostgresStorage* database = nullptr; ///< belongs to `server`; null if the records are in a file
    QElapsedTimer onlyThisServerLostIt; ///< runs while other servers reach the database, and this one doesn't
    std::unique_ptr<Server> server;
    std::optional<CallService> calls;
};

/// Returns a hash of the names and contents of all JSON files in a folder.
std::string hashOfFolder(const std::filesystem::path& folder);

/// Raises the limit of open files, and so of connections, as far as the system allows.
void raiseFileLimit();
