#pragma once

#include "server/sessions/Listeners.h"
#include "server/sessions/Peer.h"

struct CurrentRequest;
struct Request;

/// All connections of a server. Implements the protocol: it identifies clients, processes each request once,
/// and notifies listeners.
class Sessions {
public:
    /// The functions of the server that `Sessions` needs.
    class Host {
    public:
        virtual ~Host() = default;
        /// Runs `work` on a `Change` whose random numbers come from `seed`. If `seed` is empty, it gets a new
        /// value. `isAgain` is true if `work` runs again after a rollback.
        virtual void change(std::optional<uint64_t>& seed, bool isAgain,
                            const std::function<void(Change&)>& work) = 0;
        /// Runs `work` in a later step, once all its records are loaded.
        virtual void later(std::function<void(Change&)> work) = 0;
        /// The id of the database, if several servers share it.
        virtual const std::string& database() const = 0;
        /// Logs an error that a client has caused.
        virtual void logRefusal(const std::string& line) = 0;
        /// Logs an error of this server.
        virtual void logProblem(const std::string& line) = 0;
    };

    /// Limits for clients, from `Server::Options`.
    struct Limits {
        double requestsPerSecond;
        size_t mostWaitingBytes, mostConnections;
        std::function<double()> cpuTime;
    };

    Sessions(Host& host, Records& records, Limits given)
        : host(host), records(records),
          limits(std::move(given)), queuedBytes{.limit = limits.mostWaitingBytes,
                                                .onExceeded = [this] { endLargestConnections(); }} {}

    void accept(std::unique_ptr<Connection> connection);
    size_t connectionCount() const { return peers.size(); }
    size_t deviceCount() const { return byDevice.size(); }

    /// Reads the messages that have arrived. `seconds` is the time since the last call.
    void read(double seconds, int64_t now);
    /// Processes the waiting messages. If this takes too long, only one small message of each client is
    /// processed. The rest waits for the next step.
    void processMessages();
    bool isStepLong() const;
    bool hasMessagesLeft = false;
    /// Sends the messages whose batches are committed, and removes the connections that have ended.
    void sendCommitted();

    /// Called after a failed commit. If another server had committed first (`conflicted`), the requests are
    /// processed again. Otherwise, the affected connections are ended, and their clients repeat the requests.
    void redoUncommitted(bool conflicted);
    /// Called when the record of a device has changed. Ends the device's old connection if the device has
    /// connected again, to this server or another.
    void deviceChanged(const std::string& key, const Json& device);

    Listeners listeners;

private:
    void processMessagesOf(Peer& peer, bool& hasProcessedLarge);
    void handle(Peer& peer, Json& message);
    void hello(CurrentRequest& current);
    void listen(CurrentRequest& current, int64_t number);
    void requireFewListeners(Peer& peer, const Path& path);
    void writeLive(CurrentRequest& current);
    void answer(CurrentRequest& current, int64_t number, const Request& request);
    std::string runRequest(CurrentRequest& current, int64_t number, const Request& request);
    void switchAccount(Change& change, Peer& peer, Caller caller);
    void disconnect(Peer& peer);
    void logRefusal(const Peer& peer, const std::string& what);
    ClientLimits& limitsOf(const std::string& name, double guestsPerSecond = 0);
    void forgetUnusedLimits();
    void endLargestConnections();

    Host& host;
    Records& records;
    const Limits limits;
    double clock = 0, lastLimitsCheck = 0, stepStart = 0, lastBeat = 0;
    bool hasDelayedClients = false; ///< true if a client may have had to wait in this step
    std::unordered_map<std::string, ClientLimits, SecretHash> limitsOfClients;
    Peer::QueuedBytes queuedBytes;
    std::vector<std::unique_ptr<Peer>> peers;
    std::unordered_map<std::string, Peer*, SecretHash> byDevice;
};
