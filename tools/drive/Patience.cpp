#include "drive/Patience.h"

#include "backend/cloud/Cloud.h"

using Clock = std::chrono::steady_clock;

namespace {
/// The value of `Patience::said` when this game last received all changes from the server.
struct CaughtUp {
    uint64_t said = 0;
};
} // namespace

class Patience::Waiting : public Line {
public:
    Waiting(Patience& patience, std::unique_ptr<Line> line, App& game)
        : patience(patience), line(std::move(line)), game(game) {}

    void send(std::string frame) override {
        ++patience.said;
        line->send(std::move(frame));
    }
    std::optional<std::string> receive() override {
        auto end = Clock::now() + patience.longest;
        auto frame = line->receive();
        while (!frame && !patience.isSpent && line->isOpen() && game.find<Cloud>()->session.awaitsAnswer()) {
            auto left = std::chrono::ceil<std::chrono::milliseconds>(end - Clock::now());
            patience.work(left);
            patience.isSpent = left.count() <= 0;
            frame = line->receive();
        }
        if (frame) patience.isSpent = false;
        return frame;
    }
    bool isOpen() const override { return line->isOpen(); }
    size_t backlog() const override { return line->backlog(); }

private:
    Patience& patience;
    const std::unique_ptr<Line> line;
    App& game;
};

std::unique_ptr<Line> Patience::around(std::unique_ptr<Line> line, App& game) {
    return std::make_unique<Waiting>(*this, std::move(line), game);
}

// The server answers a ping only after all earlier messages. So once the ping is answered, the game has
// received all changes.
void Patience::beforeFrame(App& game) {
    App::Enter in(game);
    work({});
    auto before = said;
    if (std::exchange(game.the<CaughtUp>().said, said) != said) cloud().session.ping([](int) {});
    said = before;
}

void Patience::renew() {
    isSpent = false;
    ++said;
}
