#pragma once

#include "platform/Random.h"
#include "server/Server.h"
#include "server/storage/MemoryStorage.h"

#include <vector>

struct ServerData;

/// Several servers in one process, which share their records and a clock. `dial` works like a load balancer:
/// it connects an app to the server that the app requests, or to another server while that one is down.
class Servers {
public:
    Servers(std::shared_ptr<const ServerData> data, int count, uint64_t seed);

    /// Connects to the server with this number, or to any server if `shard` is 0.
    std::unique_ptr<Connection> dial(int shard);
    void step(int64_t utc);
    /// Ends a server without warning. After this many seconds, the server starts again.
    void kill(int number, double seconds);
    /// Kills each server at random, on average once in this many seconds. 0 stops this. A killed server
    /// starts again after at most 40 seconds.
    void killEvery(double seconds) { killSeconds = seconds; }
    /// Stops killing servers, and starts those that are down.
    void restartAll();

    /// The servers: number 1 has index 0. Null while a server is down.
    std::vector<std::unique_ptr<Server>> all;
    /// The records that the servers share.
    const std::shared_ptr<MemoryStorage::Database> database = std::make_shared<MemoryStorage::Database>();
    std::vector<std::string> log;
    int kills = 0;

private:
    struct Detour;
    void start(int number);

    const std::shared_ptr<const ServerData> data;
    const uint64_t seed;
    Random random;
    double killSeconds = 0;
    int64_t now = 0;
    std::vector<int64_t> downUntil;
    /// How often each server has been started.
    std::vector<std::shared_ptr<int>> startCounts;
};
