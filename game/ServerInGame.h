#pragma once

#include "platform/Object.h"
#include "server/Server.h"

/// Connects a game with a server in the same process.
class LocalLines : public Object, public Lines {
public:
    /// To one that somebody else steps. While there is none, lines close.
    explicit LocalLines(std::weak_ptr<Server> server);

    std::string address() const override { return "inside"; }
    std::unique_ptr<Line> dial() override;
    std::shared_ptr<Server> server() const { return reached.lock(); }

private:
    const std::weak_ptr<Server> reached;
};

/// The server that a game has for itself. It runs with the game's frames and by its clock, and keeps its
/// records in the game's data folder.
class ServerInGame : public LocalLines {
public:
    /// `data` is the folder of the server's numbers. `waitsForStorage`: see `Server::Options`.
    ServerInGame(const std::string& data, bool waitsForStorage);
    ~ServerInGame() override;

private:
    explicit ServerInGame(std::shared_ptr<Server> server);
    void frame() override;
    void lateFrame() override;
    void paused(bool on) override;

    const std::shared_ptr<Server> own;
    bool isRepairTold = false, isClosed = false;
};
