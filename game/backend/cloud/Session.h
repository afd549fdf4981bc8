#pragma once

#include "backend/cloud/Snapshot.h"
#include "platform/Random.h"
#include "platform/Signal.h"
#include "wire/Path.h"

#include <deque>
#include <map>

class Channel;
class Session;

/// Keeps a listener alive: it ends when this does, or is given another.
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

/// The game's talk with its server, over one line after the other: nothing is done twice, nothing is lost.
///
/// It dials whoever plays `Lines`, again and again. Requests are done in the order they were made.
class Session : public Object {
public:
    using Take = std::function<void(const Snapshot&)>;

    /// What becomes of a request while there is no line.
    enum class Kind {
        Read,  ///< fails: at once where the device is offline, else after `PatienceSeconds`
        Deed,  ///< the same as long as it has never been sent; once it may have been done, it waits
        Write, ///< waits
    };
    static constexpr double PatienceSeconds = 10;
    /// The error of those that fail so.
    static constexpr const char* Offline = "offline";

    explicit Session(Object& parent);
    ~Session() override;

    /// `take` gets the answer once, in a later frame, in the order the server gave them.
    void request(Json&& message, Kind kind, Take take);
    /// Goes over the present line, or is dropped.
    void sendLive(const Json& message);
    /// `take` gets the present value and then each other one, with the input; or an error, which is the end.
    [[nodiscard]] Listening listen(const Path& place, Object* owner, Take take);
    /// The same for what is known of the line itself: "connected", "serverTimeOffset" in milliseconds, or
    /// "numbers", which change with the fees, prices and switches of its server.
    [[nodiscard]] Listening listenToInfo(std::string_view name, Object* owner, Take take);
    /// With each new line, and at once where there is one.
    [[nodiscard]] Listening whenConnected(Object* owner, std::function<void()> then);
    /// From now on it talks with that one of several servers, where a match lives, and loses nothing on the
    /// way; 0: with any, from the next line on.
    void moveTo(int server);
    /// Answers the milliseconds that a beat takes there and back; -1 when there is no line.
    void ping(std::function<void(int)> take);

    bool isConnected() const { return isWelcomed; }
    /// There is no line, and none is worth a player's waiting: the device has no way to the server, the last
    /// line has ended, or the present one has not been answered for a while. It goes on dialling all the
    /// same.
    bool isOffline() const;
    /// Something has gone over the present line that the server has yet to answer.
    bool awaitsAnswer() const;
    /// A key for the preferences that is this server's own; empty while the game has no server.
    std::string keyFor(std::string_view what) const;

    /// On each new line, with the account that the server knows this device by.
    Event<const Snapshot&> onWelcome;
    /// The server had given this game up, and has written what was to be written then.
    Event<> onBackFromAbsence;

private:
    friend class Listening;
    struct Request {
        int64_t number;
        std::string members; ///< the message's text after its first brace
        Kind kind;
        Take take; ///< none for a listen
        double asked;
        bool wasSent = false, isAnswered = false;
    };
    struct Listener {
        std::string place;
        bool isInfo;
        Ref<Object> owner;
        Take take;
        std::optional<std::string> last = {}; ///< as text, which takes a tenth of a tree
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
    void hear(Json& message);
    void welcome(Json& message);
    void beat(std::function<void(int)> take = {});
    void beaten(int64_t serverTime);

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

    // The line
    std::unique_ptr<Channel> channel;
    bool isWelcomed = false;
    double dialAt = 0, heard = 0, beatAt = 0; ///< a line begins with a beat
    int failures = 0;
    int server =
        0; ///< at the other end: as it was dialled, until it says its number; 0 for one that is alone
    std::string database; ///< of all servers that this run of the game may talk with
    Random chance;
    std::deque<Beat> beats;
    std::string run, lastReason;
    std::optional<int64_t> memory, session;

    // From the oldest one that has no answer. So many of them are on this line.
    std::deque<Request> requests;
    size_t sent = 0;
    int64_t lastNumber = 0;

    std::map<int64_t, Listener> listeners;
    std::map<std::string, Snapshot, std::less<>> info;
};
