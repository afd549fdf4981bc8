#include "drive/Games.h"

#include "Game.h"
#include "ServerInGame.h"
#include "backend/links/DeepLinks.h"
#include "platform/PreferenceStore.h"
#include "shared/OwnStoreKey.h"

#include <filesystem>

namespace fs = std::filesystem;

namespace {

/// Returns the options of the app that runs the server. This app itself stores nothing.
App::Options hostOptions(const FolderLock& lock, App::Options options) {
    if (!lock.refusal.empty()) throw std::runtime_error(lock.refusal);
    options.data.clear();
    return options;
}

/// Replaces the files in the folder `to` with those in `from`. Ignores subfolders.
void copyFiles(const fs::path& from, const fs::path& to) {
    fs::create_directory(to);
    for (auto& entry : fs::directory_iterator(to))
        if (entry.is_regular_file() && !fs::exists(from / entry.path().filename())) fs::remove(entry);
    for (auto& entry : fs::directory_iterator(from))
        if (entry.is_regular_file())
            fs::copy_file(entry, to / entry.path().filename(), fs::copy_options::overwrite_existing);
}

/// Connects a game to the server of this process, through the network of the game's device.
class DeviceConnector : public LocalConnector {
public:
    DeviceConnector(std::weak_ptr<Server> server, BadConnection::Faults& network)
        : LocalConnector(std::move(server)), network(network) {}
    std::unique_ptr<Connection> openConnection() override {
        return std::make_unique<BadConnection>(LocalConnector::openConnection(), network);
    }

private:
    BadConnection::Faults& network;
};

} // namespace

Games::Game::Game(const App::Options& options, std::function<void(App&)> onEnd)
    : app(options), onEnd(std::move(onEnd)) {}

Games::Game::~Game() {
    if (onEnd) onEnd(app);
}

Games::Games(Options given)
    : options(std::move(given)), folderLock(options.game.data), host(hostOptions(folderLock, options.game)) {
    constexpr bool WaitsForStorage = true; // because the time is simulated
    auto& folder = options.game.data;
    bool isStored = options.storesServerRecords && !folder.empty();
    if (runsServer())
        installServer(host, options.serverData, WaitsForStorage, isStored ? folder + "/server" : "");
    auto& firstGame = game(1); // creates it
    firstGame.app.find<DeepLinks>()->open(options.link);
}

Games::Game& Games::game(int number) {
    auto& game = games.at(size_t(number - 1));
    if (!game) game = makeGame(number);
    return *game;
}

// Creates an app with a driver for its commands, and connects it to the server.
std::unique_ptr<Games::Game> Games::makeGame(int number) {
    auto setup = options.game;
    if (!setup.data.empty() && number > 1) setup.data += "/game" + std::to_string(number);
    setup.seed = nextSeed++; // other random numbers than in the other games
    setup.utc = host.utc();
    auto game = std::make_unique<Game>(setup, options.onEnd);
    auto& app = game->app;
    if (options.prepare) options.prepare(app);
    installGame(app);
    if (options.hasVoice) app.make<PairedCalls>(calls); // simulates voice calls between the games
    connectToServer(*game);
    if (number == 1 && options.hasAutomaticPlayers && runsServer()) inviteAutomaticPlayers(app);

    auto& driver = game->driver;
    driver.network = &game->network;
    driver.startApp = [&app] { startGame(app); };
    driver.switchApp = [this](int wanted) { switchTo(wanted); };
    // The driver is still running the command, so `run` kills the game afterwards.
    if (!setup.data.empty()) driver.killApp = [this] { mustKillCurrent = true; };
    driver.onFrame = [this, &game = *game] { afterFrame(game); };
    if (options.saveScreenshot)
        driver.saveScreenshot = [this, &app](auto& file) { return options.saveScreenshot(app, file); };
    if (options.touch)
        driver.touch = [this, &app](auto& phase, int finger, Vec2 at) {
            options.touch(app, phase, finger, at);
        };
    if (options.positionOf)
        driver.positionOf = [this, &app](auto& control) { return options.positionOf(app, control); };
    if (options.serverWait) driver.beforeFrame = [this, &app] { options.serverWait->beforeFrame(app); };
    return game;
}

void Games::connectToServer(Game& game) {
    if (!runsServer()) return options.connect(game.app, game.network);
    game.app.make<DeviceConnector>(host.find<LocalConnector>()->server(), game.network);
    App::Enter in(host); // all games need the server's store key
    game.app.singleton<OwnStoreKey>().environmentKey = OwnStoreKey::get();
}

std::shared_ptr<Server> Games::server() const {
    auto* connector = host.find<LocalConnector>();
    return connector ? connector->server() : nullptr;
}

void Games::switchTo(int number) {
    double frameSeconds = game(current).driver.frameSeconds;
    current = number;
    game(current).driver.frameSeconds = frameSeconds;
}

void Games::kill(int number) {
    auto& killed = games.at(size_t(number - 1));
    auto network = killed->network;
    bool isOffline = killed->app.find<ServerConnector>()->isOffline;
    double frameSeconds = killed->driver.frameSeconds;

    ++killed->network.cuts; // so that the game can't say goodbye
    const fs::path folder = killed->app.dataFolder(), saved = folder / "before kill";
    copyFiles(folder, saved);
    killed.reset();
    copyFiles(saved, folder); // undoes everything that the game has written while it ended
    fs::remove_all(saved);

    auto& restarted = game(number);
    restarted.network = network;
    restarted.app.find<ServerConnector>()->isOffline = isOffline;
    restarted.driver.frameSeconds = frameSeconds;
}

// The game that receives the commands also runs the frames of the other games and of the server.
void Games::afterFrame(Game& game) {
    if (options.onFrame && !game.driver.isAsleep()) options.onFrame(game.app);
    if (&game != games[size_t(current - 1)].get()) return;
    double frameSeconds = game.driver.frameSeconds;
    for (auto& other : games)
        if (other && other.get() != &game) {
            other->driver.frameSeconds = frameSeconds;
            other->driver.runFrame();
        }
    host.tick(frameSeconds, game.driver.utc());
}

Json Games::run(const std::string& line) {
    // Lets the games receive what a server on the network has sent since the last command.
    if (options.serverWait) options.serverWait->waitAgain();
    auto answer = game(current).driver.run(line);
    // Write the preferences to disk now, because the next command may come much later.
    for (auto& game : games)
        if (game) game->app.preferences().flush();
    if (std::exchange(mustKillCurrent, false)) kill(current); // the command was "kill"
    return answer;
}
