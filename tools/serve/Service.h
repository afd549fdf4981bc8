#pragma once

#include "app/wire/Sockets.h"
#include "serve/CallService.h"
#include "server/Server.h"

#include <QElapsedTimer>
#include <QSslConfiguration>
#include <QTimer>
#include <QUrl>
#include <QWebSocketServer>

#include <atomic>
#include <filesystem>

/// A `Server` with its records in a folder and its lines over WebSocket, run by Qt's loop.
class Service : public QObject {
public:
    struct Options {
        std::filesystem::path folder;
        std::string postgres =
            {};         ///< address of the database that it shares with others, in place of the folder
        int number = 1; ///< its own among them
        /// Stands for what all of them must have alike.
        std::string common = {};
        QHostAddress address;
        quint16 port;
        std::vector<QHostAddress> balancers = {}; ///< through which its players come
        QString certificate = {}; ///< a PEM file with the chain and its key; empty: nothing is encrypted
    };

    /// Throws a `std::runtime_error` that says why it can't serve.
    Service(std::shared_ptr<const ServerData> data, const Options& options);
    /// Keeps and answers all that has come.
    ~Service() override;

    QUrl url() const;

private:
    /// Unix milliseconds. From any thread.
    int64_t now() const;
    /// Has the server stepped once, after all that Qt has in hand. From any thread.
    void stir();
    void step();

    const bool isShared;
    const int64_t begun; ///< by the machine's clock
    QElapsedTimer running;
    std::atomic<bool> isStirred = false;
    Sockets sockets;
    QWebSocketServer door;
    QTimer clock;
    std::unique_ptr<Server> server;
    std::optional<CallService> calls;
};

/// Stands for the names and contents of all JSON files in a folder.
std::string sumOf(const std::filesystem::path& folder);

/// Lets the process have as many sockets as the system allows it.
void raiseFileLimit();
