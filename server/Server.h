#pragma once

#include "platform/Connection.h"
#include "platform/JsonName.h"
#include "server/storage/Storage.h"
#include "wire/Path.h"

#include <functional>

class Change;
struct ServerData;

/// The server for all clients: it stores accounts and records, and answers requests. It has no clock or
/// network of its own: its owner passes the time to `step`, and connections to `accept`.
class Server {
public:
    struct Options {
        /// Receives the log's lines, each at most once a minute. If this is empty, the log goes to standard
        /// error.
        std::function<void(std::string_view)> log = {};
        /// Seed of all random numbers, for reproducible runs. Without a seed, the random numbers are
        /// unpredictable.
        std::optional<uint64_t> seed = {};
        /// Requests that a device may send each second. Further requests have to wait. 0 switches off all
        /// rate limits.
        double requestsPerSecond = 100;
        /// Returns the CPU time of the server's thread in seconds. The server needs it to limit each client
        /// address to a quarter of the CPU time.
        std::function<double()> cpuTime = {};
        /// Limit in bytes for the messages that wait in all connections together. Beyond this limit, the
        /// connections with the most waiting bytes are closed.
        size_t mostWaitingBytes = 256 << 20;
        /// Limit for the number of connections. Beyond this limit, the server closes a connection from the
        /// network with the most connections.
        size_t mostConnections = SIZE_MAX;
        /// The number of this server among the servers that share the storage.
        int number = 1;
        /// True for the server that runs inside the app. If it runs no steps for a while, because the phone
        /// sleeps, it later moves the deadlines that follow the game by the missed time.
        bool shiftsDeadlines = false;
        /// True if each step waits for the storage. Simulated time needs this, because time limits would
        /// expire before the disk has answered.
        bool waitsForStorage = false;
        /// How long a step may wait for records that aren't loaded yet. If a record takes longer, its
        /// requests wait for a later step.
        std::chrono::microseconds longestLoadWait = {};
    };

    Server(std::shared_ptr<const ServerData> data, std::unique_ptr<Storage> storage, Options options);
    /// Stops like a killed process: changes that aren't committed yet may be lost. Call `finish` first to
    /// commit them.
    ~Server();

    void accept(std::unique_ptr<Connection> connection);
    /// Processes the messages that have arrived. Sends each answer once its changes are committed. `utc` is
    /// the system clock in Unix milliseconds. Returns true if messages are left for the next step.
    bool step(int64_t utc);
    /// Runs steps until all messages that have arrived are processed and committed.
    void finish();

    /// The server's time in Unix milliseconds. It never goes back, not even after a restart with a wrong
    /// system clock.
    int64_t now() const;
    size_t connections() const;
    /// How the storage was repaired when it was opened. `None` if it needed no repair, or isn't open yet.
    Storage::Repair repair() const;
    /// True if the last commit failed, mostly because the disk is full. The server then can't answer requests
    /// that change something.
    bool hasWriteError() const;

    /// Runs `work` in one of the next steps, once all records that it needs are loaded.
    void later(std::function<void(Change&)> work);

    // --- For tools and tests: these functions wait for the storage

    Json read(const Path& path);
    void change(std::function<void(Change&)> work);

private:
    class Core;
    const std::unique_ptr<Core> core;
};
