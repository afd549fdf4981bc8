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
    Waits::Clock::time_point next = {};
    bool isAccepted = false;
    int64_t said = 0, heard = 0;
};

} // namespace

Talks::Talks(std::vector<Seat> seats) : seats(std::move(seats)) { start(); }

Talks::~Talks() { end(); }

Waits Talks::end() {
    quit();
    wait();
    return std::move(ways);
}

void Talks::run() {
    Sockets sockets;
    std::vector<Talker> talkers;
    auto begun = Waits::Clock::now();
    for (auto& [way, ticket] : seats) {
        auto& one = talkers.emplace_back(Talker{sockets.dial(way), ticket});
        one.next =
            begun + std::chrono::microseconds(1000 * CallProtocol::VoiceMs * talkers.size() / seats.size());
    }
    QTimer clock;
    clock.setTimerType(Qt::PreciseTimer);
    auto work = [&] {
        for (auto& one : talkers) {
            while (auto frame = one.connection->receive()) {
                if (frame->front() == CallProtocol::Ticket)
                    one.connection->send(char(CallProtocol::Ticket) + one.ticket);
                one.isAccepted |= frame->front() == CallProtocol::Accepted;
                if (frame->front() != CallProtocol::Voice) continue;
                Waits::Clock::time_point sent;
                std::memcpy(&sent, frame->data() + CallProtocol::VoiceHead, sizeof sent);
                ways.add(sent);
                ++one.heard;
            }
            for (auto now = Waits::Clock::now(); one.next <= now;
                 one.next += std::chrono::milliseconds(CallProtocol::VoiceMs)) {
                if (!one.isAccepted) continue;
                std::string frame(VoiceSize, 'x');
                frame[0] = CallProtocol::Voice;
                std::memcpy(frame.data() + CallProtocol::VoiceHead, &now, sizeof now);
                one.connection->send(std::move(frame));
                ++one.said;
            }
        }
    };
    connect(&clock, &QTimer::timeout, work);
    sockets.onNews = work;
    clock.start(2);
    exec();
    for (size_t i = 0; i < talkers.size(); ++i)
        for (auto lost = talkers[i].said - talkers[i ^ 1].heard; lost > 10; --lost) ways.addLost();
}
