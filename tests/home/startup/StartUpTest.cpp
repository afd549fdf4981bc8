#include "home/startup/StartUp.h"

#include "FakeAds.h"
#include "StandIn.h"

#include "backend/hub/AccountSession.h"
#include "backend/hub/AppleSignIn.h"
#include "backend/links/DeepLinks.h"
#include "backend/links/DynamicLinkComponents.h"
#include "backend/links/InviteLinks.h"
#include "backend/login/SignInWorld.h"
#include "backend/push/ChallengePopup.h"
#include "drive/Driver.h"
#include "shared/Ranks.h"
#include "shared/prefs/AccountPrefs.h"
#include "shared/services/DailyRewards.h"
#include "shared/session/AdBreaks.h"
#include "shared/session/LocalStorage.h"
#include "shared/session/Tutorials.h"
#include "shell/SceneManager.h"

namespace {

using StartRoutes::Match;
using StartRoutes::NextStep;
using Route = SignInState::NextStep;
using Names = std::vector<std::string>;

constexpr auto Start = "StartupScene", LoginScene = "LoginScene", Home = "MainMenu_NewUI",
               Lesson = "Tutorial", Map = "LevelScene", Online = "Game_Multiplayer";

// --- Decisions of `StartRoutes`

TEST(StartRoutes, NextSceneDependsOnTheSignIn) {
    using enum NextStep;
    const struct {
        Route route;
        NextStep answered, requestFailed, nobodyLeft;
    } rows[] = {
        {Route::SocialSignIn, Finish, Finish, Finish},
        {Route::CheckApple, ReadMatchStatus, Home, LoginScene},
        {Route::ResumeSocial, ReadMatchStatus, ReadMatchStatus, LoginScene},
        {Route::Resume, ReadMatchStatus, ReadMatchStatus, LoginScene},
        {Route::CompleteGuest, ReadMatchStatus, ReadMatchStatus, ReadMatchStatus},
        {Route::Login, LoginScene, LoginScene, LoginScene},
    };
    for (auto& row : rows) {
        SCOPED_TRACE(int(row.route));
        EXPECT_EQ(StartRoutes::stepAfterSignIn(row.route, true, true), row.answered);
        EXPECT_EQ(StartRoutes::stepAfterSignIn(row.route, false, true), row.requestFailed);
        EXPECT_EQ(StartRoutes::stepAfterSignIn(row.route, true, false), row.nobodyLeft);
    }
}

TEST(StartRoutes, StatusRecordIsClassified) {
    const std::pair<const char*, Match> rows[] = {
        {"", Match::None},
        {R"({"id":"m","gst":"soon"})", Match::None},
        {R"({"id":"m","gst":2})", Match::None},
        {R"({"id":"m","gst":0})", Match::Running},
        {R"({"id":"m","gst":4})", Match::Ended},
        {R"({"gst":0})", Match::Stale},
        {R"({"id":"-1","gst":0})", Match::Stale},
        {R"({"id":"1","gst":4})", Match::Stale},
    };
    for (auto& [text, match] : rows)
        EXPECT_EQ(StartRoutes::matchStateOf(readRecordText<PlayerStatus>(text)), match) << text;
}

// --- Complete starts

/// Fake of the adverts and daily rewards that the app requests while it starts. The test triggers the
/// answers.
struct Others : FakeAds, DailyRewards {
    Others() { standIn<DailyRewards>(*this); }
    void LoadAds(Reply<> done) override { ads = done; }
    void isDailyBonusAvailable(Reply<bool> fetched) override { bonus = fetched; }

    Reply<> ads;
    Reply<bool> bonus;
};

struct SilentApple : Object, AppleSignIn {
    SilentApple() { provide<AppleSignIn>(*this); }
    void login(const std::string&, Reply<AppleLogin>) override {}
    void credentialState(const std::string&, Reply<std::optional<CredentialState>> done) override {
        state = done;
    }
    Reply<std::optional<CredentialState>> state;
};

/// Records what happens while the app starts: scenes, sign-ins and launch events.
struct Watch : Object, MatchLog {
    Watch() {
        standIn<MatchLog>(*this);
        constexpr auto Last = AfterSignIn(int(AfterSignIn::Partner) + 1);
        afterSignedInStart().add(Last, [this](bool isFetched) { returns.push_back(isFetched); });
        afterSignIn().add(Last, [this](auto&) { ++signIns; });
    }
    void SendGameLaunchData(const std::string& code) override { launches += code == "app_launch"; }
    void SendLevelStats(int, const std::string&) override {}
    void SendOnlineMatchData(int, int, int, bool) override {}
    void frame() override {
        if (!app().scenes().root() || scene) return;
        scene = app().scenes().root();
        scenes.push_back(app().scenes().active());
    }
    Ref<Object> scene;
    Names scenes;
    std::vector<bool> returns;
    int launches = 0, signIns = 0;
};

struct Starts : SignInWorld {
    enum Player { New, Learner, Guest, Member, SignedOut, LoginGone, HalfGuest, HalfMember, OnlyLogin };

    /// Returns a device with the stored data of `player`. Its app is newly created, and hasn't started yet.
    Game& deviceOf(Player player) {
        games.clear();
        server = makeServer(std::make_unique<MemoryStorage>());
        auto& game = games.emplace_back();
        game.folder = scratch.path / std::to_string(++devices);
        restart(game);
        if (player != New) {
            Game::In in(signIn(game));
            uid = game.uid();
            Prefs::FirstInstall = 0;
            if (player != Learner) play(3, 0);
            tutorials().Tutorial(), tutorials().Tutorial2();
            if (player == Member || player == LoginGone) logIn(Asha);
            if (player == LoginGone) facebook().forgetLogin();
            if (player == SignedOut || player == OnlyLogin) accountSession().signOutUser();
            if (player == HalfMember || player == OnlyLogin) logInOnly(Asha);
            if (player == HalfGuest) Prefs::PlayerInfo = "";
            wait(1);
        }
        restart(game);
        return game;
    }
    /// Starts the current `App`.
    Watch& start() {
        app().scenes().add(
            Online, [](Object&) {}, [this] { return hasOnlineMatches; });
        app().scenes().add(Map, [](Object&) {});
        auto& watch = app().make<Watch>();
        startGame(app());
        return watch;
    }
    int framesToLeave() {
        int frames = 0;
        do frame();
        while (++frames < 1000 && scene() == Start);
        return frames;
    }
    static std::string scene() { return SceneManager::GetCurrentSceneName(); }
    static bool presses(const std::string& button) { return Driver(app()).run("press " + button)["ok"]; }
    std::string status() { return "lobby/S/" + uid; }

    std::string uid;
    int devices = 0;
    bool hasOnlineMatches = true;
};

TEST_F(Starts, EachKindOfPlayerReachesTheRightScene) {
    const struct {
        Player player;
        const char* scene;
        size_t returns;
        int signIns;
    } rows[] = {{New, LoginScene, 0, 0},       {Learner, Home, 1, 0},         {Guest, LoginScene, 1, 0},
                {Member, Home, 1, 0},          {SignedOut, LoginScene, 0, 0}, {LoginGone, LoginScene, 0, 0},
                {HalfGuest, LoginScene, 0, 1}, {HalfMember, Home, 0, 1},      {OnlyLogin, Home, 0, 1}};
    for (auto& row : rows) {
        SCOPED_TRACE(row.player);
        Game::In in(deviceOf(row.player));
        auto& watch = start();
        EXPECT_LE(framesToLeave(), row.signIns ? 12 : 5);
        wait(30);
        EXPECT_EQ(watch.scenes, (Names{Start, row.scene}));
        EXPECT_EQ(hub().isUserLoggedIn(), row.returns || row.signIns);
        if (hub().isUserGuestLoggedIn() && presses("GuestButton")) wait(1);
        EXPECT_EQ(scene() == Home, hub().isUserLoggedIn());
        EXPECT_EQ(watch.returns.size(), row.returns);
        EXPECT_EQ(watch.signIns, row.signIns);
        EXPECT_EQ(watch.launches, scene() == Home);
        EXPECT_EQ(app().failures(), 0);
    }
}

TEST_F(Starts, NewPlayerChoosesALanguageAndFinishesTheTutorial) {
    auto& game = deviceOf(New);
    {
        Game::In in(game);
        auto& watch = start();
        wait(1);
        ASSERT_TRUE(presses("Hi_Button"));
        for (int tries = 0; tries < 60 && scene() != Map; ++tries) {
            wait(0.5);
            presses("TutorialPopup.ContinueBtn") || presses("skipBtn");
        }
        sceneManager().GoToMainMenu();
        wait(1);
        EXPECT_EQ(watch.scenes, (Names{Start, LoginScene, Lesson, Map, Home}));
        EXPECT_TRUE(hub().isUserGuestLoggedIn());
        EXPECT_EQ(watch.launches, 1);
        play(1, 0);
    }
    restart(game);
    Game::In in(game);
    start();
    wait(1);
    EXPECT_EQ(app().singleton<Texts>().languageCode(), "hi");
    EXPECT_FALSE(presses("Hi_Button"));
    EXPECT_TRUE(presses("GuestButton"));
}

TEST_F(Starts, PlayersCanPlayBeforeTheServerAnswers) {
    enum Fault { Cut, Refused, Silent };
    for (auto player :
         {New, Learner, Guest, Member, SignedOut, LoginGone, HalfGuest, HalfMember, OnlyLogin}) {
        int withLine;
        {
            Game::In in(deviceOf(player));
            start();
            withLine = framesToLeave();
        }
        for (auto fault : {Cut, Refused, Silent}) {
            SCOPED_TRACE(testing::Message() << "player " << player << ", fault " << fault);
            auto& game = deviceOf(player);
            Game::In in(game);
            game.connector().isOffline = fault == Cut;
            auto away = std::move(server);
            std::vector<std::unique_ptr<Connection>> unheard;
            if (fault == Silent)
                wrapConnection = [&](auto) {
                    auto [ours, theirs] = connectionPair();
                    unheard.push_back(std::move(theirs));
                    return std::move(ours);
                };
            auto& watch = start();
            int frames = framesToLeave();
            EXPECT_LE(frames, fault == Silent ? 30 : withLine);
            auto* way = player == Learner ? "LevelMatchBtn" : "PracticeBtn";
            for (; frames < 32 && scene() != Lesson && !presses(way) && !presses("practiceMode"); ++frames) {
                presses("En_Button") || presses("GuestButton");
                frame();
            }
            EXPECT_LT(frames, 32) << "still in " << scene();
            auto reached = player == Learner ? Map : scene();

            wait(25);
            game.connector().isOffline = false;
            server = std::move(away);
            wrapConnection = nullptr;
            wait(25);
            EXPECT_EQ(scene(), reached);
            bool hasChosenNone = fault == Cut && player == SignedOut;
            // If the player has signed out, the app must not sign them in by itself.
            EXPECT_EQ(hub().isUserLoggedIn(), !hasChosenNone && player != OnlyLogin);
            EXPECT_EQ(int(watch.returns.size()) + watch.signIns, hub().isUserLoggedIn());
            EXPECT_LE(watch.launches, 1);
            EXPECT_EQ(app().failures(), 0);
        }
    }
}

TEST_F(Starts, ExpiredSignInKeepsOfflineProgress) {
    auto& game = deviceOf(Member);
    {
        Game::In in(game);
        start();
        wait(2);
        game.connector().isOffline = true;
        facebook().forgetLogin();
        play(9, 4);
    }
    for (bool hasLine : {false, true}) {
        SCOPED_TRACE(hasLine);
        restart(game);
        Game::In in(game);
        game.connector().isOffline = !hasLine;
        start();
        wait(2);
        EXPECT_EQ(game.uid(), hasLine ? "" : uid);
        EXPECT_EQ(played() == std::pair(9, 4), !hasLine);
    }
    EXPECT_EQ(progressOnServer(uid), std::pair(9, 4));
}

TEST_F(Starts, RunningMatchIsRejoinedWhenAllDataIsLoaded) {
    Game::In in(deviceOf(Guest));
    setServerValue(status(),
                   {{"id", "m7"}, {"gst", 0}, {"w", "i"}, {"c", 2}, {"t", int(GameTypeEnum::MULTIPLAYER)}});
    auto& others = app().make<Others>();
    auto& watch = start();
    wait(1);
    EXPECT_FALSE(others.ads.isWanted());
    others.bonus(true);
    waitWithoutServer(1);
    EXPECT_TRUE(others.ads.isWanted());
    others.ads();
    waitWithoutServer(1);
    EXPECT_EQ(scene(), Start) << "the catalogue isn't loaded yet";
    wait(30);
    EXPECT_EQ(watch.scenes, (Names{Start, Online}));
    EXPECT_EQ(watch.returns, std::vector{true});
    EXPECT_EQ(serverValue("presence/P/" + uid), 2);
    EXPECT_NE(adBreaks().SessionStartTime, 0);
}

TEST_F(Starts, EachWaitHasATimeoutAndLateAnswersAreIgnored) {
    Game::In in(deviceOf(Guest));
    setServerValue(status(), {{"id", "m7"}, {"gst", 0}, {"w", "i"}});
    auto& others = app().make<Others>();
    auto& watch = start();
    wait(11);
    others.bonus(true);
    wait(8);
    others.ads();
    wait(1);
    EXPECT_EQ(watch.scenes, (Names{Start, Online}));
    EXPECT_EQ(watch.returns, std::vector{false});
}

TEST_F(Starts, UnavailableMatchDoesNotBlockTheStart) {
    Game::In in(deviceOf(Guest));
    setServerValue(status(), {{"id", "m7"}, {"gst", 0}, {"w", "i"}});
    hasOnlineMatches = false;
    start();
    wait(1);
    EXPECT_EQ(scene(), Home);
}

TEST_F(Starts, EndedMatchIsReportedAtHomeEvenIfTheServerHangs) {
    for (bool hangs : {false, true}) {
        Game::In in(deviceOf(Guest));
        setServerValue(status(), {{"id", "m7"}, {"gst", 4}, {"w", "i"}, {"gr", {{"w1", "i"}, {"c1", 500}}}});
        start();
        for (int i = 0; i < 10 && localStorage().getPsNodeData().empty(); ++i) {
            utc += 50;
            app().tick(Frame, utc);
            if (localStorage().getPsNodeData().empty()) server->step(utc);
        }
        EXPECT_EQ(scene(), Start);
        EXPECT_EQ(readRecordText<PlayerStatus>(localStorage().getPsNodeData())->matchId, "m7");
        auto away = hangs ? std::move(server) : nullptr;
        EXPECT_LE(framesToLeave() * Frame, hangs ? 10.2 : 0.2);
        EXPECT_EQ(scene(), Home);
        wait(1);
        EXPECT_EQ(app().screens().back()->layer, Layer::Popup);
        if (hangs) server = std::move(away);
        wait(5);
        EXPECT_EQ(serverValue(status()), nullptr);
    }
}

TEST_F(Starts, StatusRecordWithoutAMatchIsRemoved) {
    Game::In in(deviceOf(Guest));
    setServerValue(status(), {{"id", "-1"}, {"gst", 0}});
    start();
    wait(1);
    EXPECT_EQ(scene(), LoginScene);
    EXPECT_EQ(serverValue(status()), nullptr);
}

TEST_F(Starts, MessageOrLinkTakesAGuestStraightHome) {
    enum Call { Message, LongLink, ShortLink };
    for (auto call : {Message, LongLink, ShortLink}) {
        SCOPED_TRACE(call);
        auto& game = deviceOf(Guest);
        Replies<std::string> shortLink;
        {
            Game::In in(guest());
            CreateAndDisplayUnguessableShortLinkAsync("12345678", 4, GameModeEnum::BW, shortLink);
            wait(0.5);
        }
        games.back().app.reset();
        restart(game);
        Game::In in(game);
        if (call == Message) {
            setServerValue("lobby/R/12345678", {{"s", 1}, {"c", "asha"}, {"p1", "asha"}});
            setServerValue("push/I/" + uid + "/1", {{"type", "1"},
                                                    {"sId", "asha"},
                                                    {"sName", "Asha"},
                                                    {"roomId", "12345678"},
                                                    {"entryFee", "4"}});
        }
        if (call == ShortLink) deepLinks().open(shortLink.last());
        if (call == LongLink)
            deepLinks().open(CreateDynamicLinkComponents("12345678", 4, GameModeEnum::BW).link);
        auto& watch = start();
        wait(1);
        EXPECT_EQ(watch.scenes, (Names{Start, Home}));
        EXPECT_EQ(findScreen<ChallengePopup>() != nullptr, call == Message);
    }
}

TEST_F(Starts, ChoiceBetweenTwoAccountsHasNoTimeout) {
    for (bool other : {false, true}) {
        auto& game = deviceOf(HalfMember);
        game.app.reset();
        auto his = signedInPlayer(Asha).uid();
        restart(game);
        Game::In in(game);
        auto& watch = start();
        wait(30);
        EXPECT_EQ(scene(), Start);
        choose(other);
        wait(30);
        EXPECT_EQ(watch.scenes, (Names{Start, Home}));
        EXPECT_EQ(game.uid(), other ? his : uid);
        EXPECT_EQ(int(watch.returns.size()) + watch.signIns, 1);
    }
}

TEST_F(Starts, StartContinuesIfAppleDoesNotAnswer) {
    auto& game = deviceOf(Guest);
    Game::In in(game);
    Prefs::PlayerInfo = R"({"p":"2","ap":"2"})";
    Prefs::AppleUserId = "001.ab.7";
    auto& apple = app().make<SilentApple>();
    auto& watch = start();
    EXPECT_NEAR(framesToLeave() * Frame, 10, 0.3);
    apple.state(AppleSignIn::CredentialState::Revoked);
    wait(5);
    EXPECT_EQ(watch.scenes, (Names{Start, Home}));
    EXPECT_EQ(watch.returns.size(), 1);
}

} // namespace
