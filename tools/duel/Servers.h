#pragma once

#include "platform/Random.h"
#include "server/Server.h"
#include "server/storage/MemoryStorage.h"

#include <vector>

struct ServerData;

/// Servers that share their records, in one process and on one clock, with what a balancer does before them:
/// a line leads to the server that it asks for, or to another one while that is down.
class Servers {
public:
    Servers(std::shared_ptr<const ServerData> data, int count, uint64_t seed);

    /// 0: to any of them.
    std::unique_ptr<Line> dial(int shard);
    void step(int64_t utc);
    /// Without warning, and for so many seconds.
    void kill(int number, double seconds);
    /// Kills each of them now and then; 0: no longer. Some are soon back, others stay away for a while.
    void killEvery(double seconds) { killSeconds = seconds; }
    /// Starts what is down.
    void mend();

    /// By their numbers less one; null while one is down.
    std::vector<std::unique_ptr<Server>> all;
    /// What they share.
    const std::shared_ptr<MemoryStorage::Shelf> shelf = std::make_shared<MemoryStorage::Shelf>();
    std::vector<std::string> log;
    int kills = 0;

private:
    struct Detour;
    void start(int number);

    const std::shared_ptr<const ServerData> data;
    const uint64_t seed;
    Random chance;
    double killSeconds = 0;
    int64_t now = 0;
    std::vector<int64_t> downUntil;
    /// How often each has come back.
    std::vector<std::shared_ptr<int>> starts;
};
