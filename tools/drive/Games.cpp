#include "drive/Games.h"

#include "Game.h"
#include "ServerInGame.h"
#include "backend/links/DeepLinks.h"
#include "platform/PreferenceStore.h"
#include "shared/OwnStoreKey.h"

namespace {

/// Returns `options`, so that a constructor can check the lock before it creates the app.
const App::Options& checkLock(const FolderLock& lock, const App::Options& options) {
    if (!lock.refusal.empty()) throw std::runtime_error(lock.refusal);
    return options;
}

} // namespace

Games::Game::Game(const App::Options& options) : lock(options.data), app(checkLock(lock, options)) {}

Games::Games(Options given) : options(std::move(given)) {
    first = makeGame(options.game);
    current = first.get();
    first->app.find<DeepLinks>()->open(options.link);
}

// Creates an app with a driver for its commands, and connects it to a server. The second app uses the server
// inside the first one, unless both use a server on the network.
std::unique_ptr<Games::Game> Games::makeGame(const App::Options& setup) {
    auto game = std::make_unique<Game>(setup);
    auto& app = game->app;
    if (options.prepare) options.prepare(app);
    installGame(app);
    if (options.hasVoice) app.make<PairedCalls>(calls); // simulates voice calls between the two apps
    if (options.connect) {
        options.connect(app);
    } else if (first) {
        app.make<LocalConnector>(first->app.find<LocalConnector>()->server());
        App::Enter in(first->app); // both apps need the same store key, because the server accepts only one
        app.singleton<OwnStoreKey>().environmentKey = OwnStoreKey::get();
    } else {
        installServer(app, options.serverData);
        if (options.hasAutomaticPlayers) inviteAutomaticPlayers(app);
    }

    auto& driver = game->driver;
    driver.startApp = [&app] { startGame(app); };
    driver.switchApp = [this](int number) { switchApp(number); };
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

void Games::switchApp(int number) {
    if (number == 2 && !second) {
        auto setup = options.game;
        if (!setup.data.empty()) setup.data += "/game2";
        ++setup.seed; // other random numbers than in the first app
        setup.utc = first->app.utc();
        second = makeGame(setup);
    }
    current = (number == 2 ? second : first).get();
}

void Games::afterFrame(Game& game) {
    if (options.onFrame) options.onFrame(game.app);
    // The app that receives the commands also runs the other app's frames. So ignore frames of the other app.
    auto& other = &game == first.get() ? second : first;
    if (&game != current || !other) return;
    other->driver.frameSeconds = game.driver.frameSeconds;
    other->driver.runFrame();
}

Json Games::run(const std::string& line) {
    if (options.serverWait) options.serverWait->waitAgain();
    auto answer = current->driver.run(line);
    // Write the preferences to disk now, because the next command may come much later.
    for (auto* game : {first.get(), second.get()})
        if (game) game->app.preferences().flush();
    return answer;
}
