#pragma once

#include "server/records/Change.h"
#include "wire/Channel.h"
#include "wire/Protocol.h"

#include <array>
#include <deque>

class Records;

/// How fast may be asked: so much a second, and what has been saved up at once. It belongs to a device, or to
/// all that come from one address, so that a new line brings nothing new.
struct Allowance {
    /// As much as a game that keeps to its limits can have on its way.
    static constexpr double Most = 2 * (Protocol::MostUnanswered + Protocol::MostListeners);

    double times = 1; ///< what a device has
    double clock = 0;
    double left = times * Most;

    bool hasSome(double now, double perSecond) {
        left = std::min(left + (now - std::exchange(clock, now)) * perSecond * times, times * Most);
        return left >= 1;
    }
};

/// The server's end of one line: what has come and is not done yet, and what is said and may not leave yet.
class Peer {
public:
    static constexpr const char* Silence = "silence";

    /// Bytes that lines keep the server from forgetting, all together.
    struct Burden {
        size_t bytes = 0, most = 0;
        std::function<void()> onTooMuch;
    };

    Peer(std::unique_ptr<Line> line, double clock, Burden& all);
    ~Peer() { carry(0); }

    /// Takes what has arrived. `clock` counts the seconds that the server has been running.
    void read(double clock);
    /// The oldest message that is not done; null when there is none, or the peer has to wait for its next
    /// share.
    Json* next(double clock, double perSecond);
    void done();

    /// Says something as soon as that batch is kept, and after all that was said before.
    void say(std::string message, uint64_t batch);
    void release(const Records& records);
    bool holdsBack() const { return !held.empty(); }

    /// Tells why, and hears nothing more. What was held back is never said.
    void end(std::string why);
    /// Why it was ended; empty as long as it wasn't.
    const std::string& reason() const { return ending; }
    /// Its part of the burden.
    size_t carried() const { return own; }
    /// Ended, or closed with nothing left to do.
    bool isOver() const { return !ending.empty() || (inbox.empty() && !channel.isOpen()); }

    // --- Known from its hello on

    Path device, answers; ///< its records
    std::string run;
    int64_t line = 0; ///< tells it from the device's other lines, also on other servers
    std::array<std::shared_ptr<Allowance>, 2> allowances; ///< its device's, and its address's
    Caller caller;
    /// When its session must be kept from ending; 0 while nothing waits for the end.
    int64_t renewAt = 0;
    /// Of the chance for the message in hand, so that it draws the same when it is run again.
    std::optional<uint64_t> seed;

private:
    void carry(size_t bytes) { all.bytes += bytes - std::exchange(own, bytes); }

    Burden& all;
    size_t own = 0;
    Channel channel;
    std::deque<std::string> inbox;
    size_t inboxBytes = 0;
    std::optional<Json> inHand;
    std::deque<std::pair<uint64_t, std::string>> held;
    size_t heldBytes = 0;
    std::string ending;
    double heard;
};
