#include "home/startup/StartUp.h"

#include "FakeAds.h"
#include "ReplaceService.h"

#include "backend/hub/AccountSession.h"
#include "backend/hub/AppleSignIn.h"
#include "backend/links/DeepLinks.h"
#include "backend/links/DynamicLinkComponents.h"
#include "backend/links/InviteLinks.h"
#include "backend/login/SignInWorld.h"
#include "backend/push/ChallengePopup.h"
#include "drive/Driver.h"
#include "platform/EnumNames.h"
#include "shared/Constants.h"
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

// Names of scenes. `Start` is the scene that is visible while the app starts.
constexpr auto Start = SceneManager::splashSceneName, LoginScene = SceneManager::loginSceneName,
               Home = SceneManager::maineMenuSceneName2, Tutorial = SceneManager::TutorialSceneName,
               LevelMap = SceneManager::levelSceneName, OnlineMatch = SceneManager::onlineMatchSceneName1;

// --- Decisions of `StartRoutes`

// Players who aren't signed in see the login scene. But an unfinished sign-in (`SocialSignIn`,
// `CompleteGuest`) continues in the background. If Apple doesn't answer in time, the start goes on without
// the match status.
TEST(StartRoutes, NextSceneDependsOnTheSignIn) {
    using enum NextStep;
    const struct {
        Route route;
        NextStep ifAnswered, ifTimedOut, ifSignedOut;
    } cases[] = {
        {Route::SocialSignIn, Finish, Finish, Finish},
        {Route::CheckApple, ReadMatchStatus, Home, LoginScene},
        {Route::ResumeSocial, ReadMatchStatus, ReadMatchStatus, LoginScene},
        {Route::Resume, ReadMatchStatus, ReadMatchStatus, LoginScene},
        {Route::CompleteGuest, ReadMatchStatus, ReadMatchStatus, ReadMatchStatus},
        {Route::Login, LoginScene, LoginScene, LoginScene},
    };
    constexpr bool IsAnswered = true, IsLoggedIn = true;
    for (auto& [route, ifAnswered, ifTimedOut, ifSignedOut] : cases) {
        SCOPED_TRACE(nameOf(route));
        EXPECT_EQ(StartRoutes::stepAfterSignIn(route, IsAnswered, IsLoggedIn), ifAnswered);
        EXPECT_EQ(StartRoutes::stepAfterSignIn(route, !IsAnswered, IsLoggedIn), ifTimedOut);
        EXPECT_EQ(StartRoutes::stepAfterSignIn(route, IsAnswered, !IsLoggedIn), ifSignedOut);
    }
}

TEST(StartRoutes, StatusRecordIsClassified) {
    constexpr int IsRunning = SignInWorld::MatchIsRunning, IsOver = SignInWorld::MatchIsOver,
                  UnknownState = 2;
    const struct {
        std::optional<PlayerStatus> status;
        Match match;
        const char* why;
    } cases[] = {
        {readRecordText<PlayerStatus>(""), Match::None, "there is no record"},
        {readRecordText<PlayerStatus>(R"({"id":"m","gst":"soon"})"), Match::None, "the record is invalid"},
        {PlayerStatus{.matchId = "m", .matchState = UnknownState}, Match::None, "the state is unknown"},
        {PlayerStatus{.matchId = "m", .matchState = IsRunning}, Match::Running, "running"},
        {PlayerStatus{.matchId = "m", .matchState = IsOver}, Match::Ended, "over"},
        {PlayerStatus{.matchId = "", .matchState = IsRunning}, Match::Stale, "no match id"},
        {PlayerStatus{.matchId = "-1", .matchState = IsRunning}, Match::Stale, "-1 is a placeholder"},
        {PlayerStatus{.matchId = "1", .matchState = IsOver}, Match::Stale, "1 is a placeholder"},
    };
    for (auto& [status, match, why] : cases) EXPECT_EQ(StartRoutes::matchStateOf(status), match) << why;
}

// --- Complete starts

/// Fake of the adverts and daily rewards that the app requests while it starts. The test triggers the
/// answers.
struct SlowServices : FakeAds, DailyRewards {
    SlowServices() { replaceService<DailyRewards>(*this); }
    void LoadAds(Reply<> done) override { onAdsLoaded = done; }
    void isDailyBonusAvailable(Reply<bool> fetched) override { onDailyBonusFetched = fetched; }

    Reply<> onAdsLoaded;
    Reply<bool> onDailyBonusFetched;
};

/// Fake of a device's Apple login. The test triggers the answer whether the login is still valid.
struct SlowApple : Object, AppleSignIn {
    SlowApple() { provide<AppleSignIn>(*this); }
    void login(const std::string&, Reply<AppleLogin>) override {}
    void credentialState(const std::string&, Reply<std::optional<CredentialState>> done) override {
        onState = done;
    }
    Reply<std::optional<CredentialState>> onState;
};

/// Records what happens while the app starts.
struct StartLog : Object, MatchLog {
    StartLog() {
        replaceService<MatchLog>(*this);
        constexpr auto Last = AfterSignIn(int(AfterSignIn::Partner) + 1);
        afterSignedInStart().add(Last, [this](bool isFetched) { resumed.push_back(Resumed(isFetched)); });
        afterSignIn().add(Last, [this](auto&) { ++signIns; });
    }
    void SendGameLaunchData(const std::string& code) override { reportedLaunches += code == "app_launch"; }
    void SendLevelStats(int, const std::string&) override {}
    void SendOnlineMatchData(int, int, int, bool) override {}
    void frame() override {
        if (!app().scenes().root() || scene) return;
        scene = app().scenes().root();
        scenes.push_back(app().scenes().active());
    }
    Ref<Object> scene;
    Names scenes; ///< the scenes that have opened, in their order

    /// Whether the state of the daily bonus was loaded when the session of a known player was resumed.
    enum Resumed { WithoutDailyBonus, WithDailyBonus };
    std::vector<Resumed> resumed;
    int signIns = 0; ///< number of new sign-ins
    /// Returns how often the player's session has begun, which must happen only once.
    int sessions() const { return int(resumed.size()) + signIns; }
    int reportedLaunches = 0;
};

struct Starts : SignInWorld {
    /// What the device has stored of its player when the app starts.
    enum Player : int {
        New,                ///< the app has never run
        InTutorial,         ///< a guest who hasn't finished the tutorials
        Guest,              ///< a guest who has already played
        Member,             ///< signed in with the social network
        SignedOut,          ///< a guest who has signed out
        LostLogin,          ///< a member whose social login is missing on the device
        GuestWithoutRecord, ///< a guest whose user record is missing on the device
        GuestWithLogin,     ///< a guest with a social login that isn't linked to the account yet
        SignedOutWithLogin, ///< has signed out, but then logged in to the social network
    };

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
            Prefs::FirstInstall = 0; // a language has been chosen
            if (player != InTutorial) setProgress(/*matches=*/3, /*levels=*/0);
            // These two functions store that a player who has already played needs no tutorial.
            tutorials().Tutorial(), tutorials().Tutorial2();
            if (player == Member || player == LostLogin) logIn(Asha);
            if (player == LostLogin) facebook().forgetLogin();
            if (player == SignedOut || player == SignedOutWithLogin) accountSession().signOutUser();
            if (player == GuestWithLogin || player == SignedOutWithLogin) logInToNetworkOnly(Asha);
            if (player == GuestWithoutRecord) Prefs::PlayerInfo = "";
            wait(1);
        }
        restart(game);
        return game;
    }
    /// Starts the current `App`.
    StartLog& start() {
        app().scenes().add(
            OnlineMatch, [](Object&) {}, [this] { return hasOnlineMatches; });
        app().scenes().add(LevelMap, [](Object&) {});
        auto& log = app().make<StartLog>();
        startGame(app());
        return log;
    }
    /// Waits until the app has left its start scene. Returns the number of frames.
    int framesToLeaveStart() {
        int frames = 0;
        do frame();
        while (++frames < 1000 && scene() == Start);
        return frames;
    }
    static std::string scene() { return SceneManager::GetCurrentSceneName(); }
    /// Returns false if there is no such button, or if it can't be pressed now.
    static bool tryToPress(const std::string& button) { return Driver(app()).run("press " + button)["ok"]; }

    std::string uid;
    int devices = 0;
    bool hasOnlineMatches = true;
    const PlayerStatus runningMatch{.matchId = "m7", .ownSeat = "i", .matchState = MatchIsRunning};
};

// Guests see the login scene at each start, because it offers them to log in to the social network. Only the
// tutorial isn't interrupted by this.
TEST_F(Starts, EachKindOfPlayerReachesTheRightScene) {
    enum Session { None, Resumed, NewSignIn };
    const struct {
        Player player;
        const char* scene;
        Session session;
    } cases[] = {
        {New, LoginScene, None},
        {InTutorial, Home, Resumed},
        {Guest, LoginScene, Resumed},
        {Member, Home, Resumed},
        {SignedOut, LoginScene, None},
        {LostLogin, LoginScene, None}, // must log in again
        {GuestWithoutRecord, LoginScene, NewSignIn},
        {GuestWithLogin, Home, NewSignIn}, // is no longer a guest
        {SignedOutWithLogin, Home, NewSignIn},
    };
    for (auto& [player, firstScene, session] : cases) {
        SCOPED_TRACE(nameOf(player));
        Game::In in(deviceOf(player));
        auto& log = start();
        int mostFrames = session == NewSignIn ? 12 : 5; // a new sign-in needs more requests to the server
        EXPECT_LE(framesToLeaveStart(), mostFrames);
        wait(30);
        EXPECT_EQ(log.scenes, (Names{Start, firstScene}));
        EXPECT_EQ(hub().isUserLoggedIn(), session != None);

        // In the login scene, a guest can go on to the home screen without a new sign-in.
        if (hub().isUserGuestLoggedIn() && tryToPress("GuestButton")) wait(1);
        EXPECT_EQ(scene() == Home, hub().isUserLoggedIn());
        EXPECT_EQ(log.resumed.size(), session == Resumed);
        EXPECT_EQ(log.signIns, session == NewSignIn);
        EXPECT_EQ(log.reportedLaunches, scene() == Home) << "the launch counts when the home screen opens";
        EXPECT_EQ(app().failures(), 0);
    }
}

TEST_F(Starts, NewPlayerChoosesALanguageAndFinishesTheTutorial) {
    auto& game = deviceOf(New);
    {
        Game::In in(game);
        auto& log = start();
        wait(1);
        ASSERT_TRUE(tryToPress("Hi_Button"));
        for (int tries = 0; tries < 60 && scene() != LevelMap; ++tries) {
            wait(0.5);
            tryToPress("TutorialPopup.ContinueBtn") || tryToPress("skipBtn");
        }
        sceneManager().GoToMainMenu();
        wait(1);
        EXPECT_EQ(log.scenes, (Names{Start, LoginScene, Tutorial, LevelMap, Home}));
        EXPECT_TRUE(hub().isUserGuestLoggedIn());
        EXPECT_EQ(log.reportedLaunches, 1);
        setProgress(/*matches=*/1, /*levels=*/0); // so that no tutorial is due at the next start
    }
    restart(game);
    Game::In in(game);
    start();
    wait(1);
    EXPECT_EQ(app().singleton<Texts>().languageCode(), "hi");
    EXPECT_FALSE(tryToPress("Hi_Button")) << "the player has already chosen a language";
    EXPECT_TRUE(tryToPress("GuestButton"));
}

TEST_F(Starts, PlayersCanPlayBeforeTheServerAnswers) {
    enum Fault : int { Offline, ServerIsDown, ServerIsSilent };
    constexpr int MostFrames = 32; // 1.6 seconds until the player is in a match
    for (auto player : {New, InTutorial, Guest, Member, SignedOut, LostLogin, GuestWithoutRecord,
                        GuestWithLogin, SignedOutWithLogin}) {
        int framesWithServer;
        {
            Game::In in(deviceOf(player));
            start();
            framesWithServer = framesToLeaveStart();
        }
        for (auto fault : {Offline, ServerIsDown, ServerIsSilent}) {
            SCOPED_TRACE(testing::Message() << nameOf(player) << ", " << nameOf(fault));
            auto& game = deviceOf(player);
            Game::In in(game);
            game.connector().isOffline = fault == Offline;
            auto away = std::move(server);
            std::vector<std::unique_ptr<Connection>> silentConnections;
            if (fault == ServerIsSilent)
                wrapConnection = [&](auto) {
                    auto [ours, theirs] = connectionPair();
                    silentConnections.push_back(std::move(theirs));
                    return std::move(ours);
                };

            auto& log = start();
            int frames = framesToLeaveStart();
            EXPECT_LE(frames, fault == ServerIsSilent ? 30 : framesWithServer);

            // The player presses all buttons on the way to a match that needs no server.
            auto* match = player == InTutorial ? "LevelMatchBtn" : "PracticeBtn";
            for (; frames < MostFrames; ++frames) {
                if (scene() == Tutorial || tryToPress(match) || tryToPress("practiceMode")) break;
                tryToPress("En_Button") || tryToPress("GuestButton");
                frame();
            }
            EXPECT_LT(frames, MostFrames) << "still in " << scene();
            auto sceneOfMatch = player == InTutorial ? LevelMap : scene();

            // When the server answers at last, the player stays in the match, and is signed in.
            wait(25);
            game.connector().isOffline = false;
            server = std::move(away);
            wrapConnection = nullptr;
            wait(25);
            EXPECT_EQ(scene(), sceneOfMatch);
            // But the app must not sign in players who have signed out. `SignedOut` has pressed the button to
            // play as a guest, which is hidden while the device is offline.
            bool hasSignedOut = player == SignedOutWithLogin || (player == SignedOut && fault == Offline);
            EXPECT_EQ(hub().isUserLoggedIn(), !hasSignedOut);
            EXPECT_EQ(log.sessions(), hub().isUserLoggedIn());
            EXPECT_LE(log.reportedLaunches, 1);
            EXPECT_EQ(app().failures(), 0);
        }
    }
}

TEST_F(Starts, ExpiredSignInKeepsOfflineProgress) {
    const auto offlineProgress = matchesAndLevels(9, 4);
    auto& game = deviceOf(Member);
    {
        Game::In in(game);
        start();
        wait(2);
        game.connector().isOffline = true;
        facebook().forgetLogin(); // as if it had expired
        setProgress(offlineProgress.first, offlineProgress.second);
    }
    // The player is signed out only after the server has received the progress.
    for (bool isOnline : {false, true}) {
        SCOPED_TRACE(isOnline);
        restart(game);
        Game::In in(game);
        game.connector().isOffline = !isOnline;
        start();
        wait(2);
        EXPECT_EQ(game.uid(), isOnline ? "" : uid);
        EXPECT_EQ(progress() == offlineProgress, !isOnline);
    }
    EXPECT_EQ(progressOnServer(uid), offlineProgress);
}

TEST_F(Starts, RunningMatchIsRejoinedWhenAllDataIsLoaded) {
    Game::In in(deviceOf(Guest));
    setMatchStatus(uid, {.seatCount = 2,
                         .matchId = "m7",
                         .ownSeat = "i",
                         .gameType = int(GameTypeEnum::MULTIPLAYER),
                         .matchState = MatchIsRunning});
    auto& services = app().make<SlowServices>();
    auto& log = start();
    wait(1);
    EXPECT_FALSE(services.onAdsLoaded.isWanted()) << "the daily bonus comes first";
    services.onDailyBonusFetched(true);
    waitWithoutServer(1);
    EXPECT_TRUE(services.onAdsLoaded.isWanted());
    services.onAdsLoaded();
    waitWithoutServer(1);
    EXPECT_EQ(scene(), Start) << "the catalogue isn't loaded yet";

    wait(30);
    EXPECT_EQ(log.scenes, (Names{Start, OnlineMatch}));
    EXPECT_EQ(log.resumed, std::vector{StartLog::WithDailyBonus});
    EXPECT_EQ(presenceOnServer(uid), InAMatch);
    EXPECT_NE(adBreaks().SessionStartTime, 0) << "the time until the first advert has begun";
}

TEST_F(Starts, EachWaitHasATimeoutAndLateAnswersAreIgnored) {
    Game::In in(deviceOf(Guest));
    setMatchStatus(uid, runningMatch);
    auto& services = app().make<SlowServices>();
    auto& log = start();
    wait(Constants::LOGIN_TIMEOUT_DURATION + 1);
    services.onDailyBonusFetched(true); // too late
    wait(8);                            // the time limit for the adverts
    services.onAdsLoaded();
    wait(1);
    EXPECT_EQ(log.scenes, (Names{Start, OnlineMatch}));
    EXPECT_EQ(log.resumed, std::vector{StartLog::WithoutDailyBonus});
}

TEST_F(Starts, UnavailableMatchDoesNotBlockTheStart) {
    Game::In in(deviceOf(Guest));
    setMatchStatus(uid, runningMatch);
    hasOnlineMatches = false;
    start();
    wait(1);
    EXPECT_EQ(scene(), Home);
}

TEST_F(Starts, EndedMatchIsReportedAtHome) {
    Game::In in(deviceOf(Guest));
    setMatchStatus(uid, {.matchId = "m7",
                         .ownSeat = "i",
                         .matchState = MatchIsOver,
                         .result = Winners{.winner = "i", .winnerCoins = 500}});
    start();
    framesToLeaveStart();
    EXPECT_EQ(scene(), Home);
    EXPECT_TRUE(hasMatchStatus(uid)) << "the player hasn't seen the result yet";
    wait(1);
    EXPECT_EQ(app().screens().back()->layer, Layer::Popup) << "the result of the match";
    EXPECT_FALSE(hasMatchStatus(uid));
}

TEST_F(Starts, StatusRecordWithoutAMatchIsRemoved) {
    Game::In in(deviceOf(Guest));
    constexpr auto NoMatch = "-1";
    setMatchStatus(uid, {.matchId = NoMatch, .matchState = MatchIsRunning});
    start();
    wait(1);
    EXPECT_EQ(scene(), LoginScene) << "as for any guest without a match";
    EXPECT_FALSE(hasMatchStatus(uid));
}

// Without a message or link, a guest would see the login scene first.
TEST_F(Starts, MessageOrLinkTakesAGuestStraightHome) {
    constexpr auto RoomId = "12345678";
    constexpr int BetId = 4;
    enum OpenedBy : int { Message, LongLink, ShortLink };
    for (auto openedBy : {Message, LongLink, ShortLink}) {
        SCOPED_TRACE(nameOf(openedBy));
        auto& game = deviceOf(Guest);
        Replies<std::string> shortLink;
        {
            Game::In in(guest()); // the friend who invites
            CreateAndDisplayUnguessableShortLinkAsync(RoomId, BetId, GameModeEnum::BW, shortLink);
            wait(0.5);
        }
        games.back().app.reset();

        restart(game);
        Game::In in(game);
        if (openedBy == Message) {
            // Asha has created a room, and invites the player.
            setServerValue("lobby/R/" + std::string(RoomId), {{"s", 1}, {"c", "asha"}, {"p1", "asha"}});
            constexpr auto Challenge = "1";
            setServerValue("push/I/" + uid + "/1", {{"type", Challenge},
                                                    {"sId", "asha"},
                                                    {"sName", "Asha"},
                                                    {"roomId", RoomId},
                                                    {"entryFee", std::to_string(BetId)}});
        }
        if (openedBy == ShortLink) deepLinks().open(shortLink.last());
        if (openedBy == LongLink)
            deepLinks().open(CreateDynamicLinkComponents(RoomId, BetId, GameModeEnum::BW).link);
        auto& log = start();
        wait(1);
        EXPECT_EQ(log.scenes, (Names{Start, Home}));
        EXPECT_EQ(findScreen<ChallengePopup>() != nullptr, openedBy == Message);
    }
}

TEST_F(Starts, ChoiceBetweenTwoAccountsHasNoTimeout) {
    for (bool choice : {OwnAccount, OtherAccount}) {
        auto& game = deviceOf(GuestWithLogin);
        game.app.reset();
        auto ashasAccount = signedInPlayer(Asha).uid(); // the guest has logged in as Asha, too
        restart(game);
        Game::In in(game);
        auto& log = start();
        wait(30);
        EXPECT_EQ(scene(), Start);
        chooseAccount(choice);
        wait(30);
        EXPECT_EQ(log.scenes, (Names{Start, Home}));
        EXPECT_EQ(game.uid(), choice == OtherAccount ? ashasAccount : uid);
        EXPECT_EQ(log.sessions(), 1);
    }
}

TEST_F(Starts, StartContinuesIfAppleDoesNotAnswer) {
    auto& game = deviceOf(Guest);
    Game::In in(game);
    Prefs::PlayerInfo = R"({"p":"2","ap":"2"})"; // signed in with Apple
    Prefs::AppleUserId = "001.ab.7";
    auto& apple = app().make<SlowApple>();
    auto& log = start();
    EXPECT_NEAR(framesToLeaveStart() * Frame, Constants::LOGIN_TIMEOUT_DURATION, 0.3);
    apple.onState(AppleSignIn::CredentialState::Revoked); // too late
    wait(5);
    EXPECT_EQ(log.scenes, (Names{Start, Home}));
    EXPECT_EQ(log.sessions(), 1) << "the player stays signed in";
}

} // namespace
