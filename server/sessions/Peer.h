#pragma once

#include "server/records/Change.h"
#include "wire/Channel.h"
#include "wire/Protocol.h"

#include <array>
#include <deque>
#include <limits>

class Records;

/// A token bucket for rate limits: it gains `perSecond` tokens each second, and holds at most `capacity`.
/// Unlimited by default.
struct TokenBucket {
    double perSecond = 0, capacity = std::numeric_limits<double>::infinity();
    double lastRefill = 0;
    double available = capacity;

    bool has(double amount, double now) {
        available = std::min(available + (now - lastRefill) * perSecond, capacity);
        lastRefill = now;
        return available >= amount;
    }
    /// Returns whether more tokens were taken than the bucket had. This is possible, because the cost of some
    /// work is only known afterwards.
    bool isOverdrawn(double now) { return !has(0, now); }
    bool isFull(double now) const { return available + (now - lastRefill) * perSecond >= capacity; }
};

/// Limits that all connections of one device, address or network share. So a client gains nothing by opening
/// more of them.
struct ClientLimits {
    TokenBucket requests;         ///< for a device
    TokenBucket cpuTime;          ///< for an address: seconds of the server's time
    TokenBucket notificationTime; ///< seconds for notifications; separate, so that neither delays the other
    TokenBucket newGuests;        ///< new guest accounts, which stay in the storage
    size_t connectionCount = 0, listenerCount = 0; ///< connections, and the paths that they listen to
};

/// The server's end of one connection, with the messages that wait to be processed and those that wait to be
/// sent.
class Peer {
public:
    static constexpr const char* Silence = "silence";
    /// The batch of messages that needn't wait for a commit.
    static constexpr uint64_t NoCommitNeeded = 0;
    /// Limit for the waiting messages of a client. A client that respects the limits of the protocol never
    /// reaches it.
    static constexpr size_t MostWaitingMessages = 2 * (Protocol::MostUnanswered + Protocol::MostListeners);

    /// Counts the bytes of the messages that wait in all connections together. Calls `onExceeded` if there
    /// are more than `limit`.
    struct QueuedBytes {
        size_t bytes = 0, limit = 0;
        std::function<void()> onExceeded;
    };

    Peer(std::unique_ptr<Connection> connection, double clock, QueuedBytes& allQueued,
         ClientLimits& addressLimits, ClientLimits& networkLimits);
    ~Peer() { allQueued.bytes -= countedBytes; }

    /// Reads the messages that have arrived. `clock` counts the seconds that the server has been running.
    void read(double clock);
    /// Returns the size of the oldest waiting message in bytes, or nothing if no message is waiting.
    std::optional<size_t> nextMessageSize() const {
        return inbox.empty() || !endReason.empty() ? std::nullopt : std::optional(inbox.front().text.size());
    }
    /// Returns the oldest waiting message. Null if no message is waiting, or if the client has used up an
    /// allowance.
    Json* nextMessage(double clock);
    void finishMessage();
    /// True if messages are waiting, but the server has processed no message of this client since the last
    /// `read`.
    bool isPassedOver() const { return !hasProcessed && nextMessageSize(); }

    /// Sends a message once `batch` is committed and all earlier messages are sent.
    void send(std::string message, uint64_t batch);
    /// Sends the answer to the current message once `batch` is committed and all earlier messages are sent.
    void answer(std::string message, uint64_t batch);
    void sendCommitted(const Records& records);
    bool awaitsCommit() const { return !outbox.empty(); }
    /// Called after a rollback. Moves the affected requests back to the inbox, so that they are processed
    /// again. Their old answers are never sent.
    void redoRequests(const Records& records);
    /// True if the current message is being processed again after a rollback.
    bool isRedoing() const { return inbox.front().reservedAnswer; }

    /// Ends the connection. Sends the reason, and reads nothing more. Messages that wait for a commit are
    /// dropped.
    void end(std::string why);
    /// Returns why the server has ended the connection; empty if it hasn't.
    const std::string& reason() const { return endReason; }
    /// Returns the memory that this connection's waiting messages use, in bytes.
    size_t queuedBytes() const { return countedBytes; }
    /// True if the server has ended the connection, or if the client has closed it and no message is left to
    /// process.
    bool isOver() const { return !endReason.empty() || (inbox.empty() && !channel.isOpen()); }

    Caller caller; ///< has an account from the "hello" message on
    /// Limits of the client's address, and of the network around it.
    ClientLimits &addressLimits, &networkLimits;
    /// True once the server has begun to reload the device's records for this connection.
    bool isRefreshed = false;

    // --- Set by the "hello" message

    Path devicePath, answersPath;         ///< paths of the device's records
    ClientLimits* deviceLimits = nullptr; ///< limits of the device
    std::string runId;
    /// Number of the connection, unique among the device's connections to all servers.
    int64_t connectionNumber = 0;
    /// When to renew the session's lease, in Unix milliseconds. 0 if the lease needn't be renewed.
    int64_t renewLeaseAt = 0;
    /// Seed of the random numbers for the current message. If it is processed again, it gets the same ones.
    std::optional<uint64_t> seed;

private:
    struct OutgoingMessage;
    struct Message {
        std::string text;
        std::optional<uint64_t> seed = {};
        bool isCharged = false; ///< true once the message was charged to the request allowance
        OutgoingMessage* reservedAnswer = nullptr; ///< for the new answer, if the message is processed again
    };
    struct OutgoingMessage {
        static constexpr uint64_t Unanswered = UINT64_MAX;

        uint64_t batch;
        std::string text;
        Message request = {}; ///< the request, while it may have to be processed again

        size_t size() const { return text.size() + request.text.size(); }
    };
    /// Updates the number of queued bytes, for this connection and for all together.
    void updateQueuedBytes();

    QueuedBytes& allQueued;
    size_t countedBytes = 0; ///< bytes of this connection that `allQueued` contains
    Channel channel;
    std::deque<Message> inbox;
    size_t inboxBytes = 0;
    bool hasProcessed = false;
    std::optional<Json> currentMessage;
    std::deque<OutgoingMessage> outbox;
    OutgoingMessage* currentAnswer = nullptr; ///< the answer to the current message
    size_t outboxBytes = 0;
    std::string endReason;
    double lastMessageAt;
};
