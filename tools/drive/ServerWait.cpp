#include "drive/ServerWait.h"

#include "backend/cloud/Cloud.h"

using Clock = std::chrono::steady_clock;

namespace {
struct SeenMessages {
    uint64_t count = 0; ///< number of messages that all apps had sent before this app's last frame
};
} // namespace

class ServerWait::WaitingConnection : public Connection {
public:
    WaitingConnection(ServerWait& serverWait, std::unique_ptr<Connection> connection, App& game)
        : serverWait(serverWait), connection(std::move(connection)), game(game) {}

    void send(std::string frame) override {
        ++serverWait.sentMessages;
        connection->send(std::move(frame));
    }
    /// Returns the next message. While a request is unanswered, waits for a message up to `timeout`.
    std::optional<std::string> receive() override {
        auto end = Clock::now() + serverWait.timeout;
        auto frame = connection->receive();
        while (!frame && !serverWait.hasTimedOut && connection->isOpen() &&
               game.find<Cloud>()->session.awaitsAnswer()) {
            auto timeLeft = std::chrono::ceil<std::chrono::milliseconds>(end - Clock::now());
            serverWait.processEvents(timeLeft);
            serverWait.hasTimedOut = timeLeft.count() <= 0;
            frame = connection->receive();
        }
        if (frame) serverWait.hasTimedOut = false;
        return frame;
    }
    bool isOpen() const override { return connection->isOpen(); }
    size_t backlog() const override { return connection->backlog(); }

private:
    ServerWait& serverWait;
    const std::unique_ptr<Connection> connection;
    App& game;
};

std::unique_ptr<Connection> ServerWait::wrap(std::unique_ptr<Connection> connection, App& game) {
    return std::make_unique<WaitingConnection>(*this, std::move(connection), game);
}

// Sends a ping if any app has sent a message since this app's last frame. While this app waits for the
// answer, it receives all changes that the message has caused.
void ServerWait::beforeFrame(App& game) {
    App::Enter in(game);
    processEvents({});
    auto sentBefore = sentMessages;
    auto seenBefore = std::exchange(game.singleton<SeenMessages>().count, sentMessages);
    if (seenBefore != sentMessages) cloud().session.ping([](int) {});
    sentMessages = sentBefore; // the ping isn't a message that the other apps must wait for
}

void ServerWait::waitAgain() {
    hasTimedOut = false;
    ++sentMessages;
}
