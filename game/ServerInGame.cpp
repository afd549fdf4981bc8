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

LocalConnector::LocalConnector(std::weak_ptr<Server> server) : reached(std::move(server)) {
    provide<ServerConnector>(*this);
    provide<LocalConnector>(*this);
}

std::unique_ptr<Connection> LocalConnector::dial() {
    auto [ours, theirs] = connectionPair();
    if (auto there = server()) there->accept(std::move(theirs));
    return std::move(ours);
}

namespace {

std::shared_ptr<Server> makeServer(App& game, const std::string& data, bool waitsForStorage) {
    std::unique_ptr<Storage> storage;
    if (game.dataFolder().empty())
        storage = std::make_unique<MemoryStorage>();
    else
        storage = std::make_unique<SqliteStorage>(
            SqliteStorage::Options{.folder = game.dataFolder() + "/server", .mendsItself = true});
    auto numbers = std::make_shared<ServerData>(ServerData::read(data));
    numbers->testStoreKey = OwnStoreKey::get();
    numbers->hasRivals = true;
    return std::make_shared<Server>(std::move(numbers), std::move(storage),
                                    Server::Options{.log = [&game](auto line) { game.log(line); },
                                                    .seed = ~game.options().seed,
                                                    .requestsPerSecond = 0,
                                                    .standsStill = true,
                                                    .waitsForStorage = waitsForStorage,
                                                    .patience = std::chrono::milliseconds(1)});
}

/// Computes the server's time from the device's clock. The player can set that clock back, or it can be wrong
/// for a while. But the server's time must never go back, so it sometimes runs ahead of the clock.
class OwnClock {
public:
    /// Returns the time for the server's next step. `reached` is the server's current time.
    int64_t utc(int64_t reached) {
        auto utc = app().utc();
        bool wasSet = utc < last || utc - last > LongestStep; // also true if the game was suspended
        if (wasSet) ahead = leadOver(utc, std::max(reached, reachedBefore));
        last = utc;
        return utc + ahead;
    }
    void keep(int64_t reached) {
        constexpr int32_t Often = 10; // minutes between two writes of the server's time
        if (auto seconds = int32_t(ahead / Span::Second); seconds != store.getInt(Ahead))
            store.setInt(Ahead, seconds);
        auto minutes = int32_t(reached / Span::Minute);
        if (std::abs(minutes - store.getInt(Reached)) >= Often) store.setInt(Reached, minutes);
    }

private:
    static constexpr const char *Ahead = "server_clock_ahead", *Reached = "server_clock";
    static constexpr int64_t LongestStep = 2 * Span::Second;

    /// Returns the difference between the server's time and the device's clock. Normally, it is 0. But if the
    /// clock jumps by a year, for example, the server must not follow, because gifts could expire.
    ///
    /// The difference is a whole number of days, so that the server's day still begins at the player's
    /// midnight.
    int64_t leadOver(int64_t utc, int64_t reached) const {
        constexpr int64_t LongestWait = Span::Day / 2, LongestAbsence = 300 * Span::Day;
        constexpr int64_t Beginning = 1'735'689'600'000; // 2025; not 1970, which means "never" in records
        if (!reached) reached = std::max(utc, Beginning);
        for (auto lead : {int64_t(0), ahead})
            if (auto passed = utc + lead - reached; passed >= -LongestWait && passed <= LongestAbsence)
                return lead;
        return int64_t(std::floor(double(reached - utc + LongestWait) / Span::Day)) * Span::Day;
    }

    PreferenceStore& store = app().preferences();
    const int64_t reachedBefore = store.getInt(Reached) * Span::Minute;
    int64_t ahead = store.getInt(Ahead) * Span::Second, last = 0;
};

} // namespace

ServerInGame::ServerInGame(const std::string& data, bool waitsForStorage)
    : ServerInGame(makeServer(::app(), data, waitsForStorage)) {}

ServerInGame::ServerInGame(std::shared_ptr<Server> server) : LocalConnector(server), own(std::move(server)) {}

ServerInGame::~ServerInGame() { own->finish(); }

// The server runs two steps a frame. This step handles the requests that the player's input has caused. The
// step in `lateFrame` handles the requests that the game has sent during the frame.
void ServerInGame::frame() {
    auto& clock = app().the<OwnClock>();
    own->step(clock.utc(own->now()));
    clock.keep(own->now());
    if (std::exchange(isClosed, own->hasWriteError()) != own->hasWriteError())
        if (auto* notice = find<DamageNotice>()) notice->tellClosed(isClosed ? ::app().dataFolder() : "");
    if (own->repair() == Storage::Repair::None || std::exchange(isRepairTold, true)) return;
    if (auto* notice = find<DamageNotice>()) notice->tell(own->repair() == Storage::Repair::TookLastGoodCopy);
}

void ServerInGame::lateFrame() { own->step(app().the<OwnClock>().utc(own->now())); }

// Commits all changes when the game is suspended, because there might never be another frame.
void ServerInGame::paused(bool on) {
    if (on) own->finish();
}
