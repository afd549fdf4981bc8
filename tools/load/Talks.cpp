#include "load/Talks.h"

#include "app/wire/Sockets.h"
#include "wire/CallProtocol.h"

#include <QTimer>

#include <cstring>

namespace {

constexpr size_t VoiceSize = 60; ///< bytes of a frame with 20 ms of sound at 24 kbit/s

struct Talker {
    std::unique_ptr<Connection> connection;
    std::string ticket;
    Waits::Clock::time_point nextFrameAt = {};
    bool isAccepted = false;
    int64_t sent = 0, received = 0;
};

} // namespace

Talks::Talks(std::vector<Seat> seats) : seats(std::move(seats)) { start(); }

Talks::~Talks() { end(); }

Waits Talks::end() {
    quit();
    wait();
    return std::move(deliveries);
}

void Talks::run() {
    Sockets sockets;
    std::vector<Talker> talkers;
    auto begun = Waits::Clock::now();
    for (auto& [url, ticket] : seats) {
        auto& talker = talkers.emplace_back(Talker{sockets.dial(url), ticket});
        talker.nextFrameAt =
            begun + std::chrono::microseconds(1000 * CallProtocol::VoiceMs * talkers.size() / seats.size());
    }
    QTimer clock;
    clock.setTimerType(Qt::PreciseTimer);
    auto processFrames = [&] {
        for (auto& talker : talkers) {
            while (auto frame = talker.connection->receive()) {
                if (frame->front() == CallProtocol::Ticket)
                    talker.connection->send(char(CallProtocol::Ticket) + talker.ticket);
                talker.isAccepted |= frame->front() == CallProtocol::Accepted;
                if (frame->front() != CallProtocol::Voice) continue;
                Waits::Clock::time_point sentAt;
                std::memcpy(&sentAt, frame->data() + CallProtocol::VoiceHead, sizeof sentAt);
                deliveries.add(sentAt);
                ++talker.received;
            }
            for (auto now = Waits::Clock::now(); talker.nextFrameAt <= now;
                 talker.nextFrameAt += std::chrono::milliseconds(CallProtocol::VoiceMs)) {
                if (!talker.isAccepted) continue;
                std::string frame(VoiceSize, 'x');
                frame[0] = CallProtocol::Voice;
                std::memcpy(frame.data() + CallProtocol::VoiceHead, &now, sizeof now);
                talker.connection->send(std::move(frame));
                ++talker.sent;
            }
        }
    };
    connect(&clock, &QTimer::timeout, processFrames);
    sockets.onActivity = processFrames;
    clock.start(2);
    exec();
    for (size_t i = 0; i < talkers.size(); ++i)
        for (auto lost = talkers[i].sent - talkers[i ^ 1].received; lost > 10; --lost) deliveries.addLost();
}
