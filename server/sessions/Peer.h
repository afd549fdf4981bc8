#pragma once

#include "server/records/Change.h"
#include "wire/Channel.h"
#include "wire/Protocol.h"

#include <array>
#include <deque>
#include <limits>

class Records;

/// What may be used: so much a second, and what has been saved up at once. As it stands here, any amount.
struct Allowance {
    double perSecond = 0, most = std::numeric_limits<double>::infinity();
    double clock = 0;
    double left = most;

    bool has(double amount, double now) {
        left = std::min(left + (now - std::exchange(clock, now)) * perSecond, most);
        return left >= amount;
    }
    bool isFull(double now) const { return left + (now - clock) * perSecond >= most; }
};

/// What all lines of one device, from one address or from one network share, so that a new one brings nothing
/// new.
struct Origin {
    Allowance requests;           ///< of a device
    Allowance work;               ///< for an address: seconds of the server's time
    Allowance hearing;            ///< the same for news, so that neither has the other wait
    Allowance guests;             ///< new ones, who stay on the disk
    size_t lines = 0, places = 0; ///< and what those listen to
};

/// The server's end of one line: what has come and is not done yet, and what is said and may not leave yet.
class Peer {
public:
    static constexpr const char* Silence = "silence";
    /// As much as a game that keeps to its limits can have on its way.
    static constexpr size_t MostWaiting = 2 * (Protocol::MostUnanswered + Protocol::MostListeners);

    /// Bytes that lines keep the server from forgetting, all together.
    struct Burden {
        size_t bytes = 0, most = 0;
        std::function<void()> onTooMuch;
    };

    Peer(std::unique_ptr<Line> line, double clock, Burden& all, Origin& home, Origin& network);
    ~Peer() { all.bytes -= own; }

    /// Takes what has arrived. `clock` counts the seconds that the server has been running.
    void read(double clock);
    /// Bytes of the oldest message that is not done; none when there is none.
    std::optional<size_t> waiting() const {
        return inbox.empty() || !ending.empty() ? std::nullopt : std::optional(inbox.front().text.size());
    }
    /// That message; null when there is none, or the peer has to wait for its next share.
    Json* next(double clock);
    void done();
    /// Nothing of what waits has been done since it was read.
    bool isPassedOver() const { return !hasDone && waiting(); }

    /// Says something as soon as that batch is kept, and after all that was said before.
    void say(std::string message, uint64_t batch);
    /// The same in answer to the message in hand.
    void answer(std::string message, uint64_t batch);
    void release(const Records& records);
    bool holdsBack() const { return !held.empty(); }
    /// What was to be said of a batch that is lost is never said. Its messages are done again, with the same
    /// chance and in their order, and their answers leave in the places of the lost ones.
    void redo(const Records& records);
    /// The message in hand is such a one.
    bool isRedoing() const { return inbox.front().place; }

    /// Tells why, and hears nothing more. What was held back is never said.
    void end(std::string why);
    /// Why it was ended; empty as long as it wasn't.
    const std::string& reason() const { return ending; }
    /// Its part of the burden.
    size_t carried() const { return own; }
    /// Ended, or closed with nothing left to do.
    bool isOver() const { return !ending.empty() || (inbox.empty() && !channel.isOpen()); }

    Caller caller;          ///< his account is known from the hello on
    Origin &home, &network; ///< his address, and the network around it
    /// Its device's records have been loaded anew for it.
    bool isRefreshed = false;

    // --- Known from its hello on

    Path device, answers;   ///< its records
    Origin* game = nullptr; ///< that device
    std::string run;
    int64_t line = 0; ///< tells it from the device's other lines, also on other servers
    /// When its session must be kept from ending; 0 while nothing waits for the end.
    int64_t renewAt = 0;
    /// Of the chance for the message in hand, so that it draws the same when it is run again.
    std::optional<uint64_t> seed;

private:
    struct Held;
    struct Message {
        std::string text;
        std::optional<uint64_t> seed = {};
        bool hasShare = false; ///< of the allowance
        Held* place = nullptr; ///< that waits for its answer
    };
    struct Held {
        static constexpr uint64_t Awaited = UINT64_MAX;

        uint64_t batch;
        std::string text;
        Message answered = {}; ///< as long as it may have to be done again

        size_t size() const { return text.size() + answered.text.size(); }
    };
    /// Counts anew what it keeps.
    void carry();

    Burden& all;
    size_t own = 0;
    Channel channel;
    std::deque<Message> inbox;
    size_t inboxBytes = 0;
    bool hasDone = false;
    std::optional<Json> inHand;
    std::deque<Held> held;
    Held* answered = nullptr; ///< with the answer to the message in hand
    size_t heldBytes = 0;
    std::string ending;
    double heard;
};
