#include "drive/Games.h"

#include "ServerInGame.h"
#include "backend/cloud/Cloud.h"
#include "backend/hub/FirebaseHelper.h"
#include "platform/PreferenceStore.h"
#include "records/AuthUser.h"
#include "records/MultiplayerStats_Node.h"
#include "server/World.h"
#include "server/records/Change.h"
#include "shared/session/PlayerStats.h"

namespace {

constexpr int64_t Start = 1767225600000; // 2026-01-01, 00:00 UTC

/// Fixture for the commands of `carrom-drive`. "server" returns the player's records on the server.
struct DrivenGames : testing::Test {
    /// A new player gets an account only after choosing a language.
    static constexpr auto PickLanguage = "press En_Button";

    Games::Options options(const std::string& dataFolder = "") {
        return {.game = {.data = dataFolder, .assets = "assets", .utc = Start}, .serverData = "server/data"};
    }
    /// Runs commands, none of which may fail. Returns the answer to the last command.
    static Json run(Games& games, std::initializer_list<const char*> commands) {
        Json answer;
        for (auto* command : commands)
            EXPECT_EQ((answer = games.run(command))["ok"], true) << command << answer;
        return answer;
    }
    static void createAccount(Games& games) { run(games, {"step 0.1", PickLanguage, "step 1"}); }
    /// The server stores one of these values for each player.
    static constexpr int Away = 0, AtHome = 1;
    static Json presence(Games& games) { return run(games, {"server"})["presence"]; }
};

// "line down" cuts the game's connection to the server, and "step 20" then runs the game for 20 seconds. A
// player counts as offline after 30 seconds without a connection.
TEST_F(DrivenGames, PlayerIsOfflineOnlyAfterALongCut) {
    Games games(options());
    createAccount(games);
    auto records = run(games, {"server"});
    EXPECT_EQ(records["stats"]["m"]["c"], 25000) << "the coins of a new player";
    EXPECT_EQ(records["user"]["p"], AuthUser::Guest);
    EXPECT_EQ(presence(games), AtHome);

    run(games, {"line down", "step 20"});
    EXPECT_EQ(presence(games), AtHome);
    run(games, {"step 20"});
    EXPECT_EQ(presence(games), Away);
    EXPECT_EQ(run(games, {"line up", "step 1", "server"}), records);

    for (auto* invalidCommand : {"line", "line sideways", "game 8", "game 1.0", "server now"})
        EXPECT_EQ(games.run(invalidCommand)["ok"], false) << invalidCommand;
}

// "fake" reports a simulated online match to the server: its start with a bet, its end ("over"), or that the
// player has left. The answer contains the match's bet, or -1 if the server has settled the match.
TEST_F(DrivenGames, FakeOnlineMatchIsSettledByTheServer) {
    const int bet = 6, settled = -1;
    for (auto* end : {"fake over", "fake left"}) {
        SCOPED_TRACE(end);
        Games games(options());
        createAccount(games);
        EXPECT_EQ(run(games, {"fake 6", "step 1", end})["bet"], bet) << "the server hasn't answered yet";
        EXPECT_EQ(run(games, {"step 1", "fake left"})["bet"], settled);
    }
}

TEST_F(DrivenGames, GameCanStartOffline) {
    Games games(options());
    run(games, {"line down", "step 0.1", PickLanguage, "step 5"});
    EXPECT_EQ(games.run("server")["error"], "nobody is signed in");
    run(games, {"line up", "step 1"});
    EXPECT_EQ(presence(games), AtHome);
}

// "game 2" starts a second game, which then gets the commands. "game 1" switches back to the first one. With
// "pref FirstInstall 0", the new game skips the choice of a language.
TEST_F(DrivenGames, TwoGamesShareOnlyServerAndTime) {
    ScratchFolder folder;
    Json uids[2];
    std::vector<App*> apps; // in the order of their screenshots
    auto setup = options(folder.path);
    setup.saveScreenshot = [&](App& app, auto&) { return apps.emplace_back(&app) != nullptr; };
    {
        Games games(setup);
        createAccount(games);
        uids[0] = run(games, {"shot a", "server"})["uid"];
        // Both games run during each `step`, so the second game also signs in.
        uids[1] = run(games, {"game 2", "pref SearchTime 7", "pref FirstInstall 0", "game 1", "step 1",
                              "game 2", "server"})["uid"];
        EXPECT_NE(uids[0], uids[1]);

        run(games, {"shot b", "line down", "game 1", "step 40"});
        EXPECT_EQ(presence(games), AtHome);
        run(games, {"game 2"});
        EXPECT_EQ(presence(games), Away) << "only this game has lost its connection";

        run(games, {"open Game_Local GameType=LOCAL GameMode=BW", "step 2", "shoot 0 10 1.2"});
        ASSERT_EQ(apps.size(), 2);
        EXPECT_NEAR(double(apps[0]->utc() - apps[1]->utc()), 0, 1);
        EXPECT_NE(apps[0]->options().seed, apps[1]->options().seed);
        EXPECT_EQ(apps[0]->failures() + apps[1]->failures(), 0);
    }

    // After a restart, each game has its own account and preferences again.
    Games games(setup);
    EXPECT_EQ(run(games, {"step 1", "server"})["uid"], uids[0]);
    EXPECT_NE(run(games, {"pref SearchTime"})["value"], 7);
    EXPECT_EQ(run(games, {"game 2", "step 1", "server"})["uid"], uids[1]);
    EXPECT_EQ(run(games, {"pref SearchTime"})["value"], 7);
}

// A ping measures how long a message and its answer take. It fails if the connection is lost meanwhile.
TEST_F(DrivenGames, LineDelaysMessagesOrLosesThem) {
    Games games(options());
    createAccount(games);
    auto& app = games.game(1).app;
    constexpr int Failed = -1;
    struct {
        const char* description;
        std::initializer_list<const char*> before, after; ///< commands before and after the ping is sent
        int milliseconds;
    } cases[] = {
        {"slow in both directions", {"line slow 1.5"}, {"step 4"}, 3000},
        {"a stalled line loses nothing", {"line stall"}, {"step 5", "line up", "step 1"}, 5000},
        {"not even what was sent before",
         {"line slow 1"},
         {"step 0.5", "line stall", "step 4", "line up", "step 1"},
         4500},
        {"a cut loses the message", {}, {"line down", "step 1", "line up", "step 1"}, Failed},
    };
    for (auto& [description, before, after, milliseconds] : cases) {
        SCOPED_TRACE(description);
        run(games, before);
        int roundTrip = 0;
        {
            App::Enter in(app);
            cloud().session.ping([&](int result) { roundTrip = result; });
        }
        run(games, after);
        EXPECT_NEAR(roundTrip, milliseconds, milliseconds == Failed ? 0 : 100);
        run(games, {"line up", "step 5"});
    }
    for (auto* invalid : {"line slow", "line slow -1", "line stall 3"})
        EXPECT_EQ(games.run(invalid)["ok"], false) << invalid;
}

/// Two games whose players have accounts. The first one gets the commands.
struct TwoDrivenGames : DrivenGames {
    TwoDrivenGames() {
        createAccount(games);
        run(games, {"game 2"});
        createAccount(games);
        run(games, {"game 1"});
    }
    App& app(int number) { return games.game(number).app; }
    /// Returns whether the server sees the player as online. Sends no message.
    int presenceOf(int number) {
        App::Enter in(app(number));
        return find<LocalConnector>()->server()->read({"presence", "P", hub().getCurrentUserId()});
    }

    ScratchFolder folder;
    Games games{options(folder.path)};
};

TEST_F(TwoDrivenGames, TimeGoesOnForTheOthersWhileAGameSleeps) {
    const double sleeperTime = app(1).realTime(), otherTime = app(2).realTime();
    run(games, {"sleep 60"});
    EXPECT_EQ(app(1).realTime(), sleeperTime);
    EXPECT_NEAR(app(2).realTime() - otherTime, 60, 0.1);
    EXPECT_EQ(presenceOf(1), Away);
    EXPECT_EQ(presenceOf(2), AtHome);

    run(games, {"step 0.02"});
    EXPECT_NEAR(app(1).realTime() - sleeperTime, 60, 0.1) << "the first frame gets the whole time";
    run(games, {"step 1"});
    EXPECT_EQ(presenceOf(1), AtHome);
}

TEST_F(TwoDrivenGames, KilledGameSavesAndSendsNothingMore) {
    const auto uid = run(games, {"server"})["uid"];
    run(games, {"pref SearchTime 7"});
    app(1).preferences().setInt("unsaved", 1); // is written a moment later
    games.kill(1);
    EXPECT_FALSE(app(1).preferences().has("unsaved"));
    EXPECT_EQ(run(games, {"pref SearchTime"})["value"], 7);

    auto& restarted = games.game(1).driver;
    restarted.sleep(); // so that it doesn't connect yet
    run(games, {"game 2", "step 20"});
    App::Enter in(app(2));
    auto presence = [&] {
        return find<LocalConnector>()->server()->read({"presence", "P", uid.get<std::string>()});
    };
    EXPECT_EQ(presence(), AtHome) << "a farewell would have ended this at once";
    run(games, {"step 20"});
    EXPECT_EQ(presence(), Away);

    restarted.wake();
    EXPECT_EQ(run(games, {"game 1", "step 2", "server"})["uid"], uid);
    EXPECT_EQ(presence(), AtHome);
    run(games, {"kill", "step 2"});
    EXPECT_EQ(run(games, {"server"})["uid"], uid);

    Games forgetfulGames(options());
    EXPECT_EQ(forgetfulGames.run("kill")["ok"], false) << "nothing is stored, so nothing can be restored";
}

/// Simulates a server on the network. In these tests, the server runs only while a game waits for it.
struct DrivenGamesWithRemoteServer : DrivenGames {
    struct RemoteConnector : Object, ServerConnector {
        RemoteConnector(DrivenGamesWithRemoteServer& test, BadConnection::Faults& network)
            : test(test), network(network) {
            provide<ServerConnector>(*this);
        }
        std::string address() const override { return "remote"; }
        std::unique_ptr<Connection> openConnection() override {
            auto [ours, theirs] = connectionPair();
            test.server.accept(std::move(theirs));
            return std::make_unique<BadConnection>(test.serverWait->wrap(std::move(ours), app()), network);
        }
        DrivenGamesWithRemoteServer& test;
        BadConnection::Faults& network;
    };
    /// Starts a game that waits for each answer of the server, but never longer than `timeout`.
    Games connectedGames(std::chrono::milliseconds timeout) {
        serverWait.emplace(
            [this](auto timeLeft) {
                if (timeLeft.count() <= 0 || isServerHanging) return;
                if (nextChange) server.change(std::exchange(nextChange, nullptr));
                server.step(Start);
            },
            timeout);
        auto setup = options();
        setup.connect = [this](App& app, BadConnection::Faults& network) {
            (game = &app)->make<RemoteConnector>(*this, network);
        };
        setup.serverWait = &*serverWait;
        return Games(setup);
    }

    Server server{std::make_shared<ServerData>(ServerData::read("server/data")),
                  std::make_unique<MemoryStorage>(),
                  {.requestsPerSecond = 0}};
    bool isServerHanging = false;
    std::function<void(Change&)> nextChange; ///< the server makes this change when it runs next
    App* game = nullptr;
    std::optional<ServerWait> serverWait;
};

TEST_F(DrivenGamesWithRemoteServer, FramesWaitForAnswersAndChanges) {
    auto games = connectedGames(std::chrono::hours(1));
    auto records = run(games, {"step 0.1", PickLanguage, "step 0.5", "server"});
    const auto uid = records["uid"].get<std::string>();
    EXPECT_EQ(records["presence"], AtHome);
    EXPECT_EQ(records["stats"], server.read({"default", "Y", uid}));

    auto time = run(games, {"step 0"})["time"];
    EXPECT_EQ(run(games, {"server", "step 0"})["time"], time) << "reading the records takes no game time";
    run(games, {"line down"});
    EXPECT_EQ(games.run("server")["error"], "the server can't be asked: offline");
    EXPECT_EQ(run(games, {"line up", "server"}), records);
    run(games, {"line stall", "step 5"}); // must not wait for answers that can't arrive
    EXPECT_EQ(run(games, {"line up", "step 0.1", "server"}), records);
    EXPECT_EQ(games.run("line slow 1")["ok"], false);

    run(games, {"step 0.5"});
    const int newCoins = 7;
    nextChange = [&](Change& change) { change.set({"default", "Y", uid, "m", "c"}, newCoins); };
    run(games, {"step 0.05"});
    App::Enter in(*game);
    EXPECT_EQ(onlineStats().totalCoins, newCoins);
}

// After the timeout, the game no longer waits for the server. Otherwise, each frame would wait again.
TEST_F(DrivenGamesWithRemoteServer, HangingServerDoesNotBlockCommandsForever) {
    auto games = connectedGames(std::chrono::milliseconds(20));
    isServerHanging = true;
    run(games, {"step 600"});
    EXPECT_EQ(games.run("server")["ok"], false);
}

} // namespace
