#pragma once

#include "server/records/Change.h"
#include "wire/Channel.h"

#include <deque>

class Records;

/// The server's end of one line: what has come and is not done yet, and what is said and may not leave yet.
class Peer {
public:
    static constexpr const char* Silence = "silence";

    Peer(std::unique_ptr<Line> line, double clock);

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
    /// Ended, or closed with nothing left to do.
    bool isOver() const { return !ending.empty() || (inbox.empty() && !channel.isOpen()); }

    // --- Known from its hello on

    Path device, answers; ///< its records
    std::string run;
    int64_t line = 0; ///< tells it from the device's other lines, also on other servers
    Caller caller;
    /// When its session must be kept from ending; 0 while nothing waits for the end.
    int64_t renewAt = 0;
    /// Of the chance for the message in hand, so that it draws the same when it is run again.
    std::optional<uint64_t> seed;

private:
    Channel channel;
    std::deque<std::string> inbox;
    size_t inboxBytes = 0;
    std::optional<Json> inHand;
    std::deque<std::pair<uint64_t, std::string>> held;
    size_t heldBytes = 0;
    std::string ending;
    double heard, credit, credited;
};
