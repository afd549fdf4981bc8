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

LocalLines::LocalLines(std::weak_ptr<Server> server) : reached(std::move(server)) {
    provide<Lines>(*this);
    provide<LocalLines>(*this);
}

std::unique_ptr<Line> LocalLines::dial() {
    auto [ours, theirs] = linePair();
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

/// The device's clock as the server has it. The player may set it as he likes, or it may be wrong for a
/// while: the server's time never goes back, so it goes on ahead of that clock.
class OwnClock {
public:
    /// The time for the server, which has come to `reached`.
    int64_t utc(int64_t reached) {
        auto utc = app().utc();
        bool wasSet = utc < last || utc - last > LongestStep; // or the game was away
        if (wasSet) ahead = leadOver(utc, std::max(reached, reachedBefore));
        last = utc;
        return utc + ahead;
    }
    void keep(int64_t reached) {
        constexpr int32_t Often = 10; // minutes
        if (auto seconds = int32_t(ahead / Span::Second); seconds != store.getInt(Ahead))
            store.setInt(Ahead, seconds);
        auto minutes = int32_t(reached / Span::Minute);
        if (std::abs(minutes - store.getInt(Reached)) >= Often) store.setInt(Reached, minutes);
    }

private:
    static constexpr const char *Ahead = "server_clock_ahead", *Reached = "server_clock";
    static constexpr int64_t LongestStep = 2 * Span::Second;

    /// Whole days, so that a day of the game begins when one of the player's does. He waits for half a one at
    /// most. The lead that there is holds on, so that time goes on while he is away. But nobody is away for a
    /// year: then a clock was wrong, and a leap would take all that a new player is given.
    int64_t leadOver(int64_t utc, int64_t reached) const {
        constexpr int64_t LongestWait = Span::Day / 2, LongestAbsence = 300 * Span::Day;
        constexpr int64_t Beginning = 1'735'689'600'000; // 2025: in records 1970 is "never"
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

ServerInGame::ServerInGame(std::shared_ptr<Server> server) : LocalLines(server), own(std::move(server)) {}

ServerInGame::~ServerInGame() { own->finish(); }

// Twice a frame: here for what was asked with the input and what the disk has kept since the last frame, and
// late for what the frame has asked.
void ServerInGame::frame() {
    auto& clock = app().the<OwnClock>();
    own->step(clock.utc(own->now()));
    clock.keep(own->now());
    if (std::exchange(isClosed, own->isClosed()) != own->isClosed())
        if (auto* notice = find<DamageNotice>()) notice->tellClosed(isClosed ? ::app().dataFolder() : "");
    if (own->repair() == Storage::Repair::None || std::exchange(isRepairTold, true)) return;
    if (auto* notice = find<DamageNotice>()) notice->tell(own->repair() == Storage::Repair::TookLastGoodCopy);
}

void ServerInGame::lateFrame() { own->step(app().the<OwnClock>().utc(own->now())); }

// A game that is put away may never get another frame.
void ServerInGame::paused(bool on) {
    if (on) own->finish();
}
