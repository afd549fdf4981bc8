#pragma once

#include "platform/JsonName.h"
#include "platform/Line.h"
#include "server/storage/Storage.h"
#include "wire/Path.h"

#include <functional>

class Change;
struct ServerData;

/// The server: accounts, records and functions for all who have a line to it. It is stepped by its owner, and
/// asks the machine for nothing but its storage.
class Server {
public:
    struct Options {
        /// Each line once a minute at most. Standard error when empty.
        std::function<void(std::string_view)> log = {};
        /// Of all chance; without one, chance that nobody can foresee.
        std::optional<uint64_t> seed = {};
        /// A game that asks faster for long has to wait, and one that goes on regardless is a flood. 0: any
        /// pace.
        double requestsPerSecond = 100;
        /// Seconds that its thread has worked. All games from one address together get a quarter of them.
        std::function<double()> workDone = {};
        /// What may wait in all lines together. Beyond it those that keep the most waiting are ended. As much
        /// may be listened to from one network before each line there has its limit.
        size_t mostWaitingBytes = 256 << 20;
        /// At a time. Where all are taken, the network with the most of them gives one up, and of that the
        /// address with the most.
        size_t mostLines = SIZE_MAX;
        /// Its own, among the servers that share its storage.
        int number = 1;
        /// It stands still with its only player's phone: time without steps moves its deadlines.
        bool standsStill = false;
        /// Each step waits for the storage: for games whose time is not the machine's.
        bool waitsForStorage = false;
        /// Else it may wait so long for a record, where its next step is a whole frame away.
        std::chrono::microseconds patience = {};
    };

    Server(std::shared_ptr<const ServerData> data, std::unique_ptr<Storage> storage, Options options);
    /// As a kill: what has no answer may be kept or not. `finish` first to keep it.
    ~Server();

    void accept(std::unique_ptr<Line> line);
    /// Does what has come, and sends what is kept. `utc` is the wall clock in Unix milliseconds. Says whether
    /// there was too much for one step.
    bool step(int64_t utc);
    /// Steps until all that has come is done and kept.
    void finish();

    /// Unix milliseconds. It never goes back, also not behind what an earlier server has stored.
    int64_t now() const;
    size_t lines() const;
    /// What the storage had to do before it could be used; `None` also as long as that isn't known.
    Storage::Repair repair() const;
    /// It can't keep anything now, mostly because the disk is full, and so it answers nobody.
    bool isClosed() const;

    /// Does it with the next steps, once all its records are there.
    void later(std::function<void(Change&)> work);

    // --- For tools and tests; these wait for the storage

    Json read(const Path& place);
    void change(std::function<void(Change&)> work);

private:
    class Core;
    const std::unique_ptr<Core> core;
};
