#include "drive/ServerWait.h"

#include "backend/cloud/Cloud.h"

using Clock = std::chrono::steady_clock;

namespace {
struct CaughtUp {
    uint64_t said = 0; ///< number of messages that all apps had sent before this app's last frame
};
} // namespace

class ServerWait::Waiting : public Connection {
public:
    Waiting(ServerWait& serverWait, std::unique_ptr<Connection> connection, App& game)
        : serverWait(serverWait), connection(std::move(connection)), game(game) {}

    void send(std::string frame) override {
        ++serverWait.said;
        connection->send(std::move(frame));
    }
    std::optional<std::string> receive() override {
        auto end = Clock::now() + serverWait.longest;
        auto frame = connection->receive();
        while (!frame && !serverWait.isSpent && connection->isOpen() &&
               game.find<Cloud>()->session.awaitsAnswer()) {
            auto left = std::chrono::ceil<std::chrono::milliseconds>(end - Clock::now());
            serverWait.work(left);
            serverWait.isSpent = left.count() <= 0;
            frame = connection->receive();
        }
        if (frame) serverWait.isSpent = false;
        return frame;
    }
    bool isOpen() const override { return connection->isOpen(); }
    size_t backlog() const override { return connection->backlog(); }

private:
    ServerWait& serverWait;
    const std::unique_ptr<Connection> connection;
    App& game;
};

std::unique_ptr<Connection> ServerWait::around(std::unique_ptr<Connection> connection, App& game) {
    return std::make_unique<Waiting>(*this, std::move(connection), game);
}

// Sends a ping if any app has sent a message since this app's last frame. While this app waits for the
// answer, it receives all changes that the message has caused.
void ServerWait::beforeFrame(App& game) {
    App::Enter in(game);
    work({});
    auto before = said;
    if (std::exchange(game.the<CaughtUp>().said, said) != said) cloud().session.ping([](int) {});
    said = before;
}

void ServerWait::renew() {
    isSpent = false;
    ++said;
}
