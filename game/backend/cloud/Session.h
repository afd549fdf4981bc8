#pragma once

#include "backend/cloud/Snapshot.h"
#include "platform/Random.h"
#include "platform/Signal.h"
#include "wire/Path.h"

#include <deque>
#include <map>

class Channel;
class Session;

/// Keeps a listener registered. The listener is removed when this object is destroyed or another one is
/// assigned to it.
class Subscription {
public:
    Subscription() = default;
    Subscription(Subscription&& other) noexcept { *this = std::move(other); }
    Subscription& operator=(Subscription&& other) noexcept;
    ~Subscription() { stop(); }

    void stop();
    explicit operator bool() const { return listenerNumber != 0; }

private:
    friend class Session;
    Ref<Session> session;
    int64_t listenerNumber = 0;
};

/// `Session` sends the game's requests to the server. When a connection ends, it connects again and repeats
/// the unanswered requests. Each request takes effect exactly once, in the order in which the game made them.
///
/// The connections come from the `ServerConnector`.
class Session : public Object {
public:
    using Callback = std::function<void(const Snapshot&)>;

    /// What happens to a request while there is no connection.
    enum class Kind {
        /// Waits up to `TimeoutSeconds` for a connection, then fails. Fails immediately if the device has no
        /// network.
        Read,
        /// A request that hasn't been sent yet can fail, as with `Read`. A sent request waits for the next
        /// connection, because the server may have processed it.
        Action,
        Write, ///< waits for the next connection
    };
    static constexpr double TimeoutSeconds = 10;
    /// The error of requests that fail because there is no connection.
    static constexpr const char* Offline = "offline";
    /// The error of requests that the server may have processed, but no longer remembers.
    static constexpr const char* Forgotten = "unknown whether the request was processed";

    explicit Session(Object& parent);
    ~Session() override;

    /// Sends a request. `onReply` gets the answer in a later frame.
    void request(Json&& message, Kind kind, Callback onReply);
    /// Sends a message over the current connection, or drops it if there is none.
    void sendLive(const Json& message);
    /// Calls `onValue` with the current value, and then with each new value. After an error, `onValue` isn't
    /// called again.
    [[nodiscard]] Subscription listen(const Path& path, Object* owner, Callback onValue);
    /// Listens to a property of the connection: "connected", "serverTimeOffset" in milliseconds, or
    /// "numbers", the version of the server's settings.
    [[nodiscard]] Subscription listenToInfo(std::string_view name, Object* owner, Callback onValue);
    /// Calls `then` after each new connection, and also now if the game is connected.
    [[nodiscard]] Subscription whenConnected(Object* owner, std::function<void()> then);
    /// Connects to the server with this number, which runs the player's match. With 0, the next connection
    /// may use any server.
    void switchShard(int wantedShard);
    /// Measures the time until the server answers. `onRoundTrip` gets it in milliseconds, or -1 if there is
    /// no connection.
    void ping(std::function<void(int)> onRoundTrip);

    bool isConnected() const { return isEstablished; }
    /// True if the server can't be reached. During the game's first attempt to connect, this stays false for
    /// about a second.
    bool isOffline() const;
    /// True if the server hasn't yet answered everything that was sent over the current connection.
    bool awaitsAnswer() const;
    /// Returns a key for preferences that are stored separately for each server. Empty if the game has no
    /// server.
    std::string preferenceKey(std::string_view name) const;

    /// Raised after each new connection. Passes the account that the server has signed in on this device.
    Event<const Snapshot&> onWelcome;
    /// Raised when the game reconnects after such a long time that the server has already written the value
    /// of `setWhenGone`.
    Event<> onBackFromAbsence;

private:
    friend class Subscription;
    struct Request {
        int64_t number;
        std::string members; ///< the message's JSON text after its first brace
        Kind kind;
        Callback onReply; ///< empty for a request to listen
        double queuedAt;
        bool wasSent = false, isAnswered = false;
    };
    struct Listener {
        std::string topic;
        bool isInfo;
        Ref<Object> owner;
        Callback onValue;
        std::optional<std::string> lastValue = {}; ///< as JSON text, which takes a tenth of a tree's memory
        bool hasEnded = false;
        uint64_t serial = 0;
    };
    struct Heartbeat {
        double sentAt;
        int64_t sentUtc;
        std::function<void(int)> onRoundTrip;
    };

    void lateFrame() override;
    void paused(bool on) override;
    void destroyed() override;

    double clock() const;
    void connect();
    void disconnect(double retryDelay = 0);
    /// Lets the next frame connect, without the delay that follows failed attempts.
    void resetRetryDelay() { connectAt = failedAttempts = 0; }
    void readMessages();
    void handleMessage(Json& message);
    void handleWelcome(Json& message);
    void sendHeartbeat(std::function<void(int)> onRoundTrip = {});
    void heartbeatAnswered(int64_t serverTime);

    int64_t enqueue(Json&& message, Kind kind, Callback onReply);
    void sendRequests();
    void send(int64_t number, const std::string& members, bool isRepeated = false);
    Request* findUnanswered(int64_t number);
    void complete(Request& request, const Snapshot& answer);
    void failRequests(const std::function<bool(const Request&)>& shouldFail, const char* reason);

    Subscription addListener(int64_t number, Listener listener);
    void removeListener(int64_t number);
    void deliver(int64_t number, Listener& listener, const Snapshot& value);
    void updateInfo(const std::string& name, Snapshot value);

    // --- The connection
    std::unique_ptr<Channel> channel;
    bool isEstablished = false;
    /// Times of the next attempt to connect, the server's last message, and the last heartbeat. An attempt to
    /// connect counts as a heartbeat.
    double connectAt = 0, lastReceivedAt = 0, lastHeartbeatAt = 0;
    int failedAttempts = 0;
    /// Number of the connected server. 0 if there is only one server.
    int shard = 0;
    std::string databaseId; ///< id of the records that all servers of this run must share
    Random random;
    std::deque<Heartbeat> pendingHeartbeats;
    std::string runId, lastReason;
    std::optional<int64_t> memoryId, sessionId;

    // Requests, beginning with the oldest one that isn't answered. The first `sentCount` of them were sent
    // over the current connection.
    std::deque<Request> requests;
    size_t sentCount = 0;
    int64_t lastNumber = 0;

    std::map<int64_t, Listener> listeners;
    std::map<std::string, Snapshot, std::less<>> info;
};
