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
    quit(); // ends the event loop in `run`
    wait(); // `run` still adds the lost frames to `deliveries`
    return std::move(deliveries);
}

void Talks::run() {
    Sockets sockets;
    std::vector<Talker> talkers;
    auto begun = Waits::Clock::now();
    for (auto& [url, ticket] : seats) {
        auto& talker = talkers.emplace_back(Talker{sockets.dial(url), ticket});
        // Spread the players' frames over the duration of a frame.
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
                Waits::Clock::time_point sentAt; // instead of sound, the frame has the time of its sending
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
    constexpr int IntervalMs = 2;
    clock.start(IntervalMs);
    exec();                          // returns when `end` is called
    constexpr int MostOnTheWay = 10; // frames that were still being sent when the calls ended
    for (size_t i = 0; i < talkers.size(); ++i) {
        auto& partner = talkers[i ^ 1]; // players 0 and 1 have a call, 2 and 3, and so on
        for (auto missing = talkers[i].sent - partner.received; missing > MostOnTheWay; --missing)
            deliveries.addLost();
    }
}
