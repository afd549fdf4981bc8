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
class Listening {
public:
    Listening() = default;
    Listening(Listening&& other) noexcept { *this = std::move(other); }
    Listening& operator=(Listening&& other) noexcept;
    ~Listening() { stop(); }

    void stop();
    explicit operator bool() const { return number != 0; }

private:
    friend class Session;
    Ref<Session> session;
    int64_t number = 0;
};

/// `Session` sends the game's requests to the server. When a connection ends, it connects again and repeats
/// the unanswered requests. Each request takes effect exactly once, in the order in which the game made them.
///
/// The connections come from the `ServerConnector`.
class Session : public Object {
public:
    using Take = std::function<void(const Snapshot&)>;

    /// What happens to a request while there is no connection.
    enum class Kind {
        /// Waits up to `PatienceSeconds` for a connection, then fails. Fails immediately if the device has no
        /// network.
        Read,
        /// A request that hasn't been sent yet can fail, as with `Read`. A sent request waits for the next
        /// connection, because the server may have processed it.
        Deed,
        Write, ///< waits for the next connection
    };
    static constexpr double PatienceSeconds = 10;
    /// The error of requests that fail because there is no connection.
    static constexpr const char* Offline = "offline";

    explicit Session(Object& parent);
    ~Session() override;

    /// Sends a request. `take` gets the answer in a later frame.
    void request(Json&& message, Kind kind, Take take);
    /// Sends a message over the current connection, or drops it if there is none.
    void sendLive(const Json& message);
    /// Calls `take` with the current value, and then with each new value. After an error, `take` isn't called
    /// again.
    [[nodiscard]] Listening listen(const Path& place, Object* owner, Take take);
    /// Listens to a property of the connection: "connected", "serverTimeOffset" in milliseconds, or
    /// "numbers", the version of the server's settings.
    [[nodiscard]] Listening listenToInfo(std::string_view name, Object* owner, Take take);
    /// Calls `then` after each new connection, and also now if the game is connected.
    [[nodiscard]] Listening whenConnected(Object* owner, std::function<void()> then);
    /// Connects to the server with this number, which runs the player's match. With 0, the next connection
    /// may use any server.
    void moveTo(int server);
    /// Measures the time until the server answers. `take` gets it in milliseconds, or -1 if there is no
    /// connection.
    void ping(std::function<void(int)> take);

    bool isConnected() const { return isWelcomed; }
    /// True if the server can't be reached. During the game's first attempt to connect, this stays false for
    /// about a second.
    bool isOffline() const;
    /// True if the server hasn't yet answered everything that was sent over the current connection.
    bool awaitsAnswer() const;
    /// Returns a key for preferences that are stored separately for each server. Empty if the game has no
    /// server.
    std::string keyFor(std::string_view what) const;

    /// Raised after each new connection. Passes the account that the server has signed in on this device.
    Event<const Snapshot&> onWelcome;
    /// Raised when the game reconnects after such a long time that the server has already written the value
    /// of `setWhenGone`.
    Event<> onBackFromAbsence;

private:
    friend class Listening;
    struct Request {
        int64_t number;
        std::string members; ///< the message's JSON text after its first brace
        Kind kind;
        Take take; ///< empty for a request to listen
        double asked;
        bool wasSent = false, isAnswered = false;
    };
    struct Listener {
        std::string place;
        bool isInfo;
        Ref<Object> owner;
        Take take;
        std::optional<std::string> last = {}; ///< as JSON text, which takes a tenth of a tree's memory
        bool hasEnded = false;
        uint64_t serial = 0;
    };
    struct Beat {
        double sent;
        int64_t utc;
        std::function<void(int)> take;
    };

    void lateFrame() override;
    void paused(bool on) override;
    void destroyed() override;

    double clock() const;
    void dial();
    void hangUp(double pause = 0);
    void read();
    void receive(Json& message);
    void welcome(Json& message);
    void beat(std::function<void(int)> take = {});
    void heartbeatAnswered(int64_t serverTime);

    int64_t enqueue(Json&& message, Kind kind, Take take);
    void sendRequests();
    void send(int64_t number, const std::string& members, bool isAgain = false);
    Request* waiting(int64_t number);
    void settle(Request& request, const Snapshot& answer);
    void giveUp(const std::function<bool(const Request&)>& which, const char* why);

    Listening add(int64_t number, Listener listener);
    void unlisten(int64_t number);
    void deliver(int64_t number, Listener& listener, const Snapshot& value);
    void inform(const std::string& name, Snapshot value);

    // --- The connection
    std::unique_ptr<Channel> channel;
    bool isWelcomed = false;
    /// Times of the next attempt to connect, the server's last message, and the last heartbeat. An attempt to
    /// connect counts as a heartbeat.
    double dialAt = 0, heard = 0, beatAt = 0;
    int failures = 0;
    /// Number of the connected server. 0 if there is only one server.
    int server = 0;
    std::string database; ///< id of the records that all servers of this run must share
    Random random;
    std::deque<Beat> beats;
    std::string run, lastReason;
    std::optional<int64_t> memory, session;

    // Requests, beginning with the oldest one that isn't answered. The first `sent` of them were sent over
    // the current connection.
    std::deque<Request> requests;
    size_t sent = 0;
    int64_t lastNumber = 0;

    std::map<int64_t, Listener> listeners;
    std::map<std::string, Snapshot, std::less<>> info;
};
