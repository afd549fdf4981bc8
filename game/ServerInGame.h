#pragma once

#include "platform/Object.h"
#include "server/Server.h"

/// Connects a game to a server in the same process.
class LocalConnector : public Object, public ServerConnector {
public:
    /// Connects to a server that another object owns and runs. If that server no longer exists, new
    /// connections close immediately.
    explicit LocalConnector(std::weak_ptr<Server> server);

    std::string address() const override { return "inside"; }
    std::unique_ptr<Connection> openConnection() override;
    std::shared_ptr<Server> server() const { return weakServer.lock(); }

private:
    const std::weak_ptr<Server> weakServer;
};

/// The server inside a game, for this game only. It runs with the game's frames and clock, and stores its
/// records in the game's data folder.
class ServerInGame : public LocalConnector {
public:
    /// `data` is the folder with the server's configuration. For `waitsForStorage`, see `Server::Options`.
    /// `records` is the folder for everything that the server stores; if it is empty, nothing is stored.
    ServerInGame(const std::string& data, bool waitsForStorage, const std::string& records);
    ~ServerInGame() override;

private:
    explicit ServerInGame(std::shared_ptr<Server> server);
    void frame() override;
    void lateFrame() override;
    void paused(bool on) override;

    const std::shared_ptr<Server> ownServer;
    bool isRepairReported = false, isUnwritable = false;
};
