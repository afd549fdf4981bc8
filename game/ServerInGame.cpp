#include "ServerInGame.h"

#include "platform/App.h"
#include "platform/PreferenceStore.h"
#include "server/numbers/ServerData.h"
#include "server/storage/MemoryStorage.h"
#include "server/storage/SqliteStorage.h"
#include "shared/OwnStoreKey.h"
#include "shared/services/Backend.h"

#include <algorithm>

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

/// The device's clock, as the server has it. Where the player has set it back, the server's time goes on from
/// where it was, also while the game is closed.
struct OwnClock {
    static constexpr const char* Ahead = "server_clock_ahead"; // seconds

    int64_t utc() const { return app().utc() + aheadBefore; }
    void follow(const Server& server) {
        auto ahead = int32_t(std::clamp<int64_t>((server.now() - app().utc()) / 1000, 0, INT32_MAX));
        if (ahead != store.getInt(Ahead)) store.setInt(Ahead, ahead);
    }

    PreferenceStore& store = app().preferences();
    const int64_t aheadBefore = 1000LL * store.getInt(Ahead);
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
    own->step(clock.utc());
    clock.follow(*own);
    if (own->repair() == Storage::Repair::None || std::exchange(isRepairTold, true)) return;
    if (auto* notice = find<DamageNotice>()) notice->tell(own->repair() == Storage::Repair::TookLastGoodCopy);
}

void ServerInGame::lateFrame() { own->step(app().the<OwnClock>().utc()); }

// A game that is put away may never get another frame.
void ServerInGame::paused(bool on) {
    if (on) own->finish();
}
