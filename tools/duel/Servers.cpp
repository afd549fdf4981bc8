#include "duel/Servers.h"

#include "server/numbers/ServerData.h"

#include <algorithm>

/// A connection to another server while the requested server is down. Closes when the requested server runs
/// again, so that all players of a match return to it.
struct Servers::Detour : Connection {
    Detour(std::unique_ptr<Connection> connection, std::shared_ptr<int> starts)
        : connection(std::move(connection)), starts(std::move(starts)), startsAtDial(*this->starts) {}

    void send(std::string frame) override {
        if (isOpen()) connection->send(std::move(frame));
    }
    std::optional<std::string> receive() override {
        return connection ? connection->receive() : std::nullopt;
    }
    bool isOpen() const override {
        if (*starts != startsAtDial) connection.reset();
        return connection && connection->isOpen();
    }
    size_t backlog() const override { return connection ? connection->backlog() : 0; }

    mutable std::unique_ptr<Connection> connection;
    const std::shared_ptr<int> starts;
    const int startsAtDial;
};

Servers::Servers(std::shared_ptr<const ServerData> given, int count, uint64_t seed)
    : all(size_t(count)), data(std::move(given)), seed(seed), random(seed + 7), downUntil(size_t(count)) {
    database->isShared = count > 1;
    for (int number = 1; number <= count; ++number) {
        startCounts.push_back(std::make_shared<int>(0));
        start(number);
    }
}

void Servers::start(int number) {
    auto& startCount = *startCounts[size_t(number - 1)];
    // Each server has another seed, and another one after each start.
    all[size_t(number - 1)] = std::make_unique<Server>(
        data, std::make_unique<MemoryStorage>(database),
        Server::Options{.log = [this](auto line) { log.emplace_back(line); },
                        .seed = seed + uint64_t(number - 1) * 1000 + uint64_t(startCount) * 1'000'000,
                        .requestsPerSecond = 0, // no limit
                        .number = number});
    ++startCount;
}

std::unique_ptr<Connection> Servers::dial(int shard) {
    auto [ours, theirs] = connectionPair();
    auto connections = [](auto& server) { return server ? server->connections() : SIZE_MAX; };
    // If `shard` is 0, the app accepts any server. So choose the one with the fewest connections.
    auto& requested = shard ? all[size_t(shard - 1)] : *std::ranges::min_element(all, {}, connections);
    if (requested) {
        requested->accept(std::move(theirs));
        return std::move(ours);
    }
    // The requested server is down, so connect to another one. `Detour` closes this connection when the start
    // count of the requested server changes. Then the app connects again, and reaches the requested server.
    auto running = std::ranges::find_if(all, [](auto& server) { return server != nullptr; });
    if (running == all.end()) return std::move(ours); // closed, because no server has accepted `theirs`
    (*running)->accept(std::move(theirs));
    auto requestedIndex = size_t(&requested - all.data());
    return std::make_unique<Detour>(std::move(ours), startCounts[requestedIndex]);
}

// Runs all servers up to the time `utc`. Kills some of them at random, and starts those again that were down
// long enough.
void Servers::step(int64_t utc) {
    auto seconds = now ? double(utc - now) / 1000 : 0;
    now = utc;
    for (size_t index = 0; index < all.size(); ++index) {
        int number = int(index) + 1;
        // On average, this is true once in `killSeconds`.
        if (killSeconds && all[index] && random.uniform() < seconds / killSeconds) {
            bool isLast = std::ranges::count_if(all, [](auto& one) { return one != nullptr; }) == 1;
            kill(number, random.between(0.1, isLast ? 10 : 40)); // apps wait no longer than 10 s to sign in
        }
        if (!all[index] && now >= downUntil[index]) start(number);
        if (all[index]) all[index]->step(utc);
    }
}

void Servers::kill(int number, double seconds) {
    all[size_t(number - 1)].reset();
    downUntil[size_t(number - 1)] = now + int64_t(seconds * 1000);
    ++kills;
}

void Servers::restartAll() {
    killSeconds = 0;
    for (size_t index = 0; index < all.size(); ++index)
        if (!all[index]) start(int(index) + 1);
}
