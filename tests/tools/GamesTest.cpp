#include "drive/Games.h"

#include "records/AuthUser.h"
#include "records/MultiplayerStats_Node.h"
#include "server/World.h"
#include "server/records/Change.h"
#include "shared/session/PlayerStats.h"

namespace {

/// A new player gets an account only after choosing a language.
constexpr auto PickLanguage = "press En_Button";

struct DrivenGames : testing::Test {
    Games::Options options(const std::string& data = "") {
        return {.game = {.data = data, .assets = "assets", .utc = 1767225600000},
                .serverData = "server/data"};
    }
    /// Runs commands, none of which may fail. Returns the answer to the last command.
    static Json run(Games& games, std::initializer_list<const char*> commands) {
        Json answer;
        for (auto* command : commands)
            EXPECT_EQ((answer = games.run(command))["ok"], true) << command << answer;
        return answer;
    }
};

TEST_F(DrivenGames, PlayerIsOfflineOnlyAfterALongCut) {
    Games games(options());
    auto held = run(games, {"step 0.1", PickLanguage, "step 1", "server"});
    EXPECT_EQ(held["stats"]["m"]["c"], 25000);
    EXPECT_EQ(held["user"]["p"], AuthUser::Guest);
    EXPECT_EQ(held["presence"], 1);
    EXPECT_EQ(run(games, {"line down", "step 20", "server"})["presence"], 1);
    EXPECT_EQ(run(games, {"step 20", "server"})["presence"], 0);
    EXPECT_EQ(run(games, {"line up", "step 1", "server"}), held);
    for (auto* bad : {"line", "line sideways", "game 3", "game 1.0", "server now"})
        EXPECT_EQ(games.run(bad)["ok"], false) << bad;
}

TEST_F(DrivenGames, FakeOnlineMatchIsSettledByTheServer) {
    for (auto* end : {"fake over", "fake left"}) {
        Games games(options());
        run(games, {"step 0.1", PickLanguage, "step 1"});
        EXPECT_EQ(run(games, {"fake 6", "step 1", end})["bet"], 6) << "not answered yet";
        EXPECT_EQ(run(games, {"step 1", "fake left"})["bet"], -1);
    }
}

TEST_F(DrivenGames, AGameCanStartOffline) {
    Games games(options());
    run(games, {"line down", "step 0.1", PickLanguage, "step 5"});
    EXPECT_EQ(games.run("server")["error"], "nobody is signed in");
    EXPECT_EQ(run(games, {"line up", "step 1", "server"})["presence"], 1);
}

TEST_F(DrivenGames, TwoGamesShareServerAndTimeAndNothingElse) {
    ScratchFolder folder;
    Json uids[2];
    std::vector<App*> drawn;
    auto setup = options(folder.path);
    setup.saveScreenshot = [&](App& app, auto&) { return drawn.emplace_back(&app) != nullptr; };
    {
        Games games(setup);
        uids[0] = run(games, {"step 0.1", PickLanguage, "step 1", "shot a", "server"})["uid"];
        // Both games run during each `step`, so the second game also signs in.
        uids[1] = run(games, {"game 2", "pref SearchTime 7", "pref FirstInstall 0", "game 1", "step 1",
                              "game 2", "server"})["uid"];
        EXPECT_NE(uids[0], uids[1]);
        run(games, {"shot b", "line down", "game 1", "step 40"});
        EXPECT_EQ(run(games, {"server"})["presence"], 1);
        EXPECT_EQ(run(games, {"game 2", "server"})["presence"], 0);

        run(games, {"open Game_Local GameType=LOCAL GameMode=BW", "step 2", "shoot 0 10 1.2"});
        ASSERT_EQ(drawn.size(), 2);
        EXPECT_NEAR(double(drawn[0]->utc() - drawn[1]->utc()), 0, 1);
        EXPECT_NE(drawn[0]->options().seed, drawn[1]->options().seed);
        EXPECT_EQ(drawn[0]->failures() + drawn[1]->failures(), 0);
    }
    Games again(setup);
    EXPECT_EQ(run(again, {"step 1", "server"})["uid"], uids[0]);
    EXPECT_NE(run(again, {"pref SearchTime"})["value"], 7);
    EXPECT_EQ(run(again, {"game 2", "step 1", "server"})["uid"], uids[1]);
    EXPECT_EQ(run(again, {"pref SearchTime"})["value"], 7);
}

/// Simulates a server on the network. In these tests, the server runs only while a game waits for it.
struct DrivenGamesFarAway : DrivenGames {
    struct FarConnector : Object, ServerConnector {
        explicit FarConnector(DrivenGamesFarAway& test) : test(test) { provide<ServerConnector>(*this); }
        std::string address() const override { return "far"; }
        std::unique_ptr<Connection> openConnection() override {
            auto [ours, theirs] = connectionPair();
            test.server.accept(std::move(theirs));
            return test.serverWait->wrap(std::move(ours), app());
        }
        DrivenGamesFarAway& test;
    };
    Games make(std::chrono::milliseconds longest) {
        serverWait.emplace(
            [this](auto wait) {
                if (wait.count() <= 0 || hangs) return;
                if (meanwhile) server.change(std::exchange(meanwhile, nullptr));
                server.step(1767225600000);
            },
            longest);
        auto setup = options();
        setup.connect = [this](App& app) { (game = &app)->make<FarConnector>(*this); };
        setup.serverWait = &*serverWait;
        return Games(setup);
    }

    Server server{std::make_shared<ServerData>(ServerData::read("server/data")),
                  std::make_unique<MemoryStorage>(),
                  {.requestsPerSecond = 0}};
    bool hangs = false;
    std::function<void(Change&)> meanwhile;
    App* game = nullptr;
    std::optional<ServerWait> serverWait;
};

TEST_F(DrivenGamesFarAway, FramesWaitForAnswersAndChanges) {
    auto games = make(std::chrono::hours(1));
    auto held = run(games, {"step 0.1", PickLanguage, "step 0.5", "server"});
    EXPECT_EQ(held["presence"], 1);
    EXPECT_EQ(held["stats"], server.read({"default", "Y", held["uid"].get<std::string>()}));

    auto time = run(games, {"step 0"})["time"];
    EXPECT_EQ(run(games, {"server", "step 0"})["time"], time);
    run(games, {"line down"});
    EXPECT_EQ(games.run("server")["error"], "the server can't be asked: offline");
    EXPECT_EQ(run(games, {"line up", "server"}), held);

    run(games, {"step 0.5"});
    meanwhile = [&](Change& change) {
        change.set({"default", "Y", held["uid"].get<std::string>(), "m", "c"}, 7);
    };
    run(games, {"step 0.05"});
    App::Enter in(*game);
    EXPECT_EQ(onlineStats().totalCoins, 7);
}

TEST_F(DrivenGamesFarAway, HangingServerDoesNotBlockCommandsForever) {
    auto games = make(std::chrono::milliseconds(20));
    hangs = true;
    run(games, {"step 600"});
    EXPECT_EQ(games.run("server")["ok"], false);
}

} // namespace
