#include "ServerInGame.h"

#include "platform/App.h"
#include "platform/PreferenceStore.h"
#include "server/numbers/ServerData.h"
#include "server/storage/MemoryStorage.h"
#include "server/storage/SqliteStorage.h"
#include "shared/OwnStoreKey.h"
#include "shared/services/Backend.h"
#include "time/Spans.h"

#include <algorithm>
#include <cmath>

LocalConnector::LocalConnector(std::weak_ptr<Server> server) : weakServer(std::move(server)) {
    provide<ServerConnector>(*this);
    provide<LocalConnector>(*this);
}

std::unique_ptr<Connection> LocalConnector::openConnection() {
    auto [ours, theirs] = connectionPair();
    if (auto liveServer = server()) liveServer->accept(std::move(theirs));
    return std::move(ours);
}

namespace {

/// Creates the server that runs inside the game. `data` is the folder with the server's settings, such as
/// prices. `waitsForStorage` is true if the time is simulated: then each step waits until the disk has
/// answered.
std::shared_ptr<Server> makeServer(App& game, const std::string& data, bool waitsForStorage,
                                   const std::string& records) {
    std::unique_ptr<Storage> storage;
    if (records.empty()) // nothing may be written to the disk
        storage = std::make_unique<MemoryStorage>();
    else
        storage =
            std::make_unique<SqliteStorage>(SqliteStorage::Options{.folder = records, .repairsItself = true});
    auto configuration = std::make_shared<ServerData>(ServerData::read(data));
    configuration->testStoreKey = OwnStoreKey::get(); // the server accepts receipts of the game's own store
    configuration->hasRivals = true;                  // fills leagues and leaderboards with simulated players
    // If the app sleeps for a while, `shiftsDeadlines` moves all deadlines by the missed time.
    // `longestLoadWait` limits how long a step waits for the disk, so that frames stay short.
    // The inverted seed gives the server other random numbers than the game.
    return std::make_shared<Server>(std::move(configuration), std::move(storage),
                                    Server::Options{.log = [&game](auto line) { game.log(line); },
                                                    .seed = ~game.options().seed,
                                                    .requestsPerSecond = 0, // no limit
                                                    .shiftsDeadlines = true,
                                                    .waitsForStorage = waitsForStorage,
                                                    .longestLoadWait = std::chrono::milliseconds(1)});
}

/// Computes the server's time from the device's clock. The player can set that clock back, or it can be wrong
/// for a while. But the server's time must never go back, so it sometimes runs ahead of the clock.
class ServerClock {
public:
    /// Returns the time for the server's next step. `serverTime` is the server's current time.
    int64_t utc(int64_t serverTime) {
        auto utc = app().utc();
        bool hasJumped = utc < lastUtc || utc - lastUtc > LongestStep; // also true if the game was suspended
        if (hasJumped) clockOffset = offsetFor(utc, std::max(serverTime, savedServerTime));
        lastUtc = utc;
        return utc + clockOffset;
    }
    void save(int64_t serverTime) {
        constexpr int32_t SaveInterval = 10; // minutes between two writes of the server's time
        if (auto seconds = int32_t(clockOffset / Span::Second); seconds != store.getInt(OffsetKey))
            store.setInt(OffsetKey, seconds);
        auto minutes = int32_t(serverTime / Span::Minute);
        if (std::abs(minutes - store.getInt(TimeKey)) >= SaveInterval) store.setInt(TimeKey, minutes);
    }

private:
    static constexpr const char *OffsetKey = "server_clock_ahead", *TimeKey = "server_clock";
    static constexpr int64_t LongestStep = 2 * Span::Second;

    /// Returns the difference between the server's time and the device's clock. Normally, it is 0. But if the
    /// clock jumps by a year, for example, the server must not follow, because gifts could expire.
    ///
    /// The difference is a whole number of days, so that the server's day still begins at the player's
    /// midnight.
    int64_t offsetFor(int64_t utc, int64_t serverTime) const {
        constexpr int64_t LongestWait = Span::Day / 2, LongestAbsence = 300 * Span::Day;
        constexpr int64_t Beginning = 1'735'689'600'000; // 2025; not 1970, which means "never" in records
        if (!serverTime) serverTime = std::max(utc, Beginning);
        // Prefer no difference at all, and then the current one.
        for (auto offset : {int64_t(0), clockOffset}) {
            auto passed = utc + offset - serverTime;
            if (passed >= -LongestWait && passed <= LongestAbsence) return offset;
        }
        // Otherwise, choose the difference that changes the server's time least.
        return int64_t(std::floor(double(serverTime - utc + LongestWait) / Span::Day)) * Span::Day;
    }

    PreferenceStore& store = app().preferences();
    const int64_t savedServerTime = store.getInt(TimeKey) * Span::Minute;
    int64_t clockOffset = store.getInt(OffsetKey) * Span::Second, lastUtc = 0;
};

} // namespace

ServerInGame::ServerInGame(const std::string& data, bool waitsForStorage, const std::string& records)
    : ServerInGame(makeServer(::app(), data, waitsForStorage, records)) {}

ServerInGame::ServerInGame(std::shared_ptr<Server> server)
    : LocalConnector(server), ownServer(std::move(server)) {}

ServerInGame::~ServerInGame() { ownServer->finish(); }

// The server runs two steps a frame. This step handles the requests that the player's input has caused. The
// step in `lateFrame` handles the requests that the game has sent during the frame.
void ServerInGame::frame() {
    // `ServerClock` makes sure that the server's time never goes back, even if the device's clock does.
    auto& clock = app().singleton<ServerClock>();
    ownServer->step(clock.utc(ownServer->now()));
    clock.save(ownServer->now());
    bool wasUnwritable = isUnwritable;
    isUnwritable = ownServer->hasWriteError();
    auto* notice = find<StorageNotice>();
    // An empty folder removes the notice, because the server can write again.
    if (notice && isUnwritable != wasUnwritable)
        notice->reportUnwritable(isUnwritable ? ::app().dataFolder() : "");
    // If the stored data was damaged when the server opened it, tell the player once.
    if (ownServer->repair() == Storage::Repair::None || isRepairReported) return;
    isRepairReported = true;
    if (notice) notice->reportDamage(ownServer->repair() == Storage::Repair::RestoredBackup);
}

void ServerInGame::lateFrame() { ownServer->step(app().singleton<ServerClock>().utc(ownServer->now())); }

// Commits all changes when the game is suspended, because there might never be another frame.
void ServerInGame::paused(bool on) {
    if (on) ownServer->finish();
}
