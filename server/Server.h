#pragma once

#include "platform/Connection.h"
#include "platform/JsonName.h"
#include "server/storage/Storage.h"
#include "wire/Path.h"

#include <functional>

class Change;
struct ServerData;

/// The server for all clients: it stores accounts and records, and runs functions. Its owner calls `step` and
/// passes the time. The only system resource that the server uses itself is its storage.
class Server {
public:
    struct Options {
        /// Receives the log's lines, each at most once a minute. If this is empty, the log goes to standard
        /// error.
        std::function<void(std::string_view)> log = {};
        /// Seed of all random numbers, for reproducible runs. Without a seed, the random numbers are
        /// unpredictable.
        std::optional<uint64_t> seed = {};
        /// Rate limit for each device. Further requests have to wait, and a client that keeps sending more is
        /// disconnected. 0 switches off all limits per device, address and network.
        double requestsPerSecond = 100;
        /// Returns the CPU time of the server's thread in seconds. All clients at one address together get at
        /// most a quarter of this time.
        std::function<double()> workDone = {};
        /// Limit for the memory that the waiting messages of all connections use. Beyond this limit, the
        /// connections with the most waiting bytes are closed. The limit also applies to the listeners of
        /// each network. If they need more memory, each connection of this network can have fewer listeners.
        size_t mostWaitingBytes = 256 << 20;
        /// Limit for the number of connections. Beyond this limit, the server chooses the network with the
        /// most connections, and in it the address with the most. It closes one connection of this address.
        size_t mostConnections = SIZE_MAX;
        /// The number of this server among the servers that share the storage.
        int number = 1;
        /// True for the server that runs inside the app. If it runs no steps for a while, because the phone
        /// sleeps, it later moves all its deadlines by the missed time.
        bool standsStill = false;
        /// True if each step waits for the storage. Use this if the time is simulated. Otherwise, time limits
        /// would expire before the disk has answered.
        bool waitsForStorage = false;
        /// How long a step may wait for a missing record if `waitsForStorage` is false. Without waiting, the
        /// record could only be used in the next step, a whole frame later.
        std::chrono::microseconds patience = {};
    };

    Server(std::shared_ptr<const ServerData> data, std::unique_ptr<Storage> storage, Options options);
    /// Stops like a killed process: changes that aren't committed yet may be lost. Call `finish` first to
    /// commit them.
    ~Server();

    void accept(std::unique_ptr<Connection> connection);
    /// Processes the messages that have arrived, and sends the answers that are committed. `utc` is the
    /// system clock in Unix milliseconds. Returns true if messages are left for the next step.
    bool step(int64_t utc);
    /// Runs steps until all messages that have arrived are processed and committed.
    void finish();

    /// The server's time in Unix milliseconds. It never goes back, even if the system clock is behind the
    /// time that an earlier run has stored.
    int64_t now() const;
    size_t connections() const;
    /// How the storage was repaired when it was opened. Also `None` while the storage isn't open yet.
    Storage::Repair repair() const;
    /// True if the last commit failed, mostly because the disk is full. The server then can't answer requests
    /// that change something.
    bool hasWriteError() const;

    /// Runs `work` in one of the next steps, once all records that it needs are loaded.
    void later(std::function<void(Change&)> work);

    // --- For tools and tests: these functions wait for the storage

    Json read(const Path& place);
    void change(std::function<void(Change&)> work);

private:
    class Core;
    const std::unique_ptr<Core> core;
};
